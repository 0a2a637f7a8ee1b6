#include "server/season/season.h"

#include <gtest/gtest.h>

#include <set>

#include "game/api/play/minigame_play.h"
#include "game/api/play/script.h"
#include "game/api/player/home.h"
#include "game/api/player/styling.h"

namespace server {
namespace {

using Habit = Season::Habit;

constexpr int kFirst = 100201, kThird = 100401;

// Everybody begins on the same morning, or the hour of the test would decide about days and chances.
constexpr std::int64_t kStart = 1'775'433'600'000;  // a Monday, 2026-04-06

Season play(Habit habit, int days) {
  clockLead = 0;
  clockLead = kStart - now();
  Season season(habit, 1);
  while (days-- > 0) season.playDay();
  clockLead = 0;
  return season;
}

// By the server's own rules. tools/season prints more of it.
TEST(Season, EverybodyGetsOnAndThinkingPays) {
  Season thoughtful = play(Habit::Thoughtful, 7), random = play(Habit::Random, 7),
         idle = play(Habit::Idle, 7);
  for (Season* season : {&thoughtful, &random, &idle}) {
    EXPECT_GE(season->firstTries[kFirst], GameDef::CHAPTER_CLEAR_RANK_B);  // nobody is stuck at the start
    EXPECT_GE(season->stageRank(1), GameDef::MINIGAME_CLEAR_RANK_C);
  }
  // Who thinks is ahead, and still has something before them.
  EXPECT_GE(thoughtful.chapterRank(kThird), GameDef::CHAPTER_CLEAR_RANK_B);
  EXPECT_GT(thoughtful.stageRank(2), idle.stageRank(2));
  EXPECT_LT(thoughtful.stageRank(4), GameDef::MINIGAME_CLEAR_RANK_A);
}

// Every stage comes within reach in a month, one after the other, and none is left behind.
TEST(Season, AMonthBringsEachAsFarAsItShould) {
  Season thoughtful = play(Habit::Thoughtful, 30), random = play(Habit::Random, 30),
         idle = play(Habit::Idle, 30);
  EXPECT_NEAR(thoughtful.ability(), 51, 4);
  EXPECT_NEAR(random.ability(), 37, 4);
  EXPECT_NEAR(idle.ability(), 22, 3);
  EXPECT_GT(thoughtful.stageRank(4), GameDef::MINIGAME_CLEAR_RANK_A);
  EXPECT_GE(thoughtful.stageRank(5), GameDef::MINIGAME_CLEAR_RANK_B);
  EXPECT_LT(play(Habit::Thoughtful, 20).stageRank(5), GameDef::MINIGAME_CLEAR_RANK_S);
  EXPECT_GE(random.stageRank(3), GameDef::MINIGAME_CLEAR_RANK_B);
  for (Season* season : {&thoughtful, &idle})
    for (auto& [chapter, rank] : season->firstTries)
      EXPECT_GE(rank, GameDef::CHAPTER_CLEAR_RANK_B) << chapter;
}

// What comes in is spent, nearly each day brings something to be glad of, and no photo lacks what it blooms
// with.
TEST(Season, WhatIsWonIsOfUse) {
  constexpr int kDays = 30;
  for (Habit habit : {Habit::Thoughtful, Habit::Random}) {
    Season season = play(habit, 0);
    clockLead = kStart - now();
    int poorDays = 0;
    for (int day = 0; day < kDays; ++day) {
      int had = season.treasures();
      season.playDay();
      if (season.treasures() == had) ++poorDays;
    }
    clockLead = 0;
    EXPECT_LE(poorDays, kDays / 10);  // another seed brings one to six
    EXPECT_LT(season.player.count(ItemDef::GOLD), 3 * season.income[ItemDef::GOLD] / kDays);
    if (habit != Habit::Thoughtful) continue;
    for (auto& photo : master().Card)
      for (int recipe : photo->recipe)
        if (auto* needs = find(master().Recipe, recipe)) {
          for (auto& need : needs->list) EXPECT_GT(season.income[need->k], 0) << need->k;
        }
  }
}

// Rows that say what is counted, and for whom.
struct Counting {
  FIELDS(id, tab, counts)
  int id = 0, tab = 0;
  std::string counts;
};
struct Missions {
  static constexpr const char* kFile = "missions";
  FIELDS(list)
  Records<Counting> list;
};
struct Achievements {
  static constexpr const char* kFile = "records";
  FIELDS(list)
  Records<Counting> list;
};

// A name that is misspelt, or counted for somebody else, would leave them at 0 for ever.
TEST(Season, MissionsAndAchievementsCountWhatIsDone) {
  using Tab = QRVFW::Server::MissionTabDef;
  Season season = play(Habit::Thoughtful, 14);  // the second week opens with the first one's ranking
  // What gets nobody further and is there to be enjoyed.
  constexpr int kShow = 301, kIdol = 1;
  constexpr std::int64_t kStory = 1001;
  season.ask<::HttpRequest::Script::ScriptRequest>(kStory, 1, GameDef::SCRIPT_TYPE_MEMO, 1);
  season.ask<Chara::CharaCostumeSelectRequest>(kIdol, 0);
  season.ask<Minigame::MinigameDeckFixedRequest>(kShow, 1, Array<int>{1, 2, 3, 4, 5});
  season.ask<Minigame::MinigamePreStartRequest>(kShow, Array<std::int64_t>(), 0);
  season.ask<Home::HomeRequest>();

  std::set<std::pair<std::string, int>> done;  // for an idol, a unit or the producer
  for (auto& tally : season.player.tallies)
    done.emplace(tally->what, tally->about == 0    ? Tab::RECODE_PRODUCE
                              : tally->about < 100 ? Tab::RECODE_CHARA
                                                   : Tab::RECODE_UNIT);
  for (auto& mission : rules<Missions>().list)
    EXPECT_TRUE(done.contains({mission->counts, Tab::RECODE_PRODUCE}))
        << "mission " << mission->id << " " << mission->counts;
  for (auto& achievement : rules<Achievements>().list)
    EXPECT_TRUE(done.contains({achievement->counts, achievement->tab}))
        << "achievement " << achievement->id << " of tab " << achievement->tab << " " << achievement->counts;
}

}  // namespace
}  // namespace server
