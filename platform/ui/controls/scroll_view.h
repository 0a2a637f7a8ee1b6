#pragma once

#include "platform/core/content_event.h"
#include "platform/ui/controls/slider.h"
#include "platform/ui/events.h"

namespace platform {

// Moves its content under a finger, lets it run on, and brings it back inside.
class ScrollView : public Component,
                   public PrepareDragHandler,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler {
 public:
  enum class Movement { Unrestricted, Elastic, Clamped };

  MEMBERS(content, viewport, horizontal, vertical, movement, elasticity, inertia, slowing, horizontalBar,
          verticalBar, onValueChanged)

  Ref<Node> content() const { return content_; }
  void setContent(const Ref<Node>& content) { content_ = content; }
  // Its own object when none is given.
  Ref<Node> viewport() const { return viewport_ ? viewport_ : Ref<Node>(&node()); }
  bool scrolls(int axis) const { return axis ? vertical_ : horizontal_; }
  void setScrolls(bool horizontal, bool vertical) { horizontal_ = horizontal, vertical_ = vertical; }
  Movement movement() const { return movement_; }
  void setMovement(Movement movement) { movement_ = movement; }
  void setInertia(bool inertia) { inertia_ = inertia; }

  // Units a second.
  Vec2 velocity() const { return velocity_; }
  void setVelocity(Vec2 velocity) { velocity_ = velocity; }
  void stopMovement() { velocity_ = {0, 0}; }
  bool dragging() const { return dragging_; }

  // 0 to 1 from the left and from the bottom; a content that fits entirely is at 0 when it is at its
  // beginning.
  Vec2 normalizedPosition() const;
  void setNormalizedPosition(Vec2 position);
  void setNormalizedPosition(int axis, float position);
  ContentEvent<Vec2>& onValueChanged() { return onValueChanged_; }

  void awake() override;
  void disable() override;
  void lateUpdate() override;
  void onPrepareDrag(PointerEvent& event) override;
  void onBeginDrag(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onEndDrag(PointerEvent& event) override;

 protected:
  Vec2 contentPosition() const;
  virtual void setContentPosition(Vec2 position);

 private:
  // The viewport and the content, both in the viewport's own coordinates.
  struct Bounds {
    Box view, content;
  };
  Bounds bounds() const;
  // How far the content, moved by `way`, would have to go to be inside again.
  Vec2 wayBack(Vec2 way) const;
  void updateBars();

  Ref<Node> content_, viewport_;
  bool horizontal_ = false, vertical_ = true, inertia_ = true, dragging_ = false;
  Movement movement_ = Movement::Elastic;
  float elasticity_ = 0.1f;  // seconds that the way back takes
  float slowing_ = 0.135f;   // what is left of the speed after a second
  Ref<ScrollBar> horizontalBar_, verticalBar_;
  ContentEvent<Vec2> onValueChanged_;
  Vec2 velocity_{0}, pressed_{0}, started_{0}, last_{0};
};

}  // namespace platform
