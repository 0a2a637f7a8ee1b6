/*
 * Turns the text of a score into instruments, timed notes and cues in one pass. A line is either a
 * row of notes, known by its colon, or a keyword line that begins something or sets a property of
 * the instrument or sound begun last. Rows are parsed into events counted in beats, then placed as
 * notes in seconds with the tempo and swing in force at that moment, so whatever a row uses has to
 * stand above it. A failure anywhere ends the reading and reaches the caller as an exception with
 * a line number.
 */
#include "platform/audio/score/score.h"

#include <sstream>

#include "platform/core/enum_names.h"

namespace platform {
namespace {

[[noreturn]] void refuse(const std::string& why) { throw std::runtime_error(why); }

template <class T>
T take(std::istream& words) {
  T value{};
  if (!(words >> value)) refuse("a value is missing or wrong");
  return value;
}
template <class T>
void takeIfAny(std::istream& words, T& value) {
  // Skipping blanks first tells an absent value from a wrong one: at the end of the line the
  // default stays, while a word that doesn't parse is still refused.
  if (!(words >> std::ws).eof()) value = take<T>(words);
}
float numberIn(const std::string& text) {
  std::istringstream words(text);
  return take<float>(words);
}
template <class Enum>
Enum takeName(std::istream& words) {
  auto word = take<std::string>(words);
  auto value = enumValue<Enum>(word);
  if (!value) refuse("unknown word " + word);
  return *value;
}

// What a score writes in one place of a row: notes that sound together, or a rest.
struct Event {
  std::vector<float> pitches;
  std::optional<float> glideTo;
  double beats = 1;
  float loudness = 1;
  bool strummed = false;
};
using Row = std::vector<Event>;

// Counts semitones so that a4 is 9 + 12 * (4 + 1) = 69. A sharp or flat shifts by one: eb4 is 4 -
// 1 + 60 = 63. Only the first letter names the note, so bb4 is a flattened b, 70. The octave is a
// single digit.
float pitchOf(std::string_view name) {
  constexpr std::array kSteps = {9, 11, 0, 2, 4, 5, 7};  // a to g
  if (name.empty() || name[0] < 'a' || name[0] > 'g') refuse("no note: " + std::string(name));
  int pitch = kSteps[name[0] - 'a'];
  name.remove_prefix(1);
  if (name.starts_with('#'))
    ++pitch, name.remove_prefix(1);
  else if (name.starts_with('b'))
    --pitch, name.remove_prefix(1);
  if (name.size() != 1 || name[0] < '0' || name[0] > '9') refuse("a note needs its octave, as in c4");
  return static_cast<float>(pitch + 12 * (name[0] - '0' + 1));
}

class Reader {
 public:
  explicit Reader(std::string_view text) {
    std::istringstream lines{std::string(text)};
    int number = 0;
    try {
      for (std::string line; std::getline(lines, line);) {
        ++number;
        // A comment needs a blank after its #, or the sharp in c#5 would cut the row short.
        read(line.substr(0, line.find("# ")));
      }
      // Cues may stand above their sounds, so they are checked once all is read. Such an error
      // carries the number of the last line.
      for (auto& cue : score.cues)
        if (!score.sounds.contains(cue.sound)) refuse("no sound " + cue.sound);
    } catch (const std::exception& error) {
      refuse("line " + std::to_string(number) + ": " + error.what());
    }
  }

  Score score;

 private:
  void read(const std::string& line) {
    std::istringstream words(line);
    std::string word;
    if (!(words >> word)) return;
    // The colon is looked for before the keywords, so a line that has one anywhere is read as a
    // row.
    if (std::size_t colon = line.find(':'); colon != std::string::npos) {
      readRow(line.substr(0, colon), line.substr(colon + 1));
    } else if (word == "category") {
      score.category = take<std::string>(words);
    } else if (word == "bank") {
      score.ownBank = true;
    } else if (word == "quality") {
      score.quality = take<float>(words);
    } else if (word == "instrument") {
      beginInstrument(words);
    } else if (word == "sound") {
      beginSound(words);
    } else if (word == "cue") {
      // Braces evaluate from left to right, which keeps id, name and sound in the order of the
      // line. The options keep their leading blank, and writeSheet relies on it when it appends
      // them.
      Score::Cue cue{take<int>(words), take<std::string>(words), take<std::string>(words), {}};
      std::getline(words, cue.options);
      score.cues.push_back(std::move(cue));
    } else if (instrument_) {
      readInstrument(word, words);
    } else if (sound_) {
      readSound(word, words);
    } else {
      refuse("unknown word " + word);
    }
  }

  // Starts an entry, either with defaults or as a copy of an earlier one named after "like".
  // Nothing is stored until both names have been checked, and a name can't be taken twice. Both
  // pointers are cleared here and the caller sets its own, so only one entry is open at a time. A
  // std::map doesn't move its elements, so the reference stays valid while others are added.
  template <class T>
  T& begin(std::map<std::string, T>& all, std::istream& words) {
    auto name = take<std::string>(words);
    if (all.contains(name)) refuse(name + " is there already");
    T start;
    if (std::string like; words >> like) {
      if (like != "like") refuse("unknown word " + like);
      auto other = all.find(take<std::string>(words));
      if (other == all.end()) refuse("it is like nothing known");
      start = other->second;
    }
    instrument_ = nullptr, sound_ = nullptr;
    return all[name] = std::move(start);
  }

  void beginInstrument(std::istream& words) {
    instrument_ = &begin(score.instruments, words);
    hasOwn_ = false;
  }

  // A sound like another takes over its notes and may then shift or stretch them: speed 2 turns a
  // start of 3 s into 1.5 s. Beats count from 0 again, so new rows lie over the copied notes.
  void beginSound(std::istream& words) {
    Score::Sound& sound = begin(score.sounds, words);
    sound_ = &sound;
    tempo_ = 60, swing_ = 0.5, partStart_ = partEnd_ = 0;
    for (std::string word; words >> word;) {
      auto value = take<float>(words);
      for (auto& note : sound.notes) {
        if (word == "pitch")
          note.pitch += value, note.glideTo += value;
        else if (word == "speed")
          note.start /= value, note.length /= value;
        else
          refuse("unknown word " + word);
      }
      // Done once, outside the loop over the notes, because these times belong to the whole sound.
      // A loopStart of -1 stays negative.
      if (word == "speed") sound.end /= value, sound.loopStart /= value;
    }
  }

  void readInstrument(const std::string& word, std::istream& words) {
    Score::Instrument& it = *instrument_;
    if (word == "osc") {
      // One like another has the other's oscillators until it names its own.
      if (!std::exchange(hasOwn_, true)) it.oscillators.clear();
      readOscillator(words);
    } else if (word == "envelope") {
      it.attack = take<float>(words), it.decay = take<float>(words);
      it.sustain = take<float>(words), it.release = take<float>(words);
    } else if (word == "filter") {
      it.filter = takeName<Score::Instrument::Filter>(words);
      // Both ends start out equal, so a filter given a single frequency has no sweep.
      it.cutFrom = it.cutTo = take<float>(words);
      takeIfAny(words, it.cutTo);
      takeIfAny(words, it.cutSeconds);
      takeIfAny(words, it.sharp);
    } else if (word == "bend") {
      it.bend = take<float>(words), it.bendSeconds = take<float>(words);
    } else if (word == "vibrato") {
      it.vibrato = take<float>(words), it.vibratoCents = take<float>(words);
      takeIfAny(words, it.vibratoDelay);
    } else if (word == "tremolo") {
      it.tremolo = take<float>(words), it.tremoloDepth = take<float>(words);
    } else if (word == "gain") {
      it.gain = take<float>(words);
    } else if (word == "pan") {
      it.pan = take<float>(words);
    } else if (word == "room") {
      it.room = take<float>(words);
    } else {
      refuse("unknown word " + word);
    }
  }

  void readOscillator(std::istream& words) {
    Score::Oscillator osc;
    osc.shape = takeName<Score::Oscillator::Shape>(words);
    osc.level = take<float>(words);
    for (std::string word; words >> word;) {
      if (word == "ratio")
        osc.ratio = take<float>(words);
      else if (word == "detune")
        osc.detune = take<float>(words);
      else if (word == "fall")
        osc.fall = take<float>(words);
      else if (word == "fm")
        osc.fmRatio = take<float>(words), osc.fmDepth = take<float>(words), osc.fmFall = take<float>(words);
      else
        refuse("unknown word " + word);
    }
    instrument_->oscillators.push_back(osc);
  }

  void readSound(const std::string& word, std::istream& words) {
    Score::Sound& sound = *sound_;
    if (word == "tempo") {
      tempo_ = take<double>(words);
    } else if (word == "swing") {
      swing_ = take<double>(words);
    } else if (word == "room") {
      sound.roomSeconds = take<float>(words);
      takeIfAny(words, sound.roomDamp);
    } else if (word == "echo") {
      sound.echoSeconds = take<float>(words), sound.echoLevel = take<float>(words);
    } else if (word == "loudness") {
      sound.loudness = take<float>(words);
    } else if (word == "part" || word == "loop") {
      // A part begins where the longest row so far has ended: after rows of 4 and 6 beats the next
      // one starts at beat 6.
      partStart_ = partEnd_;
      if (word == "loop") sound.loopStart = secondsAt(partStart_);
    } else {
      refuse("unknown word " + word);
    }
  }

  // "INSTRUMENT options: notes", "pattern NAME: notes", or ": notes" that go on with the row above.
  void readRow(const std::string& head, const std::string& notes) {
    std::istringstream words(head);
    std::string word;
    // Without a head the track keeps its instrument, options and beat, so these notes follow on
    // from the last ones.
    if (!(words >> word)) return play(readNotes(notes));
    if (word == "pattern") {
      // Patterns are expanded as they are read. One can use only those above it, and redefining
      // those later doesn't change it.
      patterns_[take<std::string>(words)] = readNotes(notes);
      return;
    }
    if (!sound_) refuse("notes outside a sound");
    auto instrument = score.instruments.find(word);
    if (instrument == score.instruments.end()) refuse("no instrument " + word);
    // A row that names its instrument starts at the beginning of the part, not after the row
    // above, so such rows sound together. "at" adds to that beat.
    track_ = {&instrument->second, partStart_, 1, 0, instrument->second.pan};
    while (words >> word) {
      if (word == "at")
        track_.beat += take<double>(words);
      else if (word == "gain")
        track_.gain = take<float>(words);
      else if (word == "pitch")
        track_.pitch = take<float>(words);
      else if (word == "pan")
        track_.pan = take<float>(words);
      else
        refuse("unknown word " + word);
    }
    play(readNotes(notes));
  }

  const Row& pattern(const std::string& name) const {
    auto pattern = patterns_.find(name);
    if (pattern == patterns_.end()) refuse("no pattern " + name);
    return pattern->second;
  }

  // A length holds for the following notes of the row until another is given; every row begins
  // with 1.
  Row readNotes(const std::string& text) const {
    Row row;
    double beats = 1;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
      if (word == "|") continue;
      if (word[0] == '$') {
        // In "$up*2" the star is at 3, so the name is the 2 characters after the $ and the pattern
        // goes in twice. Without a star it goes in once. Its events bring their own lengths and
        // leave `beats` as it was.
        std::size_t star = std::min(word.find('*'), word.size());
        int times = star < word.size() ? static_cast<int>(numberIn(word.substr(star + 1))) : 1;
        const Row& inner = pattern(word.substr(1, star - 1));
        while (times-- > 0) row.insert(row.end(), inner.begin(), inner.end());
        continue;
      }
      row.push_back(readEvent(word, beats));
    }
    return row;
  }

  // "~c4+e4+g4/2!0.8": strummed, two beats long, softer; "c4>g4" glides, "-" rests, "x" is for drums.
  Event readEvent(std::string word, double& beats) const {
    Event event;
    // Endings are cut off from the back, first !, then /, then >, until only the pitches are left.
    if (std::size_t at = word.find('!'); at != std::string::npos) {
      event.loudness = numberIn(word.substr(at + 1));
      word.resize(at);
    }
    if (std::size_t at = word.find('/'); at != std::string::npos) {
      beats = numberIn(word.substr(at + 1));
      if (beats <= 0) refuse("a note without length");
      word.resize(at);
    }
    event.beats = beats;
    if (word.starts_with('~')) event.strummed = true, word.erase(0, 1);
    if (word == "-") return event;
    if (word == "x") {
      event.pitches = {60};
      return event;
    }
    if (std::size_t at = word.find('>'); at != std::string::npos) {
      // A chord has one target: all its pitches glide to this note.
      event.glideTo = pitchOf(std::string_view(word).substr(at + 1));
      word.resize(at);
    }
    std::istringstream names(word);
    for (std::string name; std::getline(names, name, '+');) {
      // Patterns go before note names, and only the first event of one counts: after "pattern D:
      // d4+a4", D stands for those two pitches.
      if (auto chord = patterns_.find(name); chord != patterns_.end() && !chord->second.empty())
        event.pitches.insert(event.pitches.end(), chord->second[0].pitches.begin(),
                             chord->second[0].pitches.end());
      else
        event.pitches.push_back(pitchOf(name));
    }
    return event;
  }

  // The second half of a beat comes late in swung music.
  double secondsAt(double beat) const {
    // The tiny addend lets a beat that rounding left just under a whole number count as whole, and
    // max keeps its remainder from going negative. With swing 0.75 and tempo 120, beat 0.5 becomes
    // 0.75, which is 0.375 s. Time is counted from beat 0 with the present tempo and swing.
    double whole = std::floor(beat + 1e-9), part = std::max(0., beat - whole);
    part = part < 0.5 ? part * 2 * swing_ : swing_ + (part - 0.5) * 2 * (1 - swing_);
    return (whole + part) * 60 / tempo_;
  }

  // Rests move the track on as well, so a rest at the end of a row lengthens both the part and the
  // sound.
  void play(const Row& row) {
    if (!sound_ || !track_.instrument) refuse("notes without an instrument");
    for (const Event& event : row) {
      place(event, track_.beat);
      track_.beat += event.beats;
    }
    partEnd_ = std::max(partEnd_, track_.beat);
    sound_->end = std::max(sound_->end, secondsAt(partEnd_));
  }

  void place(const Event& event, double beat) {
    double start = secondsAt(beat), end = secondsAt(beat + event.beats);
    for (std::size_t i = 0; i < event.pitches.size(); ++i) {
      float pitch = event.pitches[i] + track_.pitch;
      // Each further note of a strummed chord starts 14 ms after the one before and is shorter by
      // its delay, so they all end together.
      double late = event.strummed ? 0.014 * static_cast<double>(i) : 0;
      // The seed follows from the note's index, so it differs between the notes of a sound but is
      // the same at every reading. Sheets with repeatable bytes depend on that.
      sound_->notes.push_back({track_.instrument, start + late, end - start - late, pitch,
                               event.glideTo ? *event.glideTo + track_.pitch : pitch,
                               event.loudness * track_.gain, track_.pan,
                               static_cast<std::uint32_t>(sound_->notes.size()) * 7919 + 1});
    }
  }

  struct Track {
    const Score::Instrument* instrument = nullptr;
    double beat = 0;
    float gain = 1, pitch = 0, pan = 0;
  };

  std::map<std::string, Row> patterns_;
  // At most one of instrument_ and sound_ is set, and it receives the lines that no other keyword
  // claims. hasOwn_ tells whether the open instrument has named an oscillator itself.
  Score::Instrument* instrument_ = nullptr;
  bool hasOwn_ = false;
  Score::Sound* sound_ = nullptr;
  Track track_;
  // The part's bounds are in beats; partEnd_ is the furthest that a row of this sound has come.
  double tempo_ = 60, swing_ = 0.5, partStart_ = 0, partEnd_ = 0;
};

}  // namespace

// Moving keeps the map's elements where they are, so the notes' pointers to instruments stay valid
// after the reader is gone.
Score Score::read(std::string_view text) { return std::move(Reader(text).score); }

}  // namespace platform
