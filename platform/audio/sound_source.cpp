/*
 * Starts cues for a component: refuses while it isn't active, and otherwise hands its loop flag
 * and volume to its player just before playing.
 */
#include "platform/audio/sound_source.h"

#include "platform/core/classes.h"

KNOWN(platform::SoundSource)

namespace platform {

template <class Key>
bool SoundSource::playCue(Key cue) {
  if (!isActive()) return false;
  player_.setLoop(loop_);
  player_.setVolume(volume_);
  return player_.play(cueSheet_, cue);
}

bool SoundSource::play(int cue) { return playCue(cue); }
bool SoundSource::play(std::string_view cue) { return playCue(cue); }

void SoundSource::start() {
  if (playOnStart_) play(cueName_);
}

}  // namespace platform
