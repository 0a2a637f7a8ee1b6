/*
 * Turns the server's records of a day's gains into cells: idols with risen parameters and changed
 * form, skills won or raised, an information line and a unit's faces. Idols and skills are looked
 * up by id in the base data, and those not found are passed over. An idol's row collects its
 * parameter places in paramIconList, from which the background width follows, so the row is padded
 * with ResizeWidth after its gains are set.
 */
#include "game/lesson/daily_result_cells.h"

#include <algorithm>

#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "platform/animation/tween.h"

KNOWN(Vexa::Scenes::Drama::DailyResultIdolIcon)
KNOWN(Vexa::Scenes::Drama::DailyResultParamIcon)
KNOWN(Vexa::Scenes::Drama::DailyResultIdolParamCell)
KNOWN(Vexa::Scenes::Drama::DailyResultIdolSkillCell)
KNOWN(Vexa::Scenes::Drama::DailyResultInfoLabel)
KNOWN(Vexa::Scenes::Drama::SkipMemberProduceCell)

namespace Vexa::Scenes::Drama {

using platform::Node;
using platform::Ref;
using QRVFW::uGUI::Manager;
using Loader = Util::Loader::Manager;

namespace {

// May be empty for an unknown id, so callers test it before use.
platform::Shared<const ::HttpRequest::Chara::SvCharaBase> idolOf(int id) {
  return Context::data().basedata()->GetCharaBase(id);
}
std::string faceOf(const ::HttpRequest::Chara::SvCharaBase& idol) {
  return "img_chara_" + idol.alias + "_s_00_0.png";
}

template <class Each>
void eachRisen(const ::HttpRequest::Adv::SvAdvCharaUpParam& up, Each each) {
  // Index 0 is passed over, and the shorter list sets the end. Old {0, 10, 20} and new {0, 15, 20}
  // give a single call, for parameter 1 with a gain of 5; equal or lower values are not reported.
  for (std::size_t i = 1; i < std::min(up.old_param.size(), up.new_param.size()); ++i)
    if (up.new_param[i] > up.old_param[i]) each(i, up.new_param[i] - up.old_param[i]);
}

}  // namespace

// ---------------------------------------------------------------- the pieces

void DailyResultIdolIcon::SetIdolIcon(const std::string& name) {
  Loader::LoadTexture(name, "Lesson", idolIcon);
}

// Mind the order: the new form comes first, though the old one is drawn first.
void DailyResultIdolIcon::SetConditionIcon(int newCond, int oldCond) {
  auto show = [this](platform::Image& image, int cond) {
    // A form outside the list, negative ones included through the unsigned cast, disables its
    // image instead of reading past the sprites.
    auto place = static_cast<std::size_t>(cond);
    image.setEnabled(place < conditionIcons.size());
    if (image.enabled()) image.setSprite(conditionIcons[place]);
  };
  show(*conditionIconBefore, oldCond);
  show(*conditionIconAfter, newCond);
}

// It climbs to the number.
void DailyResultParamIcon::SetParam(int value) {
  constexpr float kClimb = 0.6f, kDelay = 0.2f;
  // Adding 0.5 before the cut rounds to the nearest whole number, so 11.6 shows as +12. The text
  // is captured by itself, so the function doesn't depend on this component.
  auto show = [text = paramText](float now) {
    text->setText("+" + std::to_string(static_cast<int>(now + 0.5f)));
  };
  // Writes the full number at once, ahead of the tween that starts from 0 after its delay.
  show(static_cast<float>(value));
  platform::Tween::value(&node(), 0, static_cast<float>(value),
                         {.seconds = kClimb, .ease = platform::Ease::OutQuad, .delay = kDelay},
                         {paramText.get(), show});
}

void DailyResultParamIcon::SetActiveComponents(bool flag) {
  // Only the drawing is switched off. The node stays active and so still counts as a place in the
  // row, which ResizeWidth relies on.
  paramText->setEnabled(flag);
  iconImage->setEnabled(flag);
}

// ---------------------------------------------------------------- an idol's row

Ref<DailyResultIdolParamCell> DailyResultIdolParamCell::Create(const NodeRef& parent) {
  return Manager::Create<DailyResultIdolParamCell>("Prefabs/UI/Adv/ui_daily_result_chara_cell",
                                                   {.root = parent});
}

std::size_t DailyResultIdolParamCell::RisenCount(const ::HttpRequest::Adv::SvAdvCharaUpParam& upParam) {
  std::size_t count = 0;
  // Uses the same walk as SetParamUpData, so the count equals the number of places that method
  // adds.
  eachRisen(upParam, [&](auto, auto) { ++count; });
  return count;
}

void DailyResultIdolParamCell::SetCharaImage(int chara_id) {
  if (auto idol = idolOf(chara_id)) return idolIcon->SetIdolIcon(faceOf(*idol));
  platform::Log::warning("Not found chara base data :ID" + std::to_string(chara_id));
}

DailyResultParamIcon& DailyResultIdolParamCell::addPlace() {
  // Copies the template paramIconBase. The copy is switched on explicitly because the template may
  // already be hidden by ParamIconDisable.
  auto place = Manager::Create<DailyResultParamIcon>(&paramIconBase->node(), {.root = childParentTrans});
  place->node().setActive(true);
  paramIconList.push_back(place);
  // Refers to the component itself, not to the list's slot, so it stays valid when the list grows.
  return *place;
}

void DailyResultIdolParamCell::SetParamUpData(const ::HttpRequest::Adv::SvAdvCharaUpParam& upParam) {
  eachRisen(upParam, [this](std::size_t param, int gain) {
    auto& place = addPlace();
    place.SetParamIcon(IdolParameters::icon(static_cast<int>(param)));
    place.SetParam(gain);
  });
  // The template is hidden once the copies are made, otherwise it would stand in the row as an
  // extra place.
  ParamIconDisable();
  SetBgImageWidth(paramIconList.size());
}

void DailyResultIdolParamCell::SetUpCondUpData(const ::HttpRequest::Adv::SvAdvMgmConditionUp* upCond) {
  // No record means no form to show, so the parent of the icons is hidden.
  if (!upCond) return idolIcon->conditionDispOff();
  // True for any difference, a fall as well as a rise. start reads it, so the record has to be set
  // before then.
  isConditionUp = upCond->old_cond != upCond->cond;
  idolIcon->SetConditionIcon(upCond->cond, upCond->old_cond);
}

// Adds invisible places until there are length of them; a row with one gain and a length of 3 gets
// two blanks. It never removes any.
void DailyResultIdolParamCell::ResizeWidth(std::size_t length) {
  while (paramIconList.size() < length) addPlace().SetActiveComponents(false);
  SetBgImageWidth(length);
}

void DailyResultIdolParamCell::SetBgImageWidth(std::size_t size) {
  // One face and the places beside it: three parameters give 3 * 80 + 80 = 320.
  bgFooterRectTrans->rect()->setWidth(static_cast<float>(size) * paraIconX + idolIconX);
}

void DailyResultIdolParamCell::start() {
  if (isConditionUp && ConditionAnim) ConditionAnim->setTrigger("entry");
}

// ---------------------------------------------------------------- a skill

Ref<DailyResultIdolSkillCell> DailyResultIdolSkillCell::Create(const Ref<Node>& parent) {
  return Manager::Create<DailyResultIdolSkillCell>("Prefabs/UI/Adv/ui_daily_result_chara_cell_skill",
                                                   {.root = parent});
}

void DailyResultIdolSkillCell::SetData(const ::HttpRequest::Chara::SvCharaSkillGet& skillGet) {
  // Both blocks go off first, so the early returns below leave neither showing.
  getSkillObj->setActive(false);
  lvUpSkillObj->setActive(false);
  if (!skillGet.skill) return;
  auto& skill = *skillGet.skill;
  auto idol = idolOf(skill.chara_id);
  if (!idol) return;
  Loader::LoadTexture(faceOf(*idol), "Lesson", idolIconImg);
  auto base = Context::data().basedata()->GetCharaSkillBase(skill.id);
  if (!base) return;
  // An old level of 0 means she didn't have the skill before. The new-skill block needs just the
  // name, so the level texts are filled only for a raise.
  bool isNew = skillGet.old_lv == 0;
  (isNew ? getSkillObj : lvUpSkillObj)->setActive(true);
  if (isNew) return getSkillText->setText(base->name + "　獲得");
  lvUpSkillText->setText(base->name);
  lvUpOldLvText->setText("Lv" + std::to_string(skillGet.old_lv));
  lvUpNewLvText->setText("Lv" + std::to_string(skill.lv));
  lvMaxIcon->setActive(skill.lv == skill.max_lv);
}

// ---------------------------------------------------------------- the line below, and a unit

Ref<DailyResultInfoLabel> DailyResultInfoLabel::Create() {
  return Manager::Create<DailyResultInfoLabel>("Prefabs/UI/Adv/ui_daily_result_info");
}

void DailyResultInfoLabel::SetText(int typ) {
  // Other values of typ, such as 1, leave the present text in place.
  if (typ == 0) infoText->setText("アイドル活動ではチャプター中の育成結果のみ反映されます");
  if (typ == 2 || typ == 3) infoText->setText("育成モードで獲得したスキル、能力値のみ使われます");
}

Ref<SkipMemberProduceCell> SkipMemberProduceCell::Create(const Ref<Node>& root, const std::string& group,
                                                         const std::string& name) {
  return Manager::Create<SkipMemberProduceCell>("Prefabs/UI/Adv/ui_daily_result_chara_cell_card",
                                                {.root = root, .group = group, .name = name});
}

void SkipMemberProduceCell::SetData(const std::vector<int>& idolList) {
  for (int id : idolList) {
    auto idol = idolOf(id);
    // An icon is created only for a known idol, so an unknown id leaves no empty icon among the
    // faces.
    auto icon = idol ? Common::UI::IdolIconItem::Create(contentRoot) : nullptr;
    if (!icon) continue;
    icon->SetIdolData(idol);
    icon->SetActiveDeck(false);
    iconList.push_back(icon);
  }
}

}  // namespace Vexa::Scenes::Drama
