/*
 * Puts off changes to an animator by one frame. The setters for triggers, integers, bools and
 * speed wrap their change in a lambda and hand it to change(), which schedules it through
 * WaitFrame as a routine on the shared Context.
 */
#include "game/chara/animator_param.h"

#include "game/data/context.h"

namespace Vexa::Common::SetAnimationContollerParam {
namespace {

// Takes its arguments by value, since the routine outlives the call that started it.
platform::Routine waitFrame(int frames, platform::Callback<> act) {
  for (int i = 0; i < frames; ++i) co_yield platform::Wait{};
  act();
}

template <class Change>
void change(const Animator& animator, Change set) {
  // A null animator is skipped without a log entry.
  if (animator) WaitFrame(1, {animator.get(), [animator, set] { set(*animator); }});
}

}  // namespace

void WaitFrame(int _frame, platform::Callback<> _act) {
  Context::Instance()->startRoutine(waitFrame(_frame, std::move(_act)));
}

void SetTriggerX(const Animator& _anim, const std::string& _trigName) {
  change(_anim, [_trigName](platform::Animator& animator) {
    // Checked when the frame has passed, not at the call: a trigger for an object that is inactive
    // by then is dropped.
    if (animator.node().active()) animator.setTrigger(_trigName);
  });
}

void SetIntegerX(const Animator& _anim, const std::string& _name, int _value) {
  change(_anim, [_name, _value](platform::Animator& animator) { animator.setInteger(_name, _value); });
}

void SetBoolX(const Animator& _anim, const std::string& _name, bool _value) {
  change(_anim, [_name, _value](platform::Animator& animator) { animator.setBool(_name, _value); });
}

void SetFloatX(const Animator& _anim, const std::string& _name, float _value) {
  if (_name != "speed") return platform::Log::error("animators have no share " + _name);
  change(_anim, [_value](platform::Animator& animator) { animator.speed = _value; });
}

}  // namespace Vexa::Common::SetAnimationContollerParam
