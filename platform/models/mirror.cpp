/*
 * Draws the scene a second time from below a level floor and hands the picture to the floor's
 * material. enable listens for cameras about to draw; for each suitable one, draw prepares the
 * material and picture, partOf finds the piece of screen the floor covers, and a camera of its
 * own, made in start, renders it.
 */
#include "platform/models/mirror.h"

#include <glm/gtc/quaternion.hpp>

#include "platform/core/node.h"
#include "platform/models/solid.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/renderer.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"

KNOWN(platform::Mirror)

namespace platform {

void Mirror::start() {
  camera_ = Node::create("mirrored", &node())->add<Camera>();
  camera_->setEnabled(false);  // it draws only when it is told to
  camera_->setOrthographic(false);
}

void Mirror::enable() {
  listener_ = Camera::beforeDrawing().add({this, [this](Camera& camera) {
                                             // Those switched off draw for others: in a mirror no mirror
                                             // shines.
                                             bool isSeen = camera.enabled() && camera.shows(node().layer());
                                             if (camera_ && isSeen && !camera.orthographic()) draw(camera);
                                           }});
}

void Mirror::disable() { Camera::beforeDrawing().remove(listener_); }

// Of the picture, where the floor is on the screen.
Box Mirror::partOf(const Camera& seen) const {
  // Starts inside out, so the first corner sets both; a floor wholly beyond one side of the screen
  // ends with no width or height after the clamp.
  Vec2 low(1), high(0);
  for (float x : {low_.x, high_.x})
    for (float z : {low_.z, high_.z}) {
      Vec3 place = seen.worldToViewport(node().toWorld({x, 0, z}));
      if (place.z < seen.near()) return {0, 0, 1, 1};  // the camera stands on it
      low = glm::min(low, Vec2(place)), high = glm::max(high, Vec2(place));
    }
  low = glm::clamp(low - 0.01f, 0.f, 1.f), high = glm::clamp(high + 0.03f, 0.f, 1.f);
  // The viewport counts from below and the box from above: heights 0.2 to 0.5 give y = 0.5 and a
  // height of 0.3.
  return {low.x, 1 - high.y, high.x - low.x, high.y - low.y};
}

void Mirror::draw(Camera& seen) {
  auto solid = node().componentBelow<Solid>();
  Material* floor = solid ? solid->ownMaterial("floor") : nullptr;
  if (!floor) return;
  Vec2 size = allowed_ ? glm::max(Window::drawnSize() / static_cast<float>(shrink_), Vec2(1)) : Vec2(1);
  int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
  // The picture is kept from frame to frame and made anew only when its size changes.
  if (!picture_ || picture_->width() != width || picture_->height() != height)
    picture_ = Texture::makeTarget(width, height, true);
  floor->setShader("floor");
  floor->set("mirror", picture_);
  floor->set("tint", tint_);
  floor->set("still", still_);
  if (!allowed_) return Renderer::clear(*picture_);  // the same floor, with nothing in it
  // Equal bounds mean the floor hasn't been measured yet; its triangles are walked once.
  if (low_ == high_)
    for (Vec3 corner : solid->model()->triangles)
      low_ = glm::min(low_, corner), high_ = glm::max(high_, corner);
  Box part = partOf(seen);
  if (part.width <= 0 || part.height <= 0) return;

  // From below the floor: what it sees stands on its head in the mirror.
  const Vec3 kDown(1, -1, 1);
  Vec3 place = seen.node().position(), right = seen.node().rotation() * Vec3(1, 0, 0) * kDown,
       ahead = seen.node().rotation() * Vec3(0, 0, 1) * kDown;
  // As far below the floor as the camera is above it: floor at 1, camera at 3, result -1.
  place.y = 2 * node().position().y - place.y;
  camera_->node().setPosition(place);
  // The third axis is computed from the two mirrored ones. Mirroring all three would give a
  // reflection, which a quaternion can't hold.
  camera_->node().setRotation(glm::quat_cast(glm::mat3(right, glm::cross(ahead, right), ahead)));
  camera_->setFieldOfView(seen.fieldOfView());
  camera_->setRange(seen.near(), seen.far());
  camera_->setTarget(picture_);
  Renderer::redraw(seen, *camera_, "mirror", part);
}

}  // namespace platform
