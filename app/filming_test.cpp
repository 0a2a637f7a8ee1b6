/*
 * Plays the shooting of a drama from its first cut to the score of an appeal by two idols. enter()
 * goes through the title to the drama, fills the idols' passion and ends the waiting room at once.
 * The test then hands the game a skill for two, follows the shooting by its state and mode, and
 * cheers with drags until the game ends that part. The scores kept in the play data are checked
 * last. film() and climax() reach into the running game, so they can be used only after enter().
 */
#include <set>

#include "app/testing/whole_game.h"
#include "game/common/common_load.h"
#include "game/data/tutorial.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/drama/filming/photographing.h"
#include "game/minigame/drama/room/waiting_room.h"

namespace {

using namespace Vexa::Scenes::MiniGame::MG01;
using MGClimax::eApChanceMode;
using MGPhotographing::eState;
using Vexa::Scenes::MiniGame::Common::MGGameMain;

// The second half of a drama, after a waiting room in which nothing happens. Leaves pictures of its moments.
class Filming : public WholeGame {
 protected:
  // Can be empty while the scene is still loading, which is why enter() checks it before using it.
  static platform::Ref<MGActionManager> game() { return MGGameMain::sMGGameMain.as<MGActionManager>(); }
  static MGPhotographing::MGPhotographing& film() { return *game()->photoGraphing; }
  static MGClimax::ApChance_act& climax() {
    return *film().node().find("climax")->component<MGClimax::ApChance_act>();
  }
  // Asks for exactly this state, so call it before the state has passed. The overload for modes is
  // also content with a later one.
  static bool reaches(eState state) {
    return waitsFor("state " + std::to_string(static_cast<int>(state)),
                    [state] { return film().state == state; });
  }
  static bool reaches(eApChanceMode mode) {
    return waitsFor("mode " + std::to_string(static_cast<int>(mode)),
                    [mode] { return climax().mode >= mode; });
  }
  // The steps are frames since the picture before, not since the start: {50, 45} takes pictures
  // after 50 and 95 frames, with names ending in _1 and _2.
  static void look(const std::string& moment, std::initializer_list<int> steps) {
    int seen = 0;
    for (int step : steps) {
      frames(step);
      shot("filming_" + moment + "_" + std::to_string(++seen));
    }
  }
  // To where the shooting begins. `passion`: of each idol, as a share.
  void enter(int drama, float passion) {
    switchOn();
    ASSERT_TRUE(taps({"picture", "text:はじめから", "text:同意する", "text:開始"}) && comes("Home"));
    using Guides = Vexa::Scenes::Tutorial::Manager;
    // Marks these guides as seen, so that they don't step in while the test plays.
    Guides::tutorial_status->flag_list.clear();
    for (int step : {20, 30, 40, 50, 61, 70, 80, 100, 11210})
      Guides::tutorial_status->flag_list.push_back(
          std::make_shared<HttpRequest::Tutorial::SvTutorialFlag>(step, Guides::kSeen));
    QRVFW::Scene::Manager::ChangeSceneNoReturn("LiveTest", drama);
    ASSERT_TRUE(comes("MiniGame.MG01"));
    ASSERT_TRUE(
        waitsFor("cards", [] { return game() && game()->waitingRoom->cardBase->node().activeInTree(); }));
    // Passion can only be added to here, so the difference is added: with a maximum of 100, a
    // share of 1 and 30 already there, that is 70.
    for (auto& idol : game()->CharaIconManager->mCharaManager->mMGCharData)
      idol->mMGCharcterParam->AddPattion(passion * game()->mPassionMax - idol->mMGCharcterParam->mPassion());
    // With no actions left the waiting room is over, and the shooting begins without a turn being
    // played.
    game()->waitingRoom->cardBase->ActionCount = 0;
    ASSERT_TRUE(waitsFor("the shooting", [] { return film().state == eState::BGFilmFadeIn; }));
  }
};

// All idols are full of passion, two of them share an appeal. The cuts are sped up, then the player cheers on
// whoever needs it most.
TEST_F(Filming, CheersLeadToAnAppealOfTwo) {
  using Button = Vexa::Scenes::MiniGame::Common::MGMenuButton::eButtonType;
  enter(201, 1);
  auto& play = Vexa::MGContext::data();
  auto unit = play.GetCharIdList();
  auto skill = std::make_shared<HttpRequest::Chara::SvLinkSkillBase>();
  skill->id = 5, skill->rarity = 1, skill->score_value = 40, skill->name = "ふたりの合図";
  // Takes the second and fourth idol, so the unit needs at least four.
  skill->chara1 = unit[1], skill->chara2 = unit[3];
  game()->spSkillBase = skill;
  Vexa::MGCommonLoad<platform::Node>(
      "link_cutin_005.prefab", {}, {game().get(), [](const auto& cutIn) { game()->spAppealCutIn = cutIn; }});
  look("slate", {70});
  look("cut", {50, 45, 30, 30, 130, 30});
  game()->MenuButton->IsOn(Button::Skip, true);
  ASSERT_TRUE(reaches(eState::AppealChance));
  // Off again before the cheering, which is to come from the drags below.
  for (auto button : {Button::Skip, Button::Auto}) game()->MenuButton->IsOn(button, false);
  ASSERT_TRUE(reaches(eApChanceMode::InsertHowTo));
  look("idols", {6, 80});

  ASSERT_TRUE(reaches(eApChanceMode::GamePlaying));
  std::set<std::string> answers;  // of the idols
  // The game itself ends this part. The frames run in the loop are what bring it there.
  for (int i = 0; climax().mode == eApChanceMode::GamePlaying; ++i) {
    constexpr float kSideways[] = {0, 180, -180, 420, -420};
    constexpr platform::Vec2 kFrom(667, 110);
    // Asked anew for each drag, since the cheers change who is next. The answer picks the
    // direction, so it must lie between 0 and 4: idol 3 gets a drag from (667, 110) to (1087,
    // 370).
    int idol = climax().PassionGauge()->GetMostPassionId();
    platform::InputFeed::drag(kFrom, kFrom + platform::Vec2(kSideways[idol], 260), 3);
    frames(15);
    if (i % 6 == 1) shot("filming_cheers_" + std::to_string(i));
    for (auto& one : play.SDCharaData().SDCharaDataAry) answers.insert(one->mAnimator->current().name);
  }
  answers.erase("wait");
  // Names are kept once and the idle one is taken out, so two idols with the same answer, or one
  // who never answers, would leave the set too small.
  EXPECT_EQ(answers.size(), unit.size()) << "each answers cheers in her own way";
  look("finish", {8, 60});
  EXPECT_TRUE(climax().IsSuccess);
  ASSERT_TRUE(reaches(eState::ClimaxCutStart));
  look("pictures", {30, 120});
  ASSERT_TRUE(reaches(eState::Wait));
  look("appeal", {110, 60, 80});
  // The menu button goes away with the end of the shooting, and the scores are read after that.
  ASSERT_TRUE(waitsFor("a result", [] { return !game()->MenuButton; }));

  auto& appeal = play.DramaDeepResultData.specialAp;
  EXPECT_TRUE(appeal.isSuccess);
  int cuts = 0;
  for (auto& cut : play.DramaDeepResultData.photoList) cuts += cut.totalScore;
  // Without any score from the cuts, the next check would compare zero with zero and prove
  // nothing.
  EXPECT_GT(cuts, 0);
  // The skill's value of 40 is a percentage of the cuts' total, rounded down: 1234 gives 493.
  // Multiplying comes first, as 40 / 100 in whole numbers would be 0.
  EXPECT_EQ(appeal.score, cuts * 40 / 100);
  EXPECT_EQ(play.resultScoreData.spAppealScore, appeal.score);
}

}  // namespace
