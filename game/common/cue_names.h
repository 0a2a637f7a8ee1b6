#pragma once

#include <string_view>

#include "game/common/cues.h"

namespace Vexa::Sound {

// As the enumerations have them; empty for an id without one.
std::string_view cueName(SE cue);
std::string_view cueName(SE_MINIGAME cue);
std::string_view cueName(SE_DRAMA cue);

inline constexpr int kHighestCue = 176;  // of all three

}  // namespace Vexa::Sound
