#pragma once

#include <string>

#include "game/api/records/util.h"
#include "platform/core/callback.h"

namespace Vexa::Scenes::IdolInfo {

// Tells how something is won that the player doesn't have yet. When that is on another screen a button leads
// there; `leaving` is called before the screen changes.
void OpenReleaseCondition(const std::string& condition,
                          const platform::Shared<const HttpRequest::Util::SvJumpAction>& act,
                          platform::Callback<> leaving);

// Runs `action`, unless a chapter was interrupted: then the player goes on with that one first, and
// `restarts` is run.
void GoEpisodeBeforReStartCheck(platform::Callback<> action, platform::Callback<> restarts = {});

}  // namespace Vexa::Scenes::IdolInfo
