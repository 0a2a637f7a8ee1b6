#pragma once

#include <string>

#include "platform/animation/animator.h"
#include "platform/core/callback.h"

// Changes an animator in the next frame, when those that were started together have all begun.
namespace Vexa::Common::SetAnimationContollerParam {

using Animator = platform::Ref<platform::Animator>;

void SetTriggerX(const Animator& _anim, const std::string& _trigName);
void SetIntegerX(const Animator& _anim, const std::string& _name, int _value);
void SetBoolX(const Animator& _anim, const std::string& _name, bool _value);
// "speed" is the only one that animators have.
void SetFloatX(const Animator& _anim, const std::string& _name, float _value);
// After so many frames; at once for 0.
void WaitFrame(int _frame, platform::Callback<> _act);

}  // namespace Vexa::Common::SetAnimationContollerParam
