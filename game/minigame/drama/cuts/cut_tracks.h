#pragma once

// Nothing in the game leads here so far.

#include "game/minigame/drama/cuts/film_cut.h"
#include "platform/animation/ease.h"

// What the cuts of a film tell the film, and the markers that show how each role did.

// Tells that the cut's score is due.
class VexaActionCallbackTrack final : public platform::TimelineTrack {};
class VexaActionCallbackClip final : public platform::TimelineClip {
 public:
  void built(platform::Director& director) override;
  void begin() override;

 private:
  platform::Ref<TimelineManagerAction> _mng;    // on the director's own object
  platform::Ref<TimelineManagerActionEx> cut_;  // else it is that of the cut
};

// Shows the bound marker, takes the role's photo at half-time and tells how she did. "LockA_OK" is of the
// role A.
class VexaTimelineAlignmentClip final : public platform::TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, position, position2, debug, m_size, FadeCurve)
  platform::Vec3 position{0}, position2{0};  // where the marker begins and ends; at 0 0 0 it doesn't move
  bool debug = false;                        // it stays where it is
  float m_size = 0;                          // of its child "cursor"; 0 is the usual one
  platform::Curve FadeCurve{{{0, 0, 0, 1}, {1, 1, 1, 0}}};

  void built(platform::Director& director) override;
  void ended() override;

 private:
  friend class VexaTimelineAlignmentTrack;
  using Node = platform::Ref<platform::Node>;
  void show(const Node& bound, const std::string& track);
  void appear(const std::string& track);
  void surround(const std::string& role, TimelineManagerActionEx::Outcome outcome);
  void takePhoto(const std::string& track);

  platform::Ref<TimelineManagerActionEx> m_mng;
  Node marker_, m_kirakira;
  bool m_captured = false;
};
class VexaTimelineAlignmentTrack final : public platform::TimelineTrack {
 public:
  // "LockC_OK" is of "C".
  static std::string roleOf(const std::string& track);
  void mix(const platform::Ref<platform::Tracked>& bound) override;
};
