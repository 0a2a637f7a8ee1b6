#pragma once

#include <string_view>
#include <vector>

#include "platform/core/component.h"
#include "platform/render/camera.h"

namespace Vexa::Util::Cam {

// The app's cameras by name. It attaches what screens create to a camera, keeps the scene blurred while any
// window asks for that, and lets the overlay camera draw the topmost of the objects given to it, sharp above
// the blurred rest.
class Manager final : public platform::Component {
 public:
  using Node = platform::Node;
  template <class T>
  using Ref = platform::Ref<T>;
  using Camera = platform::Camera;

  FIELDS(_mainCamera, _clearCamera, _overlayCamera)

  // The main camera for an unknown or empty name.
  static Ref<Camera> GetCamera(std::string_view name);
  static Ref<Camera> GetMainCamera();
  static Ref<Camera> GetOverlayCamera();
  static void EnableClearCamera(bool enable);
  static void AddCamera(const Ref<Camera>& camera);
  static void DelCamera(const Ref<Camera>& camera);

  // The object's active canvases and its particles are drawn by that camera, moved by `order`.
  static void AttachCanvasCamera(const Ref<Node>& object, const Ref<Camera>& camera, int order);
  static void AttachCanvasCamera(const Ref<Node>& object, std::string_view camera, int order) {
    AttachCanvasCamera(object, GetCamera(camera), order);
  }
  static void AttachCanvasCamera(const Ref<Node>& object, int order) {
    AttachCanvasCamera(object, GetMainCamera(), order);
  }

  // Counted: the blur ends when everyone who asked for it has taken that back.
  static void EnableCameraBlur(bool enable, const Ref<Camera>& camera);
  static void EnableCameraBlur(bool enable, std::string_view camera) {
    EnableCameraBlur(enable, GetCamera(camera));
  }
  static void EnableCameraBlur(bool enable) { EnableCameraBlur(enable, GetMainCamera()); }
  static void ResetCameraBlur();

  static void SetDrawOverlay(const Ref<Node>& object);
  static void SetDrawUI(const Ref<Node>& object);
  // Only the object added last is drawn by the overlay camera.
  static void AddDrawOverlayStack(const Ref<Node>& object);
  static void DelDrawOverlayStack(const Ref<Node>& object);

  // The screen follows the way the device is held; else it stays as it is now.
  static void ScreenAutoRotateEnable(bool enable);

  void awake() override;

 private:
  Ref<Camera> _mainCamera, _clearCamera, _overlayCamera;
};

}  // namespace Vexa::Util::Cam
