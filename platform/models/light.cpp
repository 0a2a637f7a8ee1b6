/*
 * Keeps a list of the enabled lights and gives the renderer the one that counts for a layer, or a
 * white one that turns with the camera. A caller must ask before it draws, since the renderer's
 * light is set here.
 */
#include "platform/models/light.h"

#include "platform/render/camera.h"
#include "platform/render/renderer.h"

KNOWN(platform::Light)

namespace platform {
namespace {

std::vector<Light*> lights;
const bool kReset = (Loop::atReset([] { lights.clear(); }), true);

}  // namespace

void Light::enable() { lights.push_back(this); }
void Light::disable() { std::erase(lights, this); }

bool Light::shineOn(int layer, const Camera& camera) {
  static const Vec3 kOverShoulder = glm::normalize(Vec3(-0.62f, 0.6f, -0.55f));
  // Searched from the back, so the light enabled last wins.
  auto light = std::find_if(lights.rbegin(), lights.rend(),
                            [layer](Light* one) { return one->node().layer() == layer; });
  if (light == lights.rend()) {
    Renderer::setLight(camera.node().rotation() * kOverShoulder, Vec3(1));
    return false;
  }
  Color color = (*light)->color_, back = (*light)->back_;
  Renderer::setLight((*light)->node().rotation() * Vec3(0, 0, -1),
                     Vec3(color.r, color.g, color.b) * (*light)->strength_,
                     Vec4(back.r, back.g, back.b, back.a));
  return back.a > 0;
}

}  // namespace platform
