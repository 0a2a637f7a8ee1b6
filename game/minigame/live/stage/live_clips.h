#pragma once

#include "platform/timeline/director.h"

// What clips of a live show tell the stage and hear from it.

class TimelineManagerMG00;

// What a special appeal's own timeline asks of the game.
enum class VexaLiveCallbackType : std::int32_t { Score, Wipe };

// Each type reaches the game once a show.
class VexaLiveCallbackTrack final : public platform::TimelineTrack {};
class VexaLiveCallbackClip final : public platform::TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, m_type, isNormalSuccess)
  VexaLiveCallbackType m_type = VexaLiveCallbackType::Score;
  bool isNormalSuccess = false;  // only where no appeal has a timeline of its own

  void built(platform::Director& director) override;
  void begin() override;

 private:
  platform::Ref<TimelineManagerMG00> stage_;
};

// Starts the music and the movies of one screen, which come out of the dark. With neither, the music stops.
class MoviePlayableScriptAsset final : public platform::TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, _movie, _tune, _endless, _fade, _index)
  std::vector<std::string> _movie;  // one after the other; empty names are passed over
  std::string _tune;
  bool _endless = false, _fade = false;
  int _index = 0;  // of the screen

  void built(platform::Director& director) override;
  void begin() override;
  void prepare() override;

 private:
  platform::Ref<TimelineManagerMG00> stage_;
  bool isSetUp_ = false, isFading_ = false;
};
