/*
 * Turns the written lines of a section into bars of grooves and chords and into tunes of timed
 * tones. Sections::get reads a section when it is first asked for and keeps the result: readPlan
 * takes the first line, and the lines after it give notes through readTune or syllables for the
 * notes just read. The plan has to come first, because its beats and chords decide where borrowed
 * tones stop and which pitch they take. Borrowing from another section leads from tuneOf back into
 * get, and at_ is shared by them to tell which line is being read.
 */
#include "section.h"

#include <cmath>
#include <optional>
#include <span>
#include <sstream>

namespace music {

// Two blanks begin a phrase.
static void setWords(std::span<Tone> tones, const std::string& text) {
  auto words = wordsOf(text);
  if (tones.size() != words.size())
    refuse(std::to_string(tones.size()) + " notes, but " + std::to_string(words.size()) + " syllables");
  // A "-" sings on with the last letter of the syllable before it: "ka - -" becomes "ka", "a",
  // "a".
  for (std::size_t i = 0; i < words.size(); ++i)
    tones[i].syllable =
        words[i] == "-" && i > 0 ? tones[i - 1].syllable.substr(tones[i - 1].syllable.size() - 1) : words[i];
  std::size_t word = 0;
  // Goes through the raw text again, since the split words no longer tell how many blanks stood
  // between them. "ka ki  ku" gives a breath to "ka" and "ku".
  for (std::size_t i = 0; i < text.size() && word < tones.size(); ++i)
    if (text[i] != ' ' && (i == 0 || text[i - 1] == ' ')) {
      tones[word].breath = word == 0 || text[i - 2] == ' ';
      ++word;
    }
}

const Chord& Section::chordAt(double beat) const {
  beat = std::max(beat, 0.);  // who comes in early sings what follows
  // The small addition lets a beat that rounding left just under a bar line count for the bar
  // after it. With 4 beats in a bar, beat 6 is bar 1, part 0.5, so the second of two chords. Beats
  // past the end get the last bar.
  auto bar = std::min(static_cast<std::size_t>(beat / beats + 1e-6), chords.size() - 1);
  auto& changes = chords[bar];
  double part = beat / beats - static_cast<double>(bar);
  return changes[std::min(static_cast<std::size_t>(part * static_cast<double>(changes.size()) + 1e-6),
                          changes.size() - 1)];
}

const Section& Sections::get(const std::string& name) {
  if (auto known = read_.find(name); known != read_.end()) return known->second;
  auto lines = written.find(name);
  if (lines == written.end()) refuse("no section " + name);
  // A name stays in this set for good. Since read_ is searched first, meeting it here again means
  // that its reading has not come to an end.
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
      setWords(std::span(*tune).subspan(begun), notes);
      continue;
    }
    if (!instruments_.contains(how[0])) refuse("no instrument " + how[0]);
    tune = &result.tunes[how[0]];
    // Words go to the notes of the latest line alone, not to what earlier lines gave the same
    // instrument.
    begun = tune->size();
    readTune(result, *tune, how, wordsOf(notes));
  }
  return read_[name] = std::move(result);
}

void Sections::readPlan(Section& section, const Line& line) {
  at_ = line.place;
  auto [head, chords] = cutAtColon(line.text);
  auto plan = wordsOf(head);
  for (std::size_t i = 2; i < plan.size(); ++i) {
    if (plan[i].ends_with("/4")) {
      section.beats = static_cast<int>(numberIn(plan[i].substr(0, plan[i].size() - 2)));
      continue;
    }
    // "a+b*4" stands for four bars with both a and b. The count has to come off before the names
    // are split.
    auto times = takeAfter(plan[i], '*').value_or(1);
    std::vector<std::string> names;
    std::istringstream parts(plan[i]);
    for (std::string name; std::getline(parts, name, '+');) {
      if (!grooves.contains(name)) refuse("no groove " + name);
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

// "NAME at BAR up SEMITONES: notes", "NAME with TUNE" or "NAME under TUNE"; a tune is that of an instrument
// here, or SECTION.INSTRUMENT.
void Sections::readTune(const Section& section, Tune& tune, const std::vector<std::string>& how,
                        const std::vector<std::string>& notes) {
  double beat = 0, gain = 1;
  int up = 0;
  std::optional<Tune> other;
  bool under = false;
  for (std::size_t i = 1; i + 1 < how.size(); i += 2) {
    if (how[i] == "at") {
      // Bars are counted from 1: "at 3" with 4 beats in a bar begins at beat 8.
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
  // The loop runs over a copy, so a tune can borrow from itself while it grows. The chord is
  // looked up at the shifted beat, and `up` is added after it.
  for (Tone tone : *other) {
    tone.beat += beat;
    if (tone.beat >= section.length()) continue;
    tone.pitch = (under ? section.chordAt(tone.beat).below(tone.pitch) : tone.pitch) + up;
    tone.loudness *= static_cast<float>(gain);
    tune.push_back(tone);
  }
}

Tune Sections::tuneOf(const Section& here, const std::string& name) {
  std::size_t dot = name.find('.');
  // get moves at_ to the lines of the other section. Putting it back makes a later refusal name
  // the line that borrows.
  std::string at = at_;
  const Section& section = dot == std::string::npos ? here : get(name.substr(0, dot));
  at_ = at;
  // Without a dot, npos + 1 wraps round to 0 and the whole name is looked up.
  auto tune = section.tunes.find(name.substr(dot + 1));
  if (tune == section.tunes.end()) refuse("no tune " + name);
  return tune->second;
}

// "c4+e4/1.5!0.7": notes, beats and loudness; the beats stay until they change. "^c4" comes half a beat
// early, at the cost of the note before. A bar line stands at a bar's end.
void Sections::readNotes(const Section& section, Tune& tune, const std::vector<std::string>& words,
                         double beat, int up, float gain) {
  constexpr double kEarly = 0.5;
  double length = 1;
  std::size_t before = tune.size() - std::min<std::size_t>(tune.size(), 1);  // where the last note stands
  for (std::string word : words) {
    if (word == "|") {
      double bars = beat / section.beats;
      if (std::abs(bars - std::round(bars)) > 0.001)
        refuse("a bar line after " + std::to_string(bars).substr(0, 5) + " bars");
      continue;
    }
    const double early = word[0] == '^' ? kEarly : 0;
    if (early > 0) {
      word.erase(0, 1);
      // Shortens the tones of the last note together. In "c4 ^d4" c4 shrinks to 0.5 beats, and d4
      // starts at beat 0.5 with a length of 1.5, so it still ends at beat 2.
      for (Tone& last : std::span(tune).subspan(before))
        if (last.length = std::min(last.length, beat - early - last.beat); last.length < 0.2)
          refuse("there is no room before ^" + word);
    }
    // Loudness stands last in a word and must come off first, or it would be left in the number
    // behind the slash. Unlike the length, it falls back to 1 with the next word.
    auto loudness = static_cast<float>(takeAfter(word, '!').value_or(1));
    length = takeAfter(word, '/').value_or(length);
    if (word != "-") {
      before = tune.size();
      std::istringstream names(word);
      for (std::string name; std::getline(names, name, '+');)
        tune.push_back({beat - early, length + early, pitchOf(name) + up, loudness * gain, "a"});
    }
    beat += length;
  }
  if (beat > section.length() + 0.001) refuse("it is longer than its section");
}

}  // namespace music
