#pragma once

#include <memory>
#include <string_view>
#include <type_traits>

#include "platform/core/fields.h"
#include "platform/core/routine.h"
#include "platform/core/tracked.h"

namespace platform {

// What gives an object its behaviour. A class overrides the calls that it needs; each is a boundary: what
// it throws is logged, and the game goes on.
class Component : public Tracked {
 public:
  // Inside the creating call when the object is active, else at its first activation.
  virtual void awake() {}
  // Before the first update, after the code that created the object.
  virtual void start() {}
  virtual void update() {}
  // After all updates, routines and animations of the frame.
  virtual void lateUpdate() {}
  // Whenever it begins or ends to take part in the frames.
  virtual void enable() {}
  virtual void disable() {}
  // At the end of the frame in which it was removed; only if it has been awake.
  virtual void destroy() {}
  // The size of the object's rectangle has changed.
  virtual void resized() {}
  virtual void pause([[maybe_unused]] bool paused) {}
  virtual void quit() {}

  Node& node() const { return *node_; }
  bool enabled() const { return enabled_; }
  void setEnabled(bool enabled);
  // Enabled, on an active object, and not removed.
  bool isActive() const;
  // Removes this component alone, at the end of the frame.
  void remove();
  bool removed() const { return removed_; }
  // What the UI toolkit tells its own classes apart by, in place of a cast for each in every frame.
  std::uint8_t role() const { return role_; }

  // Runs until it ends, is stopped, or the object is hidden or goes. Refused while the object is hidden.
  Ref<Running> startRoutine(Routine routine);
  void stopRoutines();

  // Look-ups on the component's own object.
  template <class T>
  Ref<T> component() const;
  template <class T>
  Ref<T> componentBelow(bool hidden = false) const;
  template <class T>
  Ref<T> componentAbove() const;

  // A new component of class T, not yet on an object.
  template <class T>
  static std::unique_ptr<T> make() {
    auto component = std::make_unique<T>();
    component->updates_ = overrides<T>();
    return component;
  }

 protected:
  // Set it in the constructor: its lateUpdate comes after all others.
  bool last_ = false;
  std::uint8_t role_ = 0;

 private:
  friend class Node;
  friend class Tree;
  // Whether a class does anything in update or lateUpdate, so that the others needn't be asked each frame.
  template <class T>
  static constexpr bool overrides() {
    if constexpr (requires { &T::update, &T::lateUpdate; })
      return !std::is_same_v<decltype(&T::update), void (Component::*)()> ||
             !std::is_same_v<decltype(&T::lateUpdate), void (Component::*)()>;
    else
      return true;  // private or overloaded in T
  }

  Node* node_ = nullptr;
  bool enabled_ = true, awake_ = false, active_ = false, started_ = false, removed_ = false;
  bool updates_ = true;
};

}  // namespace platform
