#pragma once

#include <list>

#include "platform/core/component.h"
#include "platform/core/content_event.h"
#include "platform/particles/particle_system.h"

// Short-lived effects, and calls that come a fixed time later. All in game time.

namespace Vexa::Common {

// Flies to a point, tells it, and goes.
class OneShotObbjectMove final : public platform::Component {
 public:
  FIELDS(mSpeed)
  void Set(platform::Vec3 target, platform::Callback<> arrived);
  void Set(platform::Vec3 start, platform::Vec3 target, platform::Callback<> arrived);
  void update() override;

 private:
  float mSpeed = 1;
  bool mIsPlay = false;
  platform::Vec3 mToPos{0};
  platform::Callback<> mCallBack;
};

// Goes after a time.
class OneShotObject final : public platform::Component {
 public:
  FIELDS(mTime)
  void SetAction(platform::Callback<> ended) { mEndAction = std::move(ended); }
  void update() override;

 private:
  float mTime = 1;
  platform::Callback<> mEndAction;
};

// Goes when its particles have died out; others may follow it.
class OneShotParticle final : public platform::Component {
 public:
  FIELDS(mCheckParticle, mNextObjList)
  void start() override;
  void update() override;

 private:
  platform::Ref<platform::ParticleSystem> mCheckParticle;
  std::vector<platform::Ref<platform::Node>> mNextObjList;
};

}  // namespace Vexa::Common

// Calls what its template names, once.
class DelayEventCall final : public platform::Component {
 public:
  FIELDS(delaytime, once, onDelayCall)
  void start() override { _timer = delaytime, _called = false; }
  void update() override;

 private:
  float delaytime = 0, _timer = 0;
  bool once = false, _called = false;
  platform::ContentEvent<> onDelayCall;
};

enum class CallEventType : std::int32_t { One, Loop, Sleep };  // once, at each turn, or once and then rest

struct CallEventData {
  FIELDS(delaytime, Type, onDelayCall, IsActiv)
  float delaytime = 1;
  CallEventType Type = CallEventType::One;
  platform::ContentEvent<> onDelayCall;
  bool IsActiv = true;
  float timecount = 0;

  void Pause() { IsActiv = false; }
  void Continue() { IsActiv = true; }
  void SetEventData(platform::ContentEvent<> call) { onDelayCall = std::move(call); }
  // True when it has served.
  bool Proc(float seconds);
};

class DelayEventCallList final : public platform::Component {
 public:
  // The entry stays where it is until it has served.
  CallEventData& AddEvent(CallEventData entry) { return mEventList.emplace_back(std::move(entry)); }
  void EventPause(bool runs);  // false pauses all, true resumes them
  bool IsAllEnd() const;
  void update() override;

 private:
  std::list<CallEventData> mEventList;
};
