/*
 * Counts game time each frame for effects that remove their own node and for calls that fall due
 * later. The mover, the timer and the particle effect do their last act first and remove their
 * node after it. DelayEventCall counts down from start, while DelayEventCallList steps its entries
 * through Proc, whose result tells the list whether to erase the entry.
 */
#include "game/ui/parts/one_shot.h"

#include "platform/core/clock.h"

KNOWN(Vexa::Common::OneShotObbjectMove)
KNOWN(Vexa::Common::OneShotObject)
KNOWN(Vexa::Common::OneShotParticle)
KNOWN(DelayEventCall)
KNOWN(DelayEventCallList)

using platform::Callback;
using platform::Clock;
using platform::Vec3;

namespace Vexa::Common {

void OneShotObbjectMove::Set(Vec3 target, Callback<> arrived) {
  mToPos = target;
  mCallBack = std::move(arrived);
  mIsPlay = true;
}

void OneShotObbjectMove::Set(Vec3 start, Vec3 target, Callback<> arrived) {
  node().setPosition(start);
  Set(target, std::move(arrived));
}

void OneShotObbjectMove::update() {
  if (!mIsPlay) return;
  constexpr float kPace = 2;  // it covers two steps a frame
  Vec3 way = mToPos - node().position();
  float left = glm::length(way), step = mSpeed * kPace * Clock::delta();
  // With a step of zero or more, a distance of zero fails this test and never gets to the
  // division.
  if (left > step) return node().setPosition(node().position() + way * (step / left));
  node().setPosition(mToPos);
  mIsPlay = false;
  mCallBack();
  node().remove();
}

void OneShotObject::update() {
  mTime -= Clock::delta();
  if (mTime > 0 || node().removed()) return;
  mEndAction();
  node().remove();
}

void OneShotParticle::start() {
  if (!mCheckParticle) mCheckParticle = componentBelow<platform::ParticleSystem>();
  if (!mCheckParticle) node().remove();
}

void OneShotParticle::update() {
  if (mCheckParticle && mCheckParticle->alive()) return;
  for (auto& next : mNextObjList)
    if (next) platform::Node::copy(next, node().parent());
  node().remove();
}

}  // namespace Vexa::Common

void DelayEventCall::update() {
  if (_called) return;
  _timer -= Clock::delta();
  if (_timer > 0) return;
  _called = true;
  onDelayCall();
  if (once) setEnabled(false);
}

bool CallEventData::Proc(float seconds) {
  if (!IsActiv) return false;
  timecount += seconds;
  if (timecount < delaytime) return false;
  onDelayCall();
  if (Type == CallEventType::One) return true;
  // The overshoot is kept: with 0.45 and frames of 0.1 the call comes at 0.5, and 0.05 counts
  // towards the next.
  timecount -= delaytime;
  if (Type == CallEventType::Sleep) IsActiv = false;
  return false;
}

// Resuming also wakes Sleep entries that have had their call.
void DelayEventCallList::EventPause(bool runs) {
  for (auto& entry : mEventList) entry.IsActiv = runs;
}

// Also true for an empty or a paused list.
bool DelayEventCallList::IsAllEnd() const {
  return std::ranges::none_of(mEventList, [](auto& entry) { return entry.IsActiv; });
}

void DelayEventCallList::update() {
  // A call may add others: they take their first step in the next frame.
  std::size_t count = mEventList.size();
  // List nodes stay put, so an entry added by a call leaves this iterator valid.
  for (auto entry = mEventList.begin(); count-- > 0;)
    entry = entry->Proc(Clock::delta()) ? mEventList.erase(entry) : std::next(entry);
}
