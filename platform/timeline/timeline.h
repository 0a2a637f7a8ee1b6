#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/core/component.h"

namespace platform {

class Director;

// A timeline is a template: an object for each track with the track's component, and below it one for each
// clip, named as the clip is shown to people. New kinds are classes.
//   <node name="Main"><ShotTrack/><node name="wide"><ShotClip start="0" end="4"/></node></node>
//
// While a director plays it, each clip is told when it is entered and left, and between that once a frame to
// prepare and to process. Their objects stand outside the world: awake, update and the like never run on
// them.
class TimelineClip : public Component {
 public:
  FIELDS(start, end, easeIn, easeOut, speed, offset)

  double start = 0, end = 1;      // in seconds of the timeline; it is left at its end
  float easeIn = 0, easeOut = 0;  // where clips of a track overlap they blend by themselves
  double speed = 1, offset = 0;   // of what it plays

  // When the director takes it up or renews its graph. What it keeps while playing has to begin anew here.
  virtual void built(Director&) {}
  // The time has come or jumped into it. A short clip that a frame skips begins and ends in that frame.
  virtual void begin() {}
  // Also when the director stops or is switched off; only after a beginning.
  virtual void ended() {}
  virtual void prepare() {}
  // `bound` is what the track moves: an object, a component or none.
  virtual void process([[maybe_unused]] const Ref<Tracked>& bound) {}

  double time() const { return time_; }  // in what it plays
  double duration() const { return end - start; }
  float weight() const { return weight_; }  // 0 outside, between 0 and 1 while it blends
  bool playing() const { return playing_; }

 private:
  friend class Director;
  void moveTo(double time);

  double time_ = 0;
  float weight_ = 0, blendIn_ = 0, blendOut_ = 0;
  bool playing_ = false;
};

// A track switched off (`setEnabled`) plays nothing, and its clips end. That works while it plays, too.
class TimelineTrack : public Component {
 public:
  FIELDS(target)

  // In the order of its objects.
  const std::vector<TimelineClip*>& clips() const { return clips_; }

  virtual void built(Director&) {}
  // Once a frame, after its clips: all of them, also those of weight 0.
  virtual void mix(const Ref<Tracked>& bound);

  // The name by which objects are bound to it.
  const std::string& name() const { return node().name(); }
  const Ref<Tracked>& bound() const { return source_ && !isBound_ ? source_->bound() : bound_; }

 protected:
  double now() const { return now_; }  // of the whole timeline

 private:
  friend class Director;
  // What it moves as long as nobody binds anything: the same as the track of that name, or an object below
  // the director's.
  std::string target;
  std::vector<TimelineClip*> clips_;
  Ref<Tracked> bound_;
  bool isBound_ = false;
  const TimelineTrack* source_ = nullptr;
  double now_ = 0;
};

// Clips of any kind, each with its own effect.
class ScriptTrack final : public TimelineTrack {};

}  // namespace platform
