#pragma once

#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "platform/audio/cue_sheet.h"
#include "platform/core/tracked.h"

namespace platform {

class Voice;

enum class SoundStatus {
  Stop,
  Prep,  // in the frame of the call that plays it
  Playing,
  PlayEnd,
  Error,  // for callers that ask about a player that doesn't exist
};

// Plays one sound at a time; a new one cuts the last.
class SoundPlayer : public Tracked {
 public:
  SoundPlayer();
  SoundPlayer(const SoundPlayer&) = delete;
  ~SoundPlayer() override;

  // False, with the player stopped, when there is no such sheet or cue.
  bool play(std::string_view sheet, int cue);
  bool play(std::string_view sheet, std::string_view cue);
  // A loose sound file. False, with one log line, when it can't be read.
  bool playFile(const std::string& file, std::string_view category);
  // One that somebody else has read.
  bool playWave(Wave& wave, std::string_view category);
  void stop();
  SoundStatus status() const { return status_; }

  // The second that is heard now, which a song's clock can follow; 0 without a sound.
  double position() const;
  void setPosition(double seconds);

  void setPaused(bool paused);
  bool paused() const { return paused_; }
  // Silent while the game is in the background, whatever else is asked for.
  void setAsleep(bool asleep);
  void setVolume(float volume);
  float volume() const { return volume_; }
  // From the next sound on, those without loop points of their own begin anew at their end.
  void setLoop(bool loop) { loop_ = loop; }
  // Kept for all sounds to come. Takes effect on cues that have such a control.
  void setControl(const std::string& name, float value);
  // Kept as well; the cue chooses its wave when it starts.
  void setSelector(const std::string& selector, const std::string& label) { selectors_[selector] = label; }

  // Fills `to` with what a channel has played last, before the volume of its category is applied: lips move
  // also when voices are muted. Returns the samples a second.
  int recent(int channel, std::span<float> to) const;

  // Once a frame, for all players.
  static void step();

 private:
  template <class Key>
  bool playCue(std::string_view sheet, Key key);
  bool start(Wave& wave, std::optional<LoopPoints> loop);
  struct Mix {
    float volume, pitch;
  };
  Mix mix() const;
  void apply();

  SoundStatus status_ = SoundStatus::Stop;
  std::unique_ptr<Voice> voice_;
  std::shared_ptr<const CueSheet> sheet_;  // keeps cue_
  const Cue* cue_ = nullptr;
  std::string category_;
  float volume_ = 1;
  bool loop_ = false, paused_ = false, asleep_ = false;
  std::map<std::string, float> controls_;
  std::map<std::string, std::string> selectors_;
};

}  // namespace platform
