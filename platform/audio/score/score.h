#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

// A text score: instruments, sounds played on them, and the cues of the sheet that they make. The language is
// explained in content/sound/README.md.
struct Score {
  struct Oscillator {
    enum class Shape { sine, triangle, saw, square, noise, string };
    Shape shape = Shape::sine;
    float level = 1;
    float ratio = 1;                             // to the note's frequency
    float detune = 0;                            // cents
    float fall = 0;                              // seconds until it has all but gone; 0 stays
    float fmRatio = 0, fmDepth = 0, fmFall = 0;  // a sine that bends its phase
  };
  struct Instrument {
    std::vector<Oscillator> oscillators;
    float attack = 0.003f, decay = 0, sustain = 1, release = 0.05f;
    enum class Filter { none, low, band, high };
    Filter filter = Filter::none;
    float cutFrom = 0, cutTo = 0, cutSeconds = 0, sharp = 0.7f;
    float bend = 0, bendSeconds = 0;  // semitones that it starts away from the note
    float vibrato = 0, vibratoCents = 0, vibratoDelay = 0;
    float tremolo = 0, tremoloDepth = 0;
    float gain = 1, pan = 0, room = 0.2f;
  };
  struct Note {
    const Instrument* instrument;
    double start, length;  // seconds
    float pitch, glideTo;  // semitones, 69 is A4
    float loudness, pan;
    std::uint32_t seed;  // of its noise
  };
  struct Sound {
    std::vector<Note> notes;
    double end = 0;         // seconds; the notes' tails go on
    double loopStart = -1;  // from here to the end it repeats
    float roomSeconds = 0.6f, roomDamp = 0.4f;
    float echoSeconds = 0, echoLevel = 0;
    float loudness = -15;  // dB, at its loudest moment
  };
  struct Cue {
    int id;
    std::string name, sound, options;  // options of the cue table, as they are
  };

  // Throws std::runtime_error with the line that isn't understood.
  static Score read(std::string_view text);
  Score() = default;
  Score(Score&&) = default;  // notes point to the instruments
  Score& operator=(Score&&) = default;

  std::string category = "SE";
  bool ownBank = false;  // the waves go to a file of their own
  float quality = 0.5f;  // of their packing, from 0 to 1
  std::map<std::string, Instrument> instruments;
  std::map<std::string, Sound> sounds;
  std::vector<Cue> cues;
};

// What a sound is rendered to: left and right side by side.
struct Rendered {
  static constexpr int kRate = 44100;
  std::vector<float> samples;
  std::int64_t loopBegin = 0, loopEnd = 0;  // frames; both 0 when it doesn't repeat

  // Its last `frames` repeat. What little differs where they meet is blended over.
  void closeLoop(std::int64_t frames);
  void cutSilence();  // at the end
};
Rendered render(const Score::Sound& sound);

}  // namespace platform
