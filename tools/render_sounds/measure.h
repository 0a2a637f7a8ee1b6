#pragma once

#include <string>

#include "platform/audio/score/score.h"
#include "song.h"

namespace music {

// For whoever writes music: prints what can be said of a song without listening to it, beside the figures of
// produced pop, and writes it as a WAV file when one is named.
void measure(const Song& song, const std::string& file);

// To be listened to.
void writeWave(const platform::Rendered& rendered, const std::string& file);

}  // namespace music
