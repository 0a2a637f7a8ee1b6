#pragma once

#include "platform/ui/image.h"

namespace QRVFW::uGUI {

// An image cut to a polygon, which also is what touches can meet. Without points it is a rectangle.
class PolygonalImage2D final : public platform::Image {
 public:
  MEMBERS_AFTER(Image, points)

  // In the object's own coordinates; seen from the first point, the others go once round.
  const std::vector<platform::Vec2>& points() const { return points_; }
  void setPoints(std::vector<platform::Vec2> points);
  // The corners of its rectangle, or a little further in.
  void resetPoints() { setPoints(corners(0)); }
  void resetPointsSmaller() { setPoints(corners(0.05f)); }

  void populate(platform::Mesh& mesh) override;
  bool isTouchValid(platform::Vec2 screenPoint, const platform::Camera* camera) const override;

 private:
  std::vector<platform::Vec2> corners(float inwards) const;
  std::vector<platform::Vec2> outline() const { return points_.empty() ? corners(0) : points_; }

  std::vector<platform::Vec2> points_;
};

}  // namespace QRVFW::uGUI
