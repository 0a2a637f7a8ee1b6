#pragma once

#include <span>

#include "signal.h"
#include "song.h"

namespace music {

// Singers in unison, each a little off in pitch, time and size of mouth.
Stereo sing(std::span<const Note> notes, int singers, float spread, std::size_t frames);

// One voice that speaks: no vibrato, and the pitch glides. `mouth` is the size of the mouth.
Stereo speakAlone(std::span<const Note> notes, float mouth, std::size_t frames);

}  // namespace music
