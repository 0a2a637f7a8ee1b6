/*
 * Fills a parameter line in one of two ways: setParam shows a plain value, setTotalParam the
 * levels and experience before and after. A record with more than one idol counts as a guest's,
 * whose levels are masked and whose gauges stay empty.
 */
#include "game/ui/training/parameter_row.h"

#include "game/api/records/chapter.h"
#include "game/data/chara_data.h"
#include "game/data/idol_parameters.h"

KNOWN(Vexa::Scenes::Training::Calendar::Menu::IdolInfo::PartsParameter)

namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo {

namespace {

// 0 for what the server left out.
int entry(const ::HttpRequest::Array<int>& values, int number) {
  // Needs a number of 0 or more; only the upper end is checked.
  return number < static_cast<int>(values.size()) ? values[number] : 0;
}

// Whether she can't rise any further.
bool isHighest(int charaId, int number, int level) {
  auto idol = CharaData::getByCharaId(charaId);
  auto* parameter = idol ? idol->param.find(number) : nullptr;
  // An unknown idol or parameter counts as not at the top.
  return parameter && *parameter && level >= (*parameter)->max_lv;
}

}  // namespace

void PartsParameter::setParam(int number, int value, int activeIconType) {
  txt_name->setText(IdolParameters::name(number));
  txt_num->setText(std::to_string(value));
  obj_frame->setActive(value != 0);
  // The count starts at 1, so type 2 lights activeIcon[1].
  for (int type = 1; auto& icon : activeIcon) icon->setActive(type++ == activeIconType);
}

void PartsParameter::setTotalParam(int number, const ::HttpRequest::Adv::SvAdvChara& chara) {
  txt_name->setText(IdolParameters::name(number));
  bool isGuest = chara.chara.size() > 1;
  int before = entry(chara.b_lv, number), after = entry(chara.a_lv, number);
  // The first two checks also make sure that chara[0] exists and is the only idol.
  bool isMax = !isGuest && !chara.chara.empty() && isHighest(chara.chara[0], number, after);
  auto level = [isGuest](int lv) { return isGuest ? std::string("Lv？") : "Lv" + std::to_string(lv); };
  txt_num->setText(level(before));
  txt_num02->setText(level(after));
  // Experience of 45 fills the gauge to 0.45.
  gaugeImage->setFillAmount(isGuest ? 0 : static_cast<float>(entry(chara.a_exp, number)) * 0.01f);
  gaugeImage02->setFillAmount(isGuest ? 0 : static_cast<float>(entry(chara.b_exp, number)) * 0.01f);
  // After a rise in level the old experience belongs to a lower level and can't be compared on the
  // same bar, so its gauge is hidden.
  gaugeImage02->node().setActive(isGuest || before == after);
  // At the highest level the icon takes the place of the second level text.
  txt_num02->node().setActive(!isMax);
  maxIconObj->setActive(isMax);
}

}  // namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo
