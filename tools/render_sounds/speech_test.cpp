/*
 * Checks the way from written lines to sound in stages: idols' own words fill a sheet, the sheet
 * is spoken into cues, text is read into clauses and moras, and story scripts become sheets. The
 * first test hands its filled sheet straight on to `speakAll`, so what one writes the other must
 * be able to read.
 */
#include "speech.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "idol_lines.h"
#include "story_lines.h"

namespace music {
namespace {

namespace fs = std::filesystem;

TEST(Speech, EachIdolSaysItInTheirOwnWay) {
  IdolLines idols{{"a1", {{"hello", "おはようございます。"}}}, {"b1", {{"hello", "よう。"}}}};
  // `1+4` gives the first idol id 1 and the next 1 + 4 = 5, and `*` becomes the idol's name. The
  // comment leaves an empty line.
  std::string lines =
      inOwnWords("# at last\nsay 1+4 hello_*: {hello}\nsay 9 bye by a1+b1: またね！\n", idols);
  EXPECT_EQ(lines,
            "\nsay 1 hello_a1 by a1: おはようございます。\nsay 5 hello_b1 by b1: よう。"
            "\nsay 9 bye by a1+b1: またね！");
  EXPECT_THROW(inOwnWords("say 0 bye: {bye}", idols), std::runtime_error);

  Cast cast = Cast::read("speaker a1 pitch 60 pace 5\nspeaker b1 pitch 50 mouth 1.1 pace 10");
  Reader reader(cast);
  auto say = [&](const std::string& text) { return speakAll(text, cast, reader); };
  auto cues = say(lines);
  std::string names;
  for (auto& cue : cues) names += std::to_string(cue.id) + ' ' + cue.name + ' ';
  EXPECT_EQ(names, "1 hello_a1 5 hello_b1 9 bye ");
  EXPECT_GT(cues[0].sound.samples.size(), 2 * cues[1].sound.samples.size());
  // No speaker, an unknown one, a brace nobody filled in, and a mark without words.
  for (const char* wrong :
       {"say 0 hello: お", "say 0 hello by c9: お", "say 0 h by a1: {name}", "say 0 h by a1: 。"})
    EXPECT_THROW(say(wrong), std::runtime_error) << wrong;
}

// Syllables; capitals are high, a dot stops the breath, an apostrophe takes the voice from a vowel.
TEST(Speech, TextIsReadAsItIsSpoken) {
  Reader reader(Cast::read("reading 汐音 しおね 1\nreading 四時 よじ 1"));
  auto read = [&](const char* text) {
    std::string all;
    for (auto& clause : reader.read(text)) {
      for (auto& mora : clause.moras) {
        std::string sound = mora.syllable.empty() ? "." : mora.syllable;
        if (mora.height > 0.5f) std::ranges::transform(sound, sound.begin(), ::toupper);
        all += sound + (mora.whispered ? "'" : "");
      }
      // A question goes before a call, a call before trailing off. `きゃっ…` ends in four dots: one
      // for っ, where the breath stops, and three for the trailing.
      all += clause.asks ? "? " : clause.calls ? "! " : clause.trails ? "... " : " ";
    }
    return all;
  };
  for (auto [text, sound] : {
           std::pair{"船は、まだです。", "FUnewa MAdadesu' "},
           std::pair{"汐音！ まだ四時？", "SHIone! MAdaYOji? "},
           std::pair{"……きゃっ…", "KYA.... "},
           std::pair{"一回、三本、六百、十三", "i.kai saNbon ro.pyaku ju-san "},
       })
    EXPECT_EQ(read(text), sound);
}

TEST(Speech, StoriesNameTheLinesThatAreSpoken) {
  fs::path folder = fs::path(testing::TempDir()) / "scripts";
  fs::create_directories(folder / "7");
  // The stream is a temporary and closes with this statement, so the file is complete before
  // `storyLines` reads it. The second block has no voice row and must add nothing.
  std::ofstream(folder / "7" / "2.txt") << "face\tA1_p1_c1\t1\n"
                                           "voice\tstory_7_2\t1\tA1\tB2\n"
                                           "text\tA1\t汐音\tおはよう。\\nまた、あした。\n"
                                           "\n"
                                           "text\tA1\t汐音\tこれは、読むだけ。\n";
  auto lines = storyLines(folder);
  EXPECT_EQ(lines["story_7_2"], "say 0 1 by a1+b2: おはよう。、また、あした。\n");
  std::ofstream(folder / "7" / "3.txt") << "voice\tstory_7_3\t1\tA1\n";
  EXPECT_THROW(storyLines(folder), std::runtime_error);
  fs::remove_all(folder);
}

}  // namespace
}  // namespace music
