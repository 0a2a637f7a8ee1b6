#pragma once

#include "game/minigame/live/stage/live_stage.h"

// A song's show without a game around it, for developers and tests. Five idols wait on its stage until the
// song begins:
//   auto stage = Rehearsal::begin(3);
//   stage->m_goNext = true;
namespace Rehearsal {

// Behind those of the songs comes the first one's as a new player sees it.
constexpr int kSongs = 8, kShows = 9;

// The show's number from 1; it may have a special appeal. Idols and stage go with the object.
platform::Ref<TimelineManagerMG00> begin(int number, const std::string& appeal = {});

}  // namespace Rehearsal
