#pragma once

#include "framework/ui/manager.h"
#include "game/guide/spotlight.h"
#include "game/ui/parts/text_area_anim.h"
#include "platform/animation/animator.h"
#include "platform/ui/events.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Tutorial::GuideSystem::UI {

// What a guide lays over the screen: who speaks and her words, a picture, a pointer that follows an object,
// and the dim light around it. It takes all touches.
class View final : public platform::Component, public platform::PointerClickHandler {
 public:
  using NodeRef = platform::Ref<platform::Node>;
  FIELDS(textAreaAnim, chara_frame_base, talk_frame_base, image_frame_base, arrow_base, mask)

  View() { last_ = true; }  // what it points at has moved by then

  // A tap, once the whole text is there.
  platform::Callback<const platform::PointerEvent&> onNextTalk;

  void CreateChild(const std::string& group, QRVFW::uGUI::Layer layer);

  void SetTalkText(const std::string& name, const std::string& text, bool upper);
  void StartTalk() { textAreaAnim->Start(); }
  // `type` 1 to 4 are arrows, 5 to 8 fingers: at the upper left, upper right, lower left, lower right.
  void SetArrow(const NodeRef& target, int type, float spotScale);
  bool IsPointedAt(const platform::PointerEvent& tap) const;
  // An empty name clears it.
  void SetImage(const std::string& name);

  void ActiveChara(bool active) { chara_frame_base->setActive(active); }
  void ActiveTalk(bool active) { talk_frame_base->setActive(active); }
  void ActiveImage(bool active) { image_frame_base->setActive(active); }
  void ActiveArrow(bool active);
  void ActiveMask(bool active) { mask->setEnabled(active); }

  void OnPointerClickTapSacreen(const platform::PointerEvent& tap);
  void onPointerClick(platform::PointerEvent& tap) override { OnPointerClickTapSacreen(tap); }
  void lateUpdate() override;

 private:
  // Both families of pointers have these pieces.
  struct Pointer {
    NodeRef root, spot;
    std::array<NodeRef, 4> corners;
  };
  static Pointer pointerIn(const NodeRef& root);
  void follow();
  void fitBubble(const std::string& words);

  platform::Ref<Drama::TextAreaAnim> textAreaAnim;
  NodeRef chara_frame_base, talk_frame_base, image_frame_base, arrow_base;
  platform::Ref<platform::Image> mask;

  NodeRef bubble, talk_txt_icon, arrow_target;
  platform::Ref<platform::Text> talk_name_txt;
  platform::Ref<platform::Animator> arrow_anim;
  Pointer arrow, finger;
  platform::Ref<platform::RawImage> image_texture;
  platform::Ref<Spotlight> spotlight;
  bool lights = false;  // the target shines through the mask
};

}  // namespace Vexa::Scenes::Tutorial::GuideSystem::UI
