/*
 * Keeps one shared state of cameras by name, blur counts and a stack of overlay objects, which the
 * static methods read and change. awake fills it from the cameras below its node, so it has to run
 * before the lookups are of use. Objects move between cameras by getting another layer and having
 * their canvases attached anew; the overlay stack uses this to swap its topmost object between the
 * overlay camera and the main one.
 */
#include "game/common/camera_registry.h"

#include <map>

#include "framework/art/post_effects.h"
#include "framework/ui/manager.h"
#include "game/common/settings.h"
#include "platform/core/loop.h"
#include "platform/particles/particle_system.h"
#include "platform/render/blur.h"
#include "platform/services/device.h"
#include "platform/ui/canvas.h"

KNOWN(Vexa::Util::Cam::Manager)

namespace Vexa::Util::Cam {
namespace {

using platform::Blur;
using platform::Camera;
using platform::Canvas;
using platform::Node;
using platform::ParticleSystem;
using platform::Ref;

struct State {
  std::map<std::string, Ref<Camera>, std::less<>> camList;
  std::map<std::string, int, std::less<>> blurCount;
  std::vector<Ref<Node>> overlayStack;
  Ref<Camera> mainCam, clearCam, overlayCam;
};
State state;
// Initialised for its side effects, which the comma operator runs in turn: the state is emptied at
// a reset and the hooks are filled. The overlay hook reads the state at each call, so it follows a
// later awake.
const bool kJoined = (platform::Loop::atReset([] { state = {}; }),
                      QRVFW::uGUI::hooks().overlayCamera = [] { return state.overlayCam; },
                      postEffectHooks().enableClearCamera = Manager::EnableClearCamera,
                      postEffectHooks().performanceScale =
                          [] { return Util::UserSetting::Manager::EnvPerformance ? 1.f : 0.7f; },
                      true);

Ref<Blur> blurOf(const Ref<Camera>& camera) {
  auto blur = camera->component<Blur>();
  return blur ? blur : camera->node().add<Blur>();
}

}  // namespace

void Manager::awake() {
  // Starts from nothing, so that no cameras, counts or stacked objects of an earlier Manager
  // linger.
  state = {};
  state.mainCam = _mainCamera;
  state.clearCam = _clearCamera;
  state.overlayCam = _overlayCamera;
  for (auto& camera : node().componentsBelow<Camera>()) {
    AddCamera(camera);
    state.blurCount[camera->node().name()] = 0;
  }
  if (state.camList.empty() || !state.mainCam)
    platform::Log::error("Vexa.Util.CameraManager:: Camera is not registered in inspector!!");
}

Ref<Camera> Manager::GetCamera(std::string_view name) {
  auto found = state.camList.find(name);
  // An entry whose reference is empty is treated like an unknown name.
  return found != state.camList.end() && found->second ? found->second : state.mainCam;
}
Ref<Camera> Manager::GetMainCamera() { return state.mainCam; }
Ref<Camera> Manager::GetOverlayCamera() { return state.overlayCam; }
void Manager::EnableClearCamera(bool enable) {
  if (state.clearCam) state.clearCam->setEnabled(enable);
}
void Manager::AddCamera(const Ref<Camera>& camera) { state.camList[camera->node().name()] = camera; }
void Manager::DelCamera(const Ref<Camera>& camera) { state.camList.erase(camera->node().name()); }

void Manager::AttachCanvasCamera(const Ref<Node>& object, const Ref<Camera>& camera, int order) {
  for (auto& canvas : object->componentsBelow<Canvas>()) {
    canvas->setCamera(camera);
    // Added to the present order, so attaching twice with 10 takes a canvas from 3 to 13 and then
    // to 23.
    canvas->setSortingOrder(canvas->sortingOrder() + order);
  }
  // Read after the loop above: if this canvas is among those just moved, the particles take its
  // new order. Without a canvas they are moved by `order` themselves.
  Ref<Canvas> above = Canvas::nearest(*object);
  for (auto& particles : object->componentsBelow<ParticleSystem>()) {
    particles->setSortingOrder(above ? above->sortingOrder() : particles->sortingOrder() + order);
    particles->node().setLayer(object->layer());
  }
}

void Manager::EnableCameraBlur(bool enable, const Ref<Camera>& camera) {
  if (!camera) return;
  int& count = state.blurCount[camera->node().name()];
  // Stops at zero, so one take-back too many doesn't swallow a later request. Two requests and one
  // take-back leave 1, and the blur stays.
  count = std::max(count + (enable ? 1 : -1), 0);
  Ref<Blur> blur = blurOf(camera);
  blur->setSize(3);
  blur->setEnabled(count > 0);
}

void Manager::ResetCameraBlur() {
  // The counts must go too. With a 1 left over, the next request and its take-back would end at 1
  // and leave the blur on.
  for (auto& [name, count] : state.blurCount) count = 0;
  for (auto& [name, camera] : state.camList)
    if (auto blur = camera ? camera->component<Blur>() : nullptr) blur->setEnabled(false);
}

void Manager::SetDrawOverlay(const Ref<Node>& object) {
  object->setLayer(platform::layerByName("UIOverlay"));
  AttachCanvasCamera(object, state.overlayCam, 0);
}

void Manager::SetDrawUI(const Ref<Node>& object) {
  object->setLayer(platform::layerByName("UI"));
  AttachCanvasCamera(object, state.mainCam, 0);
}

void Manager::AddDrawOverlayStack(const Ref<Node>& object) {
  auto& stack = state.overlayStack;
  // The former top goes back to the main camera before the new object gets the overlay; an empty
  // reference is passed over.
  if (!stack.empty() && stack.back()) SetDrawUI(stack.back());
  stack.push_back(object);
  SetDrawOverlay(object);
}

void Manager::DelDrawOverlayStack(const Ref<Node>& object) {
  auto& stack = state.overlayStack;
  if (auto found = std::ranges::find(stack, object); found != stack.end()) stack.erase(found);
  // If the object wasn't on top, this merely sets the same top again.
  if (!stack.empty() && stack.back()) SetDrawOverlay(stack.back());
}

void Manager::ScreenAutoRotateEnable(bool enable) { platform::DeviceService::get().turnPicture(enable); }

}  // namespace Vexa::Util::Cam
