#include "game/minigame/live/song_time.h"

#include "framework/sound/bgm_player.h"
#include "platform/core/clock.h"

namespace Vexa::Scenes::MiniGame::MG00 {

float songStep(double now) {
  using Music = QRVFW::CRI::Sound::BGM::Player;
  constexpr double kJump = 0.15;  // seconds; less is made up for without anybody noticing
  constexpr double kHitch = 5;    // more isn't one: another tune may still be heard
  constexpr double kShare = 0.15, kMost = 0.3;
  float frame = platform::Clock::delta();
  if (frame <= 0 || platform::Clock::scale() != 1 || !Music::Playing()) return frame;
  double heard = Music::GetPosition();
  if (heard <= 0) return frame;  // it hasn't begun, or has ended
  double behind = heard - (now + frame);
  // After a hitch the clock jumps: nobody should hear the same beat twice.
  if (behind > kJump && behind < kHitch) return frame + static_cast<float>(behind);
  if (std::abs(behind) > kJump) {
    Music::SetPosition(now + frame);
    return frame;
  }
  return frame + static_cast<float>(std::clamp(behind * kShare, -kMost * frame, kMost * frame));
}

}  // namespace Vexa::Scenes::MiniGame::MG00
