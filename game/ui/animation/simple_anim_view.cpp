/*
 * Shows and hides a panel by setting animator triggers, and reports the end through a callback
 * held in the event receiver. That one `onEnd` slot is the whole record of a pending request, so
 * Entry and Out both empty it before they fill it again. Without an animator both finish at once.
 */
#include "game/ui/animation/simple_anim_view.h"

KNOWN(Vexa::Common::UI::SimpleAnimView)

namespace Vexa::Common::UI {

using platform::Callback;

void SimpleAnimView::awake() {
  if (!root_anim_event && root_anim) root_anim_event = Animation::EventReceiver::Of(root_anim);
  node().setActive(false);
}

void SimpleAnimView::finishPending() {
  // The callback is moved out before it runs, so it stays alive while it clears `onEnd` itself.
  if (root_anim_event) std::exchange(root_anim_event->onEnd, nullptr)(0);
}

void SimpleAnimView::Entry(Callback<> ended) {
  // A pending Out that is ended here would hide the node; `stays` prevents that for just this
  // call.
  stays = true;
  finishPending();
  stays = false;
  node().setActive(true);
  if (!root_anim) return ended();
  root_anim->setTrigger("entry");
  root_anim_event->onEnd = {this, [this, ended = std::move(ended)](int) {
                              root_anim_event->onEnd = nullptr;
                              ended();
                            }};
}

void SimpleAnimView::Out(Callback<> ended) {
  finishPending();
  if (!node().activeInTree()) return;
  if (!root_anim) return ended(), node().setActive(false);
  root_anim->setTrigger("out");
  root_anim_event->onEnd = {this, [this, ended = std::move(ended)](int) {
                              root_anim_event->onEnd = nullptr;
                              ended();
                              if (!stays) node().setActive(false);
                            }};
}

void SimpleAnimView::SetSpeed(float speed) {
  if (root_anim) root_anim->speed = speed;
}

}  // namespace Vexa::Common::UI
