/*
 * Checks the instruments of a live show on the game that the fixture provides: the score bar, the
 * item hints, the notes and lamp of the appeal chance, and a side panel. The tests set a value or
 * a touch, let frames pass and then read what is displayed. The expected numbers therefore depend
 * on the length of a frame, 1/30 second. Items in use and the flags for speed and auto play are
 * shared state, so tests set them before the step that needs them.
 */
#include <gmock/gmock.h>

#include "game/minigame/live/panels/side_panels.h"
#include "game/minigame/live/panels/unit_skill.h"
#include "game/minigame/live/testing/live_test.h"
#include "platform/core/rect.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::MiniGame::MG00 {
namespace {

using platform::Node;
using platform::Templates;
using testing::ElementsAre;

class InstrumentsTest : public LiveTest {};

TEST_F(InstrumentsTest, TheScoreBarCountsUpToTheBorderOfRankS) {
  auto& gauge = *game->mScore;
  EXPECT_THAT(gauge.mBorder, ElementsAre(1, 0.75f, 0.5f, 0.25f));
  auto bar = gauge.node().find("bar");
  float width = bar->rect()->width();
  // The marks carry the names of the ranks and have to stand where the colours of the bar end.
  for (auto [line, share] : {std::pair{"line_c", 0.25f}, {"line_b", 0.5f}, {"line_a", 0.75f}})
    EXPECT_NEAR(bar->find(line)->localPosition().x, width * share, 0.01f) << line;
  auto filled = [&](const char* part) { return bar->find(part)->component<platform::Image>()->fillAmount(); };

  struct Case {
    int added, counted;
  };
  // The cases build on each other. After 33 of 100, the rest of 3067 would give a step of 1012,
  // which MAX holds to 500: 533. Taking 3090 away leaves a total of 10, and the bar drops there at
  // once. From 10 to 5000 it is again held to 500: 510.
  for (auto [added, counted] : {Case{100, 33}, {3000, 533}, {-3090, 10}, {4990, 510}}) {
    gauge.AddScore(added);
    frames(1);
    EXPECT_EQ(gauge.mScoreOld, counted) << added;
  }
  // Far more frames than the remaining 4490 points need, so the bar is surely at rest.
  frames(120);
  EXPECT_EQ(gauge.mScoreOld, 5000);
  EXPECT_EQ(filled("s"), 1);
  EXPECT_EQ(filled("c"), 0.25f);
  EXPECT_TRUE(bar->find("max")->active());
  EXPECT_EQ(textAt(gauge.node(), "number"), "5,000");
  // With a top border of 0 the progress is 0 instead of a division by zero, so the bar empties
  // although the score is still 5,000.
  gauge.SetBorder(0, 0, 0, 0);  // a song without borders
  frames(1);
  EXPECT_EQ(filled("s"), 0);
}

TEST_F(InstrumentsTest, AHintMarksWhatSheAsksFor) {
  auto window = game->node().componentBelow<ItemSelectManager>(true);
  auto marked = [&](int wish) {
    window->AnserSet(wish);
    // The animators need some frames to change over before the name of their state is read.
    frames(20);
    std::string marks;
    for (const char* item : {"light", "balloons", "sticks"})
      marks +=
          window->node().find(item + std::string("/hint"))->component<platform::Animator>()->current().name +
          " ";
    return marks;
  };
  // The wish alone marks nothing; the same wish is marked below, once the item is in use.
  EXPECT_EQ(marked(0), "gone gone gone ");
  MGContext::data().UseItemList = {boost(102, 1)};
  EXPECT_EQ(marked(0), "shown gone gone ");
  EXPECT_EQ(marked(2), "gone gone shown ");
  // 3 is beyond the three items, so the hint vanishes even with the item in use.
  EXPECT_EQ(marked(3), "gone gone gone ");
}

// ---------------------------------------------------------------- the appeal chance

TEST_F(InstrumentsTest, EverySongHasFiveChartsOfTwentyStars) {
  auto notes = Templates::create("Prefabs/Scenes/MiniGame/MG00/UI/Notes")->component<NotesManager>();
  ASSERT_EQ(notes->songs().size(), 8u);
  for (auto& song : notes->songs()) {
    ASSERT_EQ(song.level.size(), 5u);
    // Starts higher than the last beat of a chart should be, so that the first level passes and
    // sets the measure for the next. A later level may end at the same beat or sooner.
    float length = 1000;
    for (auto& level : song.level) {
      auto chart = NoteChart::read(level);
      EXPECT_EQ(chart.size(), 20u) << level;
      EXPECT_LE(chart.back().beat, length) << level << " is slower than the one before";
      length = chart.back().beat;
    }
  }
  // Every character takes one step, a space as well as a dot: the 2 stands at 3 and the 3 at 6.
  auto swing = NoteChart::read("1..2 .3");
  EXPECT_FLOAT_EQ(swing.at(1).beat, 3);
  EXPECT_FLOAT_EQ(swing.at(2).beat, 6);
}

TEST_F(InstrumentsTest, ATapIsWorthWhatItsMomentIs) {
  auto notes = Templates::create("Prefabs/Scenes/MiniGame/MG00/UI/Notes", QRVFW::uGUI::Manager::Root())
                   ->component<NotesManager>();
  game->IsSpeedUp = false;
  int rank = -1;
  notes->SetHitResult({&*notes, [&](int hit, float) { rank = hit; }});
  auto tapAt = [&](float count, bool taps) {
    // Reset before each try, so that -1 afterwards means that no result was reported.
    rank = -1;
    // A note that got no result is still flying and is moved again by the next try; a new one is
    // made when none is left.
    if (notes->flying().empty()) notes->Spawn(3, 0);
    notes->flying().front()->moveTo(count);
    if (taps) notes->OnTap();
    frames(1);
    return rank;
  };
  constexpr int kNothing = -1;
  struct Case {
    float count;
    int plain, boosted;  // with an item that makes each tap better by one
  };
  // The rank follows the distance from 1, early or late: 0.03 gives 0, 0.07 gives 1, 0.11 gives 2,
  // 0.15 gives 3 and 0.18 gives 4. The item takes one off, but 0 stays 0. Taps at 0.5 and 0.2 come
  // too early to count.
  for (auto [count, plain, boosted] : {Case{0.97f, 0, 0},
                                       {0.93f, 1, 0},
                                       {1.11f, 2, 1},
                                       {0.85f, 3, 2},
                                       {0.82f, 4, 3},
                                       {0.5f, kNothing, kNothing},
                                       {0.2f, kNothing, kNothing}}) {
    // The round before has left its item in the list, which would improve the plain tap.
    MGContext::data().UseItemList.clear();
    EXPECT_EQ(tapAt(count, true), plain) << count;
    MGContext::data().UseItemList = {boost(103, 1)};
    EXPECT_EQ(tapAt(count, true), boosted) << count;
  }
  MGContext::data().UseItemList.clear();
  // At 1.25 the untapped note may still be hit; it gets the worst rank once it is beyond that, at
  // 1.31.
  EXPECT_EQ(tapAt(1.25f, false), kNothing);
  EXPECT_EQ(tapAt(1.31f, false), 4);  // it has passed
  EXPECT_EQ(tapAt(2.4f, false), 4);   // within one long frame
  game->IsAuto = true;
  // On auto the player's tap is ignored. The note is hit by itself near its moment with rank 1,
  // even when a long frame carries it to 1.5.
  EXPECT_EQ(tapAt(0.9f, true), kNothing);
  EXPECT_EQ(tapAt(0.99f, false), 1);
  EXPECT_EQ(tapAt(1.5f, false), 1);
  // The results above, counted by rank. Rank 0 came once plain and twice with the item, rank 1
  // once each way and twice on auto, ranks 2 and 3 once each way, and rank 4 once plain and twice
  // for notes that had passed.
  EXPECT_THAT(MGContext::data().LiveDeepResultData.specialAppealData.tapResult, ElementsAre(3, 4, 2, 2, 3));
}

// The passion of all, less a twentieth, fills the lamp; stars do the rest.
TEST_F(InstrumentsTest, PassionAndStarsLightTheLamp) {
  for (auto& idol : game->mMGCharaManager->mMGCharData) idol->mMGCharcterParam->AddPattion(100);
  auto& lamp = *game->mMGAppealChance;
  lamp.SetData(game->mMGCharaManager, game->CharaIconManager);
  lamp.node().setActive(true);
  game->IsSpeedUp = false;
  game->IsAuto = true;
  game->mSeqenceBar->SequenceStart();
  // The limit on the frames makes a lamp that never gets there fail the test instead of hanging
  // it.
  for (int i = 0; i < 120 && lamp.mMode != MGAppealChance::Mode::TentionUp; ++i) frames(1);
  frames(20);
  EXPECT_NEAR(lamp.mPassionPoint, 0.95f, 0.0005f);
  // Full passion alone must not be enough: it stops at 0.95.
  EXPECT_FALSE(lamp.IsSuccess());
  for (int i = 0; i < 1200 && !lamp.IsEnd(); ++i) frames(1);
  EXPECT_TRUE(lamp.IsEnd());
  // Twenty stars at 0.048 each add 0.96, which brings the lamp to 1.91.
  EXPECT_NEAR(lamp.mPassionPoint, 0.95f + 20 * 0.048f, 0.0005f);
  EXPECT_TRUE(lamp.IsSuccess());
}

// Each of them with her beam to the lamp; a star leaves her.
TEST_F(InstrumentsTest, AUnitOfAnySizeStandsEvenlyAroundTheLamp) {
  // The sizes fall because the lists of one and the same game are cut; growing them again would
  // append empty entries.
  for (int idols : {5, 4, 3, 2}) {
    SCOPED_TRACE(idols);
    game->mMGCharaManager->mMGCharData.resize(idols);
    game->CharaIconManager->mMGCharaIconList.resize(idols);
    auto panel = Templates::create("Prefabs/Scenes/MiniGame/MG00/UI/AppealChance", &game->node());
    auto lamp = panel->component<MGAppealChance>();
    lamp->SetData(game->mMGCharaManager, game->CharaIconManager);
    panel->setActive(true);
    // The places are read after the cut-in is over and some more frames have passed, when the
    // panel has settled.
    for (int i = 0; i < 200 && lamp->mMode == MGAppealChance::Mode::CutIn; ++i) frames(1);
    frames(20);
    auto middle = panel->find("notes")->position();
    float sum = 0;
    for (int i = 0; i < idols; ++i) {
      std::string number = std::to_string(i);
      auto place = panel->find("idols/idol_" + number)->position();
      EXPECT_EQ(panel->find("notes/idol_" + number)->position(), place);
      auto beam = panel->find("beams/beam_" + number);
      auto away = glm::normalize(place - middle);
      // The beam's own upward direction, turned by its rotation, has to point from the lamp to the
      // idol. The product of two directions of length 1 is 1 when they agree.
      EXPECT_NEAR(glm::dot(beam->rotation() * platform::Vec3(0, 1, 0), away), 1, 0.001f);
      sum += place.x - middle.x;
    }
    // Offsets to the left and right cancel out when the idols stand evenly around the middle.
    EXPECT_NEAR(sum, 0, 0.01f);
    panel->remove();
  }
}

// ---------------------------------------------------------------- side panels

TEST_F(InstrumentsTest, ACursorStopsWhereTheScreenIsTouched) {
  std::shared_ptr<Node> made;
  // A small panel written out here keeps its stages short, at 0.1 seconds, and its bar at a round
  // width of 200.
  Templates::read("panel", R"(<node name="panel" namespace="Vexa.Scenes.MiniGame.MG00">
    <UnitSkill AppealeTime="0.1" BaseTime="2" EntryTime="0.1" StagingTime="0.1" mCursor="bar/cursor" mBarSize="bar" mBarR="right" mBarL="left"
               mCountNum="txt" mApealeObj="appeal" mApealeEndObj="end" mSelectObj="select">
      <mSelectWaku><item>inside</item><item>more</item><item>less</item></mSelectWaku></UnitSkill>
    <node name="bar" width="200" height="10"><node name="cursor" width="4" height="10"/></node>
    <node name="right"><Image/></node><node name="left"><Image/></node><node name="txt"><Text/></node>
    <node name="appeal"/><node name="end"/><node name="select" active="false"/><node name="inside"/><node name="more"/><node name="less"/>
  </node>)",
                  [&](std::shared_ptr<Node> root) { made = std::move(root); });
  auto panel = Node::copy(made.get(), QRVFW::uGUI::Manager::Root())->component<UnitSkill>();
  float stopped = 0;
  panel->SetAction({&*panel, [&](float place) { stopped = place; }});
  panel->AppealeStart(0.5f);
  // Five frames are about 0.17 seconds, enough to get past an opening of 0.1.
  frames(5);
  frames(8);  // a quarter of a swing
  EXPECT_TRUE(panel->node().find("more")->active());
  platform::InputFeed::touch(1, platform::Touch::Phase::Began, {5, 5});
  frames(2);
  EXPECT_GT(stopped, 0.5f);
  EXPECT_TRUE(panel->IsEntry);
  // The place counts from the middle of the bar in halves of its width: 0.6 would lie at 60 on
  // this bar.
  EXPECT_FLOAT_EQ(panel->node().find("bar/cursor")->localPosition().x, 100 * stopped);
  // The finger is lifted again, so that no touch stays behind in the shared feed.
  platform::InputFeed::touch(1, platform::Touch::Phase::Ended, {5, 5});
  // Two and a half seconds let the closing stages run out, after which the panel has switched
  // itself off.
  frames(75);
  EXPECT_TRUE(panel->IsEnd());
  EXPECT_FALSE(panel->node().active());
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::MG00
