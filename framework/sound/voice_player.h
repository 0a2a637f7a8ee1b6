#pragma once

#include "framework/core/verbose.h"
#include "framework/sound/channels.h"

namespace QRVFW::CRI::Sound::Voice {

struct Verbose : Common::Verbose<Verbose> {};

// Plays the characters' voices from cue sheets, each on a slot that lips can follow. Slot -1 stands for the
// first that is free.
class Player {
 public:
  static constexpr int PLAYER_MAX = 2;

  static void Initialize(const platform::Ref<platform::Node>& parent, int playerMax = PLAYER_MAX,
                         bool isAnalyzer = false) {
    slots.make("voice_source", parent, playerMax, isAnalyzer);
  }
  static bool Ready() { return slots.ready(); }
  static void Dispose() { slots.forget(); }

  // Loads a sheet unless it is loaded: a downloaded one, or one that the game brings with it.
  static void AddCueSheet(const std::string& name, bool builtIn = false);
  // Ends what plays from it.
  static void RemoveCueSheet(const std::string& name);
  // Lets go of all sheets. What plays goes on.
  static void Clear() { cueSheetList.clear(); }

  // Returns the slot, or -1 when nothing can be played. The sheet must have been added, whatever `builtIn`
  // says.
  static int Play(const std::string& sheet, int id, int idx = -1, bool builtIn = false);
  static int Play(const std::string& sheet, const std::string& cue, int idx = -1, bool builtIn = false);
  static void Stop() { slots.stop(); }
  static void Stop(int idx) { slots.stop(idx); }
  static bool IsPlaying(int idx);

  static void SetVolume(float volume);
  static float GetVolume();
  static platform::Ref<platform::SoundSource> GetPlayer(int idx) { return slots.source(idx); }
  static platform::Ref<Analyzer> GetAnalyzer(int idx) { return slots.analyzer(idx); }
  static float GetRms(int idx, int channel = 0);

 private:
  static inline Channels slots;
  static inline OwnSheets cueSheetList;
};

// Plays voices that come as loose files, NAME.hca, on slots of its own.
class HcaPlayer {
 public:
  static constexpr int PLAYER_MAX = 2;

  // The files themselves tell their channels and their rate.
  static void Initialize(const platform::Ref<platform::Node>& parent, int channelNum, int samplingRate,
                         int maxPathStrings, int playerMax = PLAYER_MAX, bool isAnalyzer = false);
  static bool Ready() { return slots.ready(); }
  static void Dispose();

  // From the folder `binder`, from the game's own sounds, or else from the downloaded files.
  static int Play(const std::string& hca, const std::string& binder = {}, int idx = -1, bool builtIn = false);
  static void Stop() { slots.stop(); }
  static void Stop(int idx) { slots.stop(idx); }
  static bool IsPlaying(int idx) { return slots.status(idx) == platform::SoundStatus::Playing; }

  static void SetVolume(float volume) { Player::SetVolume(volume); }
  static float GetVolume() { return Player::GetVolume(); }
  static platform::Ref<platform::SoundSource> GetPlayer(int idx) { return slots.source(idx); }
  static platform::Ref<Analyzer> GetAnalyzer(int idx) { return slots.analyzer(idx); }
  static float GetRms(int idx, int channel = 0);

 private:
  static inline Channels slots;
};

}  // namespace QRVFW::CRI::Sound::Voice
