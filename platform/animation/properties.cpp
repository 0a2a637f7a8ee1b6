/*
 * Turns the name of an animated property into a getter and a setter bound to one node. The table
 * maps names to factories; binding looks one up and calls it with the node, and the built-in
 * closures hold a Ref to that node and work on its local transform or its active flag. Other
 * modules add to the same table, so their names have to be in before something binds them.
 */
#include "platform/animation/properties.h"

#include <map>

namespace platform {
namespace {

// The place is animated as a way from where the object stands.
AnimatedProperty way(int axis) {
  return [axis](Node& node) {
    Ref<Node> held = &node;
    // Shared by pointer because getter and setter, and copies of them, have to agree on one
    // number.
    auto shown = std::make_shared<float>(0.f);
    return AnimatedValue{[shown] { return *shown; },
                         [held, shown, axis](float value) {
                           Vec3 place = held->localPosition();
                           // Only the difference to the last value is added, so moves made by
                           // others survive: with x at 100, setting 10 gives 110, and setting 4
                           // then adds -6 for 104.
                           place[axis] += value - std::exchange(*shown, value);
                           held->setLocalPosition(place);
                         }};
  };
}

AnimatedProperty scale(bool x, bool y) {
  return [x, y](Node& node) {
    Ref<Node> held = &node;
    return AnimatedValue{[held, x] { return x ? held->localScale().x : held->localScale().y; },
                         [held, x, y](float value) {
                           Vec3 scale = held->localScale();
                           if (x) scale.x = value;
                           if (y) scale.y = value;
                           held->setLocalScale(scale);
                         }};
  };
}

AnimatedProperty rotation(int axis) {
  return [axis](Node& node) {
    Ref<Node> held = &node;
    return AnimatedValue{[held, axis] { return held->localEuler()[axis]; },
                         [held, axis](float value) {
                           Vec3 degrees = held->localEuler();
                           degrees[axis] = value;
                           held->setLocalEuler(degrees);
                         }};
  };
}

AnimatedValue active(Node& node) {
  Ref<Node> held = &node;
  return {[held] { return held->active() ? 1.f : 0.f; },
          [held](float value) {
            // An animation that sets this each frame calls setActive only when the state flips.
            // Exactly 0.5 counts as off.
            if (held->active() != (value > 0.5f)) held->setActive(value > 0.5f);
          }};
}

std::map<std::string, AnimatedProperty, std::less<>>& properties() {
  // Built at the first call, so static initialisers elsewhere can add to it in whatever order they
  // run.
  static std::map<std::string, AnimatedProperty, std::less<>> table = {
      {"x", way(0)},
      {"y", way(1)},
      {"z", way(2)},
      {"scale", scale(true, true)},
      {"scale_x", scale(true, false)},
      {"scale_y", scale(false, true)},
      {"rotation", rotation(2)},
      {"rotation_x", rotation(0)},
      {"rotation_y", rotation(1)},
      {"active", active},
  };
  return table;
}

}  // namespace

void addAnimatedProperty(std::string name, AnimatedProperty property) {
  // A name that is there already gets the new property.
  properties()[std::move(name)] = std::move(property);
}

AnimatedValue bindAnimatedValue(std::string_view name, Node& node) {
  auto found = properties().find(name);
  if (found != properties().end()) return found->second(node);
  Log::error("unknown animated property " + std::string(name) + " on " + node.path());
  return {};
}

}  // namespace platform
