#pragma once

#include <functional>

#include "platform/audio/score/score.h"
#include "signal.h"
#include "song.h"

namespace music {

// Plays a song and mixes it by measured loudness. `hear` is given each instrument on its own, as it stands in
// the mix.
platform::Rendered mix(const Song& song,
                       const std::function<void(const std::string& instrument, const Stereo&)>& hear = {});

// Changes when the same song would sound differently.
std::uint64_t mixerDigest();

}  // namespace music
