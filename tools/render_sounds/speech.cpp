/*
 * Renders spoken lines. Each clause becomes a run of notes, one for each mora that sounds, and a
 * running time carries on from clause to clause. Every speaker gets notes of their own pace and
 * pitch; the voices are summed, brought to one loudness, limited and trimmed. A script of `say`
 * lines gives one cue for each.
 */
#include "speech.h"

#include <sstream>

#include "singers.h"
#include "words.h"

namespace music {
namespace {

constexpr float kLoudness = -16, kMost = -3;

// Who calls is louder than who lets a sentence trail off.
float loudnessOf(const std::vector<Clause>& clauses) {
  // Averaged over the clauses: if one of two calls, the line is 0.75 decibels louder.
  auto count = [&](bool Clause::* how) { return static_cast<float>(std::ranges::count(clauses, true, how)); };
  return kLoudness +
         (1.5f * count(&Clause::calls) - 3 * count(&Clause::trails)) / static_cast<float>(clauses.size());
}

// The voice sinks within a clause, moves more when it calls, and ends on a long mora.
void sayClause(const Speaker& speaker, const Clause& clause, double& time, std::vector<Note>& notes) {
  const auto& moras = clause.moras;
  // `pace` is moras in a second: at 8, a plain mora lasts 0.125 seconds and the last one 1.35
  // times that.
  const double mora = (clause.trails ? 1.15 : clause.calls ? 0.94 : 1) / speaker.pace;
  const float lively = speaker.lively * (clause.calls ? 1.3f : clause.trails ? 0.7f : 1);
  for (std::size_t i = 0; i < moras.size(); ++i) {
    const Mora& now = moras[i];
    float way = static_cast<float>(i) / static_cast<float>(moras.size());
    bool isLast = i + 1 == moras.size();
    double length = mora * (isLast ? (clause.asks ? 1.5 : clause.trails ? 1.9 : 1.35) : 1);
    // An empty syllable is a silence: it takes its time but leaves no note.
    if (!now.syllable.empty()) {
      float height = now.height - 0.35f - 0.45f * way;
      if (isLast && clause.asks) height = 0.9f;
      Note note{time, length, speaker.pitch + lively * height, (clause.calls ? 0.95f : 0.82f) - 0.22f * way,
                now.syllable};
      // A dash prolongs the sound before it, so it takes over the last vowel or n: after `ka` it
      // becomes `a`.
      if (now.syllable == "-" && !notes.empty())
        note.syllable = notes.back().syllable[notes.back().syllable.find_last_of("aiueon")];
      if (now.whispered) note.syllable += '\'';
      note.breath = i == 0 && moras.size() > 4;
      notes.push_back(std::move(note));
    }
    time += length;
  }
  time += clause.rest * mora;
}

}  // namespace

platform::Rendered speak(std::span<const Speaker> speakers, std::string_view text, const Reader& reader) {
  auto clauses = reader.read(text);
  platform::Rendered rendered;
  Stereo all(0);
  for (const Speaker& speaker : speakers) {
    std::vector<Note> notes;
    double time = 0.16;  // for the first consonant: whoever is waited for has taken breath
    for (const Clause& clause : clauses) sayClause(speaker, clause, time, notes);
    Stereo sound = speakAlone(notes, speaker, static_cast<std::size_t>((time + 0.3) * kRate));
    // Speakers differ in pace and so in length. The longest sound is kept as the base, and the
    // shorter one is added to it.
    if (sound.frames() > all.frames()) std::swap(sound, all);
    all.add(sound, 1);
  }
  // Measured on the sum, so several speakers together come out as loud as one. The limit has to
  // follow, as the gain can lift peaks above it.
  float gain = gainOf(loudnessOf(clauses) - loudness(all));
  all.scale(gain, gain);
  limit(all, gainOf(kMost));
  for (std::size_t i = 0; i < all.frames(); ++i)
    rendered.samples.insert(rendered.samples.end(), 2, all.left[i]);
  rendered.cutSilence();
  return rendered;
}

std::vector<platform::RenderedCue> speakAll(std::string_view text, const Cast& cast, const Reader& reader) {
  std::vector<platform::RenderedCue> cues;
  std::istringstream lines{std::string(text)};
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with("say ")) continue;
    auto [head, words] = cutAtColon(line);
    auto parts = wordsOf(head);
    // The five words before the colon, as in `say 12 hello by a+b: ...`, where a plus joins those
    // who speak together.
    if (parts.size() != 5 || parts[3] != "by") refuse("it wants a number, a name and who says it: " + line);
    std::vector<Speaker> speakers;
    std::istringstream names(parts[4]);
    for (std::string name; std::getline(names, name, '+');) {
      auto speaker = cast.speakers.find(name);
      if (speaker == cast.speakers.end()) refuse("nobody is called " + name);
      speakers.push_back(speaker->second);
    }
    cues.push_back({static_cast<int>(numberIn(parts[1])), parts[2], speak(speakers, words, reader)});
  }
  return cues;
}

}  // namespace music
