/*
 * Turns requests from the hand into animator parameters for one slot. Most requests raise
 * clickGuard and are refused while it is up; enter lowers it when a state is reached, so a
 * transition under way isn't disturbed. OnChoice passes the guard by, because the card has been
 * played by then.
 */
#include "game/minigame/drama/room/card_set.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::CardSet::AnimationReceiver)

namespace Vexa::Scenes::MiniGame::MG01::CardSet {

void AnimationReceiver::awake() {
  if (!anim) anim = component<platform::Animator>();
}

void AnimationReceiver::enter(eCardState reached) {
  state = reached;
  clickGuard = false;
}

void AnimationReceiver::OnPress() {
  if (isWaiting()) anim->setBool("isPress", true);
}

void AnimationReceiver::OnWait() {
  // Called every frame while nothing is held, so it must be idle once the card waits.
  if (clickGuard || isWaiting()) return;
  clickGuard = true;
  anim->setBool("isPress", false);
}

void AnimationReceiver::OnHold() {
  if (clickGuard || (state != eCardState::Card_A_Press && state != eCardState::Card_B_Press)) return;
  clickGuard = true;
  anim->setTrigger("hold");
}

// What lies below comes up untouched.
void AnimationReceiver::OnChoice() {
  anim->setTrigger("choice");
  anim->setBool("isPress", false);
}

bool AnimationReceiver::onAuotChoice() {
  if (clickGuard || !anim) return false;
  clickGuard = true;
  anim->setTrigger("choice");
  return true;
}

void AnimationReceiver::OnBlackFill(bool on) {
  for (auto& fill : fillAry) fill->node().setActive(on);
  // The pressed card stays bright: A spares fill 0, B fill 1. In other states the index equals the
  // size and none is spared.
  std::size_t pressed = state == eCardState::Card_A_Press   ? 0
                        : state == eCardState::Card_B_Press ? 1
                                                            : fillAry.size();
  if (pressed < fillAry.size()) fillAry[pressed]->node().setActive(false);
}

void AnimationReceiver::OnChoiceEntryEnd() {
  if (fillAry.size() > 1) fillAry[1]->setColor(fillAry[0]->color());
}

}  // namespace Vexa::Scenes::MiniGame::MG01::CardSet
