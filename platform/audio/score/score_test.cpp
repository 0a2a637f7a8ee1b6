/*
 * Checks the reading of scores in two steps, note times and pitches first and then error messages,
 * and finally renders the real sound effects to measure their peaks and edges. The last test opens
 * its score by a relative path, so it has to run from the folder that holds content.
 */
#include "platform/audio/score/score.h"

#include <gmock/gmock.h>

#include <fstream>
#include <sstream>

namespace platform {
namespace {

using testing::HasSubstr;

// Puts the rows into a small score with one instrument and two patterns, and returns start in
// seconds and pitch. Without a tempo line a beat lasts one second.
std::vector<std::pair<double, float>> notesOf(const std::string& rows) {
  Score score =
      Score::read("instrument i\n osc sine 1\npattern D: d4+a4\npattern up: D/0.5 a4\nsound s\n" + rows);
  std::vector<std::pair<double, float>> notes;
  for (auto& note : score.sounds.at("s").notes) notes.emplace_back(note.start, note.pitch);
  return notes;
}

TEST(Score, RowsBecomeNotes) {
  using Notes = std::vector<std::pair<double, float>>;
  EXPECT_EQ(notesOf("i: a4/0.5 -/1 | c#5+eb4 "), (Notes{{0, 69}, {1.5, 73}, {1.5, 63}}));
  // The second row goes on at beat 1; the part then starts at 2, and "at 0.5" makes that 2.5.
  EXPECT_EQ(notesOf("i: a4\n: b4\npart\ni at 0.5 pitch 12: a4"), (Notes{{0, 69}, {1, 71}, {2.5, 81}}));
  EXPECT_EQ(notesOf("tempo 120\nswing 0.75\ni: a4/0.5 a4 a4"), (Notes{{0, 69}, {0.375, 69}, {0.5, 69}}));
  EXPECT_EQ(notesOf("i: $up*2"), (Notes{{0, 62}, {0, 69}, {0.5, 69}, {1, 62}, {1, 69}, {1.5, 69}}));
}

TEST(Score, ErrorsNameTheirLine) {
  // The last case finds its error only after all lines are read, so no line number is expected.
  for (auto [text, error] : {std::pair{"sound s\n  piano: a4", "line 2: no instrument piano"},
                             std::pair{"instrument i\n  osc sinus 1", "line 2: unknown word sinus"},
                             std::pair{"instrument i\nsound s\n  i: h4", "line 3: no note: h4"},
                             std::pair{"cue 1 a s", "no sound s"}}) {
    try {
      Score::read(text);
      ADD_FAILURE() << text;
    } catch (const std::runtime_error& thrown) {
      EXPECT_THAT(thrown.what(), HasSubstr(error));
    }
  }
}

// Each common sound effect is heard, never clips, and begins and ends without a click.
TEST(Score, SoundEffectsAreClean) {
  std::ifstream file("content/sound/SE.score");
  std::string text;
  // Sheet lines become empty ones instead of vanishing, which keeps the line numbers in errors
  // true to the file.
  for (std::string line; std::getline(file, line);)
    text += (line.starts_with("sheet ") ? "" : line) + '\n';  // all sheets of the file at once
  Score score = Score::read(text);
  EXPECT_GE(score.cues.size(), 145u);  // those that code names by number
  for (auto& cue : score.cues) {
    auto sound = score.sounds.find(cue.sound);
    // Reading has already made sure that each cue's sound exists, so a missing one was erased
    // below after its first check.
    if (sound == score.sounds.end()) continue;  // seen already
    Rendered rendered = render(sound->second);
    float loudest = 0;
    for (float value : rendered.samples) loudest = std::max(loudest, std::abs(value));
    EXPECT_GT(loudest, 0.1f) << cue.sound;
    EXPECT_LT(loudest, 0.91f) << cue.sound;
    EXPECT_LT(std::abs(rendered.samples.front()), 0.02f) << cue.sound;
    // A repeating sound may stop at any level, as its end runs into its loop.
    if (rendered.loopEnd == 0) {
      EXPECT_LT(std::abs(rendered.samples.back()), 0.001f) << cue.sound;
    }
    score.sounds.erase(sound);
  }
}

}  // namespace
}  // namespace platform
