#pragma once

#include "platform/audio/sound_player.h"
#include "platform/core/component.h"

namespace platform {

// Plays sounds from the cue sheet that it names. Switched off or hidden it is silent.
class SoundSource : public Component {
 public:
  MEMBERS(loop, playOnStart, lowLatency, cueSheet, cueName, volume)

  // Cuts what it played. False when there is nothing to play.
  bool play(int cue);
  bool play(std::string_view cue);
  void stop() { player_.stop(); }
  void setPaused(bool paused) { player_.setPaused(paused); }
  bool paused() const { return player_.paused(); }
  SoundStatus status() const { return player_.status(); }

  const std::string& cueSheet() const { return cueSheet_; }
  void setCueSheet(std::string name) { cueSheet_ = std::move(name); }
  float volume() const { return volume_; }
  void setVolume(float volume) { player_.setVolume(volume_ = volume); }
  bool loop() const { return loop_; }
  void setLoop(bool loop) { loop_ = loop; }
  void setPlayOnStart(bool play) { playOnStart_ = play; }
  // Asks for the device's quickest way out. All sounds take it where there is only one.
  void setLowLatency(bool low) { lowLatency_ = low; }
  void setControl(const std::string& name, float value) { player_.setControl(name, value); }
  void setSelector(const std::string& selector, const std::string& label) {
    player_.setSelector(selector, label);
  }

  // What analysers are attached to.
  SoundPlayer& player() { return player_; }

  void start() override;
  void disable() override { player_.stop(); }
  void pause(bool paused) override { player_.setAsleep(paused); }

 private:
  template <class Key>
  bool playCue(Key cue);

  bool loop_ = false, playOnStart_ = false, lowLatency_ = false;
  std::string cueSheet_, cueName_;
  float volume_ = 1;
  SoundPlayer player_;
};

}  // namespace platform
