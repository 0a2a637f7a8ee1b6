#pragma once

#include "game/common/camera_registry.h"
#include "platform/templates/templates.h"

namespace Vexa {

// The game's cameras, for a test: "main" and "overlay". Gives the main one.
inline platform::Ref<platform::Camera> makeGameCameras() {
  std::shared_ptr<platform::Node> cameras;
  platform::Templates::read("cameras", R"(<node name="Cameras" position="0 0 0">
      <Vexa.Util.Cam.Manager _mainCamera="main" _overlayCamera="overlay"/>
      <node name="main" position="0 0 -500"><Camera/></node>
      <node name="overlay" position="0 0 -500"><Camera/></node></node>)",
                            [&](std::shared_ptr<platform::Node> made) { cameras = std::move(made); });
  platform::Node::copy(cameras.get());
  return Util::Cam::Manager::GetMainCamera();
}

}  // namespace Vexa
