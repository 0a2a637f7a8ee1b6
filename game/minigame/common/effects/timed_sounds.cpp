/*
 * Plays sounds at set times, frame by frame, and drops each from its list once it has started, so
 * that it sounds once.
 */
#include "game/minigame/common/effects/timed_sounds.h"

#include "framework/sound/se_player.h"
#include "game/common/sound.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGEffectSE)
KNOWN(Vexa::Scenes::MiniGame::Common::ParticleSE)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Clock;

void MGEffectSE::update() {
  auto playDue = [](auto& list) {
    std::erase_if(list, [](auto& sound) {
      // Each sound has its own countdown, which begins when it is added.
      sound.mTime -= Clock::delta();
      if (sound.mTime > 0) return false;
      Util::Sound::Player::Play(sound.mSENo);
      return true;
    });
  };
  playDue(mSETimeDataSE);
  playDue(mSETimeDataDrama);
  playDue(mSETimeDataMiniGame);
}

void ParticleSE::update() {
  // Here the times stay fixed and one clock runs, so they all count from this component's first
  // update.
  Count += Clock::delta();
  std::erase_if(mSESet, [this](auto& sound) {
    if (Count <= sound.mTime) return false;
    QRVFW::CRI::Sound::SE::Player::Play(cueName, "se_live_06");
    return true;
  });
}

}  // namespace Vexa::Scenes::MiniGame::Common
