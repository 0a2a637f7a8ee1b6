/*
 * Plays the skill manager against a small set of master data with three idols and one game. The
 * tests give an idol a skill, call CheckAction as the game would, and read the outcome from the
 * active list and the idols' parameters. CheckCount then stands for a scoring and ends what has
 * run out. Skills that have been tried are cleared from the idol, so that the next case fires
 * alone.
 */
#include <gmock/gmock.h>

#include "game/data/testing/master_data.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/skills/skill_manager.h"
#include "platform/values/random.h"

namespace Vexa::Scenes::MiniGame::Common {
namespace {

using P = MGCharcterParam;
using Base = HttpRequest::Chara::SvCharaSkillBase;
using Trigger = MGSkillManager::TriggerType;
using platform::Loop;
using testing::ElementsAre;
using testing::IsEmpty;

// Counts the calls by which the manager's update reports a change.
class Game final : public MGGameMain {
 public:
  void SkillChenged() override { ++changes; }
  int changes = 0;
};

class MiniGameSkillsTest : public testing::Test {
 protected:
  MiniGameSkillsTest() {
    Loop::reset();
    // The rows below rest on these numbers: parameter 2 is the game's PARAM2, 5 its PARAM3, and 6,
    // from plus_param, the further one. The program is 3 and the stage 2.
    addMasterData(R"({
      "Minigame":[{"id":7,"type":1,"program_id":3,"attr_id":2,"plus_param":6}],
      "MinigameType":[{"type":1,"para":[false,true,true,false,false,true]}],
      "Character":[{"id":1,"unit_id":11,"school_id":5},{"id":2,"unit_id":11},{"id":3,"unit_id":12,"school_id":5}],
      "CharacterGroup":[{"id":21,"list":[1,3]}]})");
    MGContext::data().SetGameId(7);
    game = platform::Node::create("game")->add<Game>();
    game->InitCommonGameData();
    auto scene = platform::Node::create("idols");
    idols = scene->add<MGCharaManager>();
    manager = scene->add<MGSkillManager>();
    manager->Initializ(game, idols);
    for (int i = 0; i < 3; ++i) {
      auto idol = std::make_shared<MGCharData>();
      // Stand and character number are both i, so the idols at 0, 1 and 2 have the ids 1, 2 and 3;
      // their cast ids are 30, 31 and 32. Each parameter starts at 100, which lets a change be
      // read as percent.
      idol->mMGCharcterParam->Initialize(i, i, 30 + i, {100, 100, 100, 100}, 0, "", {}, 0, 1);
      idols->AddCharData(idol);
    }
  }
  ~MiniGameSkillsTest() override { Loop::reset(); }

  // An idol brings a skill that always fires, for herself, unless `change` says otherwise.
  platform::Shared<MGSkillData> give(int stand, const std::function<void(Base&)>& change, int level = 1) {
    // A new record for each call: the manager compares mBaseData, so a skill given earlier and
    // still in force doesn't block this one.
    auto base = std::make_shared<Base>();
    base->fire_rate = 100;
    base->fire_target = 1;
    change(*base);
    HttpRequest::Records<Base> bases(1);
    bases[0] = base;
    auto skill = std::make_shared<MGSkillData>(0, stand, level, bases);
    param(stand).mSkillData.push_back(skill);
    return skill;
  }
  P& param(int stand) { return *idols->Item(stand)->mMGCharcterParam; }
  bool fires(const std::function<void(Base&)>& change, Trigger trigger = Trigger::PART_SINGER) {
    // Skills from earlier calls may still be in force, so only growth of the list shows that this
    // one fired.
    auto before = manager->GetActivSkillList(0).size();
    give(0, change);
    manager->CheckAction(trigger);
    param(0).mSkillData.clear();
    return manager->GetActivSkillList(0).size() > before;
  }
  std::vector<float> mainValues() {
    std::vector<float> values;
    for (int i = 0; i < 3; ++i) values.push_back(param(i)[P::PARAM1]);
    return values;
  }

  platform::Ref<Game> game;
  platform::Ref<MGCharaManager> idols;
  platform::Ref<MGSkillManager> manager;
};

TEST_F(MiniGameSkillsTest, FireAtTheirMomentUnderTheirCondition) {
  auto timing = [](int value) { return [value](Base& base) { base.fire_timing = value; }; };
  EXPECT_TRUE(fires(timing(0), Trigger::PART_APPEAL));
  EXPECT_TRUE(fires(timing(0), Trigger::CULTURE_SCORETIMING));
  for (auto other :
       {Trigger::GAMESTART, Trigger::PART_APPEALCAHNCE, Trigger::SING_SUPPORT, Trigger::WAITING_START})
    EXPECT_FALSE(fires(timing(0), other)) << static_cast<int>(other);
  EXPECT_TRUE(fires(timing(5), Trigger::PART_APPEALCAHNCE));
  EXPECT_FALSE(fires(timing(5), Trigger::PART_SINGER));

  // The seed makes the run repeatable. A quarter of 400 tries is 100, and 30 either way leaves
  // room for chance.
  platform::Random::seed(1);
  int fired = 0;
  for (int i = 0; i < 400; ++i) fired += fires([](Base& base) { base.fire_rate = 25; });
  EXPECT_NEAR(fired, 100, 30);
  EXPECT_FALSE(fires([](Base& base) { base.fire_rate = 0; }));

  auto when = [this](int type, int value) {
    return fires([&](Base& base) { base.fire_type = type, base.fire_val = value; });
  };
  // Exactly on the limit: 0.5 meets "at least 50", fails "at least 51" and isn't below 50.
  param(0).mParamater[P::PASSION] = 0.5f;
  EXPECT_TRUE(when(1, 50));
  EXPECT_FALSE(when(1, 51));
  EXPECT_FALSE(when(2, 50));
  // Reactions from the best to none.
  std::string atLeastOk, atMostOk;
  // A fire_val of 2 puts the limit at reaction 2, which satisfies both conditions.
  for (int reaction = 0; reaction <= 4; ++reaction) {
    param(0).mCharReactionType = static_cast<CharReactionType>(reaction);
    atLeastOk += when(3, 2) ? 'x' : '.';
    atMostOk += when(4, 2) ? 'x' : '.';
  }
  EXPECT_EQ(atLeastOk, "xxx..");
  EXPECT_EQ(atMostOk, "..xxx");
  // State 3 is what type 8 asks for; type 7 wants 0, and type 9 is never met.
  param(0).mAbnormalState = 3;
  EXPECT_FALSE(when(7, 0));
  EXPECT_TRUE(when(8, 0));
  EXPECT_FALSE(when(9, 0));
}

TEST_F(MiniGameSkillsTest, ChangeWhatTheirKindSays) {
  // One row for each kind: what PARAM1 to PARAM3, the further parameter, score and passion make of 100.
  struct Case {
    Base base;
    std::vector<int> values;
  };
  auto kind = [](int type, float a, float b, float c = 0, float d = 0, float e = 0, float f = 0) {
    Base base;
    base.type = type, base.val_a = a, base.val_b = b, base.val_c = c, base.val_d = d, base.val_e = e,
    base.val_f = f;
    return base;
  };
  // All rows run at level 5: 10 + 1 * 5 makes 115, 20 + 2 * 5 makes 130, and 100 + 10 * 5 points
  // make 250. The last row has a type without buffs and leaves everything at 100.
  Case cases[] = {
      {kind(2, 10, 1, 2), {100, 115, 100, 100, 100, 100}},
      {kind(2, 10, 1, 6), {100, 100, 100, 115, 100, 100}},  // the game's further parameter
      {kind(3, 10, 1, 20, 2, 5, 6), {100, 100, 115, 130, 100, 100}},
      {kind(4, 10, 1), {115, 115, 115, 115, 100, 100}},
      {kind(5, 10, 1), {100, 100, 100, 100, 100, 115}},
      {kind(8, 100, 10), {100, 100, 100, 100, 250, 100}},
      {kind(9, 100, 10, 0, 3), {100, 100, 100, 100, 250, 100}},
      {kind(10, 1000, 0), {100, 100, 100, 100, 100, 110}},
      {kind(1, 10, 1), {100, 100, 100, 100, 100, 100}},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(each.base.type);
    give(
        0,
        [&](Base& base) {
          // The assignment also overwrites the rate and target that give() has set, so they are
          // set again after it.
          base = each.base;
          base.fire_rate = 100, base.fire_target = 1, base.fire_count = 1;
        },
        5);
    manager->CheckAction(Trigger::PART_SINGER);
    std::vector<int> values;
    for (int i = P::PARAM1; i <= P::SUBPARAM; ++i)
      values.push_back(static_cast<int>(std::lround(param(0)[i])));
    // Score and passion are read as what the buffs add to 100, not as a parameter's value.
    for (int i : {P::SCORE, P::PASSION})
      values.push_back(static_cast<int>(std::lround(100 + param(0).AdditionValue(i, 100))));
    EXPECT_EQ(values, each.values);
    EXPECT_EQ(param(0).IsEvaUp(), each.base.type == 9 ? 1 : P::NoFlag);
    // With a fire_count of 1 a single scoring ends the skill, and the empty list below shows that
    // its buffs were taken back.
    manager->CheckCount();
    param(0).mSkillData.clear();
    EXPECT_THAT(param(0).GetBufList(), IsEmpty());
  }
}

TEST_F(MiniGameSkillsTest, ReachWhomTheyAreMeantFor) {
  // The skill always belongs to the idol at stand 1. Group 21 holds the ids 1 and 3 and so reaches
  // stands 0 and 2, target 6 goes by character number, and target 7 reaches nobody.
  struct Case {
    int target, detail;
    std::vector<float> values;
  } cases[] = {{1, 0, {100, 110, 100}},  {2, 21, {110, 100, 110}}, {3, 0, {110, 110, 110}},
               {4, 11, {110, 110, 100}}, {5, 5, {110, 100, 110}},  {6, 2, {100, 100, 110}},
               {7, 0, {100, 100, 100}}};
  for (auto& each : cases) {
    give(1, [&](Base& base) {
      base.type = 4, base.val_a = 10, base.fire_count = 1;
      base.fire_target = each.target, base.fire_target_detail = each.detail;
    });
    manager->CheckAction(Trigger::PART_SINGER);
    EXPECT_EQ(mainValues(), each.values) << each.target;
    manager->CheckCount();
    param(1).mSkillData.clear();
  }
}

TEST_F(MiniGameSkillsTest, WorkBetterWhereTheyBelong) {
  // Level 2 gives 100 + 10 * 2 = 120 points. One fitting condition makes 120 percent of it, 144;
  // group 21 has two idols present, so 140 percent gives 168. Effect 4 has no rule, and 7 fails
  // because its second value isn't the stage.
  struct Case {
    int effect, first, second, score;
  } cases[] = {{0, 0, 0, 120}, {1, 21, 0, 168}, {2, 2, 0, 144}, {2, 3, 0, 120}, {3, 30, 0, 144},
               {4, 2, 0, 120}, {5, 3, 0, 144},  {6, 3, 2, 144}, {7, 3, 1, 120}};
  for (auto& each : cases) {
    give(
        0,
        [&](Base& base) {
          base.type = 8, base.val_a = 100, base.val_b = 10, base.fire_count = 1;
          base.plus_effect = each.effect, base.plus_target1 = each.first, base.plus_target2 = each.second,
          base.plus_val = 20;
        },
        2);
    manager->CheckAction(Trigger::PART_SINGER);
    EXPECT_NEAR(param(0).AdditionValue(P::SCORE, 0), each.score, 0.001) << each.effect << " " << each.first;
    manager->CheckCount();
    param(0).mSkillData.clear();
  }
}

TEST_F(MiniGameSkillsTest, LastAsLongAsTheyShouldAndThenFireAgain) {
  auto boost = [](int count, int type) {
    return [=](Base& base) { base.type = type, base.val_a = 10, base.fire_count = count; };
  };
  // Three lengths side by side: two scorings, no end, and one scoring.
  give(0, boost(2, 4));
  give(1, boost(0, 4));  // to the end
  give(2, boost(1, 6));  // changes the game itself
  for (int round = 0; round < 2; ++round) {
    manager->CheckAction(Trigger::PART_SINGER);
    manager->CheckAction(Trigger::PART_SINGER);  // not on top of itself
    EXPECT_THAT(mainValues(), ElementsAre(110, 110, 100));
    EXPECT_EQ(manager->GetActivSkillList(6).size(), 1u);
    // The first scoring ends only the skill of type 6; the boost at stand 0 needs the second one.
    manager->CheckCount();
    EXPECT_THAT(manager->GetActivSkillList(6), IsEmpty());
    EXPECT_THAT(mainValues(), ElementsAre(110, 110, 100));
    manager->CheckCount();
    EXPECT_THAT(mainValues(), ElementsAre(100, 110, 100));
  }
  EXPECT_THAT(manager->GetActivSkillListChara(0, 0), IsEmpty());
  // Three fire in the first round and two in the second, because the one at stand 1 is still in
  // force.
  EXPECT_EQ(game->ActivateSkillList.size(), 5u);
}

// What the game shows while a skill is in force goes with it.
TEST_F(MiniGameSkillsTest, TheGameHearsWhenOneFiresAndWhenItEnds) {
  // Type 7 gives no buffs, yet it is in force for one scoring and has to be reported like the
  // others.
  give(0, [](Base& base) { base.type = 7, base.fire_count = 1; });
  manager->CheckAction(Trigger::PART_SINGER);
  // The second frame adds no call, since update clears the mark when it reports.
  for (int changes : {1, 1}) {
    Loop::frame(0.1f);
    EXPECT_EQ(game->changes, changes);
  }
  // The end of the skill marks a change again, and the next frame brings the second call.
  manager->CheckCount();
  Loop::frame(0.1f);
  EXPECT_EQ(game->changes, 2);
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::Common
