#include <gmock/gmock.h>

#include "framework/sound/bgm_player.h"
#include "framework/ui/testing/screen_test.h"
#include "game/api/records/player_master.h"
#include "game/data/testing/master_data.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/acting_manager.h"
#include "game/minigame/drama/filming/climax/widgets.h"
#include "game/minigame/drama/filming/photographing.h"
#include "game/minigame/drama/filming/widgets.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::MiniGame::MG01 {
namespace {

using MGClimax::ApChance_act;
using platform::InputFeed;
using platform::Vec2;
using testing::ElementsAre;
using testing::FloatEq;
using testing::Pointwise;

// Five idols at the shooting of a drama. The fourth cut asks for the further parameter, the last one for
// something that this play doesn't count.
class FilmingTest : public QRVFW::uGUI::ScreenTest {
 protected:
  FilmingTest() {
    QRVFW::CRI::Sound::BGM::Player::Initialize(platform::Node::create("music"));
    addMasterData(R"({
      "Minigame":[{"id":9,"type":2,"program_id":1,"passion_max":5000,"plus_param":5,"program_param_list":[2,4,6,5,3],
        "border_c":4000,"border_b":8000,"border_a":12000,"border_s":16000,"apchan_default_max":70,"apchan_no_max_rate":60,
        "apchan_normal_heart":12.9,"apchan_special_heart":24}],
      "MinigameType":[{"type":2,"para":[false,false,true,false,true,false,true]}]})");
    auto& play = MGContext::data();
    play.SetAdvFlg(false, {}, false);
    play.SetGameId(9);
    play.UseItemList.clear();
    play.SetUseSpAppeal({});
    play.SDCharaData().Dispose();
    std::vector<MGUseCharaData> unit;
    for (int id = 1; id <= 5; ++id)
      unit.push_back({.charId = id, .mainUpScore = {420, 300, 510}, .subUpScore = 160});
    play.SetMGUseCharDataList(unit);

    using QRVFW::uGUI::Manager;
    filming = Manager::Create<MGPhotographing::MGPhotographing>(
        "Prefabs/Scenes/MiniGame/MG01/MGPhotographing/MGPhotographing", {.layer = QRVFW::uGUI::Layer::None});
    game = Manager::Create<MGActionManager>("Prefabs/Scenes/MiniGame/MG01/MGActingScene");
    game->InitCommonGameData();
    filming->actionManager = game;
    auto idols = platform::Node::create("idols")->add<ModelManager>();
    for (int i = 0; i < 5; ++i) {
      auto idol = std::make_shared<CharData>();
      idol->mMGCharcterParam->Initialize(i, i, i + 1, unit[i].GetGameUseScore(), 4, "", {}, 0,
                                         game->mPassionMax);
      idols->AddCharData(idol);
    }
    game->CharaIconManager->Initializ(idols, 2, {}, game->mPassionMax);
    game->skillManager->Initializ(game, idols);
  }
  void setPassion(const std::vector<float>& shares) {
    auto& idols = game->CharaIconManager->mCharaManager->mMGCharData;
    for (std::size_t i = 0; i < shares.size(); ++i)
      idols[i]->mMGCharcterParam->AddPattion(shares[i] * game->mPassionMax);
  }
  template <class Condition>
  static bool comes(Condition condition, float seconds = 1 / 30.f) {
    for (int i = 0; i < 3000 && !condition(); ++i) frames(1, seconds);
    return condition();
  }

  // ---- the climax alone

  ApChance_act& climax() { return *filming->node().find("climax")->component<ApChance_act>(); }
  auto& gauges() { return *climax().PassionGauge(); }
  // Until the player can throw, with gauges that hold what the idols' passion gave.
  void beginClimax() {
    for (auto& icon : game->CharaIconManager->mMGCharaIconList) icon->node().setActive(true);
    frames(3);
    climax().OnInitialize(game->CharaIconManager, filming);
    climax().node().setActive(true);
    ASSERT_TRUE(comes([this] {
      climax().OnUpdate();
      return climax().mode == MGClimax::eApChanceMode::GamePlaying;
    }));
  }
  // A finger goes that way within so many frames.
  void flick(Vec2 way, int length = 3) {
    constexpr Vec2 kFrom(600, 200);
    InputFeed::drag(kFrom, kFrom + way, length);
    for (int i = 0; i < length + 4; ++i) {
      frames(1);
      climax().OnUpdate();
    }
  }
  // Who has been reached since the last call.
  std::vector<int> reached() {
    frames(50);
    std::vector<int> places;
    auto now = gauges().GetPassionAmount();
    for (int i = 0; i < 5; ++i)
      if (now[i] > before_[i]) places.push_back(i);
    before_ = now;
    return places;
  }

  platform::Ref<MGPhotographing::MGPhotographing> filming;
  platform::Ref<MGActionManager> game;
  std::array<float, 5> before_{};
  std::shared_ptr<platform::Node> parts_;
};

// One idol is at her best, one has some passion, the others have none. Worked out by hand: parameter and
// further parameter, then half of both at full passion, a quarter of the share below.
TEST_F(FilmingTest, EachCutScoresItsParameterOfAllIdols) {
  setPassion({1, 0.4f});
  filming->OnInitialize(0);
  struct Cut {
    int full, some, none;
  };
  constexpr Cut kCuts[] = {{870, 638, 580},   // 420 + 160, and 290 or 58
                           {690, 506, 460},   // 300 + 160, and 230 or 46
                           {1005, 737, 670},  // 510 + 160, and 335 or 67
                           {480, 352, 320},   // 160 twice, and 160 or 32
                           {870, 638, 580}};  // as the first
  int total = 0;
  std::vector<int> idols(5);
  for (auto& cut : kCuts) {
    int sum = cut.full + cut.some + 3 * cut.none;
    ASSERT_TRUE(comes([&] { return game->ScoreGauge()->mScoreTo != total; }));
    EXPECT_EQ(game->ScoreGauge()->mScoreTo, total += sum);
    for (int i = 0; i < 5; ++i) idols[i] += i == 0 ? cut.full : i == 1 ? cut.some : cut.none;
    EXPECT_EQ(game->CharaScoreList, idols);
  }
  EXPECT_TRUE(comes([this] { return filming->state == MGPhotographing::eState::FilmRollToSlowly; }));
}

// Ten drops of 70 points from who is full; else a drop of 60 points for each tenth that has begun.
TEST_F(FilmingTest, PassionPoursIntoTheGauges) {
  setPassion({1, 0.95f, 0.45f, 0.1f});
  beginClimax();
  EXPECT_THAT(gauges().GetPassionAmount(), Pointwise(FloatEq(), {0.7f, 0.6f, 0.3f, 0.06f, 0.f}));
  EXPECT_EQ(gauges().GetMostPassionId(), 4);
}

TEST_F(FilmingTest, ACheerReachesWhoeverStandsWhereTheFingerPoints) {
  beginClimax();
  struct Case {
    Vec2 way;
    std::vector<int> places;
  };
  // Straight at her face and at her knees, then past all of them.
  const Case kCases[] = {{{0, 200}, {0}},   {{117, 217}, {1}},  {{117, 110}, {1}}, {{-117, 217}, {2}},
                         {{235, 200}, {3}}, {{-235, 200}, {4}}, {{300, 100}, {3}}, {{400, 40}, {3}},
                         {{-400, 40}, {4}}, {{80, 200}, {}},    {{-80, 200}, {}},  {{0, -200}, {}},
                         {{200, 0}, {}}};
  for (auto& [way, places] : kCases) {
    flick(way);
    EXPECT_EQ(reached(), places) << way.x << " " << way.y;
  }
  EXPECT_EQ(climax().ClimaxGame()->YellCnt, 11);
  flick({0, 200}, 62);  // too slow
  EXPECT_EQ(climax().ClimaxGame()->YellCnt, 11);
  flick({0, 200}, 55);
  EXPECT_EQ(climax().ClimaxGame()->YellCnt, 12);
}

TEST_F(FilmingTest, AFingerMayWaitForTheStart) {
  using Phase = platform::Touch::Phase;
  InputFeed::touch(1, Phase::Began, {600, 200});
  beginClimax();
  climax().OnUpdate();
  InputFeed::touch(1, Phase::Ended, {600, 400});
  frames(1);
  climax().OnUpdate();
  EXPECT_EQ(climax().ClimaxGame()->YellCnt, 1);
  EXPECT_EQ(reached(), std::vector{0});
}

// Also when a frame takes a third of a second.
TEST_F(FilmingTest, FiveCheersReachFiveIdols) {
  filming->isFiveBullet = true;
  beginClimax();
  for (float frame : {1 / 30.f, 1 / 3.f}) {
    flick({30, 200});
    for (int i = 0; i < 30; ++i) frames(1, frame);
    EXPECT_THAT(reached(), ElementsAre(0, 1, 2, 3, 4));
  }
  EXPECT_EQ(climax().ClimaxGame()->YellCnt, 2);
}

// Each idol needs one more, and gets no second one while the first is on its way.
TEST_F(FilmingTest, AutoCountsOnWhatStillFlies) {
  beginClimax();
  for (int i = 0; i < 5; ++i) gauges().OnAdd(i, 90);
  game->IsAuto = true;
  for (int i = 0; i < 96; ++i) {
    frames(1);
    climax().OnUpdate();
  }
  EXPECT_TRUE(gauges().IsSuccess());
}

TEST_F(FilmingTest, AllGaugesHaveToBeFull) {
  beginClimax();
  for (int i = 0; i < 5; ++i) gauges().OnAdd(i, i == 3 ? 99 : 98);
  gauges().OnAdd(0, 0.19f);  // a single point
  EXPECT_FLOAT_EQ(gauges().GetPassionAmount()[0], 0.981f);
  for (int i = 0; i < 4; ++i) gauges().OnAdd(i, 3);
  EXPECT_FALSE(gauges().IsSuccess());
  gauges().OnAdd(4, 3);
  gauges().OnAdd(4, -50);  // a full one stays full
  EXPECT_THAT(gauges().GetPassionAmount(), ElementsAre(1, 1, 1, 1, 1));
  EXPECT_TRUE(gauges().IsSuccess());
}

TEST_F(FilmingTest, NumbersKeepTheirWidth) {
  platform::Templates::read("parts", R"(<node name="parts">
      <Vexa.Scenes.MiniGame.MG01.MGClimax.Timer timerText="txt"/>
      <Vexa.Scenes.MiniGame.MG01.MGPhotographing.TotalScore totalScoreText="txt"/><node name="txt"><Text/></node></node>)",
                            [this](auto made) { parts_ = std::move(made); });
  auto parts = platform::Node::copy(parts_.get());
  auto timer = parts->component<MGClimax::Timer>();
  frames(1, 0.03f);
  timer->OnUpdate();
  EXPECT_EQ(textAt(*parts, "txt"), "残り 9.97 秒");
  frames(1, 20);
  timer->OnUpdate();
  EXPECT_EQ(textAt(*parts, "txt"), "残り 0.00 秒");
  EXPECT_TRUE(timer->IsFinish);
  auto total = parts->component<MGPhotographing::TotalScore>();
  for (auto [score, text] : {std::pair{1234, "001234pt"}, {1234567, "1234567pt"}}) {
    total->OnSetScore(score);
    EXPECT_EQ(textAt(*parts, "txt"), text);
  }
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::MG01
