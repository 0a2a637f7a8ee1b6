#pragma once

#include "platform/core/component.h"
#include "platform/core/math.h"

namespace platform {

// The rectangle of a UI object. Its edges hang on the parent's rectangle by anchors (0 to 1 on each
// axis); `size` is what it adds to the space between them, `place` the way from the anchors to its pivot.
// The object's local position follows from it.
class Rect final : public Component {
 public:
  FIELDS(anchorMin, anchorMax, pivot, place, size)

  Vec2 lowerAnchor() const { return anchorMin; }
  Vec2 upperAnchor() const { return anchorMax; }
  void setAnchors(Vec2 min, Vec2 max) { anchorMin = min, anchorMax = max, changed(); }
  Vec2 pivotPoint() const { return pivot; }
  void setPivot(Vec2 value) { pivot = value, changed(); }
  Vec2 anchoredPosition() const { return place; }
  void setAnchoredPosition(Vec2 value) { place = value, changed(); }
  Vec2 sizeDelta() const { return size; }
  void setSizeDelta(Vec2 value) { size = value, changed(); }
  // The distances of the lower left and upper right corner from their anchors.
  Vec2 offsetMin() const { return place - size * pivot; }
  Vec2 offsetMax() const { return place + size * (Vec2(1) - pivot); }
  void setOffsets(Vec2 min, Vec2 max);

  // The rectangle around the object's own origin.
  Box box() const;
  float width() const { return box().width; }
  float height() const { return box().height; }
  // Changes the size so, keeping the anchors.
  void setWidth(float width);
  void setHeight(float height);
  // Fills the parent.
  void stretch();
  // Whether its size differs from the one at the last call. The UI toolkit tells the components then.
  bool takeResize();

 private:
  friend class Node;
  void changed();
  Vec2 parentSize() const;
  Vec2 localPlace() const;  // the pivot's place in the parent's own coordinates
  void takeLocalPlace(Vec2 position);

  Vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f}, place{0}, size{100};
  mutable Vec2 actual_{0};  // kept by Node::refresh
  Vec2 told_{-1};
};

}  // namespace platform
