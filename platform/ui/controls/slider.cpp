/*
 * Turns a finger's place on a track into a value, for sliders and scroll bars, and anchors the
 * fill and handle to match. Touches are measured on the area around the moving part, turned round
 * for reversed directions, and handed to the setter. It clamps the value, places the parts and
 * only then tells listeners, so they find everything in its new state.
 */
#include "platform/ui/controls/slider.h"

#include "platform/core/rect.h"

KNOWN(platform::Slider)
KNOWN(platform::ScrollBar)

namespace platform {
namespace {

// Stretches an object over a part of its parent, from `from` to `to` on one axis.
void span(const Ref<Node>& node, int axis, float from, float to) {
  if (!node || !node->rect()) return;
  Vec2 min = node->rect()->lowerAnchor(), max = node->rect()->upperAnchor();
  min[axis] = from, max[axis] = to;
  node->rect()->setAnchors(min, max);
}

// Where a touch lies on an area, from 0 to 1 on one axis.
float partOf(const Ref<Node>& area, const PointerEvent& event, int axis) {
  Vec2 local;
  if (!area || !area->rect() || !EventSystem::localPoint(*area, event.position, event.camera.get(), local))
    return 0;
  Box box = area->rect()->box();
  float length = box.size()[axis];
  // The box may begin below 0: from -50 to 50, a touch at 25 gives 0.75. A touch past the ends
  // gives less than 0 or more than 1.
  return length > 0 ? (local[axis] - (axis ? box.y : box.x)) / length : 0;
}

}  // namespace

// ---------------------------------------------------------------- slider

void Slider::awake() {
  Selectable::awake();
  place();
}

void Slider::setRange(float min, float max) {
  min_ = min, max_ = max;
  setValue(value_);
  // The setter returns early when the value survives the new range, yet its part changes: 5 falls
  // from 0.5 to 0.25 when 0 to 10 becomes 0 to 20.
  place();
}

void Slider::set(float value, bool tells) {
  // std::clamp needs an upper bound that isn't below the lower one.
  value = std::clamp(value, min_, std::max(min_, max_));
  if (whole_) value = std::nearbyint(value);
  if (value == std::exchange(value_, value)) return;
  place();
  if (tells) onValueChanged_(value_);
}

void Slider::place() {
  float part = isReversed(direction_) ? 1 - normalizedValue() : normalizedValue();
  int axis = axisOf(direction_);
  span(fill_, axis, isReversed(direction_) ? part : 0, isReversed(direction_) ? 1 : part);
  span(handle_, axis, part, part);
}

void Slider::onPointerDown(PointerEvent& event) {
  Selectable::onPointerDown(event);
  follow(event);
}
void Slider::onDrag(PointerEvent& event) { follow(event); }

void Slider::follow(const PointerEvent& event) {
  if (!isInteractable()) return;
  Ref<Node> area = handle_ ? handle_->parent() : fill_ ? fill_->parent() : Ref<Node>(&node());
  float part = partOf(area, event, axisOf(direction_));
  setNormalizedValue(std::clamp(isReversed(direction_) ? 1 - part : part, 0.f, 1.f));
}

// ---------------------------------------------------------------- scroll bar

void ScrollBar::awake() {
  Selectable::awake();
  place();
}

void ScrollBar::setSize(float size) {
  size = std::clamp(size, 0.f, 1.f);
  if (size != std::exchange(size_, size)) place();
}

void ScrollBar::set(float value, bool tells) {
  value = std::clamp(value, 0.f, 1.f);
  if (value == std::exchange(value_, value)) return;
  place();
  if (tells) onValueChanged_(value_);
}

void ScrollBar::place() {
  // Only 1 - size is left to travel: with size 0.2 and value 0.5 the handle covers 0.4 to 0.6.
  float from = (isReversed(direction_) ? 1 - value_ : value_) * (1 - size_);
  span(handle_, axisOf(direction_), from, from + size_);
}

float ScrollBar::pointAlong(const PointerEvent& event) const {
  float part = partOf(handle_ ? handle_->parent() : nullptr, event, axisOf(direction_));
  return isReversed(direction_) ? 1 - part : part;
}

// A tap beside the handle moves it one length on.
void ScrollBar::onPointerDown(PointerEvent& event) {
  Selectable::onPointerDown(event);
  if (!isInteractable() || size_ >= 1) return;
  float point = pointAlong(event), from = value_ * (1 - size_);
  // With size 0.2 the value steps by 0.25, which shifts the handle by 0.25 * 0.8, its own length.
  // Size 1 would divide by 0 and has returned above.
  if (point < from)
    setValue(value_ - size_ / (1 - size_));
  else if (point > from + size_)
    setValue(value_ + size_ / (1 - size_));
}

// Keeps the finger's distance from the handle's start, so that it doesn't jump. With size 0.2 and
// value 0.5, a grip at 0.45 is 0.05; dragged to 0.65, the value becomes 0.6 / 0.8 = 0.75.
void ScrollBar::onBeginDrag(PointerEvent& event) { grip_ = pointAlong(event) - value_ * (1 - size_); }

void ScrollBar::onDrag(PointerEvent& event) {
  if (isInteractable() && size_ < 1) setValue((pointAlong(event) - grip_) / (1 - size_));
}

}  // namespace platform
