/*
 * Checks the reading of songs from the notes that come out of it, and once from the finished mix.
 * Most tests write a short score in place, read it together with one small band and compare start,
 * pitch and syllable as text. At tempo 60 a beat lasts a second, so expected times can be read off
 * the score. One test takes its songs from the content directory and must be run where that path
 * is found.
 */
#include "song.h"

#include <gmock/gmock.h>

#include <fstream>
#include <regex>
#include <sstream>

#include "mix.h"

namespace music {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// In a bar of four beats the kick falls on the first and the last, the piano takes its two words
// in turn, and the bass holds two tones for two beats each.
constexpr const char* kBand = R"(
instrument voice voices 1
instrument piano font 0:0 low c4
instrument bass font 0:32 low e1
instrument kick font 128:0 key 36
groove beat; kick: x..x; piano: x_.. p...; bass: 1_5_
)";

// "second pitch" of each note, to a hundredth.
std::vector<std::string> notesOf(const Song& song, const std::string& instrument) {
  // A copy, as the song is const and the notes are sorted. An instrument that played nothing makes
  // `at` throw.
  auto notes = song.notes.at(instrument);
  // Played notes are a few milliseconds off, so the notes of a chord may start in any order.
  // Rounding to twentieths of a second makes them equal in time, and the pitch decides.
  std::ranges::stable_sort(notes, {},
                           [](auto& note) { return std::pair(std::lround(note.start * 20), note.pitch); });
  std::vector<std::string> result;
  for (auto& note : notes) {
    char text[40];
    std::snprintf(text, sizeof text, "%.1f %.0f%s", note.start, note.pitch,
                  instrument == "voice" ? note.syllable.c_str() : "");
    result.push_back(text);
  }
  return result;
}

TEST(Song, GroovesPlayTheChordsAndSectionsTheTune) {
  Song song = Song::read(R"(
tempo 60
section verse beat*2: C Am/E,F
  voice: c4/2 e4/1 - | a4/4!0.5 # a comment
  words: ka ki -
section answer beat: C
  voice under verse.voice
song verse verse+2@-3>0 answer
)",
                         kBand);
  EXPECT_EQ(song.end, 20);
  // The second verse is the first one 8 seconds later and 2 semitones higher. In the answer each
  // note lies on the chord tone below the tune, 55 under 60 and 60 under 64, with the same
  // syllables.
  EXPECT_THAT(notesOf(song, "voice"), ElementsAre("0.0 60ka", "2.0 64ki", "4.0 69i", "8.0 62ka", "10.0 66ki",
                                                  "12.0 71i", "16.0 55ka", "18.0 60ki"));
  auto bass = notesOf(song, "bass");
  // 36 and 43 are root and fifth of C. Am/E puts the e, 28, in the bass, and at second 6 the step
  // 5 finds the c above the root of F.
  EXPECT_THAT(std::vector(bass.begin(), bass.begin() + 4),
              ElementsAre("0.0 36", "2.0 43", "4.0 28", "6.0 36"));
  auto piano = notesOf(song, "piano");
  // The x of the first bar lays the full chord; the p of the second leaves out the third and gives
  // a, e, a.
  EXPECT_THAT(std::vector(piano.begin(), piano.begin() + 6),
              ElementsAre("0.0 60", "0.0 64", "0.0 67", "4.0 69", "4.0 76", "4.0 81"));
  EXPECT_EQ(song.notes.at("kick").back().pitch, 36);
  EXPECT_EQ(song.parts[1].level, -3);
}

TEST(Song, TimeSwingsSlowsDownAndRepeats) {
  Song song = Song::read(R"(
tempo 60
swing 0.75
section one 3/4 beat: C
  voice: c4/.5 c4 c4/2
song one loop one one~30
)",
                         kBand);
  // The third round slows down: its second note, at swung beat 0.75, comes after -6 * log(0.875) =
  // 0.8 seconds, and its third after 1.1.
  EXPECT_THAT(notesOf(song, "voice"), ElementsAre("0.0 60a", "0.8 60a", "1.0 60a", "3.0 60a", "3.8 60a",
                                                  "4.0 60a", "6.0 60a", "6.8 60a", "7.1 60a"));
  EXPECT_EQ(song.loopStart, 3);
  EXPECT_NEAR(song.end, 6 + 6 * std::log(2), 0.01);
}

// A hook comes in before its bar, also before its section, and takes the time from what is sung there.
TEST(Song, TunesCrossBarLines) {
  Song song = Song::read(R"(
tempo 60
section one beat*2: C F
  voice: ^c4/1 d4/3 | ^e4/4
  words: ka -  ki
song one one
)",
                         kBand);
  EXPECT_THAT(notesOf(song, "voice"),
              ElementsAre("-0.5 60ka", "1.0 62a", "3.5 64ki", "7.5 60ka", "9.0 62a", "11.5 64ki"));
  auto& notes = song.notes.at("voice");
  // d4 is written from second 1 to 4, but the hook enters at 3.5 and leaves it 2.5. The hook keeps
  // its written end at 8 and so lasts 4.5.
  EXPECT_EQ(notes[1].length, 2.5);
  EXPECT_EQ(notes[2].length, 4.5);
  EXPECT_TRUE(notes[0].breath && !notes[1].breath && notes[2].breath);
}

TEST(Song, ErrorsNameTheirLine) {
  for (auto [text, error] :
       {std::pair{"section a beat: H\nsong a", "line 1: no chord: H"},
        std::pair{"section a beat: C G\nsong a", "line 1: 1 bars of groove, but 2 of chords"},
        std::pair{"section a beat: C\n  voice: c4/4 c4\nsong a", "line 2: it is longer"},
        std::pair{"section a beat: C\n  voice: c4/4\n  words: a a\nsong a", "line 3: 1 notes, but 2"},
        std::pair{"section a beat: C\n  voice: c4/3 | c4\nsong a", "line 2: a bar line after"},
        std::pair{"section a beat*2: C C\n  voice: c4/3.5 d4/.5 | ^c4\nsong a",
                  "line 2: there is no room before ^c4"},
        std::pair{"singers a1", "line 1: nobody is called a1"},
        std::pair{"section a beat: C\n  flute: c4\nsong a", "line 2: no instrument flute"},
        std::pair{"song a", "line 1: no section a"}}) {
    try {
      Song::read(text, kBand);
      // Reached when nothing was thrown; without it such a text would pass unnoticed.
      ADD_FAILURE() << text;
    } catch (const std::runtime_error& thrown) {
      EXPECT_THAT(thrown.what(), HasSubstr(error));
    }
  }
}

// The stage begins each part of a song at the second that its master row names.
TEST(Song, PartsOfLiveSongsBeginOnTime) {
  auto textOf = [](const std::string& file) {
    std::ostringstream text;
    text << std::ifstream("content/" + file).rdbuf();
    return text.str();
  };
  std::string master = textOf("master/Minigame.json"), band = textOf("sound/band.score");
  const Cast cast = Cast::read(textOf("sound/cast.score"));
  // The dot doesn't match a line break, so a program's number and its timing have to stand on one
  // line.
  const std::regex row(R"re("program_id": (\d+),.*"_timing": \[([^\]]+)\])re");
  int songs = 0;
  for (std::sregex_iterator found(master.begin(), master.end(), row), end; found != end; ++found, ++songs) {
    Song song = Song::read(textOf("sound/bgm_live_0" + found->str(1) + ".score"), band, cast);
    std::vector<long> starts;
    for (auto& part : song.parts) starts.push_back(std::lround(part.start * 20));
    // The end counts as a start too, rounded up to a full second. The 0.05 forgives a small
    // excess: 90.03 gives 90, while 90.2 gives 91.
    starts.push_back(std::lround(std::ceil(song.end - 0.05) * 20));
    std::istringstream seconds(found->str(2));
    for (std::string second; std::getline(seconds, second, ',');)
      EXPECT_THAT(starts, Contains(std::stol(second) * 20)) << found->str(1);
  }
  // A file that can't be opened reads as empty text, and the loop would then check nothing. This
  // count makes that fail.
  EXPECT_GE(songs, 8);
}

// What is heard is as loud as asked for, doesn't clip, and a loop closes without a jump.
TEST(Song, MixIsLevelled) {
  Song song = Song::read(R"(
tempo 120
loudness -16
section one beat*4: C F G C
  voice: e4/4 f4 g4 e4
  words: ra ri ru sho
song one loop one
)",
                         kBand);
  auto rendered = mix(song);
  Stereo sound(rendered.samples.size() / 2);
  for (std::size_t i = 0; i < sound.frames(); ++i)
    sound.left[i] = rendered.samples[2 * i], sound.right[i] = rendered.samples[2 * i + 1];
  EXPECT_NEAR(loudness(sound), -16, 0.7);
  EXPECT_LT(*std::ranges::max_element(sound.left), gainOf(-5));
  // Four bars of 4 beats at tempo 120 last 8 seconds, which is the second `one` alone.
  EXPECT_EQ(rendered.loopEnd - rendered.loopBegin, 8 * kRate);
  // On repeating, the sample at `loopBegin` follows the last one before `loopEnd`, so a large
  // difference would click.
  float jump = std::abs(sound.left[rendered.loopEnd - 1] - sound.left[rendered.loopBegin]);
  EXPECT_LT(jump, 0.05f);
}

}  // namespace
}  // namespace music
