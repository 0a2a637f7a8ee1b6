#pragma once

#include <vector>

#include "platform/core/math.h"
#include "platform/core/node.h"
#include "platform/core/tree.h"

namespace platform {

class Camera;
class Graphic;

// One finger on the screen, as it is handed to whoever it concerns. Points are in pixels from the screen's
// lower left corner, as the cameras count them.
struct PointerEvent {
  Vec2 position{0};
  Vec2 pressPosition{0};
  Vec2 delta{0};  // since the last frame
  bool dragging = false;
  bool wheel = false;  // no finger: the mouse's wheel drags
  Ref<Node> hit;       // the topmost object under it now
  Ref<Node> pressed;   // who took the press
  Ref<Node> dragged;   // who takes the drag
  Ref<Camera> camera;  // the one that shows what was under it when it came down
};

// What an object can be told. An event goes to the object that was hit or the nearest above that has a
// component with the interface, and there to all such components.
struct PointerDownHandler {
  virtual void onPointerDown(PointerEvent& event) = 0;
  virtual ~PointerDownHandler() = default;
};
struct PointerUpHandler {
  virtual void onPointerUp(PointerEvent& event) = 0;
  virtual ~PointerUpHandler() = default;
};
struct PointerEnterHandler {
  virtual void onPointerEnter(PointerEvent& event) = 0;
  virtual ~PointerEnterHandler() = default;
};
struct PointerExitHandler {
  virtual void onPointerExit(PointerEvent& event) = 0;
  virtual ~PointerExitHandler() = default;
};
struct PointerClickHandler {
  virtual void onPointerClick(PointerEvent& event) = 0;
  virtual ~PointerClickHandler() = default;
};
// The finger is down where a drag may begin: whatever still moves there can stop.
struct PrepareDragHandler {
  virtual void onPrepareDrag(PointerEvent& event) = 0;
  virtual ~PrepareDragHandler() = default;
};
struct BeginDragHandler {
  virtual void onBeginDrag(PointerEvent& event) = 0;
  virtual ~BeginDragHandler() = default;
};
struct DragHandler {
  virtual void onDrag(PointerEvent& event) = 0;
  virtual ~DragHandler() = default;
};
struct EndDragHandler {
  virtual void onEndDrag(PointerEvent& event) = 0;
  virtual ~EndDragHandler() = default;
};
// The mouse's wheel turned over what a finger could drag, forward when above 0. A list of pages takes it
// itself; any other is dragged a little way.
struct WheelHandler {
  virtual void onWheel(int notches) = 0;
  virtual ~WheelHandler() = default;
};
// The return key, for the selected object.
struct SubmitHandler {
  virtual void onSubmit() = 0;
  virtual ~SubmitHandler() = default;
};
struct SelectHandler {
  virtual void onSelect() = 0;
  virtual void onDeselect() = 0;
  virtual ~SelectHandler() = default;
};

struct Hit {
  Ref<Node> node;
  Ref<Graphic> graphic;
  Ref<Camera> camera;
};

// Sends touches to the UI objects under them, one finger at a time. Nothing is sent while it is switched off;
// touches themselves can still be read.
class EventSystem final : public Component {
 public:
  // The one that is active; none while it is off or missing.
  static Ref<EventSystem> current();

  // Everything that a touch at this point would meet, topmost first.
  static std::vector<Hit> hitTest(Vec2 screenPoint);
  // Where an object stands on the screen, seen by its canvas's camera.
  static Vec2 screenPoint(const Node& node);
  // The point of the object's own plane under a point of the screen. False when the camera can't see it
  // there.
  static bool localPoint(const Node& node, Vec2 screenPoint, const Camera* camera, Vec2& local);

  // Clicks the object itself, wherever it stands. False when it takes no clicks.
  static bool click(const Ref<Node>& node, PointerEvent event = {});
  // Calls that handler of each of the object's own components. False when none has it.
  template <class Handler, class... Args>
  static bool send(const Ref<Node>& node, void (Handler::*call)(Args...), std::type_identity_t<Args>... args);
  // The nearest object, itself or above, with an active component of that interface.
  template <class Handler>
  static Ref<Node> taker(const Ref<Node>& node);

  // The object that keys and text go to.
  static Ref<Node> selected();
  static void select(const Ref<Node>& node);
  // The return key was pressed.
  static void submit();

  // One frame's touch: `down` while the finger is on the screen. The input module calls it.
  static void touch(Vec2 screenPoint, bool down);
  // Lets go of what is pressed without a click.
  static void cancelTouch();

  void enable() override;
  void disable() override;
};

// Hands the touches to the event system at the start of each frame. Both can be switched off.
class InputModule final : public Component {
 public:
  static Ref<InputModule> current();
  void enable() override;
  void disable() override;
};

template <class Handler>
Ref<Node> EventSystem::taker(const Ref<Node>& node) {
  for (Ref<Node> at = node; at; at = at->parent())
    for (auto& component : at->allComponents())
      if (component->isActive() && dynamic_cast<Handler*>(component.get())) return at;
  return {};
}

template <class Handler, class... Args>
bool EventSystem::send(const Ref<Node>& node, void (Handler::*call)(Args...),
                       std::type_identity_t<Args>... args) {
  if (!node) return false;
  bool sent = false;
  for (auto& handler : node->components<Component>()) {
    auto* taker = handler && handler->isActive() ? dynamic_cast<Handler*>(handler.get()) : nullptr;
    if (!taker) continue;
    guarded([&] { (taker->*call)(args...); }, "a pointer event", *handler);
    sent = true;
  }
  return sent;
}

}  // namespace platform
