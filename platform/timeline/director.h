#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/timeline/timeline.h"

namespace platform {

// Plays a timeline on the objects that are bound to its tracks: by itself, or by hand.
//   auto director = stage->add<Director>();
//   director->setManual(true);
//   director->setTimeline(asset->as<Node>());
//   director->bind("CharaA", idol);
//   director->setTime(12.5);
//   director->evaluate();
class Director final : public Component {
 public:
  MEMBERS(timeline, manual, loops, playsAtOnce, speed)

  // Its own copy of that template, without bindings. None: nothing plays.
  void setTimeline(const Ref<Node>& timeline);
  bool hasTimeline() const { return root_ != nullptr; }
  // As the template has them. Whoever changes clips calls `rebuild`.
  const std::vector<TimelineTrack*>& tracks() const { return tracks_; }
  // The first of that name; null when there is none.
  TimelineTrack* track(std::string_view name) const;

  // What the first track of that name moves: an object, a component, or none. False when there is no such
  // track.
  bool bind(std::string_view track, const Ref<Tracked>& object);
  // What clips mean by a key: the scene's object that was put down under it, else the child of that name.
  void setReference(const std::string& key, const Ref<Node>& object) { references_[key] = object; }
  Ref<Node> reference(const std::string& key) const;

  double time() const { return time_; }
  // Nothing happens until it is evaluated, by hand or with the next frame.
  void setTime(double seconds) { time_ = std::max(seconds, 0.); }
  double duration() const { return duration_; }  // to the end of the last clip
  // Shows the present time at once. Switched off or hidden it shows nothing.
  void evaluate();
  // Ends what plays and lets all tracks and clips begin anew, at the time where it is.
  void rebuild();

  // Whether only `evaluate` moves it on.
  void setManual(bool manual) { manual_ = manual; }
  void setLoops(bool loops) { loops_ = loops; }
  void setSpeed(float speed) { speed_ = speed; }
  void play() { playing_ = true; }
  void pause() { playing_ = false; }
  void stop();  // and back to the beginning
  bool playing() const { return playing_; }

  void awake() override;
  void enable() override;
  void disable() override;

 private:
  friend struct Directors;
  void step(float seconds);
  void build();
  void findTarget(TimelineTrack& track) const;
  void endClips();
  template <class Call>
  bool tell(const Component& who, Call&& call);

  Ref<Node> timeline_;  // from the template
  bool manual_ = false, loops_ = false, playsAtOnce_ = true;
  float speed_ = 1;

  std::shared_ptr<Node> root_;  // holds the copy, outside the world
  std::vector<TimelineTrack*> tracks_;
  std::map<std::string, Ref<Node>> references_;
  double time_ = 0, duration_ = 0;
  std::optional<double> shown_;  // the time of the last evaluation; none: whatever comes next is a jump
  bool built_ = false, playing_ = false;
  int graph_ = 0;  // rises whenever what plays is cut off
};

}  // namespace platform
