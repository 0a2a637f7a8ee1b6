#include "server/season/season.h"

#include <gtest/gtest.h>

namespace server {
namespace {

using Habit = Season::Habit;

// The first week, by the server's own rules. tools/season prints more of it.
TEST(Season, EverybodyGetsOnAndThinkingPays) {
  auto play = [](Habit habit, int days) {
    clockLead = 0;
    Season season(habit, 1);
    while (days-- > 0) season.playDay();
    clockLead = 0;
    return season;
  };
  Season thoughtful = play(Habit::Thoughtful, 7), random = play(Habit::Random, 7),
         idle = play(Habit::Idle, 7);
  constexpr int kFirst = 100201, kThird = 100401;
  for (Season* season : {&thoughtful, &random, &idle}) {
    EXPECT_GE(season->firstTries[kFirst], GameDef::CHAPTER_CLEAR_RANK_B);  // nobody is stuck at the start
    EXPECT_GE(season->stageRank(1), GameDef::MINIGAME_CLEAR_RANK_C);
  }
  // Who thinks is ahead, and still has something before them.
  EXPECT_GE(thoughtful.chapterRank(kThird), GameDef::CHAPTER_CLEAR_RANK_B);
  EXPECT_GT(thoughtful.ability(), random.ability());
  EXPECT_GT(random.ability(), idle.ability());
  EXPECT_GT(thoughtful.stageRank(2), idle.stageRank(2));
  EXPECT_LT(thoughtful.stageRank(4), GameDef::MINIGAME_CLEAR_RANK_A);
}

}  // namespace
}  // namespace server
