#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/animation/controller.h"
#include "platform/animation/motion.h"
#include "platform/animation/properties.h"
#include "platform/timeline/timeline.h"

namespace platform {

// Moves the bound object: its bones by a motion, and what stands on and below it by tracks of values, which
// are written as an animator's are.
class AnimationClip final : public TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, motion, from, loop, track)
  std::string motion;
  std::string
      from;  // where the motion begins: one or more bones. It then lies over those of the whole figure
  bool loop = false;
  std::vector<AnimatorState::Track> track;

  double length() const;  // of what it plays, in its own seconds

  void built(Director&) override;

 private:
  friend class AnimationTrack;
  std::shared_ptr<const Motion> read_;
  std::vector<int> values_;  // of the track's list, one for each of its own
};

// Between two clips the object stays as the first one left it; before the first, as it begins.
class AnimationTrack final : public TimelineTrack {
 public:
  void built(Director&) override;
  void mix(const Ref<Tracked>& bound) override;

 private:
  // A number that clips move, and what they want of it in this frame.
  struct Value {
    AnimatedValue value;
    float atFirst = 0, sum = 0, weight = 0;
  };
  void prepare(const Ref<Node>& object);
  const AnimationClip* resting() const;
  void move(const AnimationClip& clip, double time, float weight, float& sum);

  Ref<Node> object_;
  Pose pose_;
  std::vector<Value> values_;
};

// Shows the bound object while one of its clips plays, and hides it else.
class ActivationTrack final : public TimelineTrack {
 public:
  void mix(const Ref<Tracked>& bound) override;
};

class LightClip final : public TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, color, white, strength)
  Color color;
  float white = 0;  // how much white is mixed in, 0 to 1: faces stay faces
  float strength = 1;
};

// Colours the light on the bound object, or what comes from behind. Where no clip is, it is dark.
class LightTrack final : public TimelineTrack {
 public:
  FIELDS_AFTER(TimelineTrack, back)
  void mix(const Ref<Tracked>& bound) override;

 private:
  bool back = false;
};

// How the lamps below the bound object turn.
class BeamClip final : public TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, aim, after)
  Vec4 aim{0};  // see Beams
  float after = 0;
};

class BeamTrack final : public TimelineTrack {
 public:
  void mix(const Ref<Tracked>& bound) override;
};

// What is bound, as an object; of a component it is the one that it stands on.
Ref<Node> boundNode(const Ref<Tracked>& bound);

}  // namespace platform
