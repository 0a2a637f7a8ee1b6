#pragma once

#include <memory>
#include <span>
#include <string>

#include "signal.h"
#include "song.h"

namespace music {

// Sampled instruments.
class Font {
 public:
  Font();
  ~Font();
  // `program` is BANK:NUMBER. Both sides of what is played.
  Stereo play(std::span<const Note> notes, const std::string& program, std::size_t frames);

 private:
  struct Synth;
  std::unique_ptr<Synth> synth_;
};

}  // namespace music
