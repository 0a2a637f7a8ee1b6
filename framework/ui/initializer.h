#pragma once

#include "framework/ui/text_manager.h"
#include "platform/render/camera.h"

namespace QRVFW::uGUI {

// Sets the UI up when the boot scene wakes: its own object becomes the root, and texts can show its icons and
// colours.
class Initializer final : public platform::Component {
 public:
  FIELDS(cam, iconArray, colorArray)
  void awake() override;

 private:
  platform::Ref<platform::Camera> cam;
  std::vector<Icon> iconArray;
  std::vector<TextManager::Color> colorArray;
};

}  // namespace QRVFW::uGUI
