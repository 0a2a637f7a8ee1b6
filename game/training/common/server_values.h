#pragma once

#include <map>
#include <string>

#include "game/api/records/util.h"
#include "platform/animation/animator.h"

// Records of the server as the screens use them.
struct SvParam2Obj {
  static platform::Color GetColor(const ::HttpRequest::Util::SvColor& color);
  static std::map<int, std::string> GetDict(
      const ::HttpRequest::Records<::HttpRequest::Util::SvKV_IntStr>& pairs);
};

namespace Vexa::Scenes::Training {

struct AnimUtil {
  // So that one set before doesn't play as well.
  static void ResetTriggers(const platform::Ref<platform::Animator>& animator) { animator->resetTriggers(); }
};

}  // namespace Vexa::Scenes::Training
