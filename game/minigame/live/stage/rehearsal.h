#pragma once

#include "game/minigame/live/stage/live_stage.h"

// A song's show without a game around it, for developers and tests. Five idols wait on its stage until the song begins:
//   auto stage = Rehearsal::begin(3);
//   stage->m_goNext = true;
namespace Rehearsal {

constexpr int kSongs = 8;

// The song's number from 1; it may have a special appeal. Idols and stage go with the object.
platform::Ref<TimelineManagerMG00> begin(int song, const std::string& appeal = {});

}  // namespace Rehearsal
