/*
 * Fills a cell with one line for each parameter of an idol, either with values and the marks of a
 * mini-game or with levels. A cell is copied from a loaded original and gets its sprite manager at
 * once, because the lines and the condition mark take their pictures from it. Both list setters
 * ask nextRow for the numbers from 1 upwards.
 */
#include "game/ui/idols/chara_info_cell.h"

#include "framework/ui/manager.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "game/ui/training/resource_db.h"
#include "platform/values/format.h"

KNOWN(Vexa::Common::UI::CellAdvCharaInfo)

namespace Vexa::Common::UI {

using platform::Node;
using platform::Ref;
using Scenes::Training::Scene::ResourceDB;

Ref<Node> CellAdvCharaInfo::LoadInfo() { return ResourceDB::Load("Prefabs/UI/Adv/ui_cell_adv_chara_info"); }
Ref<Node> CellAdvCharaInfo::LoadTotal() { return ResourceDB::Load("Prefabs/UI/Adv/ui_cell_adv_chara_total"); }

Ref<CellAdvCharaInfo> CellAdvCharaInfo::Create(const Ref<Node>& original, const Ref<Node>& parent,
                                               const Ref<SpriteManager>& sprites) {
  auto cell = Node::copy(original, parent)->component<CellAdvCharaInfo>();
  cell->setSprManager(sprites);
  return cell;
}

CellAdvCharaInfo::PartsParameter& CellAdvCharaInfo::nextRow(int number) {
  // Number 1 takes the line that the template brings; a higher one copies the line before it, and
  // paramScrpt moves on to the copy. So the numbers must come in ascending order, and a line
  // starts with what its predecessor showed until it is set.
  if (number > 1) paramScrpt = Node::copy(&paramScrpt->node(), parameter_list)->component<PartsParameter>();
  paramScrpt->setSprite(sprManager->GetSprite(platform::format("ui_icon_parameter{0:00}", number)));
  return *paramScrpt;
}

void CellAdvCharaInfo::setParameterList(const Game& baseData, const ::HttpRequest::Adv::SvAdvChara& chara,
                                        bool _isActiveIconDisp) {
  auto type = baseData ? Context::data().basedata()->GetMinigameTypeBase(baseData->type) : nullptr;
  for (int number = 1; number <= IdolParameters::kCount; ++number) {
    // The lists are indexed by the parameter's number itself, so their place 0 is skipped. A list
    // that is too short counts as value 0 and as not used.
    std::size_t place = static_cast<std::size_t>(number);
    bool isUsed = _isActiveIconDisp && type && place < type->para.size() && type->para[place];
    PartsParameter& row = nextRow(number);
    row.setParam(number, place < chara.param.size() ? chara.param[place] : 0, isUsed ? type->type : -1);
    row.subParamFlipOn(_isActiveIconDisp && baseData && baseData->plus_param == number);
  }
}

void CellAdvCharaInfo::setTotalParameterList(const ::HttpRequest::Adv::SvAdvChara& chara) {
  for (int number = 1; number <= IdolParameters::kCount; ++number)
    nextRow(number).setTotalParam(number, chara);
}

void CellAdvCharaInfo::setJobText(const std::optional<std::string>& txt) {
  jobText->node().parent()->setActive(txt.has_value());
  if (txt) jobText->setText(*txt);
}

void CellAdvCharaInfo::setConditionImage(int cond) {
  constexpr const char* kSprites[] = {"ui_mg_condition05", "ui_mg_condition04", "ui_mg_condition03",
                                      "ui_mg_condition02", "ui_mg_condition01"};
  constexpr int kNormal = 2;  // also for what is unknown
  ConditionIcon->node().setActive(cond >= 0);
  if (cond < 0) return;
  // 0 takes condition05 and 4 takes condition01; 7 lies past the end and falls back to index 2,
  // condition03.
  ConditionIcon->setSprite(sprManager->GetSprite(kSprites[cond < std::ssize(kSprites) ? cond : kNormal]));
}

}  // namespace Vexa::Common::UI
