#pragma once

#include "game/common/event_receiver.h"
#include "game/ui/cards/card_image.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Common::UI::CardView {

// One photo as large as the screen, above everything else, until it is tapped.
class View final : public platform::Component {
 public:
  FIELDS(root_anim, root_anim_event, root_canvas, _card_img, mask_btn)
  // `start` is called when it has come in, `end` when it has left. It is shown without the signature.
  static platform::Ref<View> Create(const CardData::Ref& card, bool sign, platform::Callback<> start = {},
                                    platform::Callback<> end = {});
  void Entry(platform::Callback<> done);
  // Then it is gone.
  void Out(platform::Callback<> done);
  void awake() override;

 private:
  // By its own animation, or else by fading.
  void play(const char* trigger, float from, float to, platform::Callback<> done);

  platform::Ref<platform::Animator> root_anim;
  platform::Ref<Animation::EventReceiver> root_anim_event;
  platform::Ref<platform::CanvasGroup> root_canvas;
  platform::Ref<CardImage::View> _card_img;
  platform::Ref<platform::Button> mask_btn;
};

}  // namespace Vexa::Common::UI::CardView
