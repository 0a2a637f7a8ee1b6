#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "platform/core/node.h"

// All sounds stand in cues.h, for whoever plays one.
namespace Vexa::Sound {
enum class SE : std::int32_t;
enum class SE_MINIGAME : std::int32_t;
enum class SE_DRAMA : std::int32_t;
}  // namespace Vexa::Sound

namespace Vexa::Util::Sound {

enum class BGM_ID : std::int32_t;

struct BGM_List {
  static int getNum();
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
  static int PlayOk();
  static int PlayCancel();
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
