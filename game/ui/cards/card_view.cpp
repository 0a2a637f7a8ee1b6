/*
 * Shows one large card over the screen, brings it in, and removes it after a tap. Create fills the
 * card and starts Entry; the tap starts Out, which reports and then removes the node. Both go
 * through play, which uses the animator if there is one and otherwise fades.
 */
#include "game/ui/cards/card_view.h"

#include "framework/ui/manager.h"
#include "platform/animation/tween.h"

KNOWN(Vexa::Common::UI::CardView::View)

namespace Vexa::Common::UI::CardView {

using platform::Callback;
using platform::Ref;

Ref<View> View::Create(const CardData::Ref& card, bool, Callback<> start, Callback<> end) {
  auto made = QRVFW::uGUI::Manager::Create<View>("Prefabs/UI/Common/card_l_view",
                                                 {.layer = QRVFW::uGUI::Layer::OverlayTop});
  View* self = made.get();
  self->_card_img->SetCardData(card);
  // After SetCardData, because that shows the signature of a fully grown card.
  self->_card_img->SetSign({}, false);
  self->mask_btn->onClick().add({self, [self, end] {
                                   self->mask_btn->setInteractable(false);
                                   self->Out(end);
                                 }});
  // Taps count only between the two animations; the tap itself disables the button again, so Out
  // can't start twice.
  self->mask_btn->setInteractable(false);
  self->Entry({self, [self, start] {
                 self->mask_btn->setInteractable(true);
                 start();
               }});
  return made;
}

void View::awake() {
  // play uses the receiver unchecked whenever there is an animator, so it must be found before
  // Entry.
  if (root_anim && !root_anim_event) root_anim_event = Animation::EventReceiver::Of(root_anim);
}

void View::Entry(Callback<> done) {
  node().setActive(true);
  play("entry", 0, 1, std::move(done));
}

void View::Out(Callback<> done) {
  play("out", 1, 0, {this, [this, done] {
                       // The caller is told while the node still exists.
                       done();
                       node().remove();
                     }});
}

void View::play(const char* trigger, float from, float to, Callback<> done) {
  if (root_anim) {
    root_anim_event->onEnd = {this, [this, done](int) {
                                root_anim_event->onEnd = nullptr;
                                done();
                              }};
    root_anim->setTrigger(trigger);
    return;
  }
  root_canvas->setAlpha(from);
  platform::Tween::value(&node(), from, to, {.seconds = 0.2f, .onEnd = std::move(done)},
                         {this, [this](float alpha) { root_canvas->setAlpha(alpha); }});
}

}  // namespace Vexa::Common::UI::CardView
