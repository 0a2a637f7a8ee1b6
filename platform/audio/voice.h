#pragma once

#include <deque>
#include <memory>
#include <span>
#include <vector>

#include "platform/audio/wave.h"

namespace platform {

// One sound on its way through the output. It decodes ahead, so that a long frame leaves no gap.
class Voice {
 public:
  // Sounds from here on, unless it begins paused.
  Voice(std::unique_ptr<WaveStream> stream, float volume, float pitch, bool paused);
  Voice(const Voice&) = delete;
  ~Voice();

  // Once a frame.
  void feed();
  bool ended() const { return ended_; }
  void setVolume(float volume);
  void setPitch(float pitch);
  void setPaused(bool paused);

  // The second of its wave that is heard now.
  double position() const;
  void setPosition(double seconds);

  int rate() const { return stream_->rate(); }
  // Fills `to` with what a channel has played last, from -1 to 1; what lies before its start is silent.
  void recent(int channel, std::span<float> to) const;

  // For the output: lets go of it, and goes on at the same place on the next one.
  void detach();
  void attach();

 private:
  struct Piece {
    unsigned buffer = 0;
    std::int64_t start = 0;  // its first frame in the wave
    std::vector<std::int16_t> values;
  };
  bool decode();
  void enqueue(Piece& piece);
  std::int64_t place() const;  // frames since the start of the first piece in the queue
  void play();

  std::unique_ptr<WaveStream> stream_;
  std::deque<Piece> queue_;
  std::vector<std::int16_t> before_;  // the piece before the queue
  unsigned source_ = 0;
  std::int64_t detachedAt_ = 0;
  float volume_, pitch_;
  bool paused_ = false, decoded_ = false, ended_ = false;
};

}  // namespace platform
