/*
 * Tests the cast, and whole films by running frames and then looking at times, active nodes, track
 * bindings, photos and callbacks. The fixture builds one inactive cut with a two-second timeline
 * and uses it as the template for all scenes and climaxes, so they behave alike. Idol C plays A,
 * the one role that acts, and does GOOD. Tests that prepare a cut themselves call `Init` on the
 * film before `Item`; the others set `_go` or `_fullMovie` and let the frames do it.
 */
#include <gmock/gmock.h>

#include "game/chara/camera/camera_low_resolution.h"
#include "game/minigame/drama/cuts/acting_film.h"
#include "game/minigame/drama/cuts/cut_tracks.h"
#include "platform/core/loop.h"
#include "platform/templates/templates.h"
#include "platform/timeline/tracks.h"
#include "platform/ui/text.h"

namespace {

using platform::Node;
using platform::Ref;
using Outcome = TimelineManagerActionEx::Outcome;

// `SetActor` takes the role first, while the actor carries who she is, so C plays A here. Her
// index follows who she is, 2 for C. Looking up B as a role finds nobody, although an actor B is
// in the cast.
TEST(Actors, AreFoundByWhoTheyAreAndByWhomTheyPlay) {
  VexaActorManager cast;
  cast.SetActor("A", std::make_shared<VexaActor>("C", nullptr));
  cast.SetActor("Z", std::make_shared<VexaActor>("B", nullptr));
  EXPECT_EQ(cast.GetActor("A_OK")->m_baseId, "C");
  EXPECT_EQ(cast.GetActorOriginalIndex("A"), 2);
  EXPECT_EQ(cast.GetOriginalActor("C")->m_destId, "A");
  EXPECT_EQ(cast.GetOriginalActor("B")->m_destId, "Z");
  EXPECT_FALSE(cast.GetActor("B"));
  EXPECT_EQ(cast.GetActorOriginalIndex("Z"), -1);
}

// A film of six equal cuts of two seconds, in which the idol C plays the role A.
class FilmTest : public testing::Test {
 protected:
  FilmTest() {
    platform::Loop::reset();
    // The callback has to have run by the time `setTimeline` below takes the pointer; `timeline_`
    // keeps the tree alive for the director.
    platform::Templates::read("film cut", R"(<node name="timeline">
        <node name="A_OK"><AnimationTrack/></node><node name="A_NG"><AnimationTrack/></node>
        <node name="A_hat"><ActivationTrack/></node><node name="A_lamp_OK"><ActivationTrack/></node>
        <node name="LockA_OK"><VexaTimelineAlignmentTrack/>
          <node name="lock"><VexaTimelineAlignmentClip start="0.4" end="1.4" position="10 0 0" m_size="120"/></node></node>
        <node name="Score"><VexaActionCallbackTrack/>
          <node name="due"><VexaActionCallbackClip start="1.4" end="1.6"/></node></node>
        <node name="Subtitle"><ScriptTrack/><node name="line"><SubtitlePlayableScriptAsset start="0" end="2" m_chara="A" m_text="yes" m_failure="no"/></node></node>
      </node>)",
                              [this](auto made) { timeline_ = std::move(made); });
    auto cut = Node::create("cut");
    auto manager = cut->add<TimelineManagerActionEx>();
    manager->_validA = true;
    manager->_outcomeA = Outcome::GOOD;
    auto director = cut->add<platform::Director>();
    director->setManual(true);
    director->setTimeline(timeline_.get());
    cut->setActive(false);

    film = Node::create("film")->add<TimelineManagerAction>();
    film->_cam = Node::create("camera");
    film->_scene.assign(8, cut);
    film->_climax.assign(4, cut);
    for (int i = 0; i < 20; ++i) {
      film->_site.push_back(Node::create("site " + std::to_string(i)));
      Node::create("cursor", film->_site.back());
    }
    film->_subtitle = Node::create("line");
    film->_subtitle->add<platform::Text>();
    for (auto* idol : {&film->_A, &film->_B, &film->_C, &film->_D, &film->_E}) *idol = makeIdol();
    // The two swap, so A plays C and is idle, as only `_validA` is set.
    film->m_typeA = TimelineManagerAction::ActorType::C;
    film->m_typeC = TimelineManagerAction::ActorType::A;
    film->AddLinkskillCallback(
        {film.get(), [this](auto& who, auto& what) { told += who + " " + what + "; "; }});
  }
  ~FilmTest() override { platform::Loop::reset(); }

  static Ref<Node> makeIdol() {
    auto idol = Node::create("idol"), mesh = Node::create("mesh", idol);
    for (const char* part : {"body", "hair", "face", "hat"}) Node::create(part, mesh);
    return idol;
  }
  void run(double seconds) {
    // Twenty frames a second: `run(0.05)` is one frame and `run(1.5)` is 30.
    for (int i = 0; i < std::lround(seconds * 20); ++i) platform::Loop::frame(1 / 20.f);
  }
  Ref<Node> marker() { return film->_site[10]; }  // of somebody GOOD in the role A

  std::shared_ptr<Node> timeline_;
  Ref<TimelineManagerAction> film;
  std::string told;
};

TEST_F(FilmTest, PausesAfterEachCutAndStaysAtTheEnd) {
  film->_go = true;
  run(1);
  EXPECT_TRUE(film->IsPlaying());
  EXPECT_TRUE(film->Item(0)->node().active());
  run(1.5);
  EXPECT_TRUE(film->_pause);
  // The cut stops a twelfth of a second before its end, at about 1.917, not at 2.
  EXPECT_NEAR(film->GetTime(), 2 - 1 / 12., 0.001);
  for (int cut = 1; cut < 6; ++cut) {
    film->_pause = false;
    run(0.5);
    EXPECT_TRUE(film->Item(cut)->node().active()) << cut;
    EXPECT_FALSE(film->Item(cut - 1)->node().active()) << cut;
    // About 1.4 seconds are left here but only one second is run, so the pause is reached only if
    // `Skip` speeds the film up.
    film->Skip();
    run(1);
    EXPECT_TRUE(film->_pause) << cut;
  }
  film->_pause = false;
  run(1);
  EXPECT_TRUE(film->Item(5)->node().active());
}

TEST_F(FilmTest, ACutFollowsHowItsRolesDid) {
  film->Init();
  auto cut = film->Item(1);
  EXPECT_TRUE(cut->ValidC());  // she plays A, who acts here
  EXPECT_FALSE(cut->ValidA());
  cut->Init();
  auto& director = *cut->D();
  auto bound = [&](const char* track) { return platform::boundNode(director.track(track)->bound()); };
  EXPECT_EQ(bound("A_OK"), film->_C);
  EXPECT_FALSE(bound("A_NG"));
  auto lamp = Node::create("lamp");
  cut->BindEx(lamp, "A_lamp");
  EXPECT_EQ(bound("A_lamp_OK"), lamp);
  EXPECT_EQ(bound("LockA_OK"), marker());
  EXPECT_TRUE(cut->IsTrackValid("LockA_OK"));
  // The timeline has no track "LockB_OK", so B's marker was never entered.
  EXPECT_FALSE(cut->IsTrackValid("LockB_OK"));

  cut->SetWorkmanshipC(Outcome::NG);
  cut->Init();
  EXPECT_EQ(bound("A_NG"), film->_C);
  EXPECT_FALSE(bound("A_OK"));
  // `Init` emptied the list, and A's marker is now asked for under "LockA_NG".
  EXPECT_FALSE(cut->IsTrackValid("LockA_OK"));
  cut->node().setActive(true);
  cut->SetTime(0.2);
  EXPECT_EQ(film->_subtitle->component<platform::Text>()->text(), "no");
}

TEST_F(FilmTest, AMarkerTellsHowSheDidAndShrinksIntoItsPlace) {
  film->Init();
  auto cut = film->Item(0);
  cut->Init();
  EXPECT_FALSE(marker()->active());
  film->_go = true;
  run(0.1);
  // A tenth of a second into the clip that starts at 0.4: the marker is shown and its scale is on
  // its way down, at 1.15.
  cut->SetTime(0.5);
  EXPECT_TRUE(marker()->active());
  EXPECT_NEAR(marker()->localScale().x, 1.15f, 0.001f);
  EXPECT_EQ(marker()->localPosition().x, 10);
  EXPECT_EQ(told, "C NG; ");  // the track is "A_OK", which is no role
  // Past the lock's end at 1.4 and inside the "Score" clip, 1.4 to 1.6, which reports with an
  // empty second word.
  cut->SetTime(1.5);
  EXPECT_FALSE(marker()->active());
  EXPECT_EQ(told, "C NG; SCORE ; ");
}

TEST_F(FilmTest, KeepsTheFirstPhotoOfEachIdol) {
  film->_go = true;
  run(0.1);
  std::weak_ptr<platform::Texture> first, second;
  for (auto* photo : {&first, &second}) {
    // `taken` dies with each round, so the weak pointers show whether the cut or the film still
    // holds a photo.
    auto taken = platform::Texture::makeAlpha(1, 1);
    *photo = taken;
    film->Item(0)->AddRenderTexture(taken, "A");
  }
  run(2);
  ASSERT_EQ(film->results().size(), 1u);
  EXPECT_EQ(film->results().at(2).at(0).m_rentex, first.lock());  // C plays A
  // The film took over only the first photo, so clearing the cut frees the second while the first
  // lives on.
  film->Item(0)->ClearResult();
  EXPECT_TRUE(second.expired());
  EXPECT_EQ(film->m_debugResults[2].list.at(0).m_rentex.lock(), first.lock());
  film->ClearResult();
  EXPECT_TRUE(first.expired());
}

// From photo to photo of the present cut, whichever was prepared last, then quickly to its end.
TEST_F(FilmTest, ASkippedCutStillHasItsPhotos) {
  Node::create("VexaLowResCamera", film->_cam)->add<VexaCameraLowResolution>();
  film->Init();
  auto cut = film->Item(0);
  cut->Init();
  film->Item(1)->SetWorkmanshipC(Outcome::NG);
  film->Item(1)->Init();
  film->_go = true;
  film->Skip();
  std::vector<float> times;
  for (int i = 0; i < 3; ++i) {
    run(0.05);
    times.push_back(film->GetTime());
  }
  // One frame each: two stops around the middle of the lock clip, 0.9, then the end near 1.917.
  EXPECT_THAT(times, testing::Pointwise(testing::FloatNear(0.01f), {0.87f, 0.91f, 1.91f}));
  ASSERT_EQ(cut->coreResult().size(), 1u);
  EXPECT_EQ(cut->coreResult().at(2).size(), 1u);
}

TEST_F(FilmTest, TheWholeMovieShowsAllScenesAndTheClimax) {
  film->_fullMovie = true;
  // The second round shows that clearing `_pause` after the tenth cut starts the movie again, now
  // from the list already built.
  for (int round = 0; round < 2; ++round)
    for (int cut = 0; cut < 10; ++cut) {
      film->_pause = false;
      run(0.2);
      ASSERT_EQ(film->GetSceneCount(), 10);
      ASSERT_TRUE(film->Item(cut)) << cut;
      EXPECT_TRUE(film->Item(cut)->node().active()) << cut;
      // With the 0.2 before, this makes 44 frames; a two-second cut needs about 40 to reach its
      // pause.
      run(2);
      EXPECT_TRUE(film->_pause) << cut;
    }
}

}  // namespace
