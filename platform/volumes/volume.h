#pragma once

#include <vector>

#include "platform/core/callback.h"
#include "platform/core/component.h"
#include "platform/render/camera.h"

namespace platform {

// A part of the world that can be met: a capsule along its object's y axis, or a ball when it isn't higher
// than wide. It pushes nothing; it only tells who comes.
class Volume final : public Component {
 public:
  MEMBERS(radius, height, centre)

  float radius() const { return radius_; }
  float height() const { return height_; }  // from end to end
  void setSize(float radius, float height) { radius_ = radius, height_ = height; }

  // Who is met on a straight way by a ball of that radius, the nearest first. A way can be as short as
  // nothing.
  struct Hit {
    Ref<Volume> volume;
    float share;  // of the way
  };
  static std::vector<Hit> along(Vec3 from, Vec3 to, float radius = 0);
  // What stands first under a point of the screen, within the camera's sight and on its layers. None:
  // nothing.
  static Ref<Volume> under(Vec2 screenPoint, const Camera& camera);

  void enable() override;
  void disable() override;

 private:
  friend class Traveller;
  // The share of the way at which the ball touches it; less than 0: never.
  float met(Vec3 from, Vec3 to, float radius) const;

  float radius_ = 0.5f, height_ = 1;
  Vec3 centre_{0};
};

// Something that flies: it tells each volume that it meets on its way since the last frame, however fast it
// is.
class Traveller final : public Component {
 public:
  MEMBERS(radius)
  // Once for each volume, until it has left it.
  Event<Ref<Volume>> onMeet;

  void enable() override { isUnderWay_ = false, inside_.clear(); }
  void lateUpdate() override;

 private:
  float radius_ = 0;
  bool isUnderWay_ = false;
  Vec3 before_{0};
  std::vector<Ref<Volume>> inside_;
};

}  // namespace platform
