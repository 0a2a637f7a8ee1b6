/*
 * Turns the text of a band and the text of a song into timed notes. The lines of both are sorted
 * first: settings change the state at once, while grooves and sections are stored, so they may
 * stand below the line that plays them. Then the words of the `song` line are played in order,
 * each from the second where the one before it ended. Tunes and groove rows yield tones in beats,
 * which are converted to seconds and appended to the notes of their instrument. A digest sums up
 * the result.
 */
#include "song.h"

#include <cstring>
#include <random>
#include <span>
#include <sstream>

#include "section.h"

namespace music {
namespace {

// Does the whole reading in its constructor and leaves the result in `song`. `at_` holds the place
// being read, so that a failure deeper down is reported with its line.
class Reader {
 public:
  Reader(std::string_view text, std::string_view band, const Cast& cast) : cast_(cast) {
    // Without a `singers` line the whole cast sings; with an empty cast the default singer of Song
    // stays.
    if (!cast.speakers.empty()) song.singers.clear();
    for (auto& [name, speaker] : cast.speakers) song.singers.push_back(speaker);
    // The band goes first, so that the song can change its settings, amend its instruments and
    // replace its grooves.
    collect(band, "band, line ");
    collect(text, "line ");
    if (order_.text.empty()) refuse("it has no song");
    at_ = order_.place;
    try {
      double start = 0;
      for (std::string word : wordsOf(order_.text)) start = play(word, start);
      song.end = start;
    } catch (const std::exception& error) {
      refuse(at_ + ": " + error.what());
    }
    std::erase_if(song.notes, [](auto& notes) { return notes.second.empty(); });
  }

  Song song;

 private:
  // Sorts the lines: settings take effect, grooves and sections are kept until they are played.
  void collect(std::string_view text, const std::string& place) {
    std::istringstream lines{std::string(text)};
    std::vector<Line>* block = nullptr;
    int number = 0;
    for (std::string all; std::getline(lines, all);) {
      at_ = place + std::to_string(++number);
      if (all.starts_with('#')) continue;
      // A comment within a line needs a blank on both sides of its sign. If there is none, find
      // gives npos and the size keeps the line whole.
      all.resize(std::min(all.find(" # "), all.size()));
      std::istringstream parts(all);
      // Semicolons part a line into pieces. Just the first can begin something new; later ones
      // join the open block even without a blank in front.
      bool first = true;
      for (std::string line; std::getline(parts, line, ';'); first = false) {
        auto words = wordsOf(line);
        if (words.empty()) continue;
        try {
          if (first && line[0] != ' ')
            block = begin(words, line);
          else if (block)
            block->push_back({line, at_});
          else
            refuse("it belongs to nothing");
        } catch (const std::exception& error) {
          refuse(at_ + ": " + error.what());
        }
      }
    }
  }

  std::vector<Line>* begin(const std::vector<std::string>& words, const std::string& line) {
    const std::string& word = words[0];
    if (words.size() < 2) refuse(word + " needs more");
    if (word == "groove" || word == "section") {
      std::string name = words[1];
      if (name.ends_with(':')) name.pop_back();
      auto& block = (word == "groove" ? sections_.grooves : sections_.written)[name];
      // Replaces an older block of the same name. The heading stays as its first line, as a
      // section has its chords there.
      block = {{line, at_}};
      return &block;
    }
    if (word == "instrument")
      readInstrument(words);
    else if (word == "song")
      order_ = {line.substr(line.find("song") + 4), at_};
    else if (word == "singers")
      readSingers(words);
    else if (word == "tempo")
      tempo_ = readTempo(words[1]);
    else if (word == "swing")
      swing_ = numberIn(words[1]);
    else if (word == "loudness")
      song.loudness = static_cast<float>(numberIn(words[1]));
    else if (word == "room")
      song.room = static_cast<float>(numberIn(words[1]));
    else
      refuse("unknown word " + word);
    // A setting closes the open block, so an indented line right after it is refused.
    return nullptr;
  }

  // 1920/11: 8 bars last 11 seconds.
  static double readTempo(std::string word) {
    // 1920 is 8 bars of 4 beats times 60 seconds, and 1920 / 11 gives about 174.5 beats a minute.
    // Without a slash the number is the tempo itself.
    double seconds = takeAfter(word, '/').value_or(1);
    return numberIn(word) / seconds;
  }

  void readSingers(const std::vector<std::string>& words) {
    song.singers.clear();
    for (std::size_t i = 1; i < words.size(); ++i) {
      auto singer = cast_.speakers.find(words[i]);
      if (singer == cast_.speakers.end()) refuse("nobody is called " + words[i]);
      song.singers.push_back(singer->second);
    }
  }

  void readInstrument(const std::vector<std::string>& words) {
    // A second line for a known name changes just the values it mentions; a new name starts from
    // the defaults.
    Instrument& it = song.instruments[words[1]];
    const std::map<std::string, float Instrument::*> numbers = {
        {"level", &Instrument::level},     {"pan", &Instrument::pan},     {"room", &Instrument::room},
        {"squeeze", &Instrument::squeeze}, {"drive", &Instrument::drive}, {"duck", &Instrument::duck},
        {"spread", &Instrument::spread},   {"strum", &Instrument::strum}};
    for (std::size_t i = 2; i + 1 < words.size(); i += 2) {
      const std::string &word = words[i], &value = words[i + 1];
      if (auto number = numbers.find(word); number != numbers.end())
        it.*number->second = static_cast<float>(numberIn(value));
      else if (word == "font")
        it.font = value;
      else if (word == "double")
        it.doubled = value;
      else if (word == "voices")
        it.voices = static_cast<int>(numberIn(value));
      else if (word == "key")
        it.key = static_cast<int>(numberIn(value));
      else if (word == "low")
        it.low = pitchOf(value);
      else if (word == "eq") {
        it.eq.clear();
        std::istringstream points(value);
        for (std::string point; std::getline(points, point, ',');)
          it.eq.push_back(static_cast<float>(numberIn(point)));
        if (it.eq.size() % 2) refuse("eq wants pairs of hertz and decibels");
      } else {
        refuse("unknown word " + word);
      }
    }
    // The keyword and the name make two words and each setting two more, so an odd count means
    // that the last word, which the loop left unread, has no value.
    if (words.size() % 2) refuse("a value is missing");
    // Checked on the finished instrument, so a line that amends one need not repeat its font or
    // voices.
    if (it.font.empty() == (it.voices == 0)) refuse("an instrument has either a font or voices");
  }

  // ---- playing

  // NAME+UP@LEVEL>LEVEL~TEMPO. Returns the second where it ends.
  double play(std::string word, double start) {
    if (word == "loop") {
      song.loopStart = start;
      return start;
    }
    // Suffixes are cut off from the back, which fixes their order in the word: verse+2@-3>0 yields
    // 0, then -3, then 2, and leaves `verse`.
    auto slower = takeAfter(word, '~');
    auto levelAtEnd = takeAfter(word, '>'), level = takeAfter(word, '@');
    int up = static_cast<int>(takeAfter(word, '+').value_or(0));
    // Rows move `at_` to their own lines. It is put back at the end, so that a failure in the next
    // word names the song line again.
    std::string at = at_;
    const Section& section = sections_.get(word);
    const double beats = section.length();
    auto from = static_cast<float>(level.value_or(0));
    song.parts.push_back({word, start, from, static_cast<float>(levelAtEnd.value_or(from))});

    // Slowing down, the tempo changes evenly from beat to beat.
    auto timeAt = [&](double beat) {
      // Swing stretches the first half of each beat to the share `swing_` and squeezes the second:
      // at 0.75, beat 0.5 moves to 0.75, while whole beats stay. The tiny addition keeps a beat
      // that rounding left just below a whole number from falling into the beat before.
      double whole = std::floor(beat + 1e-6), part = std::max(0., beat - whole) * 2;
      beat = whole + (part < 1 ? part * swing_ : swing_ + (part - 1) * (1 - swing_));
      // An equal tempo has to leave here too, since `change` would be 0 and is divided by below.
      if (!slower || *slower == tempo_) return start + beat * 60 / tempo_;
      double change = (*slower - tempo_) / beats;
      // The integral of 60 / tempo over the beats. From 60 to 30 in 3 beats the change is -10, and
      // the end comes after -6 * log(0.5), about 4.16 seconds instead of 3.
      return start + 60 / change * std::log(1 + change * beat / tempo_);
    };
    auto add = [&](const std::string& name, const Tone& tone, double late = 0) {
      const Instrument& it = song.instruments.at(name);
      // `late` moves the beginning but not the end, so the strings of a strummed chord stop
      // together.
      double begin = timeAt(tone.beat) + late, end = timeAt(tone.beat + tone.length);
      if (it.voices == 0) begin = std::max(0., begin + human_(random_) * 0.003);  // nobody plays like a clock
      auto human = static_cast<float>(std::clamp(human_(random_), -2., 2.));
      float loudness = tone.loudness * (it.key ? 0.78f + 0.065f * human : 0.85f + 0.03f * human);
      // A drum keeps its pitch when the section is moved up, since its key chooses the drum.
      song.notes[name].push_back({begin, end - begin, static_cast<float>(tone.pitch + (it.key ? 0 : up)),
                                  loudness, tone.syllable, tone.breath});
    };
    for (auto& [name, tune] : section.tunes)
      for (const Tone& tone : tune) add(name, tone);
    for (std::size_t bar = 0; bar < section.grooves.size(); ++bar)
      for (const std::string& name : section.grooves[bar])
        for (const Line& row : std::span(sections_.grooves.at(name))) playRow(section, row, bar, add);
    at_ = at;
    return timeAt(beats);
  }

  // "NAME: steps steps": a word is a bar, and they take turns.
  template <class Add>
  void playRow(const Section& section, const Line& row, std::size_t bar, const Add& add) {
    at_ = row.place;
    auto [head, text] = cutAtColon(row.text);
    auto name = wordsOf(head), words = wordsOf(text);
    if (words.empty()) return;  // the groove's own name
    auto instrument = song.instruments.find(name.back());
    if (instrument == song.instruments.end()) refuse("no instrument " + name.back());
    const Instrument& it = instrument->second;
    const std::string& steps = words[bar % words.size()];
    // The steps share the bar evenly, however many there are: 8 steps in 4 beats last half a beat
    // each.
    const double length = static_cast<double>(section.beats) / static_cast<double>(steps.size());
    for (std::size_t i = 0; i < steps.size(); ++i) {
      if (steps[i] == '.' || steps[i] == '_') continue;
      if (!std::strchr("xop135789", steps[i])) refuse("no step: " + steps);
      // Underscores lengthen the step before them, so x_.. in 4 beats sounds for 2. The loop skips
      // them when it gets there.
      std::size_t held = i + 1;
      while (held < steps.size() && steps[held] == '_') ++held;
      Tone tone{section.beats * static_cast<double>(bar) + length * static_cast<double>(i),
                length * static_cast<double>(held - i), it.key, steps[i] == 'o' ? 0.6f : 1.f, "a"};
      if (std::fmod(tone.beat, 1) < 0.01) tone.loudness += 0.08f;
      if (it.key) {
        add(instrument->first, tone);
        continue;
      }
      // What is held through a change of chords is played anew there.
      const double change = section.beats / static_cast<double>(section.chords[bar].size());
      for (double end = tone.beat + tone.length; tone.beat < end - 0.01; tone.beat += tone.length) {
        // Ends the tone at the next change or at its own end, whichever is first. With two chords
        // in each bar of 4 beats, a tone from beat 4 to 8 is cut at (2 + 1) * 2 = 6 and played
        // again from 6 to 8. The hundredths absorb rounding.
        tone.length = std::min(end, (std::floor(tone.beat / change + 0.01) + 1) * change) - tone.beat;
        double late = 0;
        for (int pitch : section.chordAt(tone.beat).notes(it.low, steps[i])) {
          tone.pitch = pitch;
          // Passes the old delay and keeps the raised one: the first string is on time, each next
          // one `strum` later.
          add(instrument->first, tone, std::exchange(late, late + it.strum));
        }
      }
    }
  }

  const Cast& cast_;
  Line order_;
  std::string at_;
  // Built from `song` and `at_`, which must therefore be declared above it.
  Sections sections_{song.instruments, at_};
  double tempo_ = 120, swing_ = 0.5;
  // The fixed seed gives the same notes on every reading. One more or one fewer draw shifts the
  // chance values of the notes that follow, and so changes the digest.
  std::mt19937 random_{1};
  std::normal_distribution<> human_;
};

}  // namespace

// FNV-1a in 64 bits, where the product is meant to wrap around. The bytes are taken as unsigned,
// or those above 127 would be sign-extended and give another digest.
std::uint64_t digestOf(std::string_view bytes) {
  std::uint64_t digest = 14695981039346656037u;
  for (unsigned char byte : bytes) digest = (digest ^ byte) * 1099511628211u;
  return digest;
}

Song Song::read(std::string_view text, std::string_view band, const Cast& cast) {
  return std::move(Reader(text, band, cast).song);
}

std::uint64_t Song::digest() const {
  std::ostringstream all;
  all << loudness << ' ' << room << ' ' << end << ' ' << loopStart;
  for (auto& singer : singers)
    for (float value : {singer.pitch, singer.mouth, singer.lively, singer.air}) all << ' ' << value;
  for (auto& part : parts) all << '\n' << part.start << ' ' << part.level << ' ' << part.levelAtEnd;
  // Goes through the notes, not the instruments, so one that the band offers but the song doesn't
  // use has no influence. A new setting that changes the sound must be added here, unless the
  // notes already show it.
  for (auto& [name, played] : notes) {
    const Instrument& it = instruments.at(name);
    all << '\n' << name << ' ' << it.font << ' ' << it.doubled << ' ' << it.voices << ' ' << it.spread;
    for (float value : {it.level, it.pan, it.room, it.squeeze, it.drive, it.duck}) all << ' ' << value;
    for (float value : it.eq) all << ' ' << value;
    for (auto& note : played)
      all << '\n'
          << note.start << ' ' << note.length << ' ' << note.pitch << ' ' << note.loudness << note.syllable
          << note.breath;
  }
  return digestOf(all.str());
}

}  // namespace music
