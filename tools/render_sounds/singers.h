#pragma once

#include <span>

#include "cast.h"
#include "signal.h"
#include "song.h"

namespace music {

// Singers in unison, each a little off in pitch and time. They are taken from `cast` in turn.
Stereo sing(std::span<const Note> notes, std::span<const Speaker> cast, int singers, float spread,
            std::size_t frames);

// One voice that speaks: no vibrato, and the pitch glides.
Stereo speakAlone(std::span<const Note> notes, const Speaker& speaker, std::size_t frames);

}  // namespace music
