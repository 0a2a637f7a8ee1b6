#pragma once

#include "platform/ui/controls/selectable.h"

namespace platform {

enum class Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
constexpr int axisOf(Direction direction) { return direction >= Direction::BottomToTop; }
constexpr bool isReversed(Direction direction) {
  return direction == Direction::RightToLeft || direction == Direction::TopToBottom;
}

// A number between two others, set by dragging. Its event comes inside the setter, when the value changes.
class Slider final : public Selectable, public PrepareDragHandler, public DragHandler {
 public:
  Slider() { pressedScale_ = 1; }
  MEMBERS_AFTER(Selectable, min, max, value, whole, direction, fill, handle, onValueChanged)

  float value() const { return value_; }
  void setValue(float value) { set(value, true); }
  void setValueSilently(float value) { set(value, false); }
  float min() const { return min_; }
  float max() const { return max_; }
  void setRange(float min, float max);
  bool wholeNumbers() const { return whole_; }
  void setWholeNumbers(bool whole) { whole_ = whole, setValue(value_); }
  // From 0 to 1.
  float normalizedValue() const { return max_ > min_ ? (value_ - min_) / (max_ - min_) : 0; }
  void setNormalizedValue(float part) { setValue(min_ + (max_ - min_) * part); }
  ContentEvent<float>& onValueChanged() { return onValueChanged_; }

  void awake() override;
  void onPointerDown(PointerEvent& event) override;
  void onPrepareDrag(PointerEvent&) override {}
  void onDrag(PointerEvent& event) override;

 private:
  void set(float value, bool tells);
  void place();
  void follow(const PointerEvent& event);

  float min_ = 0, max_ = 1, value_ = 0;
  bool whole_ = false;
  Direction direction_ = Direction::LeftToRight;
  Ref<Node> fill_, handle_;  // both hang in areas of their own, within which they move
  ContentEvent<float> onValueChanged_;
};

// Shows and moves what part of something is seen: `size` of it, at `value` from its beginning.
class ScrollBar final : public Selectable, public BeginDragHandler, public DragHandler {
 public:
  ScrollBar() { pressedScale_ = 1; }
  MEMBERS_AFTER(Selectable, value, size, direction, handle, onValueChanged)

  float value() const { return value_; }
  void setValue(float value) { set(value, true); }
  void setValueSilently(float value) { set(value, false); }
  float size() const { return size_; }
  void setSize(float size);
  Direction direction() const { return direction_; }
  ContentEvent<float>& onValueChanged() { return onValueChanged_; }

  void awake() override;
  void onPointerDown(PointerEvent& event) override;
  void onBeginDrag(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;

 private:
  void set(float value, bool tells);
  void place();
  float pointAlong(const PointerEvent& event) const;  // 0 to 1 on the bar

  float value_ = 0, size_ = 0.2f, grip_ = 0;
  Direction direction_ = Direction::LeftToRight;
  Ref<Node> handle_;
  ContentEvent<float> onValueChanged_;
};

}  // namespace platform
