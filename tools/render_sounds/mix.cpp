/*
 * Plays each instrument of a song by itself, treats it and adds it to a dry sum and, by its share
 * of room, to a wet one that is reverberated. The whole is then squeezed, given the levels of its
 * parts and brought to the song's loudness. What the kick presses down is worked out first, since
 * instruments duck by it. `mixerDigest` runs a short phrase through the same path, so that a
 * change of sound changes the digests of finished sheets.
 */
#include "mix.h"

#include "font.h"
#include "singers.h"

namespace music {
namespace {

constexpr double kTail = 3;  // seconds that a song rings on

// A loop is left and entered once the tails from before it have gone, so what begins it is played again at
// its end.
std::vector<Note> repeated(const Song& song, std::vector<Note> notes) {
  if (song.loopStart < 0) return notes;
  const std::size_t count = notes.size();
  for (std::size_t i = 0; i < count; ++i) {
    Note again = notes[i];
    // Notes up to 0.05 s ahead of the loop still belong to its beginning. With a loop from 8 to
    // 40, a note at 9 returns at 41, while one at 12 would come at 44, behind the tail, and is
    // left out.
    if (again.start < song.loopStart - 0.05) continue;
    again.start += song.end - song.loopStart;
    if (again.start < song.end + kTail) notes.push_back(again);
  }
  return notes;
}

Stereo play(const Instrument& it, std::span<const Note> notes, std::span<const Speaker> singers,
            std::size_t frames, Font& font) {
  if (it.voices > 0) return sing(notes, singers, it.voices, it.spread, frames);
  Stereo sound = font.play(notes, it.font, frames);
  if (it.doubled.empty()) return sound;
  Stereo other = font.play(notes, it.doubled, frames);
  for (std::size_t i = 0; i < frames; ++i) {
    // Each of the two takes is made mono and gets a side of its own, with 15 % on the other. Both
    // are worked out before either side is overwritten.
    float left = (sound.left[i] + sound.right[i]) / 2, right = (other.left[i] + other.right[i]) / 2;
    sound.left[i] = left + 0.15f * right, sound.right[i] = right + 0.15f * left;
  }
  return sound;
}

// How far each stroke of the kick presses down what ducks under it.
std::vector<float> kicks(const Song& song, std::size_t frames) {
  // One value for each kStep frames; without an instrument named "kick" they all stay 0 and
  // ducking changes nothing.
  std::vector<float> pressed(frames / kStep + 200);
  if (auto notes = song.notes.find("kick"); notes != song.notes.end())
    for (const Note& note : repeated(song, notes->second))
      for (std::size_t i = 0, at = static_cast<std::size_t>(note.start * kRate / kStep);
           i < 130 && at + i < pressed.size(); ++i)
        pressed[at + i] = std::exp(-static_cast<float>(i) / 45);
  return pressed;
}

void treat(Stereo& sound, const Instrument& it, const std::vector<float>& kicks) {
  if (!it.eq.empty()) equalise(sound, it.eq);
  if (it.squeeze > 0) squeeze(sound, 0, it.squeeze, 0.008f, 0.12f);
  // Measured after the equaliser and the squeeze, which change loudness, so that level 0 means -20
  // whatever the instrument.
  float gain = gainOf(it.level - 20 - loudness(sound));
  // Panning only turns down the far side: 0.5 leaves the right alone and halves the left.
  sound.scale(gain * std::min(1.f, 1 - it.pan), gain * std::min(1.f, 1 + it.pan));
  if (it.drive > 0)
    for (auto* side : {&sound.left, &sound.right})
      for (float& value : *side) {
        // Quiet values pass nearly unchanged, and none gets beyond 1 / drive: with a drive of 2, 1
        // becomes 0.45.
        float driven = value * it.drive;
        value = driven / std::sqrt(1 + driven * driven) / it.drive;
      }
  if (it.duck > 0) {
    std::vector<float> gains(kicks.size());
    for (std::size_t i = 0; i < gains.size(); ++i) gains[i] = gainOf(-it.duck * kicks[i]);
    along(sound, gains);
  }
}

// The parts' own levels, which are what makes a chorus arrive.
void follow(Stereo& sound, const Song& song) {
  std::vector<float> levels(sound.frames() / kStep + 1);
  double body = song.end - song.loopStart;
  for (std::size_t i = 0; i < levels.size(); ++i) {
    double time = static_cast<double>(i) * kStep / kRate;
    // Behind the end the loop's beginning is played again, so it takes the levels from there.
    if (song.loopStart >= 0 && time >= song.end) time -= body;
    std::size_t part = 0;
    while (part + 1 < song.parts.size() && song.parts[part + 1].start <= time + 0.03) ++part;
    const Song::Part& now = song.parts[part];
    double end = part + 1 < song.parts.size() ? song.parts[part + 1].start : song.end;
    // How much of the part has gone by, from 0 to 1, to glide from its first level to its last.
    auto way = static_cast<float>(std::clamp((time - now.start) / (end - now.start), 0., 1.));
    levels[i] = gainOf(std::lerp(now.level, now.levelAtEnd, way));
  }
  along(sound, smooth(levels, 61));
}

}  // namespace

platform::Rendered mix(const Song& song, const std::function<void(const std::string&, const Stereo&)>& hear) {
  auto frames = static_cast<std::size_t>((song.end + kTail) * kRate);
  auto pressed = kicks(song, frames);
  // Sheets are rendered on several threads; each keeps a font of its own from song to song.
  thread_local Font font;
  Stereo dry(frames), wet(frames);
  for (auto& [name, notes] : song.notes) {
    const Instrument& it = song.instruments.at(name);
    Stereo sound = play(it, repeated(song, notes), song.singers, frames, font);
    treat(sound, it, pressed);
    if (hear) hear(name, sound);
    dry.add(sound, 1);
    wet.add(sound, it.room);
  }
  dry.add(reverberate(wet, song.room), 1);
  tilt(dry);
  squeeze(dry, 2, 2, 0.02f, 0.2f);
  // Comes after the squeeze, so that the differences between the parts aren't squeezed as well.
  follow(dry, song);
  // Limiting can take away loudness, so a second round measures again and makes up for it. For a
  // loudness of -14 the limit is -3.5 dB.
  for (int i = 0; i < 2; ++i) {
    float gain = gainOf(song.loudness - loudness(dry));
    dry.scale(gain, gain);
    limit(dry, gainOf(song.loudness + 10.5f));
  }

  platform::Rendered rendered;
  rendered.samples.resize(2 * frames);
  for (std::size_t i = 0; i < frames; ++i)
    rendered.samples[2 * i] = dry.left[i], rendered.samples[2 * i + 1] = dry.right[i];
  if (song.loopStart >= 0)
    rendered.closeLoop(std::llround((song.end - song.loopStart) * kRate));
  else
    rendered.cutSilence();
  return rendered;
}

std::uint64_t mixerDigest() {
  // Should use whatever shapes the sound: a change to an effect that this phrase leaves out
  // doesn't change the digest.
  constexpr std::string_view kPhrase = R"(
tempo 240
room 0.3
instrument voice voices 2 level 0
instrument piano font 0:0 double 0:4 level -6 eq 100,-12,300,0 squeeze 2 drive 1 duck 2
instrument kick font 128:0 key 36
groove all; kick: x...; piano: x_.o
section phrase all: C7
  voice: c4 e4 g4/2
  words: sa ni -
song phrase@-3>0
)";
  // Mixed once, on the first call; other threads wait for the result.
  static const std::uint64_t result = [] {
    auto samples = mix(Song::read(kPhrase, {})).samples;
    return digestOf({reinterpret_cast<const char*>(samples.data()), samples.size() * sizeof(float)});
  }();
  return result;
}

}  // namespace music
