/*
 * Turns the opacity of the object's CanvasGroup into a place between two x values each frame,
 * moves the object there and passes the light to materials as globals.
 */
#include "platform/models/passing_light.h"

#include "platform/core/node.h"
#include "platform/render/material.h"
#include "platform/ui/canvas.h"

KNOWN(platform::PassingLight)

namespace platform {

void PassingLight::lateUpdate() {
  auto group = component<CanvasGroup>();
  float way = group ? group->alpha() : 0, place = glm::mix(from_, to_, way);
  Vec3 own = node().position();
  node().setPosition({place, own.y, own.z});
  // Both ends count as dark. Without a CanvasGroup the way is 0, so the lamp stays dark too.
  bool shines = way > 0 && way < 1;
  for (Node* child : node().children())
    if (child->active() != shines) child->setActive(shines);
  Material::setGlobal("_Passing", Vec4(place, width_, 0, 0));
  Material::setGlobal("_PassingColor", Vec4(color_.r, color_.g, color_.b, shines ? strength_ : 0));
}

void PassingLight::disable() { Material::setGlobal("_PassingColor", Vec4(0)); }

}  // namespace platform
