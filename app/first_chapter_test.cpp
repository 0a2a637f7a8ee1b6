#include "app/testing/chapter_walk.h"

namespace {

// The stories of a new player's first chapter, read line by line.
class FirstChapterTest : public ChapterWalk {};

TEST_F(FirstChapterTest, IsReadByHandUntilItsStage) {
  walk("the stage", kTaps, [] { return scene() == "MiniGame.MGDeck"; });
}
TEST_F(FirstChapterTest, ReadsItselfThroughALesson) {
  walk("the day after the lesson", kAuto, [] { return today() > 3; });
  EXPECT_EQ(readingTaps_, 1) << "the next day reads itself as well";
}

}  // namespace
