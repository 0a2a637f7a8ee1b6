#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/controller.h"
#include "platform/animation/motion.h"
#include "platform/animation/properties.h"
#include "platform/core/component.h"

namespace platform {

// Plays animations on an object and tells its components when they have ended; windows, scene changes
// and stories wait for that. A later animation cancels the running one, which then reports nothing more.
class Animator final : public Component {
 public:
  FIELDS(controller, speed, unscaled, state)

  // What plays on a layer. One on which nothing plays is like one that holds at its end.
  struct Info {
    std::string name, tag;
    float length = 0, normalizedTime = 1;
    bool loop = false, standard = true;
    bool isName(std::string_view other) const { return name == other; }
    // While the standard controller holds at an animation's end, any tag is answered yes.
    bool isTag(std::string_view other) const { return standard ? normalizedTime >= 1 : tag == other; }
  };

  // A trigger stays set until a transition takes it.
  void setTrigger(std::string_view name);
  void resetTrigger(std::string_view name);
  void resetTriggers() { triggers_.clear(); }
  void setInteger(std::string_view name, int value);
  void setBool(std::string_view name, bool value);
  int integer(std::string_view name) const;
  bool boolean(std::string_view name) const { return integer(name) != 0; }

  void play(std::string_view state, int layer = 0, float normalizedTime = 0);
  void crossFade(std::string_view state, float seconds, int layer = 0);
  // Goes on by that time inside the call; with 0 it just takes the triggers that are set.
  void advance(float seconds);
  // From the start, with everything where it was before the first animation.
  void restart();

  Info current(int layer = 0) const;
  bool inTransition(int layer = 0) const;
  float speed = 1;
  bool unscaled = false;
  void setController(std::string path);
  const std::string& controllerPath() const { return controller; }

  void awake() override;
  void enable() override;
  void disable() override;

 private:
  friend struct Animators;
  struct Bound {
    const AnimatorState::Track* track;
    AnimatedValue value;
    float from;  // what it blends in from
  };
  struct Playing {
    AnimatorState own;  // the standard controller's, under the name that was asked for
    const AnimatorState* state = nullptr;
    float length = 0, time = 0, fade = 0;
    float since = 0;  // seconds since it was entered; a fade may last longer than the state
    bool ended = false;
    int entries = 0;  // rises with each state entered
    std::vector<Bound> bound;
    std::shared_ptr<const Motion> motion;
    std::shared_ptr<const Held> before;  // how the figure stood when the state was entered
  };
  // What one of the template's states adds: calls at its end, and a length of its own.
  struct Extra {
    FIELDS(name, calls, length)
    std::string name, calls;
    float length = 0;
  };

  bool standard() const { return controller.empty(); }
  void checkTrigger(std::string_view name) const;
  void enter(int layer, std::string_view name, float fade, float normalizedTime = 0);
  bool takeTransition(int layer);
  void step(int layer, float seconds);
  static void pose(Playing& playing);
  static float shareOf(const Playing& playing);  // how far it has been blended in
  void moveBones();
  // What they call may enter another state or change the controller: false then.
  bool fire(int layer, float from, float to);
  bool callEnd(int layer);
  int entries(int layer) const {
    return layer < static_cast<int>(layers_.size()) ? layers_[layer].entries : -1;
  }
  AnimatedValue& value(const AnimatorState::Track& track);

  std::string controller;
  bool switchedOff_ = false;  // it alone, on an object that is shown
  std::vector<Extra> state;
  std::shared_ptr<const AnimatorController> played_;
  std::vector<Playing> layers_;
  Pose pose_;
  std::vector<std::string> triggers_;
  std::map<std::string, int, std::less<>> numbers_;
  std::map<std::string, std::pair<AnimatedValue, float>, std::less<>>
      values_;  // with what they were at first
};

}  // namespace platform
