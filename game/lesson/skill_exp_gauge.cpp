/*
 * Moves a skill's gauge from oldParam to newParam in small steps. SetDataCommon sets the start,
 * the speed and the first aim; each UpdateExpGaugeAnimation then takes one step, picks a new aim
 * when a level is full, and lets showExp write the result. SetDataCommon has to come first,
 * because without isNowGaugeAnimation the update returns at once.
 */
#include <algorithm>

#include "game/lesson/skill_appeal_get.h"
#include "platform/core/clock.h"

// The experience of a skill fills its gauge, level by level.

namespace Vexa::Scenes::Drama::UI::SkillAppealGet {

void View::SetDataCommon(const ::HttpRequest::Util::SvLvExpUp& expUp) {
  constexpr int kFrames = 30;
  // 300 points give steps of 10; 20 points would give 0, and the gauge would never arrive, hence
  // at least 1.
  gaugeAnimSpeed = std::max(expUp.add_exp / kFrames, 1);
  gaugeAnimLv = oldParam.lv;
  gaugeAnimExp = oldParam.exp;
  gaugeAnimTime = 0;
  newParam.lv > oldParam.lv ? aimAt(oldParam.maxExp, oldParam.maxExp) : aimAt(newParam.exp, newParam.maxExp);
  isNowGaugeAnimation = true;
  showExp();
}

void View::UpdateExpGaugeAnimation(bool skip) {
  if (!isNowGaugeAnimation) return;
  constexpr float kPace = 1.2f;
  gaugeAnimTime += kPace * platform::Clock::delta();
  gaugeAnimExp = std::min(gaugeAnimExp + gaugeAnimSpeed, gaugeAnimNewExp);
  if (skip) {
    gaugeAnimLv = newParam.lv;
    gaugeAnimExp = newParam.exp;
    aimAt(newParam.exp, newParam.maxExp);
  } else if (gaugeAnimExp >= gaugeAnimMaxExp && gaugeAnimLv < newParam.lv) {
    gaugeAnimExp = 0;
    // Only the first and the last level's sizes are at hand, so levels between take their mean:
    // 100 and 200 give 150.
    int between = (oldParam.maxExp + newParam.maxExp) / 2;
    ++gaugeAnimLv == newParam.lv ? aimAt(newParam.exp, newParam.maxExp) : aimAt(between, between);
  }
  isNowGaugeAnimation = gaugeAnimLv != newParam.lv || gaugeAnimExp != newParam.exp;
  showExp();
}

void View::showExp() {
  expGaugeImg->setFillAmount(
      gaugeAnimMaxExp > 0 ? static_cast<float>(gaugeAnimExp) / static_cast<float>(gaugeAnimMaxExp) : 0);
  expValueText->setText(std::to_string(gaugeAnimMaxExp - gaugeAnimExp));
  lvValueText->setText(std::to_string(gaugeAnimLv));
  for (auto& text : {constNextExpText, constExpText, expValueText}) text->node().setActive(true);
  constExpText->node().parent()->setActive(true);
}

}  // namespace Vexa::Scenes::Drama::UI::SkillAppealGet
