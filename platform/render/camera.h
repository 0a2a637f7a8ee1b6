#pragma once

#include <functional>
#include <vector>

#include "platform/core/callback.h"
#include "platform/core/component.h"
#include "platform/core/math.h"
#include "platform/render/screen.h"

namespace platform {

class Texture;

// Looks at the world along its object's z axis, x to the right and y upwards. By default it shows a screen in
// UI units around itself. It draws while it is active, lower depths first.
class Camera final : public Component {
 public:
  enum class Clear { Color, Depth, None };  // what it wipes before it draws; Color wipes the depth as well

  MEMBERS(orthographic, halfHeight, fieldOfView, near, far, depth, cullingMask, clear, background, viewport)

  bool orthographic() const { return orthographic_; }
  void setOrthographic(bool orthographic) { orthographic_ = orthographic; }
  float halfHeight() const { return halfHeight_; }  // of what an orthographic one shows
  void setHalfHeight(float height) { halfHeight_ = height; }
  float fieldOfView() const { return fieldOfView_; }  // from bottom to top, in degrees
  void setFieldOfView(float degrees) { fieldOfView_ = degrees; }
  float near() const { return near_; }
  float far() const { return far_; }
  void setRange(float near, float far) { near_ = near, far_ = far; }
  float depth() const { return depth_; }
  void setDepth(float depth) { depth_ = depth; }
  // One bit for each of the 32 layers of objects.
  std::uint32_t cullingMask() const { return cullingMask_; }
  void setCullingMask(std::uint32_t mask) { cullingMask_ = mask; }
  bool shows(int layer) const { return cullingMask_ >> layer & 1; }
  Clear clear() const { return clear_; }
  void setClear(Clear clear) { clear_ = clear; }
  Color background() const { return background_; }
  void setBackground(Color color) { background_ = color; }
  // The part of the screen that it fills, 0 to 1.
  Box viewport() const { return viewport_; }
  void setViewport(Box part) { viewport_ = part; }
  Vec2 pixelSize() const { return viewport_.size() * kScreenSize; }
  // Where it draws instead of on the screen; none: there.
  const std::shared_ptr<Texture>& target() const { return target_; }
  void setTarget(std::shared_ptr<Texture> target) { target_ = std::move(target); }
  // What it draws on the screen becomes a picture first, with smooth edges, and `show` lays it there. `matte`
  // tells how little solid shapes shine in it, see Renderer::setMatte.
  struct Finish {
    std::function<void(const Texture& picture)> show;
    float matte = 0;
  };
  const Finish& finish() const { return finish_; }
  void setFinish(Finish finish) { finish_ = std::move(finish); }

  // Points of the screen are in UI units from its lower left corner, points of the viewport go from 0 to 1.
  // z is the distance from the camera along its view.
  Vec3 worldToScreen(Vec3 world) const;
  Vec3 screenToWorld(Vec3 screen) const;
  Vec3 worldToViewport(Vec3 world) const;
  Vec3 viewportToWorld(Vec3 point) const;
  Vec3 screenToViewport(Vec3 screen) const;
  Vec3 viewportToScreen(Vec3 point) const;
  // The line of sight through a point of the screen; its direction has length 1.
  struct Ray {
    Vec3 origin, direction;
  };
  Ray ray(Vec2 screen) const;

  Mat4 view() const;  // world to camera, which looks along +z
  Mat4 projection() const;

  // The active one whose object has the tag "MainCamera", else the first that draws on the screen.
  static Ref<Camera> main();
  // All active ones in the order of drawing: those with a target first.
  static std::vector<Ref<Camera>> all();
  // Where the first one stands that sees objects of that layer in perspective.
  static Vec3 viewerOf(int layer);

  // Around each camera's drawing. Before it other pictures can be made, which phones pay for once its own has
  // begun; after it something can be laid over.
  static Event<Camera&>& beforeDrawing();
  static Event<Camera&>& afterDrawing();

  void enable() override;
  void disable() override;

 private:
  Vec2 reach(float distance) const;

  float near_ = -1000, far_ = 1000;
  bool orthographic_ = true;
  float halfHeight_ = kScreenSize.y / 2, fieldOfView_ = 60, depth_ = 0;
  std::uint32_t cullingMask_ = 0xFFFFFFFF;
  Clear clear_ = Clear::Color;
  Color background_{0, 0, 0, 1};
  Box viewport_{0, 0, 1, 1};
  std::shared_ptr<Texture> target_;
  Finish finish_;
};

// Whoever shows something hands it to the renderer for each camera; lower orders come first.
struct Drawer {
  Drawer(int order, std::function<void(const Camera&)> draw);
};

}  // namespace platform
