#pragma once

// Nothing in the game leads here so far.

#include <string>
#include <vector>

#include "game/common/cues.h"  // a template names them
#include "game/common/sound.h"
#include "platform/core/component.h"

namespace Vexa::Scenes::MiniGame::Common {

// Plays sounds, each so many seconds from now.
class MGEffectSE final : public platform::Component {
 public:
  template <class Cue>
  struct Timed {
    FIELDS(mTime, mSENo)
    float mTime = 0;
    Cue mSENo{};
  };
  using SETimeDataSE = Timed<Vexa::Sound::SE>;
  using SETimeDataDrama = Timed<Vexa::Sound::SE_DRAMA>;
  using SETimeDataMiniGame = Timed<Vexa::Sound::SE_MINIGAME>;
  FIELDS(mSETimeDataSE, mSETimeDataDrama, mSETimeDataMiniGame)

  void AddEffect(float time, Vexa::Sound::SE cue) { mSETimeDataSE.push_back({time, cue}); }
  void AddEffect(float time, Vexa::Sound::SE_DRAMA cue) { mSETimeDataDrama.push_back({time, cue}); }
  void AddEffect(float time, Vexa::Sound::SE_MINIGAME cue) { mSETimeDataMiniGame.push_back({time, cue}); }
  void update() override;

 private:
  std::vector<SETimeDataSE> mSETimeDataSE;
  std::vector<SETimeDataDrama> mSETimeDataDrama;
  std::vector<SETimeDataMiniGame> mSETimeDataMiniGame;
};

struct TimeSEData {
  FIELDS(mTime, mName)
  float mTime = 0;
  std::string mName;
};

// The crackle of particles.
class ParticleSE final : public platform::Component {
 public:
  FIELDS(cueName, mSESet)
  std::vector<TimeSEData> mSESet;
  void update() override;

 private:
  std::string cueName = "SE";  // the sheet
  float Count = 0;
};

}  // namespace Vexa::Scenes::MiniGame::Common
