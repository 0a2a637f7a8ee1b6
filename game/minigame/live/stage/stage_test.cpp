/*
 * Runs whole shows frame by frame and checks their timing, cameras, lights, audience and cost. The
 * fixture builds a stage with Rehearsal, waits until it has loaded and starts the song; goTo then
 * jumps to a second of it and look takes a picture. Tests set the stage's m_go flags as the game
 * would and read the result from its status, the enabled camera track and the nodes bound to the
 * idols' tracks. Nearly all times are seconds of the song, not of the timeline, which begins
 * earlier.
 */
#include <set>

#include "framework/ui/testing/screen_test.h"
#include "game/chara/cat_eye_controller.h"
#include "game/minigame/live/stage/link_skill_stage.h"
#include "game/minigame/live/stage/rehearsal.h"
#include "platform/core/clock.h"
#include "platform/render/renderer.h"
#include "platform/render/texture.h"
#include "platform/templates/templates.h"
#include "platform/timeline/shots.h"
#include "platform/values/format.h"

namespace {

using platform::Node;
using platform::Ref;
using Status = TimelineManagerMG00::Status;

// The tracks to which the five idols are bound; the helpers below reach the idols through them.
constexpr const char* kParts[] = {"CharaA", "CharaB", "CharaC", "CharaD", "CharaE"};

class StageTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // Clears depth alone, so that what the stage's camera drew stays visible behind the window.
  static Camera windowCamera() {
    auto camera = plainCamera();
    camera->setCullingMask(2);
    camera->setClear(platform::Camera::Clear::Depth);
    return camera;
  }
  StageTest() : ScreenTest(windowCamera) {}

  // May be called several times in a test, as it removes the stage before. A failed ASSERT leaves
  // only this function, and the test itself goes on.
  void begin(int song, const std::string& appeal = {}) {
    if (stage) stage->node().remove();
    stage = Rehearsal::begin(song, appeal);
    // Loading gets at most 20 frames, so a stage that never finishes fails instead of hanging.
    for (int i = 0; i < 20 && !stage->IsLoadEnd(); ++i) frames(1);
    ASSERT_TRUE(stage->IsLoadEnd()) << "song " << song;
    stage->m_goNext = true;
    frames(2);
  }
  // The second of the song.
  double songTime() const {
    // The first clip of "Music" marks second 0. If it starts at 5 and the stage is at 8, this
    // gives 3; while the show still waits, the result is negative.
    auto* tune = stage->component<platform::Director>()->track("Music")->clips().at(0);
    return stage->GetTime() - tune->start;
  }
  void goTo(double second) {
    // MoveOn takes a distance: from second 13, goTo(20) moves on by 7. The two frames after it let
    // the show catch up, so the song is then slightly past the second asked for.
    stage->MoveOn(second - songTime());
    frames(2);
  }
  void look(const std::string& name) {
    // Lets particles and movements settle after a jump. Only the one frame for the picture is
    // drawn, which keeps the tests quick, and the counts below belong to that frame.
    frames(20);
    platform::Window::setDrawing(true);
    frames(1);
    picture(name);
    platform::Window::setDrawing(false);
    auto counts = platform::Renderer::counts();
    EXPECT_LT(counts.drawCalls, 120) << name;
    EXPECT_LT(counts.vertices / 3, 120000) << name;
  }
  platform::TimelineTrack* track(const char* name) {
    return stage->component<platform::Director>()->track(name);
  }
  static bool isVisible(const Ref<Node>& idol) {
    // One graphic that is off makes the idol count as hidden.
    return std::ranges::all_of(idol->componentsBelow<platform::Graphic>(true),
                               [](auto& part) { return part->enabled(); });
  }
  int visible() {
    return static_cast<int>(std::ranges::count_if(
        kParts, [&](const char* part) { return isVisible(track(part)->bound().as<Node>()); }));
  }
  // How near the two idols stand who are nearest to each other.
  float closest() {
    std::vector<platform::Vec3> places;
    for (auto* part : kParts) places.push_back(track(part)->bound().as<Node>()->position());
    float least = 100;
    // Compares each pair once, ten for five idols.
    for (auto one = places.begin(); one != places.end(); ++one)
      for (auto other = places.begin(); other != one; ++other)
        least = std::min(least, glm::distance(*one, *other));
    return least;
  }
  std::string camera() {
    // The first enabled one in this order wins; empty when none of them plays.
    for (auto* name : {"Main", "Spotlight", "Baloon", "Sai", "CamM", "Lose"})
      if (track(name)->enabled()) return name;
    return "";
  }

  Ref<TimelineManagerMG00> stage;
};

// Each song leaves pictures of its moments, all of them light enough for a phone. For whoever directs one,
// SONG=3 leaves a picture of each of its seconds and tells what it costs, SONG="3 40 60" those between them.
TEST_F(StageTest, EverySongLooksItsBest) {
  openWindow();
  if (const char* chosen = std::getenv("SONG")) {
    int song = 1, second = 0, last = 999;
    // Numbers that are left out keep their defaults: "3" means song 3 from second 0 until the show
    // ends, "3 40 60" stops after second 60.
    std::sscanf(chosen, "%d %d %d", &song, &second, &last);
    begin(song);
    for (; second <= last && !stage->IsEnd(); ++second) {
      goTo(second);
      look(platform::format("show_{0}_{1:000}", song, second));
      // Still the counts of the picture, as no frame has run since look.
      auto drawn = platform::Renderer::counts();
      std::printf("second %d: %d draw calls, %d triangles\n", second, drawn.drawCalls, drawn.vertices / 3);
    }
    return;
  }
  for (int song = 1; song <= Rehearsal::kShows; ++song) {
    begin(song);
    for (double second : {8.7, 53.}) {
      goTo(second);
      look("show_" + std::to_string(song) + (second < 20 ? "_begins" : "_chorus"));
    }
  }
}

TEST_F(StageTest, GiftsAndAppealsLookTheirBest) {
  openWindow();
  begin(1, "link_show_001");
  goTo(13);
  for (int rich : {0, 2}) {
    // The same gifts at two levels, so that the pictures can be compared.
    stage->SetSupportItemIndex(rich);
    std::string kind = std::to_string(rich);
    stage->m_goBaloon = true;
    frames(60);
    look("gift_balloons_" + kind);
    stage->m_goPsyllium = true;
    frames(40);
    look("gift_sticks_" + kind);
    // Time for the sticks to go before the light has its turn.
    frames(80);
    auto idol = track("CharaB")->bound().as<Node>();
    // The light takes several calls: it hangs on the idol, aims at her chest, the rest of the
    // stage is dimmed and her face gets its own brightness.
    stage->GetSpotLight(0)->setParent(idol, false);
    stage->SetAiming(idol->descendant("j_chest_c"));
    stage->DirLight()->setColor({0.2f, 0.2f, 0.2f, 1});
    idol->componentBelow<CatEyeController>(true)->SetSpotLight(1);
    frames(30);
    look("gift_light_" + kind);
    // Taken back, so that the next round and the appeal begin without it.
    stage->SetAiming({});
    idol->componentBelow<CatEyeController>(true)->SetSpotLight(0);
  }
  stage->m_goLinkSkill = true;
  for (int i = 0; i < 4; ++i) {
    // With the 21 frames inside look, the pictures are 91 frames apart.
    frames(70);
    look("appeal_show_" + std::to_string(i));
  }
}

TEST_F(StageTest, WeakDevicesDrawTheShowSmaller) {
  openWindow();
  begin(1);
  EXPECT_FALSE(stage->MainCamera()->target());  // right onto the screen
  // A static setting that outlasts this stage, so it is made before the next one is built.
  VexaCameraLowResolution::SetPerformance(false);
  begin(1, "link_show_001");
  goTo(20);
  look("show_small");
  auto small = stage->MainCamera()->target();
  stage->m_goLinkSkill = true;
  frames(1);
  auto appeal = stage->MainCamera()->target();
  // Put back before the first ASSERT, which could leave the test and let later ones run with the
  // small picture.
  VexaCameraLowResolution::SetPerformance(true);
  ASSERT_TRUE(small);
  EXPECT_EQ(small->height(), 540);
  // The appeal's camera draws into the same target, not into a second one.
  EXPECT_EQ(appeal, small);
}

// A song's parts begin with sections of its show, which lasts longer than the song. Whoever changes places
// goes round the others.
TEST_F(StageTest, ShowsKeepTheirSongsTime) {
  // One row for each song, in seconds. The last number is the end, which is only compared with the
  // show's length; the others must each be the start of a section. The name hides the list of
  // tracks above.
  const std::vector<double> kParts[] = {
      {0, 12, 24, 36, 48, 60, 72, 123}, {0, 11, 22, 33, 44, 55, 77, 124}, {0, 14, 28, 42, 56, 70, 84, 126},
      {0, 8, 24, 40, 56, 68, 80, 124},  {0, 12, 24, 36, 48, 60, 72, 120}, {0, 12, 24, 36, 48, 60, 72, 123},
      {0, 13, 26, 39, 52, 65, 78, 130}, {0, 15, 30, 45, 60, 75, 90, 135}, {0, 12, 24, 36, 48, 60, 72, 123}};
  for (int song = 1; song <= Rehearsal::kShows; ++song) {
    begin(song);
    // What is left is the start of the music on the timeline, by which the sections have to be
    // shifted.
    double wait = stage->GetTime() - songTime();
    std::set<long> begins;
    // Kept as whole tenths, so that small rounding errors don't matter: 12.04 and 12 both become
    // 120.
    for (auto* section : track("Sections")->clips()) begins.insert(std::lround((section->start - wait) * 10));
    auto parts = kParts[song - 1];
    EXPECT_GT(stage->component<platform::Director>()->duration() - wait, parts.back() + 0.5)
        << "song " << song;
    float nearest = 100;
    while (songTime() < parts.back() - 1) {
      // Steps of a quarter second are fine enough to notice two idols who meet, and spare most of
      // the frames.
      frames(1, 0.25f);
      nearest = std::min(nearest, closest());
    }
    EXPECT_GT(nearest, 0.35f) << "song " << song << ": somebody walks through another";
    while (!stage->IsEnd()) frames(1);
    EXPECT_GT(stage->DirLight()->color().r, 0.1f) << "song " << song << " ends in the dark";
    // The end isn't the start of a section, so it must go before the comparison.
    parts.pop_back();
    for (double part : parts)
      EXPECT_TRUE(begins.contains(std::lround(part * 10))) << "song " << song << " at " << part;
  }
}

TEST_F(StageTest, TheShowWaitsThenFollowsTheGamesClock) {
  stage = Rehearsal::begin(1);
  // Twenty seconds, and the show still waits, because only m_goNext lets it leave the loop.
  frames(200, 0.1f);  // round and round
  EXPECT_EQ(stage->status(), Status::Loop);
  EXPECT_LT(songTime(), 0);
  EXPECT_EQ(camera(), "CamM");
  stage->m_goNext = true;
  frames(1);
  EXPECT_NEAR(songTime(), 0, 0.05);
  EXPECT_EQ(camera(), "Main");

  // 30 frames of 0.1 seconds make 3 seconds of song.
  frames(30, 0.1f);
  EXPECT_NEAR(songTime(), 3, 0.05);
  // Frames go by but the game's clock stands, and the song has to stand with it.
  platform::Clock::setScale(0);
  frames(10, 0.1f);
  EXPECT_NEAR(songTime(), 3, 0.05);
  // Ten frames of 0.1 seconds at tenfold speed add 10 seconds to the 3.
  platform::Clock::setScale(10);
  frames(10, 0.1f);
  platform::Clock::setScale(1);
  EXPECT_NEAR(songTime(), 13, 0.1);
  EXPECT_TRUE(track("Sections")->clips().at(2)->playing());  // the dance and the light came along

  goTo(200);
  EXPECT_TRUE(stage->IsEnd());
  EXPECT_EQ(stage->status(), Status::END);
}

TEST_F(StageTest, WhatThePlayerGivesIsSeenForAWhile) {
  begin(1);
  auto sticks = stage->node().find("eff_ml_sup_psyllium_common_00(Clone)");
  ASSERT_TRUE(sticks);
  // Counted before any gift, so that the later comparisons show whether each gift cleared away
  // what it brought.
  std::size_t things = stage->node().children().size();
  stage->SetSupportItemIndex(2);
  stage->m_goBaloon = true;
  frames(98);
  EXPECT_EQ(camera(), "Baloon");
  EXPECT_EQ(stage->node().children().size(), things + 1);
  EXPECT_FALSE(stage->IsLinkSkillEnd());
  stage->m_goPsyllium = true;  // before that is over
  // One frame is enough for the second gift to take over from the first. The audience's usual
  // sticks are hidden as long as it lasts.
  frames(1);
  EXPECT_EQ(camera(), "Sai");
  EXPECT_FALSE(sticks->active());
  frames(104);
  EXPECT_EQ(camera(), "Main");
  EXPECT_TRUE(sticks->active());
  EXPECT_EQ(stage->node().children().size(), things);

  // The game dims the light for one of them; the show doesn't brighten it meanwhile.
  auto idol = stage->node().descendant("j_pelvis_c");
  stage->GetSpotLight(0);
  stage->SetAiming(idol);
  stage->DirLight()->setColor({0.2f, 0.2f, 0.2f, 1});
  frames(5);
  EXPECT_EQ(camera(), "Spotlight");
  EXPECT_NEAR(stage->DirLight()->color().r, 0.2f, 0.001f);
  // Only the idol at whom the light aims is still shown.
  EXPECT_EQ(visible(), 1);
  stage->SetAiming({});
  frames(2);
  EXPECT_EQ(visible(), 5);
  EXPECT_EQ(camera(), "Main");
  EXPECT_GT(stage->DirLight()->color().r, 0.5f);
  EXPECT_EQ(stage->node().children().size(), things);

  stage->DoLose();
  EXPECT_EQ(camera(), "Lose");
  stage->EndLose();
  frames(2);
  EXPECT_EQ(camera(), "Main");

  // The show is left in the middle of a light, and its idols go on to another screen.
  std::vector<Ref<Node>> idols;
  for (auto* part : kParts) idols.push_back(track(part)->bound().as<Node>());
  stage->SetAiming(idol);
  // Taken out first, or they would be removed along with the stage. All five must be visible
  // again, though the light never ended properly.
  for (auto& one : idols) one->setParent(nullptr);
  stage->node().remove();
  frames(1);
  EXPECT_EQ(std::ranges::count_if(idols, isVisible), 5);
}

TEST_F(StageTest, TheAudienceJumpsWhereTheSongDoes) {
  begin(2);
  auto people = stage->node().componentBelow<VexaCrowd>()->component<platform::ParticleSystem>();
  // The range of heights over 15 frames, in thousandths. Of the audience only those whose seed
  // leaves 6 when divided by 7 are looked at.
  auto jumps = [&](double second) {
    goTo(second);
    std::set<float> heights;
    for (int i = 0; i < 15; ++i, frames(1))
      for (auto& one : people->particles())
        if (one.seed % 7 == 6) heights.insert(std::round(one.place.y * 1000));
    return *heights.rbegin() - *heights.begin();
  };
  // The range at a quiet second is the measure: a jump has to exceed it by 50 thousandths, and
  // another quiet second must match it.
  float quiet = jumps(78);  // they only differ in where they stand
  EXPECT_GT(jumps(35), quiet + 50);
  EXPECT_NEAR(jumps(80), quiet, 1);
}

TEST_F(StageTest, AnAppealPlaysInPlaceOfTheShowWhichGoesOnInTime) {
  for (int song = 1; song <= 4; ++song) {
    begin(song, "link_show_00" + std::to_string(song));
    ASSERT_TRUE(stage->HasLinkSkill()) << song;
    goTo(80);
    std::string told;
    double covered = 0;
    auto own = stage->MainCamera();
    // Ends the appeal from inside its own callback, on the wipe, and notes when that was. The
    // order of the calls is kept as text.
    stage->AddLinkskillCallback({stage.get(), [&](VexaLiveCallbackType type) {
                                   told += type == VexaLiveCallbackType::Score ? "score " : "wipe ";
                                   if (type == VexaLiveCallbackType::Score) return;
                                   covered = platform::Clock::time();
                                   stage->EndLinkSkill();
                                 }});
    stage->m_goLinkSkill = true;
    frames(1);
    EXPECT_EQ(stage->status(), Status::Linkskill);
    EXPECT_NE(stage->MainCamera(), own);
    EXPECT_FALSE(stage->GetStage()->active());
    int tenths = 0;
    // At most 300 steps of 0.1 seconds, so an appeal that doesn't end fails after 30 seconds.
    for (; !stage->IsLinkSkillEnd() && tenths < 300; ++tenths) frames(1, 0.1f);
    EXPECT_EQ(told, "score wipe ");
    EXPECT_LT(platform::Clock::time() - covered, 0.3);  // the cut comes while nobody sees it
    frames(1);
    // The show went on unseen: an appeal of 85 steps that began at 80 leaves the song near 88.5.
    EXPECT_NEAR(songTime(), 80 + tenths / 10., 0.3);
    EXPECT_TRUE(stage->GetStage()->active());
    EXPECT_EQ(stage->MainCamera(), own);
    EXPECT_GT(closest(), 0.5f) << "they stand inside each other";
  }
}

// Asks for an appeal that isn't there and sets up only one idol. The stage must still finish
// loading, and the song must run.
TEST_F(StageTest, WhatIsMissingCostsOnlyItself) {
  auto node = platform::Templates::create("Prefabs/Scenes/MiniGame/MG00/PlainStage");
  node->add<platform::Director>()->setTimeline(platform::Templates::get("shows/mg00_01"));
  stage = node->component<TimelineManagerMG00>();
  stage->SetB(Node::create("idol", node), "a2");
  stage->DataLoad("", "stage_of_dreams", "link_show_999", 99, 7);
  frames(5);
  ASSERT_TRUE(stage->IsLoadEnd());
  EXPECT_TRUE(stage->GetStage());  // a plain one
  EXPECT_FALSE(stage->HasLinkSkill());
  // All wishes at once: the appeal can't be had, so the sticks get their turn.
  stage->m_goNext = stage->m_goLinkSkill = stage->m_goPsyllium = true;
  frames(30);
  EXPECT_EQ(stage->status(), Status::Psyllium);
  EXPECT_GT(songTime(), 0.9);
}

TEST_F(StageTest, OneCameraTrackPlaysAtATime) {
  begin(1);
  auto muter = stage->component<VexaRuntimeMuter>();
  // An unknown name is refused and the track before keeps the camera.
  EXPECT_FALSE(muter->Activate("Nobody"));
  EXPECT_EQ(camera(), "Main");
  muter->trackName = "MainEx";  // the camera is left to its own animation; the track below stays
  frames(1);
  auto rig = stage->MainCamera()->component<platform::CameraRig>();
  EXPECT_FALSE(rig->enabled());
  EXPECT_EQ(camera(), "Main");
  muter->trackName = "Lose";
  frames(1);
  EXPECT_TRUE(rig->enabled());
  EXPECT_EQ(camera(), "Lose");
}

// They mean children of the appeal's own object, though its timeline comes without it.
TEST_F(StageTest, EffectsOfAnAppealFindTheirPlaces) {
  // Keeps the nodes that were read alive, as the director is given a plain pointer to them.
  std::shared_ptr<Node> timeline;
  platform::Templates::read("appeal", R"(<node><node name="Sparks"><VexaTimelineEffectTrack/>
      <node name="left"><VexaTimelineEffectClip start="0" end="2"/></node></node></node>)",
                            [&](auto made) { timeline = std::move(made); });
  auto appeal = Node::create("appeal");
  // The timeline has a "left" too, but only this one is moved away, so the position shows which of
  // them was used.
  Node::create("left", appeal)->setPosition({-2, 0, 0});
  auto sparks = Node::create("sparks", appeal);
  auto director = appeal->add<platform::Director>();
  director->setManual(true);
  director->setTimeline(timeline.get());
  director->bind("Sparks", sparks);
  // Has to run before evaluate, which then places the sparks.
  appeal->add<LinkskillManagerMG00>()->ReviveVexaTimelineEffects(*director);
  director->evaluate();
  EXPECT_EQ(sparks->position().x, -2);
}

TEST_F(StageTest, SmallRules) {
  // Both results fit ten times the first number plus one, and then the second: (8 + 1) * 10 + 9 =
  // 99.
  EXPECT_EQ(TimelineManagerMG00::GetMovieIndex(0, 0), 10);
  EXPECT_EQ(TimelineManagerMG00::GetMovieIndex(8, 9), 99);
  EXPECT_EQ(VexaStageMovieManager::FileOf("sea"), "sea.usm");
  EXPECT_EQ(VexaStageMovieManager::FileOf("a.usm.b"), "a.usm.b");
  EXPECT_EQ(VexaPsylliumComponent::Most(0), 0);
  EXPECT_EQ(VexaPsylliumComponent::Most(2), 700);
  // A negative level gives the largest number here, not none.
  EXPECT_EQ(VexaPsylliumComponent::Most(-1), 3000);
  std::string first = TimelineManagerMG00::GetUniqueID(), second = TimelineManagerMG00::GetUniqueID();
  EXPECT_NE(first, second);
  // Four dashes, as in the usual text form of a GUID.
  EXPECT_EQ(std::ranges::count(first, '-'), 4);
}

}  // namespace
