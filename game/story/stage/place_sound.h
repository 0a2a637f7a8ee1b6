#pragma once

#include <array>
#include <string>

#include "platform/audio/sound_source.h"

// How a place sounds by itself: the sea, the wind, or the room. It stands beside the background manager and
// follows what that shows. Its sheet has a cue for each place, or for all whose names begin alike.
class PlaceSound final : public platform::Component {
 public:
  static constexpr const char* SHEET = "se_place";

  const std::string& Cue() const { return cue_; }  // empty while it is silent

  void awake() override;
  void update() override;
  void destroy() override;

 private:
  void follow(const std::string& place);

  // What is heard, and what gives way to it.
  std::array<platform::Ref<platform::SoundSource>, 2> sources_;
  std::string place_, cue_;
};
