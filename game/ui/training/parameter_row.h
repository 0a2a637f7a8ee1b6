#pragma once

#include <memory>
#include <vector>

#include "platform/animation/animator.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace HttpRequest::Adv {
struct SvAdvChara;
}

namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo {

// A line with one parameter of an idol: its value, or the levels before and after the chapter so far.
class PartsParameter final : public platform::Component {
 public:
  FIELDS(image, txt_name, txt_num, obj_frame, activeIcon, gaugeRoot, gaugeImage, gaugeImage02, maxIconObj,
         txt_num02, anim)

  void setSprite(std::shared_ptr<platform::Sprite> sprite) { image->setSprite(std::move(sprite)); }
  // `activeIconType` is the mini-game that uses the parameter, from 1; -1: none does.
  void setParam(int number, int value, int activeIconType);
  void setTotalParam(int number, const ::HttpRequest::Adv::SvAdvChara& chara);
  // Makes the line stand out.
  void subParamFlipOn(bool on) { anim->node().setActive(on); }

 private:
  platform::Ref<platform::Image> image, gaugeImage, gaugeImage02;
  platform::Ref<platform::Text> txt_name, txt_num, txt_num02;
  platform::Ref<platform::Node> obj_frame, gaugeRoot, maxIconObj;
  std::vector<platform::Ref<platform::Node>> activeIcon;
  platform::Ref<platform::Animator> anim;
};

}  // namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo
