/*
 * Checks the tap mask, the fan-out menu and the goal gauge by running frames and reading the
 * resulting nodes. The menu test writes openings and closings into one string, so their order is
 * checked as well as their number. The gauge test goes through one gauge step by step, and each
 * step builds on the score that the last one left.
 */
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/ui/parts/tap_mask.h"
#include "game/ui/training/common_menu_btn.h"
#include "game/ui/training/goal_gauge.h"

namespace Vexa::Scenes::Training {
namespace {

class TrainingPartsTest : public QRVFW::uGUI::ScreenTest {};

// ---------------------------------------------------------------- masks and menus

TEST_F(TrainingPartsTest, AMaskRunsItsActionOnceOrEveryTime) {
  for (bool isOnce : {true, false}) {
    auto mask = Calendar::UI::MaskView::Create({}, {}, QRVFW::uGUI::Layer::UI, isOnce);
    int taps = 0;
    auto tap = [&] {
      frames(2);
      hold(mask->node(), 2);
    };
    // A tap without an action must not use up the single run of a mask made for one.
    tap();  // nothing to do yet
    mask->tapEvent = platform::Callback<>::always([&] { ++taps; });
    tap();
    tap();
    // Two taps follow once the action is set, and the mask made for one run answers only the
    // first.
    EXPECT_EQ(taps, isOnce ? 1 : 2);
    mask->Destroy();
  }
}

TEST_F(TrainingPartsTest, OneWindowOfTheMenuIsOpenAtATime) {
  auto menu = QRVFW::uGUI::Manager::Create("Prefabs/UI/Adv/ui_adv_menu_btn")->add<Common::CommonMenuBtn>();
  std::string told;
  std::vector<platform::Ref<Common::CommonMenu>> entries;
  // Ten entries fill all the places, so the next request must come back empty.
  for (int i = 0; i < 10; ++i) {
    entries.push_back(menu->AddMenuContent("Event"));
    entries[i]->OnOpen.add(
        platform::Callback<int>::always([&](int id) { told += "+" + std::to_string(id); }));
    entries[i]->OnClose.add(
        platform::Callback<int>::always([&](int id) { told += "-" + std::to_string(id); }));
  }
  EXPECT_FALSE(menu->AddMenuContent("Event"));
  frames(1);
  entries[0]->button->click();
  EXPECT_EQ(told, "") << "it is folded";

  menu->menuBtn()->click();
  // Ten entries need twenty waits to fan out. The menu's button does nothing until they are done.
  frames(30);
  entries[1]->button->click();
  entries[2]->button->click();
  // Entry 1 is told to close before entry 2 tells that it opens.
  EXPECT_EQ(told, "+1-1+2");
  entries[2]->button->click();
  entries[0]->button->click();
  menu->menuBtn()->click();
  // The second press on entry 2 closes it, and folding the menu closes entry 0, which was still
  // open.
  EXPECT_EQ(told, "+1-1+2-2+0-0");

  // Hidden in the middle of its way, it can be used again.
  menu->node().setActive(false);
  frames(1);
  menu->node().setActive(true);
  // The cut-off fold counts as finished: the entries are disabled though its routine didn't end.
  EXPECT_FALSE(entries[0]->isEnable());
  // This would do nothing if isAnimation had stayed set through the hiding.
  menu->menuBtn()->click();
  frames(30);
  EXPECT_TRUE(menu->IsOpen());
  EXPECT_TRUE(entries[9]->isEnable());
}

// ---------------------------------------------------------------- the goal gauge

TEST_F(TrainingPartsTest, GaugeShowsScoresAndRanks) {
  // Parameters 1, 2 and 5 count for this type, and parameter 4 gives the bonus.
  addMasterData(R"({"Minigame":[{"id":101,"type":1,"plus_param":4}],
                    "MinigameType":[{"type":1,"para":[false,true,true,false,false,true,false]}]})");
  auto root = platform::Node::create("widgets", QRVFW::uGUI::Manager::Root());
  root->add<platform::Rect>();
  using Gauge = Drama::Lesson::GoalParam::View;
  auto border = [](const std::string& json) {
    return QRVFW::Common::Json::readRecord<::HttpRequest::Adv::SvAdvMinigameBorder>(json);
  };
  auto gauge = Gauge::Create(root);
  // The second call must find the first gauge under the same parent.
  EXPECT_EQ(Gauge::Create(root), gauge);
  auto at = [&](const char* path) { return gauge->node().find(path); };
  auto fill = [&](const char* path) { return at(path)->component<platform::Image>()->fillAmount(); };

  gauge->SetSvData(border(
      R"({"minigame_id":101,"score":[{"k":1,"v":900},{"k":2,"v":50}],"plus_score":40,"link_skill_score":10,
                              "border_b":3000,"border_a":6000,"border_s":10000,"is_mission":true,"goal_score":8000})"));
  // 900 + 50 + 40 + 10 = 1000 of 10000.
  EXPECT_FLOAT_EQ(fill("bar/now"), 0.1f);
  EXPECT_FLOAT_EQ(at("bar/marks/b")->localPosition().x, 148.5f);
  EXPECT_FLOAT_EQ(at("bar/marks/a")->localPosition().x, 297);
  EXPECT_FLOAT_EQ(at("bar/marks/s")->localPosition().x, 495);
  // The goal lies at 8000 / 10000 * 495 = 396.
  EXPECT_FLOAT_EQ(at("bar/marks/goal")->localPosition().x, 396);
  EXPECT_EQ(textAt(gauge->node(), "goal/txt"), "8,000");
  EXPECT_FALSE(at("bar/marks/best")->active());

  gauge->SetPredictScore(12345);
  // The fill stops at the S border, while the text below keeps the full score.
  EXPECT_FLOAT_EQ(fill("bar/predicted"), 1);
  EXPECT_EQ(textAt(gauge->node(), "score/txt"), "12,345");

  // It climbs in 45 steps, and point by point when there are few; never down.
  gauge->StartScoreAnimation(10000);
  frames(1);
  // 9000 points in 45 steps are 200 a frame, so the first frame shows 1200.
  EXPECT_FLOAT_EQ(fill("bar/now"), 0.12f);
  // More frames than the climb still needs, so it must also stop at its target.
  frames(60);
  EXPECT_FLOAT_EQ(fill("bar/now"), 1);
  gauge->SetNowScore(1000);
  gauge->StartScoreAnimation(1030);
  frames(29);
  // At one point a frame the score is 1029 after 29 frames, just short of 1030.
  EXPECT_LT(fill("bar/now"), 0.103f);
  gauge->StartScoreAnimation(500);
  frames(5);
  // The climb to 500 is refused, and the gauge stays where the last one had come.
  EXPECT_GT(fill("bar/now"), 0.1f);

  // The server may not know any border yet.
  gauge->SetSvData(border(R"({"minigame_id":101,"plus_score":5})"));
  // Without an S border the score is cut to 0 and the ratio gives 0 instead of dividing by it.
  EXPECT_FLOAT_EQ(fill("bar/now"), 0);
}

}  // namespace
}  // namespace Vexa::Scenes::Training
