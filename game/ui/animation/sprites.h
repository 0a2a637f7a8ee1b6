#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/animation/ease.h"
#include "platform/core/component.h"
#include "platform/ui/image.h"

namespace Vexa::Common::UI {

// Sprites by name, for screens that choose one at run time. The name goes without the sheet:
// "ui_icon_menu_07" is "menu_icon/ui_icon_menu_07".
class SpriteManager : public platform::Component {
 public:
  FIELDS(sprite_list, use_dict)
  // Null when none has that name.
  std::shared_ptr<platform::Sprite> GetSprite(std::string_view name);
  // Needed before a look-up only when the object hasn't been awake yet.
  void SetDict();
  void awake() override {
    if (use_dict) SetDict();
  }

 protected:
  std::vector<std::shared_ptr<platform::Sprite>> sprite_list;
  bool use_dict = true;

 private:
  std::map<std::string, std::shared_ptr<platform::Sprite>, std::less<>> sprite_dict;
};

}  // namespace Vexa::Common::UI

// Shows one sprite after the other; the curve `AA` says how far through the list it is.
class uGUISpritAnimation final : public platform::Component {
 public:
  FIELDS(AA, delay, LTime, Loop, _image)
  void start() override;
  void update() override;

 private:
  platform::Curve AA;
  float delay = 0.5f, LTime = 2;
  bool Loop = true;
  std::vector<std::shared_ptr<platform::Sprite>> _image;
  platform::Ref<platform::Image> m_image;
  float WTime = 0;
};
