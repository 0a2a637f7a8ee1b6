/*
 * Runs a timing game in which a cursor swings along a bar until a tap stops it. AppealeStart()
 * shows the node and starts a countdown, and update() goes on to the next mode whenever mCount
 * falls below zero: Appeale, Move, Entry, Staging, End. StagingStart() can be called from outside
 * to jump ahead. swing() reports where the cursor stopped to the callback from SetAction().
 */
#include "game/minigame/live/panels/unit_skill.h"

#include "platform/core/clock.h"
#include "platform/core/rect.h"
#include "platform/input/input.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::UnitSkill)

namespace Vexa::Scenes::MiniGame::MG00 {

void UnitSkill::awake() {
  mBarL->setFillAmount(Power);
  mBarR->setFillAmount(Power);
}

void UnitSkill::AppealeStart(float power) {
  node().setActive(true);
  Power = power;
  mBarL->setFillAmount(power);
  mBarR->setFillAmount(power);
  mApealeObj->setActive(true);
  IsEntry = false;
  enter(_Mode::Appeale, AppealeTime);
}

void UnitSkill::update() {
  mCount -= platform::Clock::delta();
  bool over = mCount < 0;
  switch (mMode) {
    case _Mode::Appeale:
      if (!over) break;
      mApealeEndObj->setActive(false);
      mSelectObj->setActive(true);
      enter(_Mode::Move, BaseTime);
      break;
    case _Mode::Move:
      // A tap stops the cursor but not the countdown: the mode lasts its full BaseTime either way.
      if (!IsEntry) swing();
      mCountNum->setText(std::to_string(std::max(static_cast<int>(std::ceil(mCount)), 0)));
      if (!over) break;
      for (auto& group : {mApealeObj, mSelectObj}) group->setActive(false);
      if (dbgTestObj) dbgTestObj->setActive(true);
      enter(_Mode::Entry, EntryTime);
      break;
    case _Mode::Entry:
      if (over) StagingStart();
      break;
    case _Mode::Staging:
      if (!over) break;
      mMode = _Mode::End;
      if (dbgTestObj) dbgTestObj->setActive(false);
      node().setActive(false);
      break;
    default: break;
  }
}

void UnitSkill::swing() {
  mMoveCount += platform::Clock::delta();
  // There and back takes 2 / Speed seconds: at Speed 1 the cursor is at the right end after 0.5 s
  // and at the left end after 1.5 s.
  mPotin = std::sin(mMoveCount * glm::pi<float>() * Speed);
  auto place = mCursor->localPosition();
  mCursor->setLocalPosition({mBarSize->rect()->width() * 0.5f * mPotin, place.y, place.z});
  // With Power 0.3, a cursor at 0.2 lights frame 0, at 0.5 frame 1 and at -0.5 frame 2.
  std::size_t zone = std::abs(mPotin) <= Power ? 0 : mPotin < 0 ? 2 : 1;
  for (std::size_t i = 0; i < mSelectWaku.size(); ++i) mSelectWaku[i]->setActive(i == zone);
  if (platform::Input::touches().empty() && !platform::Input::pointerHeld()) return;
  IsEntry = true;
  StopAction(mPotin);
}

}  // namespace Vexa::Scenes::MiniGame::MG00
