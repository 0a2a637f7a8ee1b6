/*
 * Checks the deck's arithmetic and choices without a server or a prefab: score forecasts,
 * recommended skills, an idol's values and the filling of slots. The fixture puts a tiny set of
 * master data in place and selects game 7 in MGContext, which the code under test reads. The tests
 * then build replies by hand and compare whole lists, so order and empty places count as well.
 */
#include <gmock/gmock.h>

#include "game/data/testing/master_data.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/score_gauge.h"
#include "game/minigame/deck/skill_panel.h"

namespace Vexa::Scenes::MiniGame::MGDeck {
namespace {

using platform::Loop;
using testing::ElementsAre;

// What the deck counts and recommends.
class DeckRules : public testing::Test {
 protected:
  DeckRules() {
    Loop::reset();
    addMasterData(R"({
      "Minigame":[{"id":7,"type":1,"plus_param":6,"program_param_list":[1,1,2]}],
      "MinigameType":[{"type":1,"para":[false,true,true,false,false,true]}],
      "CharacterSkill":[{"id":1,"rarity":4,"type":1}, {"id":2,"rarity":4,"type":1}, {"id":3,"rarity":3,"type":7},
                        {"id":4,"rarity":3,"type":2}, {"id":5,"rarity":2,"type":2}, {"id":6,"rarity":3,"type":2,"mg_type":2}]})");
    // MGContext's data is shared, so each test sets the chapter flag and the game again rather
    // than relying on what an earlier one left.
    MGContext::data().SetAdvFlg(false, {}, false);
    MGContext::data().SetGameId(7);
  }
  ~DeckRules() override { Loop::reset(); }

  static Skill skill(int id, int lv = 1) {
    auto skill = std::make_shared<HttpRequest::Chara::SvCharaSkill>();
    skill->id = id;
    skill->lv = lv;
    return skill;
  }
  static std::vector<int> idsOf(const Skills& skills) {
    std::vector<int> ids;
    // An empty place shows up as id 0; the entries themselves must not be null.
    for (auto& skill : skills) ids.push_back(skill->id);
    return ids;
  }
};

TEST_F(DeckRules, APartCountsWhatItAsksForAndTheFurtherParameter) {
  auto score = FrontUI::ParamInfo::CalcPreParamScore(7, {1, 2, 5}, {100, 30, 9}, 7);
  ASSERT_TRUE(score);
  // The game lists parameter 1 twice, 2 once and 5 not at all, which gives 2 x 100, 1 x 30 and 0.
  // The further parameter adds 3 x 7 = 21, so the total is 251.
  EXPECT_THAT(score->paramScoreList, ElementsAre(200, 30, 0));
  EXPECT_EQ(score->subScore, 21);
  EXPECT_EQ(score->totalScore, 251);
  // Game 8 isn't in the master data, so there is no score at all rather than one of zero.
  EXPECT_FALSE(FrontUI::ParamInfo::CalcPreParamScore(8, {1}, {100}, 7));
}

TEST_F(DeckRules, TheRarestSkillsComeFirstThenLevelThenUse) {
  Skills known{skill(5, 9), skill(3), skill(1), skill(4), skill(2)};
  // Skills 1 and 2 have rarity 4. Of the two with rarity 3, at equal level, type 2 goes before
  // type 7 although skill 3 is known earlier. Level 9 doesn't help skill 5, whose rarity is 2.
  EXPECT_THAT(idsOf(FrontUI::RecommendedSkills(known, 3)), ElementsAre(1, 2, 4));
  known[1]->lv = 2;
  // At level 2 skill 3 now passes skill 4: level is compared before type.
  EXPECT_THAT(idsOf(FrontUI::RecommendedSkills(known, 3)), ElementsAre(1, 2, 3));
  // Two skills for three places are not sorted; they keep the order in which they came.
  EXPECT_THAT(idsOf(FrontUI::RecommendedSkills({skill(5), skill(1)}, 3)), ElementsAre(5, 1))
      << "all have room";
}

TEST_F(DeckRules, AnIdolBringsHerValuesAndWhatSheMayUseHere) {
  auto info = std::make_shared<HttpRequest::Minigame::SvMinigameCharaInfo>();
  info->id = 3;
  info->param = {11, 12, 13, 14, 15, 16};
  info->score = {21, 22, 23, 24, 25, 26};
  info->skill_data = {skill(1), skill(6)};
  info->set_skill_id = {6, 1};
  MGCharaInfoList idols({info});
  // The flags at positions 1, 2 and 5 choose the first, second and fifth value, and plus_param 6
  // adds the sixth. The scores below leave out that further one.
  EXPECT_THAT(idols.GetParam(3), ElementsAre(11, 12, 15, 16));
  EXPECT_THAT(idols.GetScore(3), ElementsAre(21, 22, 25));
  // Skill 6 has mg_type 2 while this game has type 1. Its place becomes 0 instead of closing up,
  // and the list is filled to three.
  EXPECT_THAT(idsOf(idols.GetSetSkill(3)), ElementsAre(0, 1, 0)) << "one is for dramas only";
  EXPECT_TRUE(idols.GetParam(4).empty());
  idols.SetSkillList(3, {skill(1), skill(0), skill(6)});
  // Saving doesn't filter: the zero and skill 6 are written to the shared info as given.
  EXPECT_THAT(info->set_skill_id, ElementsAre(1, 0, 6));
}

// Nobody is chosen by hand there, so an empty place would stay empty.
TEST_F(DeckRules, InAStoryTheUnitFillsTheStage) {
  auto reply = std::make_shared<MinigameDeckSelectResponse>();
  auto place = std::make_shared<HttpRequest::Minigame::SvMinigameDeckData>();
  place->chara_id = 5;
  reply->deck_data = {nullptr, place};
  for (int id : {4, 5, 6}) {
    reply->chara_info_list.push_back(std::make_shared<HttpRequest::Minigame::SvMinigameCharaInfo>());
    reply->chara_info_list.back()->id = id;
  }
  auto deck = platform::Node::create("deck")->add<MGDeckManager>();
  auto onStage = [&](int places, bool isStory) {
    deck->UseCharacterNum = places;
    deck->IsAdv = isStory;
    // The number of places and the story flag must be set first, since SetResData fills the slots
    // by them.
    deck->SetResData(reply);
    std::vector<int> idols;
    for (auto& idol : deck->SelectCharaList) idols.push_back(idol.charId);
    return idols;
  };
  // Idol 5 keeps the second slot that the reply gives her, and 4 and 6 fill the gaps in the unit's
  // order. Outside a story the gaps stay 0.
  EXPECT_THAT(onStage(3, true), ElementsAre(4, 5, 6));
  EXPECT_THAT(onStage(3, false), ElementsAre(0, 5, 0));
  // Three idols can't fill four places, so the last stays empty and CheckCharaSet below refuses
  // the deck.
  EXPECT_THAT(onStage(4, true), ElementsAre(4, 5, 6, 0));
  EXPECT_FALSE(deck->CheckCharaSet());
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::MGDeck
