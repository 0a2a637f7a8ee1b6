/*
 * Plays the entry and exit animations of a bar and turns its touches on and off with them. Both
 * set a trigger and leave the follow-up to the receiver's end event.
 */
#include "game/ui/screen/strip.h"

namespace Vexa::Common::UI {

using platform::Callback;

void Strip::awake() {
  SetBlockRaycasts(false);
  if (!root_anim_event && root_anim) root_anim_event = Animation::EventReceiver::Of(root_anim);
}

void Strip::play(const char* trigger, Callback<> ended) {
  root_anim->setTrigger(trigger);
  root_anim_event->onEnd = {this, [this, ended = std::move(ended)](int) {
                              // Cleared before `ended` runs, which may start the next animation
                              // and set `onEnd` anew.
                              root_anim_event->onEnd = nullptr;
                              ended();
                            }};
}

void Strip::Entry(Callback<> entered) {
  play("entry", {this, [this, entered = std::move(entered)] {
                   SetBlockRaycasts(true);
                   entered();
                 }});
}

void Strip::Out(Callback<> left) {
  SetBlockRaycasts(false);
  // An entry trigger still waiting could otherwise bring the bar back in.
  root_anim->resetTrigger("entry");
  play("out", std::move(left));
}

void Strip::SetBlockRaycasts(bool blocks) {
  if (canvas_group) canvas_group->setCatchesTouches(blocks);
}
void Strip::SetInteractable(bool interactable) {
  if (canvas_group) canvas_group->setInteractable(interactable);
}

}  // namespace Vexa::Common::UI
