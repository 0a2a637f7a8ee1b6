#pragma once

#include "platform/animation/animator.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::MiniGame::MG01::CardSet {

// A is the first card of a slot, B the one below it.
enum class eCardState : std::int32_t {
  Card_A_Wait,
  Card_A_Press,
  Card_A_Hold,
  Card_B_Wait,
  Card_B_Press,
  Card_B_Hold
};

// Two cards of the hand, one on the other. Their animation tells which of them is on top and how it is
// touched.
class AnimationReceiver final : public platform::Component {
 public:
  FIELDS(fillAry, anim)
  OPERATIONS(OnWaitCardA, OnPressCardA, OnHoldCardA, OnWaitCardB, OnPressCardB, OnHoldCardB, OnChoiceEntryEnd,
             OnAnimationEnd)

  // ---- what the hand asks for

  void OnPress();
  void OnWait();
  void OnHold();
  void OnChoice();
  bool onAuotChoice();  // false while the cards move
  // Darkens the cards, but for the one that is pressed.
  void OnBlackFill(bool on);

  // ---- what the animation tells

  void OnWaitCardA() { enter(eCardState::Card_A_Wait); }
  void OnPressCardA() { enter(eCardState::Card_A_Press); }
  void OnHoldCardA() { enter(eCardState::Card_A_Hold); }
  void OnWaitCardB() { enter(eCardState::Card_B_Wait); }
  void OnPressCardB() { enter(eCardState::Card_B_Press); }
  void OnHoldCardB() { enter(eCardState::Card_B_Hold); }
  void OnChoiceEntryEnd();
  void OnAnimationEnd(int) { platform::Log::info("Animation End!"); }

  eCardState state = eCardState::Card_A_Wait;

  void awake() override;

 private:
  void enter(eCardState reached);
  bool isWaiting() const { return state == eCardState::Card_A_Wait || state == eCardState::Card_B_Wait; }

  std::vector<platform::Ref<platform::Image>> fillAry;  // over A and B
  platform::Ref<platform::Animator> anim;
  bool clickGuard = false;  // an animation has been asked for and hasn't answered yet
};

}  // namespace Vexa::Scenes::MiniGame::MG01::CardSet
