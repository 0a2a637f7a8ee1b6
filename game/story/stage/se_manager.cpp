/*
 * Plays cues on the shared channels and remembers each under its sheet and name joined together.
 * StartFade only notes where a volume starts and where it should go; update moves it there frame
 * by frame and stops the cues whose fade was meant to end them. Dispose stops what is remembered
 * and resets the channels.
 */
#include "game/story/stage/se_manager.h"

KNOWN(DramaSEManager)

using Channels = QRVFW::CRI::Sound::SE::Player;

void DramaSEManager::Play_(const std::string& sheet, const std::string& name, float vol) {
  // A negative channel means that nothing was started, so nothing is remembered.
  int channel = Channels::Play(sheet, name);
  auto source = channel < 0 ? nullptr : Channels::GetSource(channel);
  if (!source) return;
  // Whatever had the channel before has ended.
  std::erase_if(playing_, [channel](auto& other) { return other.second.channel == channel; });
  playing_[sheet + name] = {.channel = channel, .source = source};
  source->setVolume(vol);
}

void DramaSEManager::Stop_(const std::string& key) {
  if (auto playing = playing_.extract(key)) Channels::Stop(playing.mapped().channel);
}

void DramaSEManager::StartFade(const std::string& key, float to, float duration, bool isStop) {
  auto found = playing_.find(key);
  if (found == playing_.end()) return;
  auto& playing = found->second;
  // Starts from the present volume, so a new fade takes over from a running one without a jump.
  playing.from = playing.source ? playing.source->volume() : 0;
  playing.to = to, playing.time = 0, playing.duration = duration;
  playing.fades = true, playing.stops = isStop;
}

void DramaSEManager::Play(const std::string& sheet, const std::string& name, float time) {
  // Play_ overwrites the entry under this key, and with it the channel number needed to stop the
  // old sound.
  Stop_(sheet + name);
  if (time > 0)
    PlayFade(sheet, name, 1, time);
  else
    Play_(sheet, name, 1);
}

void DramaSEManager::PlayFade(const std::string& sheet, const std::string& name, float to, float duration) {
  // Must come before StartFade, which needs the entry and reads its volume of 0 as the start.
  Play_(sheet, name, 0);
  StartFade(sheet + name, to, duration, false);
}

void DramaSEManager::Stop(const std::string& sheet, const std::string& name, float time) {
  if (time > 0)
    StopFade(sheet, name, 0, time);
  else
    Stop_(sheet + name);
}

void DramaSEManager::StopFade(const std::string& sheet, const std::string& name, float to, float duration) {
  // The cue stops when the fade ends, even if the target volume is not 0.
  StartFade(sheet + name, to, duration, true);
}

void DramaSEManager::SetVolume(const std::string& sheet, const std::string& name, float volume, float time) {
  auto found = playing_.find(sheet + name);
  if (found == playing_.end() || !found->second.source) return;
  // Otherwise the next update would overwrite the new volume. This also calls off a stop that
  // waited for the fade's end.
  found->second.fades = false;
  if (time > 0)
    StartFade(found->first, volume, time, false);
  else
    found->second.source->setVolume(volume);
}

void DramaSEManager::update() {
  std::vector<std::string> ended;
  for (auto& [key, playing] : playing_) {
    if (!playing.fades || !playing.source) continue;
    playing.time += platform::Clock::delta();
    // Fading from 1 to 0 over 2 seconds, the share after 0.5 seconds is 0.25 and the volume 0.75.
    // A duration of 0 ends at the next update.
    float share = playing.duration > 0 ? std::min(playing.time / playing.duration, 1.0f) : 1;
    playing.source->setVolume(playing.from + (playing.to - playing.from) * share);
    if (share < 1) continue;
    playing.fades = false;
    if (playing.stops) ended.push_back(key);
  }
  // Stop_ erases from playing_, so it has to wait until the loop over the map is done.
  for (auto& key : ended) Stop_(key);
}

void DramaSEManager::Dispose() {
  auto self = Instance();
  if (!self) return;
  for (auto& [key, playing] : std::exchange(self->playing_, {})) Channels::Stop(playing.channel);
  // Fades may have left a channel quiet, so all go back to full volume, even those without an
  // entry here.
  for (int channel = 0; channel < Channels::CHANNEL_MAX; ++channel)
    if (auto source = Channels::GetSource(channel)) source->setVolume(1);
}
