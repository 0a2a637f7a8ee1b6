/*
 * Fixes the numbers of the rules: how points are rounded, how buffs add up, where passion stops,
 * what a game takes over from the deck, and how a pause changes the clock. The fixture puts up a
 * small master data after a reset of the loop, and resets again at the end. While a game runs, an
 * idol's passion reads as a share of the maximum, and without one as the plain amount, so the
 * tests of the score need a game.
 */
#include <gmock/gmock.h>

#include "game/api/records/player_master.h"
#include "game/data/testing/master_data.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/mg_context.h"
#include "platform/core/clock.h"

namespace Vexa::Scenes::MiniGame::Common {
namespace {

using P = MGCharcterParam;
using platform::Loop;
using testing::Each;
using testing::ElementsAre;
using testing::FloatEq;
using testing::IsEmpty;

P::Buff buff(int index, P::BuffType type, float value) {
  return std::make_shared<P::BuffData>(index, type, nullptr, value);
}

class RulesTest : public testing::Test {
 protected:
  RulesTest() {
    Loop::reset();
    addMasterData(R"({
      "Minigame":[{"id":7,"type":1,"passion_max":500,"program_param_list":[5,1],
                   "passion_up_rate_list":[0.5,0.25],"passion_up_value_list":[3]}],
      "MinigameType":[{"type":1,"para":[false,true,true,false,false,true]}],
      "Character":[{"id":3,"unit_id":12,"school_id":4}],
      "CharacterSkill":[{"id":9,"fire_count":2}]})");
  }
  ~RulesTest() override { Loop::reset(); }

  static platform::Shared<MGCharData> idol(float main, float sub, float passion, float passionMax = 1000) {
    auto made = std::make_shared<MGCharData>();
    made->mMGCharcterParam->Initialize(0, 0, 0, {}, 0, "", {}, passion, passionMax);
    // Written straight into the table as the value without buffs; those added later still come on
    // top.
    made->mMGCharcterParam->mParamater[P::PARAM1] = main;
    made->mMGCharcterParam->mParamater[P::SUBPARAM] = sub;
    return made;
  }
};

// ---------------------------------------------------------------- the score formula

TEST_F(RulesTest, EachStepOfTheScoreIsRoundedInItsOwnWay) {
  // Base and further points drop what is left after rounding to tenths: 37 with a buff of 0.35 is
  // 49.95 and gives 50, but 49.5 gives 49. Passion is cut off: half passion on 150 points is 150 *
  // 0.125 = 18.75, so 18. Only a full share earns the rate of 0.5; at 0.999 it is still a quarter
  // of the share, and 100 points bring 24.
  struct Case {
    float main, sub, share;
    std::vector<int> boosts;
    float factor, scoreFactor;  // MUL buffs on the main parameter and on the score
    int base, further, passion, skill;
  } cases[] = {
      {100, 50, 1.0f, {}, 0, 0, 100, 50, 75, 0},     {100, 50, 0.5f, {}, 0, 0, 100, 50, 18, 0},
      {100, 50, 1.0f, {10}, 0, 0, 110, 55, 82, 0},   {100, 50, 1.0f, {10, 5}, 0, 0, 115, 57, 86, 0},
      {100, 50, 1.0f, {}, 0, 0.2f, 100, 50, 75, 15}, {123, 45, 0.8f, {10}, 0, 0, 135, 49, 36, 0},
      {37, 0, 0.0f, {}, 0.35f, 0, 50, 0, 0, 0},      {49.5f, 0, 0.0f, {}, 0, 0, 49, 0, 0, 0},
      {100, 0, 0.999f, {}, 0, 0, 100, 0, 24, 0},
  };
  auto game = platform::Node::create("game")->add<MGGameMain>();
  // The same maximum as the idols have, so that share * 1000 reads as the share again.
  game->mPassionMax = 1000;
  for (auto& each : cases) {
    auto& items = MGContext::data().UseItemList;
    items.clear();
    for (int value : each.boosts)
      items.push_back(std::make_shared<HttpRequest::Item::SvItemMgmBoostBase>(1, 1, 0, value));
    items.push_back(
        std::make_shared<HttpRequest::Item::SvItemMgmBoostBase>(2, 103, 0, 50));  // does something else
    auto singer = idol(each.main, each.sub, each.share * 1000);
    singer->mMGCharcterParam->AddBuff(buff(P::PARAM1, P::BuffType::MUL, each.factor));
    singer->mMGCharcterParam->AddBuff(buff(P::SCORE, P::BuffType::MUL, each.scoreFactor));
    // The same idol twice, so each list has two equal entries and the total is twice her sum.
    auto score = game->_GetScore({singer, singer}, P::PARAM1);
    SCOPED_TRACE(testing::Message() << each.main << " " << each.sub << " " << each.share);
    EXPECT_THAT(score.basescore, ElementsAre(each.base, each.base));
    EXPECT_THAT(score.subscore, Each(each.further));
    EXPECT_THAT(score.passionscore, Each(each.passion));
    EXPECT_THAT(score.skillscore, Each(each.skill));
    int sum = each.base + each.further + each.passion + each.skill;
    EXPECT_THAT(score.sumlist, Each(sum));
    EXPECT_EQ(score.total, 2 * sum);
  }
  EXPECT_EQ(game->_GetScore({}, P::PARAM1).total, 0);
}

// ---------------------------------------------------------------- buffs and passion

TEST_F(RulesTest, BuffsAddUpAndOnesThatEndLeaveTheOthersInForce) {
  P param;
  // The first argument is one less than the id in the master data: 2 finds character 3, with unit
  // 12 and school 4.
  param.Initialize(2, 0, 0, {100, 0, 0, 40}, 0, "", {}, 0, 100);
  EXPECT_EQ(param.mUnitID, 12);
  EXPECT_EQ(param.mschoolID, 4);
  // For a BOOL buff the index names a flag, here Eva, and not a parameter.
  auto more = buff(P::PARAM1, P::BuffType::ADD, 5), rating = buff(0, P::BuffType::BOOL, 3);
  param.AddBuff(buff(P::PARAM1, P::BuffType::MUL, 0.1f));
  param.AddBuff(more);
  param.AddBuff(rating);
  // A tenth of 100 and the 5 come on top of 100. MUL works on the plain value, not on the sum with
  // ADD.
  EXPECT_FLOAT_EQ(param[P::PARAM1], 115);
  EXPECT_FLOAT_EQ(param[P::SUBPARAM], 40);
  // What the buffs add to a value from outside, without the value itself: 10 * 0.1 + 5.
  EXPECT_FLOAT_EQ(param.AdditionValue(P::PARAM1, 10), 6);
  param.AddBuff(buff(P::PARAM1, P::BuffType::ADDEDMUL, 0.5f));
  // ADDEDMUL doesn't show in the parameter itself, but in AdditionValue: 10 and its 6 make 16, and
  // half of that is 8 more, so 14.
  EXPECT_FLOAT_EQ(param[P::PARAM1], 115);
  EXPECT_FLOAT_EQ(param.AdditionValue(P::PARAM1, 10), 14);
  // A tenth of -10 and the 5 make 4; ADDEDMUL adds nothing here, as the sum of -6 is below zero.
  EXPECT_FLOAT_EQ(param.AdditionValue(P::PARAM1, -10), 4);
  EXPECT_EQ(param.IsEvaUp(), 1);

  param.BuffRest(more);
  param.DataInit();
  // The 5 is gone, while the tenth and the rating stay.
  EXPECT_FLOAT_EQ(param[P::PARAM1], 110);
  EXPECT_TRUE(param.IsBoolBuff(P::BoolParamType::Eva));
  param.BuffRest(rating);
  param.DataInit();
  EXPECT_EQ(param.IsEvaUp(), P::NoFlag);
  EXPECT_TRUE(param.IsBuff(P::PARAM1));
  EXPECT_FALSE(param.IsBuff(P::PARAM2));
}

TEST_F(RulesTest, PassionIsKeptInTenthsAndNeverPassesTheMaximum) {
  // A tie goes to the even tenth: 1.25 becomes 1.2 and 1.35 becomes 1.4. A negative amount takes
  // passion away.
  for (auto [before, added, after] :
       {std::array{1.0f, 0.25f, 1.2f}, {1.0f, 0.35f, 1.4f}, {98.0f, 7.0f, 100.0f}, {50.0f, -10.0f, 40.0f}}) {
    auto singer = idol(0, 0, before, 100);
    singer->mMGCharcterParam->AddPattion(added);
    EXPECT_FLOAT_EQ(singer->mMGCharcterParam->mPassion(), after) << before << " + " << added;
  }
  auto singer = idol(0, 0, 90, 100);
  singer->mMGCharcterParam->AddBuff(buff(P::PASSION, P::BuffType::MUL, 0.5f));
  // 4 and half as much again. For 20 it would be 30, but from 90 there is room for 10.
  EXPECT_FLOAT_EQ(singer->GetCalcAddPassion(4), 6);
  EXPECT_FLOAT_EQ(singer->GetCalcAddPassion(20), 10);
  // Returns what the buff has added, 2, and not the whole gain of 6.
  EXPECT_FLOAT_EQ(singer->AddPassion(4), 2);
  EXPECT_FLOAT_EQ(singer->mPassion(), 96);  // as it is while no game runs
  singer->AddPassion(20);
  EXPECT_EQ(singer->GetCalcAddPassion(5), 0);
}

// ---------------------------------------------------------------- the game

TEST_F(RulesTest, AGameReadsWhatTheDeckHasPrepared) {
  auto& play = MGContext::data();
  play.SetGameId(7);
  play.SetMGUseCharDataList({{.charId = 3, .condition = 2, .passion = 0.33f}, {.charId = 4}});
  auto game = platform::Node::create("game")->add<MGGameMain>();
  game->InitCommonGameData();
  EXPECT_EQ(game->mPassionMax, 250);
  // Each rate is taken of 250 and the value at the same place is added: 125 + 3, then 62.5 alone,
  // since the second rate has no value.
  EXPECT_THAT(game->PassionUpValueList, ElementsAre(128, 62.5f));
  EXPECT_THAT(game->CharaScoreList, ElementsAre(0, 0));
  // 0.33 of 250 is 82.5, kept as a whole number.
  EXPECT_EQ(game->DebugCharaDataList[0].firstPassion, 82);
  // The flags of this type give the parameters 1, 2 and 5, so 5 is the third. An id that isn't
  // among them falls back to the first.
  EXPECT_EQ(MGGameMain::GetIDtoParamType(5), P::PARAM3);
  EXPECT_EQ(MGGameMain::GetIDtoParamType(6), P::PARAM1);
  EXPECT_TRUE(MGGameMain::IsParamTypeComp(2));
  EXPECT_FALSE(MGGameMain::IsParamTypeComp(3));

  HttpRequest::Records<HttpRequest::Chara::SvCharaSkill> set(3);
  // One place gets skill 9, one a blank record, and the last stays null. Only skill 9 is taken
  // over, with its level and the fire_count of the master data, and the running game lists it too.
  for (int i : {0, 1}) set[i] = std::make_shared<HttpRequest::Chara::SvCharaSkill>();
  set[0]->id = 9, set[0]->lv = 4;
  P param;
  param.Initialize(2, 0, 0, {1, 2, 3, 4}, 0, "", set, 0, 250);
  ASSERT_EQ(param.mSkillData.size(), 1u);
  EXPECT_EQ(param.mSkillData[0]->mLevel, 4);
  EXPECT_EQ(param.mSkillData[0]->mCount, 2);
  EXPECT_EQ(game->SetSkillList.size(), 1u);

  game->node().remove();
  // The removal is carried out by the end of this frame; from then on the static lookup has no
  // game to ask and answers 0.
  Loop::frame(0.1f);
  EXPECT_EQ(MGGameMain::GetParamTypeID(0), 0);
}

TEST_F(RulesTest, APausedGameGoesOnAtItsOwnPace) {
  using platform::Clock;
  auto game = platform::Node::create("game")->add<MGGameMain>();
  game->Pause();
  EXPECT_EQ(Clock::scale(), 0);
  // Pause is a switch: the second call lets the game go on.
  game->Pause();
  EXPECT_EQ(Clock::scale(), 1);
  game->IsSpeedUp = true;
  MGGameMain::SPEED = 2;
  game->Pause();
  game->Pause();
  // After a pause the sped-up pace comes back, not the normal one.
  EXPECT_EQ(Clock::scale(), 10);
  game->Pause();
  // Removed while the clock stands still. The game has to put back the scale and the flag as it
  // goes, or whatever comes next would stay frozen or skip its waits.
  game->node().remove();  // given up
  Loop::frame(0.1f);
  EXPECT_EQ(Clock::scale(), 1);
  EXPECT_FALSE(MiniGameDataManager::IsSpeedUp);
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::Common
