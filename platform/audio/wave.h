#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/audio/bytes.h"

namespace platform {

// Decoded sound, the channels side by side.
struct Samples {
  int channels = 0, rate = 0;
  std::vector<std::int16_t> values;
  std::int64_t frames() const { return channels ? static_cast<std::int64_t>(values.size()) / channels : 0; }
};

// Where a sound goes on after `end`, in frames; `end` 0 stands for the end of the wave.
struct LoopPoints {
  std::int64_t begin = 0, end = 0;
};

// A sound on its way out, piece by piece, round and round when it has loop points.
class WaveStream {
 public:
  virtual ~WaveStream() = default;
  int channels() const { return channels_; }
  int rate() const { return rate_; }
  // Adds up to `frames`; fewer only at the end.
  virtual void read(std::int64_t frames, std::vector<std::int16_t>& to) = 0;
  // The frame that comes next.
  virtual std::int64_t place() const = 0;
  virtual void seek(std::int64_t frame) = 0;
  // Where it has got to when `frame` lies behind the end of its loop.
  std::int64_t wrapped(std::int64_t frame) const {
    return loop_ && frame >= end_ && loop_->begin < end_
               ? loop_->begin + (frame - end_) % (end_ - loop_->begin)
               : frame;
  }

 protected:
  void setLoop(std::optional<LoopPoints> loop, std::int64_t frames) {
    loop_ = loop;
    end_ = loop && loop->end > 0 ? std::min(frames, loop->end) : frames;
  }
  int channels_ = 0, rate_ = 0;
  std::optional<LoopPoints> loop_;
  std::int64_t end_ = 0;
};

// One encoded sound. A short one is decoded once, at its first use; a long one each time while it plays.
class Wave {
 public:
  Wave(std::string name, Bytes bytes) : name_(std::move(name)), bytes_(std::move(bytes)) {}
  // None, with one log line, when it can't be decoded.
  std::unique_ptr<WaveStream> stream(std::optional<LoopPoints> loop);
  const std::string& name() const { return name_; }

 private:
  std::string name_;
  Bytes bytes_;
  std::shared_ptr<const Samples> samples_;
  bool damaged_ = false;
};

}  // namespace platform
