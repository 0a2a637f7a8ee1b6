#pragma once

#include "framework/core/verbose.h"
#include "framework/sound/channels.h"

namespace Vexa::Sound {
enum class SE : std::int32_t;  // the game's cues of the sheet "SE"
}

namespace QRVFW::CRI::Sound::SE {

struct Verbose : Common::Verbose<Verbose> {};

// Plays short sounds on a fixed number of channels. Nothing is cut for a new sound unless the caller names
// the channel.
class Player {
 public:
  static constexpr int CHANNEL_MAX = 8;

  static void Initialize(const platform::Ref<platform::Node>& parent, int channelNum = CHANNEL_MAX);
  static bool Ready() { return channels.ready(); }

  // Loads a sheet unless it is loaded: a downloaded one, or one that the game brings with it.
  static void AddCueSheet(const std::string& name, bool builtIn = false, bool useAwb = false);
  static void AddCueSheetPathName(const std::string& path, const std::string& name, bool useAwb = false);
  // Ends what plays from it.
  static void RemoveCueSheet(const std::string& name);
  // Lets go of all sheets. What plays goes on.
  static void Clear() { cueSheetList.clear(); }

  // Returns the channel, or -1 when there is no such sheet or no free channel.
  static int Play(const std::string& sheet, int id, int channel = -1);
  static int Play(const std::string& sheet, const std::string& cue, int channel = -1);
  static int Play(Vexa::Sound::SE cue) { return Play("SE", static_cast<int>(cue)); }
  static void Stop() { channels.stop(); }
  static void Stop(int channel) { channels.stop(channel); }

  static void SetAisac(int channel, const std::string& control, float value);
  static void SetSelectorLabel(int channel, const std::string& selector, const std::string& label);
  static void SetVolume(float volume);
  static float GetVolume();
  static platform::Ref<platform::SoundSource> GetSource(int channel) { return channels.source(channel); }
  static platform::SoundStatus GetStatus(int channel) { return channels.status(channel); }

 private:
  static int choose(const std::string& sheet, int channel);
  static inline Channels channels;
  static inline OwnSheets cueSheetList;
};

}  // namespace QRVFW::CRI::Sound::SE
