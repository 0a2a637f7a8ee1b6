#include "game/training/chapters/select/month_scenery.h"

#include "game/common/sound.h"
#include "platform/core/clock.h"

namespace Vexa::Scenes::Training::ChapterSelect {

static constexpr float kSpeed = 4;  // a fade takes a quarter of a second

void MonthScenery::show(const std::string& bg, const std::string& bgm) {
  if (!bg.empty()) monthBG = bg;
  if (!bgm.empty()) monthBGM = bgm;
  mode_.set(State::FadeOut);
}

// The place may be there already, and only the music has waited.
void MonthScenery::allow() {
  isOPenEffectEnd = true;
  if (monthBG == _chapterMonthBG) playMusic();
}

void MonthScenery::playMusic() {
  if (isOPenEffectEnd && monthBGM != _chapterMonthBGM)
    Util::Sound::Player::PlayBGM(_chapterMonthBGM = monthBGM);
}

void MonthScenery::fadeTo(float alpha) {
  fadeCount = std::clamp(alpha, 0.f, 1.f);
  if (auto image = bg_view ? bg_view->getImage() : nullptr) image->setAlpha(fadeCount);
}

void MonthScenery::FadeOut_Proc() {
  if (isHeld()) return;
  fadeTo(fadeCount - platform::Clock::delta() * kSpeed);
  if (fadeCount <= 0) mode_.set(State::Change);
}

void MonthScenery::Change_Proc() {
  if (isLoading) return;
  if (monthBG != _chapterMonthBG) {
    if (isHeld() || !bg_view) return;
    // One at a time, so that a late one can't take the place of the next.
    isLoading = true;
    _chapterMonthBG = monthBG;
    platform::Callback<> arrived{this, [this] { isLoading = false; }};
    return bg_view->SetBgFile(monthBG, arrived, arrived);
  }
  playMusic();
  mode_.set(State::FadeIn);
}

void MonthScenery::FadeIn_Init() { fadeTo(0); }
void MonthScenery::FadeIn_Proc() {
  fadeTo(fadeCount + platform::Clock::delta() * kSpeed);
  if (fadeCount >= 1) mode_.set(State::Wait);
}

}  // namespace Vexa::Scenes::Training::ChapterSelect
