#include "platform/ui/events.h"

#include "platform/core/clock.h"
#include "platform/core/loop.h"
#include "platform/input/input.h"
#include "platform/ui/ui_list.h"

KNOWN(platform::EventSystem)
KNOWN(platform::InputModule)

namespace platform {
namespace {

// A finger that moves further is dragging.
constexpr float kDragDistance = 10;

struct Finger {
  PointerEvent event;
  int id = 0;
  bool down = false;
  Ref<Node> clicked;  // who gets the click, as long as the finger comes up on it and no drag takes it away
  Ref<Node> entered;
};
Finger finger;
// What the mouse's wheel moves.
struct Wheel {
  PointerEvent event;
  float left = 0;  // of the way
};
Wheel wheel;
void turn(int notches);
void stopWheel();
Ref<Node> selection;
std::vector<Ref<EventSystem>> systems;
std::vector<Ref<InputModule>> modules;
const LoopStep kTouches(Phase::Outside, 10, [] {
  if (!EventSystem::current() || !InputModule::current()) return stopWheel();
  for (const EditKey& key : Input::keys())
    if (key.key == EditKey::Key::Enter) EventSystem::submit();
  // The finger that came down first counts until it goes up; one that was there before it doesn't take over.
  for (const Touch& touch : Input::touches()) {
    if (finger.down ? touch.id != finger.id : touch.phase != Touch::Phase::Began) continue;
    stopWheel();
    finger.id = touch.id;
    if (touch.phase == Touch::Phase::Cancelled)
      EventSystem::cancelTouch();
    else
      EventSystem::touch(touch.position, touch.phase != Touch::Phase::Ended);
    return;
  }
  EventSystem::cancelTouch();  // it went without a word
  turn(Input::wheel());
});
const bool kReset =
    (Loop::atReset([] { finger = {}, wheel = {}, selection = {}, systems.clear(), modules.clear(); }), true);

template <class T>
Ref<T> lastOf(std::vector<Ref<T>>& list) {
  std::erase_if(list, [](auto& entry) { return !entry || !entry->isActive(); });
  return list.empty() ? nullptr : list.back();
}

// Tells all objects between the old and the new one, and those above, that the finger left or came.
void enter(const Ref<Node>& node) {
  Ref<Node> left = finger.entered;
  if (left == node) return;
  finger.entered = node;
  for (Ref<Node> at = left; at && !(node && node->isBelow(*at)); at = at->parent())
    EventSystem::send(at, &PointerExitHandler::onPointerExit, finger.event);
  for (Ref<Node> at = node; at && !(left && left->isBelow(*at)); at = at->parent())
    EventSystem::send(at, &PointerEnterHandler::onPointerEnter, finger.event);
}

void press() {
  PointerEvent& event = finger.event;
  event.pressPosition = event.position;
  event.dragging = false;
  if (selection && EventSystem::taker<SelectHandler>(event.hit) != selection) EventSystem::select({});
  enter(event.hit);
  finger.clicked = EventSystem::taker<PointerClickHandler>(event.hit);
  Ref<Node> pressed = EventSystem::taker<PointerDownHandler>(event.hit);
  event.pressed = pressed ? pressed : finger.clicked;
  event.dragged = EventSystem::taker<DragHandler>(event.hit);
  EventSystem::send(event.dragged, &PrepareDragHandler::onPrepareDrag, event);
  EventSystem::send(pressed, &PointerDownHandler::onPointerDown, event);
}

void move() {
  PointerEvent& event = finger.event;
  enter(event.hit);
  if (!event.dragged || event.delta == Vec2(0)) return;
  if (!event.dragging) {
    if (glm::distance(event.position, event.pressPosition) < kDragDistance) return;
    EventSystem::send(event.dragged, &BeginDragHandler::onBeginDrag, event);
    event.dragging = true;
    if (event.pressed != event.dragged) {  // a list that moves takes the press from its buttons
      EventSystem::send(std::exchange(event.pressed, {}), &PointerUpHandler::onPointerUp, event);
      finger.clicked = {};
    }
  }
  EventSystem::send(event.dragged, &DragHandler::onDrag, event);
}

void release(bool clicks) {
  PointerEvent& event = finger.event;
  finger.down = false;
  if (!clicks) enter({});
  EventSystem::send(event.pressed, &PointerUpHandler::onPointerUp, event);
  if (clicks && finger.clicked && finger.clicked == EventSystem::taker<PointerClickHandler>(event.hit))
    EventSystem::send(finger.clicked, &PointerClickHandler::onPointerClick, event);
  if (event.dragging) EventSystem::send(event.dragged, &EndDragHandler::onEndDrag, event);
  enter({});
  event = {}, finger.clicked = {};
}

void stopWheel() {
  wheel.event.delta = Vec2(0);
  EventSystem::send(wheel.event.dragged, &EndDragHandler::onEndDrag, wheel.event);
  wheel = {};
}

// Drags the list under the mouse as a finger would that presses nothing. It goes up and to the left at once:
// a list follows only the way that it scrolls.
void turn(int notches) {
  constexpr float kNotch = 150, kPace = 15, kThere = 0.5f;
  PointerEvent& event = wheel.event;
  if (notches != 0) {
    std::vector<Hit> hits = EventSystem::hitTest(Input::pointer());
    // Sliders and fields take drags, too, but only lists want to know of their end.
    Ref<Node> list = hits.empty() ? nullptr : EventSystem::taker<EndDragHandler>(hits.front().node);
    // Turned back, it starts anew: it may have gone on after the list had come to its end.
    if (list != event.dragged || static_cast<float>(notches) * wheel.left < 0) {
      stopWheel();
      if (!list || EventSystem::send(list, &WheelHandler::onWheel, notches)) return;
      event.position = event.pressPosition = Input::pointer();
      event.hit = hits.front().node, event.camera = hits.front().camera;
      event.dragged = list, event.dragging = event.wheel = true;
      EventSystem::send(list, &PrepareDragHandler::onPrepareDrag, event);
      EventSystem::send(list, &BeginDragHandler::onBeginDrag, event);
    }
    wheel.left += static_cast<float>(notches) * kNotch;
  }
  if (!event.dragged) return;
  float way = wheel.left * std::min(Clock::unscaledDelta() * kPace, 1.f);
  wheel.left -= way;
  event.delta = {-way, way};
  event.position += event.delta;
  EventSystem::send(event.dragged, &DragHandler::onDrag, event);
  if (std::abs(wheel.left) < kThere) stopWheel();
}

}  // namespace

Ref<EventSystem> EventSystem::current() { return lastOf(systems); }
void EventSystem::enable() { systems.push_back(this); }
void EventSystem::disable() {
  if (!current()) cancelTouch();
}

Ref<InputModule> InputModule::current() { return lastOf(modules); }
void InputModule::enable() { modules.push_back(this); }
void InputModule::disable() {
  if (!current()) EventSystem::cancelTouch();
}

std::vector<Hit> EventSystem::hitTest(Vec2 screenPoint) { return UiList::instance().hitTest(screenPoint); }

void EventSystem::touch(Vec2 screenPoint, bool down) {
  if (!down && !finger.down) return;
  PointerEvent& event = finger.event;
  event.delta = finger.down ? screenPoint - event.position : Vec2(0);
  event.position = screenPoint;
  std::vector<Hit> hits = hitTest(screenPoint);
  event.hit = hits.empty() ? nullptr : hits.front().node;
  if (!finger.down) event.camera = hits.empty() ? nullptr : hits.front().camera;
  if (!std::exchange(finger.down, down))
    press();
  else if (down)
    move();
  else
    release(true);
}

void EventSystem::cancelTouch() {
  if (finger.down) release(false);
}

bool EventSystem::click(const Ref<Node>& node, PointerEvent event) {
  return send(node, &PointerClickHandler::onPointerClick, event);
}

Ref<Node> EventSystem::selected() { return selection; }

void EventSystem::select(const Ref<Node>& node) {
  if (node == selection) return;
  send(std::exchange(selection, node), &SelectHandler::onDeselect);
  if (selection == node) send(node, &SelectHandler::onSelect);
}

void EventSystem::submit() { send(selection, &SubmitHandler::onSubmit); }

}  // namespace platform
