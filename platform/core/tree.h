#pragma once

#include <memory>
#include <vector>

#include "platform/core/node.h"

namespace platform {

// All live objects, and what one frame does to them. The loop drives it; game code uses Node.
class Tree {
 public:
  static const std::vector<Node*>& top();
  static Routines& routines();
  // Rises whenever objects, their components or their order change.
  static std::uint32_t version();
  static void orderChanged();
  static std::size_t count();  // live objects, removed ones left out

  static void start();
  static void update();
  static void lateUpdate();
  static void destroyRemoved();
  static void pause(bool paused);
  // Tells all that the program ends, then removes them.
  static void quit();
  // Drops everything without further calls. For tests.
  static void clear();

  // An object outside the world that copies are made from: no hook runs on it or below it, and no
  // look-up finds it.
  static std::shared_ptr<Node> makeTemplate(std::string name);

 private:
  friend class Node;
  friend class Component;
  static std::vector<Node*>& tops();
  static void remove(Node& node);
  static bool isRemovedItself(const Node& node);
  static void join(Component& component);
  // Brings an object and all below it in line with the active flags, with the hooks that follow.
  static void applyActive(Node& node);
  // Wakes, enables or disables one component as its switch and its object say.
  static void settle(Component& component);
};

// Runs a hook as a boundary: what it throws is logged.
template <class F>
void guarded(F&& run, const char* what, const Component& component) {
  try {
    run();
  } catch (...) {
    Log::exception(std::string(what) + " of " + className(typeid(component)) + " on " +
                   component.node().path());
  }
}

}  // namespace platform
