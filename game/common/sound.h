#pragma once

#include <functional>
#include <string>

#include "game/common/cues.h"
#include "platform/core/node.h"

namespace Vexa::Util::Sound {

struct BGM_List {
  static int getNum() { return static_cast<int>(BGM_ID::_total); }
  // Empty for an unknown id.
  static std::string getName(BGM_ID id);
};

// What the home screen's music depends on; the screens fill it.
struct MusicHooks {
  // The file that the last reply for the home screen named; empty when there is none.
  std::function<std::string()> homeMusic = [] { return std::string(); };
};
MusicHooks& musicHooks();

// The game's way to sound: effects by their cue, music with a cross-fade, the sounds of every button.
class Player {
 public:
  static void initSoundPlayer(const platform::Ref<platform::Node>& parent);
  static void disporseSoundPlayer();

  // The sheets of the three enumerations of cues.
  enum Sheet { SE, SE_MINIGAME, SE_DRAMA };
  static const char* getCueName(Sheet sheet);

  // Returns the channel, -1 when nothing plays: no sound is cut off for a new one.
  static int Play(Vexa::Sound::SE cue);
  static int Play(Vexa::Sound::SE_MINIGAME cue);
  static int Play(Vexa::Sound::SE_DRAMA cue);
  static int PlayOk() { return Play(Vexa::Sound::SE::SE_00_0002); }
  static int PlayCancel() { return Play(Vexa::Sound::SE::SE_00_0010); }
  static void Stop(int channel);
  static bool IsPlay(int channel);

  // Goes on with what plays already.
  static void PlayBGM(const std::string& name, bool reset = false);
  static void PlayBGM(BGM_ID id, bool reset = false) { PlayBGM(BGM_List::getName(id), reset); }
  static void PlayHomeBGM();
  static void BgmStop(bool fade);
  static bool nowPlaying(const std::string& name) { return name == nowPlayBGM; }
  static inline std::string nowPlayBGM;  // empty when there is no music
  // Music is 6 dB lower while somebody speaks, unless whoever directs it wants it as it is.
  static inline bool lowersMusic = true;
};

}  // namespace Vexa::Util::Sound
