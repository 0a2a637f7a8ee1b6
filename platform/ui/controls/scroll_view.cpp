/*
 * Moves a content rectangle behind a viewport, by drags, by its own speed and by bars. Dragging
 * places the content relative to where the drag began, and lateUpdate() measures its speed, lets
 * it run on after the release, and brings it back when it is over an edge. wayBack() holds the
 * rule for the edges that both of them use. lateUpdate() also brings the bars up to date and
 * reports a changed position, whoever changed it.
 */
#include "platform/ui/controls/scroll_view.h"

#include "platform/animation/ease.h"
#include "platform/core/clock.h"
#include "platform/core/rect.h"

KNOWN(platform::ScrollView)

namespace platform {
namespace {

// Pulled over its edge, the content follows less and less.
float stretched(float over, float length) {
  // Grows ever more slowly towards the full length: with a length of 300, a pull of 100 gives
  // about 46 and one of 240 about 92.
  return length > 0 ? (1 - 1 / (std::abs(over) * 0.55f / length + 1)) * length * (over < 0 ? -1.f : 1.f) : 0;
}

}  // namespace

void ScrollView::awake() {
  for (int axis = 0; axis < 2; ++axis)
    if (auto& bar = axis ? verticalBar_ : horizontalBar_)
      bar->onValueChanged().add({this, [this, axis](float part) { setNormalizedPosition(axis, part); }});
}

void ScrollView::disable() {
  dragging_ = false;
  velocity_ = {0, 0};
}

Vec2 ScrollView::contentPosition() const { return content_->rect()->anchoredPosition(); }
void ScrollView::setContentPosition(Vec2 position) { content_->rect()->setAnchoredPosition(position); }

// Gives both boxes in the viewport's own coordinates, so that they can be compared directly.
ScrollView::Bounds ScrollView::bounds() const {
  const Node& view = *viewport();
  Box box = content_->rect()->box();
  Vec3 low = view.toLocal(content_->toWorld({box.x, box.y, 0}));
  Vec3 high = view.toLocal(content_->toWorld({box.right(), box.top(), 0}));
  return {view.rect()->box(), {low.x, low.y, high.x - low.x, high.y - low.y}};
}

// Tells how far the content, once moved by way, would have to go to be within its edges; zero on
// an axis where it is. In a view from 0 to 300, long content whose top is at 250 gets 50 upwards.
Vec2 ScrollView::wayBack(Vec2 way) const {
  Vec2 back(0);
  if (movement_ == Movement::Unrestricted) return back;
  auto [view, content] = bounds();
  for (int axis = 0; axis < 2; ++axis) {
    if (!scrolls(axis)) continue;
    float viewLow = axis ? view.y : view.x, viewHigh = axis ? view.top() : view.right();
    float low = (axis ? content.y : content.x) + way[axis],
          high = (axis ? content.top() : content.right()) + way[axis];
    // What fits entirely stays at its beginning: left, and top.
    bool fits = high - low <= viewHigh - viewLow;
    if (axis ? (fits || high < viewHigh) : (fits || low > viewLow))
      back[axis] = axis ? viewHigh - high : viewLow - low;
    else if (axis ? low > viewLow : high < viewHigh)
      back[axis] = axis ? viewLow - low : viewHigh - high;
  }
  return back;
}

Vec2 ScrollView::normalizedPosition() const {
  if (!content_) return Vec2(0);
  auto [view, content] = bounds();
  // With 900 units of content in a view of 300 the room is 600; content reaching 450 below the
  // view is at 0.75.
  Vec2 room = content.size() - view.size(), way = Vec2(view.x, view.y) - Vec2(content.x, content.y);
  Vec2 position;
  for (int axis = 0; axis < 2; ++axis)
    position[axis] = room[axis] > 0 ? way[axis] / room[axis] : way[axis] > 0 ? 1.f : 0.f;
  return position;
}

void ScrollView::setNormalizedPosition(Vec2 position) {
  setNormalizedPosition(0, position.x);
  setNormalizedPosition(1, position.y);
}

void ScrollView::setNormalizedPosition(int axis, float position) {
  if (!content_) return;
  auto [view, content] = bounds();
  float room = content.size()[axis] - view.size()[axis];
  float now = axis ? view.y - content.y : view.x - content.x;
  if (room < 0) position = static_cast<float>(axis);  // it fits, and stays at its beginning
  Vec2 place = contentPosition();
  // Adds the difference between the distance now and the one wanted. At the top, with a room of
  // 600, asking for 0.75 moves the content up by 600 - 450 = 150.
  place[axis] += now - room * position;
  // Otherwise speed left from before would carry it away from the place just set.
  velocity_[axis] = 0;
  setContentPosition(place);
}

// A finger put down stops content that is still running.
void ScrollView::onPrepareDrag(PointerEvent&) { velocity_ = {0, 0}; }

void ScrollView::onBeginDrag(PointerEvent& event) {
  if (!content_) return;
  dragging_ = EventSystem::localPoint(*viewport(), event.position, event.camera.get(), pressed_);
  started_ = last_ = contentPosition();
}

void ScrollView::onDrag(PointerEvent& event) {
  Vec2 point;
  if (!dragging_ || !EventSystem::localPoint(*viewport(), event.position, event.camera.get(), point)) return;
  // Measured from the start of the drag, not from the last event, so that the stretching is
  // applied to the whole pull and does not add up.
  Vec2 way = started_ + point - pressed_ - contentPosition();
  for (int axis = 0; axis < 2; ++axis)
    if (!scrolls(axis)) way[axis] = 0;
  Vec2 over = -wayBack(way), size = viewport()->rect()->box().size();
  bool pulls = movement_ == Movement::Elastic && !event.wheel;  // over the edge
  // Takes off what goes over the edge and, for an elastic pull, gives back the stretched part of
  // it.
  for (int axis = 0; axis < 2; ++axis)
    if (over[axis] != 0) way[axis] -= over[axis] - (pulls ? stretched(over[axis], size[axis]) : 0);
  setContentPosition(contentPosition() + way);
}

void ScrollView::onEndDrag(PointerEvent& event) {
  dragging_ = false;
  if (event.wheel) stopMovement();  // it has gone the whole way
}

void ScrollView::lateUpdate() {
  if (!content_ || !content_->rect()) return;
  float seconds = Clock::unscaledDelta();
  Vec2 position = contentPosition();
  if (!dragging_ && seconds > 0) {
    // Nothing below may run while dragging, or it would work against the finger.
    Vec2 back = wayBack({0, 0});
    for (int axis = 0; axis < 2; ++axis) {
      if (back[axis] != 0 && movement_ == Movement::Elastic) {
        position[axis] =
            smoothed(position[axis], position[axis] + back[axis], velocity_[axis], elasticity_, seconds);
        if (std::abs(velocity_[axis]) < 1) velocity_[axis] = 0;
      } else if (inertia_ && velocity_[axis] != 0) {
        // slowing_ is the share of speed left after a second; the power makes that independent of
        // the frame rate.
        velocity_[axis] *= std::pow(slowing_, seconds);
        if (std::abs(velocity_[axis]) < 1) velocity_[axis] = 0;
        position[axis] += velocity_[axis] * seconds;
      } else {
        velocity_[axis] = 0;
      }
    }
    if (position != contentPosition()) setContentPosition(position);
    // Clamped content is moved first and then put back inside, within the same frame, so it isn't
    // seen over the edge.
    if (movement_ == Movement::Clamped)
      if (Vec2 inside = wayBack({0, 0}); inside != Vec2(0)) setContentPosition(contentPosition() + inside);
  }
  position = contentPosition();
  // The speed blends in the newest movement: a fifth of it in a frame of 0.02 seconds, all of it
  // from 0.1 seconds on. Without elapsed time there is nothing to divide by.
  if (dragging_ && inertia_ && seconds > 0)
    velocity_ = glm::mix(velocity_, (position - last_) / seconds, std::min(seconds * 10, 1.f));
  updateBars();
  // last_ is renewed in each pass that gets here, as the next frame's speed is measured from it.
  if (position == std::exchange(last_, position)) return;
  onValueChanged_(normalizedPosition());
}

// A bar is there while there is something to scroll.
void ScrollView::updateBars() {
  if (!horizontalBar_ && !verticalBar_) return;
  auto [view, content] = bounds();
  for (int axis = 0; axis < 2; ++axis)
    if (auto& bar = axis ? verticalBar_ : horizontalBar_) {
      bar->setSize(content.size()[axis] > 0 ? view.size()[axis] / content.size()[axis] : 1);
      // Half a unit of tolerance keeps rounding from showing a bar for content that just fits.
      bar->node().setActive(view.size()[axis] + 0.5f < content.size()[axis]);
      // Silent, since the listener added in awake() would set the position again and take away the
      // speed.
      bar->setValueSilently(normalizedPosition()[axis]);
    }
}

}  // namespace platform
