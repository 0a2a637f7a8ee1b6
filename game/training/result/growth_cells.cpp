/*
 * Fills the rows for an idol's parameters and skills, and counts up the experience gained. A
 * parameter row is first set to its final state; StartExpAnime puts it back to the old one and
 * runs the gauge, one stretch per level. Each stretch's end starts the next through reachLevel
 * until the present level is shown. Refilling, skipping or disabling a row stops its count and
 * gives up its share of the common sound.
 */
#include "game/training/result/growth_cells.h"

#include "framework/ui/manager.h"
#include "framework/ui/text_manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "game/training/result/ratio.h"
#include "game/ui/parts/amount.h"
#include "game/ui/skills/skill_icon.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::Training::ChapterResult::CellParamInfoItem)
KNOWN(Vexa::Scenes::Training::ChapterResult::CellSkillInfoItem)

namespace Vexa::Scenes::Training::ChapterResult {

using Sound = Util::Sound::Player;
using Vexa::Sound::SE;

// ---------------------------------------------------------------- what a row shows

void CellParamInfoItem::setName(int type) {
  icon->setSprite(platform::Sprite::get(platform::format("parameter/ui_icon_parameter{0:00}", type)));
  QRVFW::uGUI::TextManager::SetTextRaw(nameTextWith, IdolParameters::name(type));
}

void CellParamInfoItem::showExp(int exp, int maxExp) {
  // Shows what is still missing: 120 of 300 reads 180.
  nextExpText->setText(amount(maxExp - exp));
  expGaugeImage->setFillAmount(Ratio(exp, maxExp));
}

// 0: the level is the old one.
void CellParamInfoItem::showRise(int level) {
  bool isRisen = level != 0;
  arrowObj->setActive(isRisen);
  riseBaseObj->setActive(isRisen);
  normalBaseObj->setActive(!isRisen);
  newLvText->setText(isRisen ? std::to_string(level) : "");
}

void CellParamInfoItem::SetParam(const Up& up) {
  // Stops the old count before the data changes, as its callbacks would write into the new
  // contents.
  StopExpAnime();
  paramUp = up;
  isParamUpEnd = false;
  setName(up->type);
  oldLvText->setText(std::to_string(up->old_lv));
  remainText->setText("あと");
  expUpText->setText(up->add_exp > 0 ? "+" + amount(up->add_exp) : "");
  // The record must have its param here; only hasGain allows for a missing one.
  auto& now = *up->param;
  showExp(now.exp, now.max_exp);
  showRise(up->old_lv < now.lv ? now.lv : 0);
}

void CellParamInfoItem::SetParam(const Param& param) {
  StopExpAnime();
  // Without this hasGain would still see the last idol's gain, and a later start or skip would
  // show it.
  paramUp = nullptr;
  setName(param->type);
  bool isMax = param->lv == param->max_lv;
  showExp(param->exp, param->max_exp);
  // Replaces what showExp has just written: at the highest level nothing is left to gain, whatever
  // the experience says.
  if (isMax) {
    nextExpText->setText("MAX");
    expGaugeImage->setFillAmount(1);
  }
  remainText->setText(isMax ? "" : "あと");
  oldLvText->setText(std::to_string(param->lv));
  expUpText->setText("");
  showRise(0);
}

// ---------------------------------------------------------------- the count

void CellParamInfoItem::ShowBeforeGain() {
  if (!hasGain()) return;
  showExp(paramUp->old_exp, paramUp->old_max_exp);
  showRise(0);
}

void CellParamInfoItem::StartExpAnime() {
  if (!hasGain()) return;
  if (!gauge_) gauge_ = node().add<Vexa::Common::UI::AnimationGauge>();
  ShowBeforeGain();
  PlaySE();
  shownLv = paramUp->old_lv;
  count(paramUp->old_exp);
}

// Through the shown level. Those between the first and the last are as long as the first.
void CellParamInfoItem::count(int from) {
  constexpr int kSteps = 100;
  // A hundredth of the gain, but at least 1: a gain of 350 gives 3, and one of 40 gives 1 where
  // the division alone would give 0.
  int speed = std::max(paramUp->add_exp / kSteps, 1);
  auto& now = *paramUp->param;
  bool isLast = shownLv >= now.lv;
  // From level 3 to 5 there are three stretches: from the old experience to the old maximum, from
  // 0 to the old maximum again, then from 0 to the present experience on the present maximum.
  // Without a new level there is one stretch, on the old maximum.
  int length = isLast && now.lv > paramUp->old_lv ? now.max_exp : paramUp->old_max_exp;
  gauge_->OnUpdate = {this, [this, length](int exp) { showExp(exp, length); }};
  gauge_->OnEnd = {this, [this, isLast] { isLast ? StopSE() : reachLevel(); }};
  gauge_->StartAnimation(from, isLast ? now.exp : length, speed);
  isParamUpEnd = isLast;
}

void CellParamInfoItem::reachLevel() {
  Sound::Play(SE::SE_00_0053);
  // The level goes up before count is called, since count decides by it whether this is the last
  // stretch.
  showRise(++shownLv);
  if (riseAnim) riseAnim->setTrigger("entry");
  count(0);
}

void CellParamInfoItem::SkipExpAnime() {
  if (!hasGain()) return;
  StopExpAnime();
  auto& now = *paramUp->param;
  showExp(now.exp, now.max_exp);
  showRise(paramUp->old_lv < now.lv ? now.lv : 0);
  isParamUpEnd = true;
}

// Nothing of the count that was may reach a row that shows someone else.
void CellParamInfoItem::StopExpAnime() {
  if (gauge_) {
    // Both callbacks are cleared before the gauge is forced to finish; an end reported with OnEnd
    // still in place would start the next level.
    gauge_->OnUpdate = nullptr;
    gauge_->OnEnd = nullptr;
    gauge_->ForceFinish();
  }
  StopSE();
}

void CellParamInfoItem::PlaySE() {
  // holdsSound lets a row count only once. When three rows start, the sound is played for the
  // first and SEPlayCnt reaches 3.
  if (std::exchange(holdsSound, true)) return;
  if (SEPlayCnt++ == 0) seChannnel = Sound::Play(SE::SE_01_0043);
}

void CellParamInfoItem::StopSE() {
  if (!std::exchange(holdsSound, false)) return;
  // The last row to let go stops the sound. A channel of -1 means that none is playing.
  if (--SEPlayCnt == 0 && seChannnel != -1) Sound::Stop(std::exchange(seChannnel, -1));
}

// ---------------------------------------------------------------- skills

void CellSkillInfoItem::Set(const platform::Shared<::HttpRequest::Chara::SvCharaSkillGet>& get) {
  auto& skill = *get->skill;
  oldLvText->setText(std::to_string(get->old_lv));
  newLvText->setText(std::to_string(skill.lv));
  auto base = Context::data().basedata()->GetCharaSkillBase(skill.id);
  skillNameText->setText(base ? base->name : "");
  // Walks over a copy of the list, as removing a child changes the original.
  for (auto* old : std::vector(nullSkillIcon->children())) old->remove();
  using Icon = Vexa::Common::UI::IdolSkillIconView::SkillIconView;
  auto icon = QRVFW::uGUI::Manager::Create<Icon>("Prefabs/UI/Common/ui_skill_icon_item",
                                                 {.root = nullSkillIcon, .layer = QRVFW::uGUI::Layer::UI});
  if (icon) icon->OnInitialize(skill.id, true);
}

}  // namespace Vexa::Scenes::Training::ChapterResult
