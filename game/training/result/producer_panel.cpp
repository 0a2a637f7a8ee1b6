/*
 * Shows the experience and story points that a chapter has brought the producer, and runs the
 * gauge up from the old level to the new one. SetExp must come first, as both the animation and
 * the skipping of it read the stored user. count() fills the gauge for one level and reachLevel()
 * goes on to the next, so the two call each other until the new level is shown.
 */
#include "game/training/result/producer_panel.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/training/result/ratio.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::Training::ChapterResult::PLevelEpisodeView)

namespace Vexa::Scenes::Training::ChapterResult {

using Sound = Util::Sound::Player;
using Vexa::Sound::SE;

void PLevelEpisodeView::awake() {
  headlineUserLevel->setText("プロデューサーランク");
  headlineDetail->setText("ストーリーポイント");
}

void PLevelEpisodeView::showExp(int exp, int maxExp) {
  playerNextExp->setText(amount(maxExp - exp));
  playerExpGaugeImg->setFillAmount(Ratio(exp, maxExp));
}

void PLevelEpisodeView::SetExp(const User& up) {
  user = up;
  playerLvText->setText(std::to_string(up->old_lv));
  playerExpUpText->setText("+" + amount(up->add_exp));
  showExp(up->old_exp, up->old_max_exp);
}

void PLevelEpisodeView::SetEpisodePoint(int points, bool bonus) {
  episodePointText->setText("+" + amount(points));
  episodeBonusIconObj->setActive(bonus);
}

void PLevelEpisodeView::StartExpAnime(platform::Callback<> done) {
  done_ = std::move(done);
  if (!gauge_) gauge_ = node().add<Vexa::Common::UI::AnimationGauge>();
  seChannel = Sound::Play(SE::SE_01_0043);
  shownLv = user->old_lv;
  count(user->old_exp);
}

// Through the shown level. Those between the first and the last are as long as the first.
void PLevelEpisodeView::count(int from) {
  auto& now = *user->user;
  bool isLast = shownLv >= now.lv;
  // From level 3 to 5, level 3 runs from old_exp to old_max_exp, level 4 from 0 to old_max_exp,
  // and level 5 from 0 to the new exp out of the new max_exp.
  int length = isLast && now.lv > user->old_lv ? now.max_exp : user->old_max_exp;
  gauge_->OnUpdate = {this, [this, length](int exp) { showExp(exp, length); }};
  gauge_->OnEnd = {this, [this, isLast] {
                     if (!isLast) return reachLevel();
                     StopSE();
                     std::exchange(done_, nullptr)();
                   }};
  gauge_->StartAnimation(from, isLast ? now.exp : length, 1);
}

void PLevelEpisodeView::reachLevel() {
  Sound::Play(SE::SE_00_0053);
  playerLvText->setText(std::to_string(++shownLv));
  if (riseAnim) riseAnim->setTrigger("entry");
  count(0);
}

void PLevelEpisodeView::SkipExpAnime(const platform::Callback<>& done) {
  if (gauge_) {
    // The handlers go first, so that finishing the gauge can't start another level.
    gauge_->OnUpdate = nullptr;
    gauge_->OnEnd = nullptr;
    gauge_->ForceFinish();
  }
  auto& now = *user->user;
  playerLvText->setText(std::to_string(now.lv));
  playerExpUpText->setText("+" + amount(user->add_exp));
  showExp(now.exp, now.max_exp);
  StopSE();
  done();
}

void PLevelEpisodeView::StopSE() {
  // -1 means that nothing plays, so the end, a skip and disable() may all call this.
  if (seChannel != -1) Sound::Stop(std::exchange(seChannel, -1));
}

}  // namespace Vexa::Scenes::Training::ChapterResult
