#pragma once

#include "platform/ui/graphic.h"
#include "platform/ui/sprite.h"

namespace QRVFW::uGUI {

// A picture that texts can show by its name: [cus icon=NAME]. Without one it has that of its sprite.
struct Icon {
  FIELDS(name, sprite, color, scale, material)
  std::string name;
  std::shared_ptr<platform::Sprite> sprite;
  platform::Color color;
  float scale = 1;
  std::shared_ptr<platform::Material> material;
};

}  // namespace QRVFW::uGUI
