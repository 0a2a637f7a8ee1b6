#include "speech.h"

#include <gmock/gmock.h>

namespace music {
namespace {

TEST(Speech, EachIdolSaysItInTheirOwnWay) {
  Cast cast = readCast("speaker a1 pitch 60 pace 5\nspeaker b1 pitch 50 mouth 1.1 pace 10");
  auto cues = speakAll("say 1+4 hello_*: o ha yo o\n  b1: yo\nsay 9 bye by b1: ma ta ne ?\n", cast, "");
  std::string names;
  for (auto& cue : cues) names += std::to_string(cue.id) + ' ' + cue.name + ' ';
  EXPECT_EQ(names, "1 hello_a1 5 hello_b1 9 bye ");
  EXPECT_GT(cues[0].sound.samples.size(), 2 * cues[1].sound.samples.size());
  auto own = speakAll("say 0 hello: o ha yo o", cast, "b1");
  ASSERT_EQ(own.size(), 1u);
  EXPECT_EQ(own[0].name, "hello");
  for (const char* wrong :
       {"say 0 hello: o", "say 0 hello by c9: o", "say 0 h_*: xq", "say 0 h_*: o\n  c9: o"})
    EXPECT_THROW(speakAll(wrong, cast, ""), std::runtime_error) << wrong;
}

}  // namespace
}  // namespace music
