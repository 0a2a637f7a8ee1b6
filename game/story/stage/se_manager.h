#pragma once

#include <map>
#include <string>

#include "framework/core/singleton.h"
#include "framework/sound/se_player.h"

// The sound effects of a story, each known by its sheet and cue, with volumes that change over time.
class DramaSEManager final : public QRVFW::Common::Singleton<DramaSEManager> {
 public:
  // A cue that plays already begins anew. Times are seconds; 0: at once.
  void Play(const std::string& sheet, const std::string& name, float time);
  void Stop(const std::string& sheet, const std::string& name, float time);
  void SetVolume(const std::string& sheet, const std::string& name, float volume, float time);
  void PlayFade(const std::string& sheet, const std::string& name, float to, float duration);
  void StopFade(const std::string& sheet, const std::string& name, float to, float duration);
  // Ends all that sounds.
  static void Dispose();

  void update() override;

 private:
  using Source = platform::Ref<platform::SoundSource>;
  struct Playing {
    int channel = -1;
    Source source;
    float from = 1, to = 1, time = 0, duration = 0;
    bool fades = false, stops = false;  // stops at the fade's end
  };
  void Play_(const std::string& sheet, const std::string& name, float vol);
  void Stop_(const std::string& key);
  void StartFade(const std::string& key, float to, float duration, bool isStop);

  std::map<std::string, Playing> playing_;
};
