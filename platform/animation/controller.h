#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/ease.h"

namespace platform {

// What an animator plays, as content/animators describes it: states on layers, the transitions between
// them, and how each state moves the objects.
// Times with their values: "0 0.8 0.2 1".
struct AnimatorKeys : std::vector<Vec2> {};
bool fromText(AnimatorKeys& keys, std::string_view text);

struct AnimatorState {
  struct Track {
    FIELDS(object, property, ease, keys)
    std::string object;        // path below the animator's object; empty: the object itself
    std::string property;      // see properties.h
    Ease ease = Ease::Linear;  // between two keys
    AnimatorKeys keys;
    float at(float time) const;
  };
  struct Event {
    FIELDS(time, call, number)
    float time = 0;
    std::string call;
    int number = 0;
  };
  FIELDS(name, tag, length, speed, loop, next, fade, motion, track, event)
  static constexpr float kLength = 0.3f;
  std::string name, tag;
  std::string motion;  // of the bones below the object; it gives the length, too, when none is written
  float length = kLength, speed = 1;
  bool loop = false;
  std::string next;  // entered by itself when this one has ended
  float fade = 0;    // seconds that entering it takes to blend in
  std::vector<Track> track;
  std::vector<Event> event;
};

struct AnimatorTransition {
  FIELDS(from, to, trigger, flag, unless, number, equals, after, fade)
  std::string from;  // empty: from any state
  std::string to;
  std::string trigger, flag, unless;  // a trigger that is set, a bool that is true or false
  std::string number;                 // an int that has the value of `equals`
  int equals = 0;
  float after = 0;  // not before this normalised time
  float fade = 0;
};

struct AnimatorLayer {
  FIELDS(from, state, transition)
  std::string from;                  // where its motions begin: one or more bones. Empty: the whole figure
  std::vector<AnimatorState> state;  // the first one is entered by itself
  std::vector<AnimatorTransition> transition;
  const AnimatorState* find(std::string_view name) const;
};

struct AnimatorController {
  FIELDS(layer)
  std::vector<AnimatorLayer> layer;

  // By its path below content/animators, without extension. Null, with a log line, when it can't be read.
  static std::shared_ptr<const AnimatorController> get(std::string_view path);
  // One that doesn't lie there, from its XML.
  static std::shared_ptr<const AnimatorController> read(const std::string& name, std::string_view xml);
  // Asked first for names that aren't among the files; the open bundles answer.
  static inline std::shared_ptr<const AnimatorController> (*elsewhere)(std::string_view name) = nullptr;
  // Serves where none is given: any trigger and any play enters a state of that name.
  static std::shared_ptr<const AnimatorController> standard();
};

}  // namespace platform
