#include "song.h"

#include <cstring>
#include <iterator>
#include <random>
#include <set>
#include <span>
#include <sstream>

#include "harmony.h"

namespace music {
namespace {

[[noreturn]] void refuse(const std::string& why) { throw std::runtime_error(why); }

struct Line {
  std::string text;
  std::string place;  // for errors
};

std::vector<std::string> wordsOf(const std::string& text) {
  std::istringstream stream(text);
  return {std::istream_iterator<std::string>(stream), {}};
}

double numberIn(const std::string& text) {
  std::size_t used = 0;
  double value = 0;
  try {
    value = std::stod(text, &used);
  } catch (const std::logic_error&) {
  }
  if (used == 0 || used < text.size()) refuse("no number: " + text);
  return value;
}

// Takes what follows `mark` off the end of a word.
std::optional<double> takeAfter(std::string& word, char mark) {
  std::size_t at = word.find(mark);
  if (at == std::string::npos) return {};
  double value = numberIn(word.substr(at + 1));
  word.resize(at);
  return value;
}

std::pair<std::string, std::string> cutAtColon(const std::string& text) {
  std::size_t colon = text.find(": ");
  if (colon == std::string::npos && text.ends_with(':')) colon = text.size() - 1;
  if (colon == std::string::npos) return {text, {}};
  return {text.substr(0, colon), text.substr(colon + 1)};
}

// A note as it stands in a section.
struct Tone {
  double beat, length;
  int pitch;
  float loudness;
  std::string syllable;
};
using Tune = std::vector<Tone>;

struct Section {
  int beats;                                      // in a bar
  std::vector<std::vector<std::string>> grooves;  // for each bar
  std::vector<std::vector<Chord>> chords;
  std::map<std::string, Tune> tunes;
};

class Reader {
 public:
  Reader(std::string_view text, std::string_view band) {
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
      all.resize(std::min(all.find(" # "), all.size()));
      std::istringstream parts(all);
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
      auto& block = (word == "groove" ? grooves_ : sections_)[name];
      block = {{line, at_}};
      return &block;
    }
    if (word == "instrument")
      readInstrument(words);
    else if (word == "song")
      order_ = {line.substr(line.find("song") + 4), at_};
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
    return nullptr;
  }

  // 1920/11: 8 bars last 11 seconds.
  static double readTempo(std::string word) {
    double seconds = takeAfter(word, '/').value_or(1);
    return numberIn(word) / seconds;
  }

  void readInstrument(const std::vector<std::string>& words) {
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
    if (words.size() % 2) refuse("a value is missing");
    if (it.font.empty() == (it.voices == 0)) refuse("an instrument has either a font or voices");
  }

  // ---- sections

  const Section& section(const std::string& name) {
    if (auto known = read_.find(name); known != read_.end()) return known->second;
    auto lines = sections_.find(name);
    if (lines == sections_.end()) refuse("no section " + name);
    if (!reading_.insert(name).second) refuse("section " + name + " borrows from itself");
    Section result{4};
    readPlan(result, lines->second[0]);
    Tune* tune = nullptr;
    std::size_t begun = 0;
    for (std::size_t i = 1; i < lines->second.size(); ++i) {
      at_ = lines->second[i].place;
      auto [head, notes] = cutAtColon(lines->second[i].text);
      auto how = wordsOf(head);
      if (how[0] == "words") {
        if (!tune) refuse("words without a tune");
        setWords(std::span(*tune).subspan(begun), wordsOf(notes));
        continue;
      }
      if (!song.instruments.contains(how[0])) refuse("no instrument " + how[0]);
      tune = &result.tunes[how[0]];
      begun = tune->size();
      readTune(result, *tune, how, wordsOf(notes));
    }
    return read_[name] = std::move(result);
  }

  void readPlan(Section& section, const Line& line) {
    at_ = line.place;
    auto [head, chords] = cutAtColon(line.text);
    auto plan = wordsOf(head);
    for (std::size_t i = 2; i < plan.size(); ++i) {
      if (plan[i].ends_with("/4")) {
        section.beats = static_cast<int>(numberIn(plan[i].substr(0, plan[i].size() - 2)));
        continue;
      }
      auto times = takeAfter(plan[i], '*').value_or(1);
      std::vector<std::string> names;
      std::istringstream parts(plan[i]);
      for (std::string name; std::getline(parts, name, '+');) {
        if (!grooves_.contains(name)) refuse("no groove " + name);
        names.push_back(name);
      }
      for (; times > 0; --times) section.grooves.push_back(names);
    }
    for (const std::string& bar : wordsOf(chords)) {
      std::vector<Chord> changes;
      std::istringstream parts(bar);
      for (std::string name; std::getline(parts, name, ',');) changes.emplace_back(name);
      section.chords.push_back(std::move(changes));
    }
    if (section.chords.size() != section.grooves.size())
      refuse(std::to_string(section.grooves.size()) + " bars of groove, but " +
             std::to_string(section.chords.size()) + " of chords");
  }

  const Chord& chordAt(const Section& section, double beat) const {
    auto bar = std::min(static_cast<std::size_t>(beat / section.beats + 1e-6), section.chords.size() - 1);
    auto& changes = section.chords[bar];
    double part = beat / section.beats - static_cast<double>(bar);
    return changes[std::min(static_cast<std::size_t>(part * static_cast<double>(changes.size()) + 1e-6),
                            changes.size() - 1)];
  }

  // "NAME at BAR up SEMITONES: notes", "NAME with TUNE" or "NAME under TUNE"; a tune is that of an instrument
  // here, or SECTION.INSTRUMENT.
  void readTune(const Section& section, Tune& tune, const std::vector<std::string>& how,
                const std::vector<std::string>& notes) {
    double beat = 0, gain = 1;
    int up = 0;
    std::optional<Tune> other;
    bool under = false;
    for (std::size_t i = 1; i + 1 < how.size(); i += 2) {
      if (how[i] == "at") {
        beat = (numberIn(how[i + 1]) - 1) * section.beats;
      } else if (how[i] == "up") {
        up = static_cast<int>(numberIn(how[i + 1]));
      } else if (how[i] == "gain") {
        gain = numberIn(how[i + 1]);
      } else if (how[i] == "with" || how[i] == "under") {
        under = how[i] == "under";
        other = tuneOf(section, how[i + 1]);
      } else {
        refuse("unknown word " + how[i]);
      }
    }
    if (how.size() % 2 == 0) refuse("a value is missing");
    if (!other) return readNotes(section, tune, notes, beat, up, static_cast<float>(gain));
    for (Tone tone : *other) {
      tone.beat += beat;
      if (tone.beat >= lengthOf(section)) continue;
      tone.pitch = (under ? chordAt(section, tone.beat).below(tone.pitch) : tone.pitch) + up;
      tone.loudness *= static_cast<float>(gain);
      tune.push_back(tone);
    }
  }

  Tune tuneOf(const Section& here, const std::string& name) {
    std::size_t dot = name.find('.');
    std::string at = at_;
    const Section& section = dot == std::string::npos ? here : this->section(name.substr(0, dot));
    at_ = at;
    auto tune = section.tunes.find(name.substr(dot + 1));
    if (tune == section.tunes.end()) refuse("no tune " + name);
    return tune->second;
  }

  double lengthOf(const Section& section) const {
    return section.beats * static_cast<double>(section.chords.size());
  }

  // "c4+e4/1.5!0.7": notes, beats and loudness; the beats stay until they change. A bar line stands at a
  // bar's end.
  void readNotes(const Section& section, Tune& tune, const std::vector<std::string>& words, double beat,
                 int up, float gain) {
    double length = 1;
    for (std::string word : words) {
      if (word == "|") {
        double bars = beat / section.beats;
        if (std::abs(bars - std::round(bars)) > 0.001)
          refuse("a bar line after " + std::to_string(bars).substr(0, 5) + " bars");
        continue;
      }
      auto loudness = static_cast<float>(takeAfter(word, '!').value_or(1));
      length = takeAfter(word, '/').value_or(length);
      if (word != "-") {
        std::istringstream names(word);
        for (std::string name; std::getline(names, name, '+');)
          tune.push_back({beat, length, pitchOf(name) + up, loudness * gain, "a"});
      }
      beat += length;
    }
    if (beat > lengthOf(section) + 0.001) refuse("it is longer than its section");
  }

  void setWords(std::span<Tone> tones, const std::vector<std::string>& words) {
    if (tones.size() != words.size())
      refuse(std::to_string(tones.size()) + " notes, but " + std::to_string(words.size()) + " syllables");
    for (std::size_t i = 0; i < words.size(); ++i)
      tones[i].syllable = words[i] == "-" && i > 0
                              ? tones[i - 1].syllable.substr(tones[i - 1].syllable.size() - 1)
                              : words[i];
  }

  // ---- playing

  // NAME+UP@LEVEL>LEVEL~TEMPO. Returns the second where it ends.
  double play(std::string word, double start) {
    if (word == "loop") {
      song.loopStart = start;
      return start;
    }
    auto slower = takeAfter(word, '~');
    auto levelAtEnd = takeAfter(word, '>'), level = takeAfter(word, '@');
    int up = static_cast<int>(takeAfter(word, '+').value_or(0));
    std::string at = at_;
    const Section& section = this->section(word);
    const double beats = lengthOf(section);
    auto from = static_cast<float>(level.value_or(0));
    song.parts.push_back({word, start, from, static_cast<float>(levelAtEnd.value_or(from))});

    // Slowing down, the tempo changes evenly from beat to beat.
    auto timeAt = [&](double beat) {
      double whole = std::floor(beat + 1e-6), part = std::max(0., beat - whole) * 2;
      beat = whole + (part < 1 ? part * swing_ : swing_ + (part - 1) * (1 - swing_));
      if (!slower || *slower == tempo_) return start + beat * 60 / tempo_;
      double change = (*slower - tempo_) / beats;
      return start + 60 / change * std::log(1 + change * beat / tempo_);
    };
    auto add = [&](const std::string& name, const Tone& tone, double late = 0) {
      const Instrument& it = song.instruments.at(name);
      double begin = timeAt(tone.beat) + late, end = timeAt(tone.beat + tone.length);
      if (it.voices == 0) begin = std::max(0., begin + human_(random_) * 0.003);  // nobody plays like a clock
      float loudness = tone.loudness * (0.85f + 0.03f * static_cast<float>(human_(random_)));
      song.notes[name].push_back(
          {begin, end - begin, static_cast<float>(tone.pitch + (it.key ? 0 : up)), loudness, tone.syllable});
    };
    for (auto& [name, tune] : section.tunes)
      for (const Tone& tone : tune) add(name, tone);
    for (std::size_t bar = 0; bar < section.grooves.size(); ++bar)
      for (const std::string& name : section.grooves[bar])
        for (const Line& row : std::span(grooves_.at(name))) playRow(section, row, bar, add);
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
    const double length = static_cast<double>(section.beats) / static_cast<double>(steps.size());
    for (std::size_t i = 0; i < steps.size(); ++i) {
      if (steps[i] == '.' || steps[i] == '_') continue;
      if (!std::strchr("xop135789", steps[i])) refuse("no step: " + steps);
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
        tone.length = std::min(end, (std::floor(tone.beat / change + 0.01) + 1) * change) - tone.beat;
        double late = 0;
        for (int pitch : chordAt(section, tone.beat).notes(it.low, steps[i])) {
          tone.pitch = pitch;
          add(instrument->first, tone, std::exchange(late, late + it.strum));
        }
      }
    }
  }

  std::map<std::string, std::vector<Line>> grooves_, sections_;
  std::map<std::string, Section> read_;
  std::set<std::string> reading_;
  Line order_;
  std::string at_;
  double tempo_ = 120, swing_ = 0.5;
  std::mt19937 random_{1};
  std::normal_distribution<> human_;
};

}  // namespace

std::uint64_t digestOf(std::string_view bytes) {
  std::uint64_t digest = 14695981039346656037u;
  for (unsigned char byte : bytes) digest = (digest ^ byte) * 1099511628211u;
  return digest;
}

Song Song::read(std::string_view text, std::string_view band) { return std::move(Reader(text, band).song); }

std::uint64_t Song::digest() const {
  std::ostringstream all;
  all << loudness << ' ' << room << ' ' << end << ' ' << loopStart;
  for (auto& part : parts) all << '\n' << part.start << ' ' << part.level << ' ' << part.levelAtEnd;
  for (auto& [name, played] : notes) {
    const Instrument& it = instruments.at(name);
    all << '\n' << name << ' ' << it.font << ' ' << it.doubled << ' ' << it.voices << ' ' << it.spread;
    for (float value : {it.level, it.pan, it.room, it.squeeze, it.drive, it.duck}) all << ' ' << value;
    for (float value : it.eq) all << ' ' << value;
    for (auto& note : played)
      all << '\n'
          << note.start << ' ' << note.length << ' ' << note.pitch << ' ' << note.loudness << note.syllable;
  }
  return digestOf(all.str());
}

}  // namespace music
