/*
 * Keeps the list of active cameras and converts points between world, viewport and screen.
 * Conversions in both directions and the projection rest on reach(), which gives half of the
 * visible extent at a distance, so they agree with what is drawn. Cameras enter the list in
 * enable() and leave it in disable(); all() gives them in drawing order, from which main() and
 * viewerOf() choose.
 */
#include "platform/render/camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "platform/core/loop.h"
#include "platform/render/texture.h"

KNOWN(platform::Camera)

namespace platform {
namespace {

// In the order in which they became active.
std::vector<Ref<Camera>> cameras;

// The comma expression registers the clean-up while the program starts. Listeners of both events
// are lost at a reset and must be added again.
const bool kReset = (Loop::atReset([] {
                       cameras.clear();
                       Camera::beforeDrawing().clear();
                       Camera::afterDrawing().clear();
                     }),
                     true);

}  // namespace

void Camera::enable() { cameras.push_back(this); }
void Camera::disable() { std::erase(cameras, Ref<Camera>(this)); }

// The key puts a camera with a target and depth 5 before one on the screen with depth -1. Equal
// keys keep the order of activation.
std::vector<Ref<Camera>> Camera::all() {
  std::erase_if(cameras, [](auto& camera) { return !camera; });
  std::vector<Ref<Camera>> sorted;
  std::ranges::copy_if(cameras, std::back_inserter(sorted), [](auto& camera) { return camera->isActive(); });
  // What is filmed for others must be there when they draw.
  std::ranges::stable_sort(sorted, {},
                           [](auto& camera) { return std::pair(!camera->target(), camera->depth()); });
  return sorted;
}

Ref<Camera> Camera::main() {
  auto sorted = all();
  auto tagged = std::ranges::find_if(sorted, [](auto& camera) { return camera->node().tag == "MainCamera"; });
  if (tagged != sorted.end()) return *tagged;
  auto shown = std::ranges::find_if(sorted, [](auto& camera) { return !camera->target(); });
  if (shown != sorted.end()) return *shown;
  // Here each active camera has a target, or there is none at all.
  return sorted.empty() ? nullptr : sorted.front();
}

Vec3 Camera::viewerOf(int layer) {
  for (auto& camera : all())
    if (!camera->orthographic() && camera->shows(layer)) return camera->node().position();
  return {0, 1, 10};
}

// Made at the first call, so that static objects elsewhere can subscribe whatever the order of
// initialisation.
Event<Camera&>& Camera::beforeDrawing() {
  static Event<Camera&> event;
  return event;
}
Event<Camera&>& Camera::afterDrawing() {
  static Event<Camera&> event;
  return event;
}

// ---------------------------------------------------------------- points

// Half of what it shows at that distance.
Vec2 Camera::reach(float distance) const {
  Vec2 pixels = pixelSize();
  if (target_) pixels = viewport_.size() * Vec2(target_->width(), target_->height());
  // With 60 degrees at distance 10 the half height is 10 * tan(30°), about 5.77. An orthographic
  // camera ignores the distance.
  float height = orthographic_ ? halfHeight_ : distance * std::tan(glm::radians(fieldOfView_) / 2);
  return {height * (pixels.y > 0 ? pixels.x / pixels.y : 1), height};
}

// The object's scale is left out, so it doesn't change the picture.
Mat4 Camera::view() const {
  return glm::inverse(glm::translate(Mat4(1), node().position()) * glm::mat4_cast(node().rotation()));
}

Mat4 Camera::projection() const {
  Vec2 half = reach(1);
  if (orthographic_) return glm::orthoLH_NO(-half.x, half.x, -half.y, half.y, near_, far_);
  // The default range of -1000 to 1000 gives a near plane of 0.1 in perspective.
  float near =
      std::max(near_, far_ / 10000);  // in perspective nothing is seen at the eye itself or behind it
  return glm::frustumLH_NO(-half.x * near, half.x * near, -half.y * near, half.y * near, near, far_);
}

Vec3 Camera::worldToViewport(Vec3 world) const {
  Vec3 seen(view() * Vec4(world, 1));
  // Dividing by the reach gives -1 to 1 across the view. With a half height of 360, a point 180
  // above the centre lands at 180 / 360 / 2 + 0.5 = 0.75.
  Vec2 place = Vec2(seen) / reach(seen.z) / 2.f + Vec2(0.5f);
  return {place, seen.z};
}

Vec3 Camera::viewportToWorld(Vec3 point) const {
  Vec3 seen((Vec2(point) * 2.f - Vec2(1)) * reach(point.z), point.z);
  return node().position() + node().rotation() * seen;
}

Vec3 Camera::screenToViewport(Vec3 screen) const {
  // In a viewport that begins at 0.5 and is 0.5 wide, a point at 0.75 of the screen's width gives
  // (0.75 - 0.5) / 0.5 = 0.5.
  return {(Vec2(screen) / kScreenSize - Vec2(viewport_.x, viewport_.y)) / viewport_.size(), screen.z};
}

Vec3 Camera::viewportToScreen(Vec3 point) const {
  return {(Vec2(point) * viewport_.size() + Vec2(viewport_.x, viewport_.y)) * kScreenSize, point.z};
}

Vec3 Camera::worldToScreen(Vec3 world) const { return viewportToScreen(worldToViewport(world)); }
Vec3 Camera::screenToWorld(Vec3 screen) const { return viewportToWorld(screenToViewport(screen)); }

Camera::Ray Camera::ray(Vec2 screen) const {
  Vec3 far = screenToWorld(Vec3(screen, 1));
  // Orthographic rays are parallel, so the origin moves with the point instead of the direction.
  if (orthographic_) return {screenToWorld(Vec3(screen, 0)), node().rotation() * Vec3(0, 0, 1)};
  return {node().position(), glm::normalize(far - node().position())};
}

}  // namespace platform
