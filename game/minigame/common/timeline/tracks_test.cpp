/*
 * Plays small timelines written as templates and checks what they do to lights, cameras, effects,
 * sounds and subtitles. The fixture puts a film cut on the stage; play() reads the tracks and adds
 * a director to the same node, and at() then moves the time by hand. Tests bind their objects
 * after play(), since the director doesn't exist before it, and ahead of the first at().
 */
#include "game/minigame/common/timeline/tracks.h"

#include <gtest/gtest.h>

#include "framework/sound/se_player.h"
#include "game/minigame/common/timeline/acting_cut.h"
#include "game/minigame/common/timeline/base_timeline_manager.h"
#include "game/minigame/common/timeline/effect_track.h"
#include "platform/core/clock.h"
#include "platform/models/light.h"
#include "platform/templates/templates.h"
#include "platform/ui/text.h"

namespace {

// A film cut in which only C failed.
struct TestCut final : BaseTimelineManager, ActingCut {
  Outcome outcomeOf(char role) const override { return role == 'C' ? Outcome::NG : Outcome::GOOD; }
  platform::Ref<platform::Node> subtitle() const override { return line; }
  using BaseTimelineManager::Bind;
  // Has to follow play(), which adds the director; until then Bind() finds none and returns false.
  void take() { _d = component<platform::Director>(); }
  platform::Ref<platform::Node> line;
};

class TracksTest : public testing::Test {
 protected:
  TracksTest() {
    // The loop is shared by the whole process, so it is reset before and after each test to keep
    // their nodes apart.
    platform::Loop::reset();
    stage = platform::Node::create("stage");
    // The cut sits on the node that later gets the director, which is where clips look for an
    // ActingCut.
    cut = stage->add<TestCut>();
    cut->line = platform::Node::create("line", stage);
    cut->line->add<platform::Text>();
  }
  ~TracksTest() override { platform::Loop::reset(); }
  void play(const std::string& tracks) {
    // The director is handed a bare pointer to the timeline, so `kept` has to own the tree for as
    // long as it plays.
    platform::Templates::read("test", "<node name=\"timeline\">" + tracks + "</node>",
                              [this](auto made) { kept = std::move(made); });
    director = stage->add<platform::Director>();
    director->setManual(true);
    director->setTimeline(kept.get());
  }
  void at(double time) {
    // Setting the time is followed by an evaluation, so that the expectations see the clips'
    // effect at that very time.
    director->setTime(time);
    director->evaluate();
  }

  platform::Ref<platform::Node> stage;
  platform::Ref<TestCut> cut;
  platform::Ref<platform::Director> director;
  std::shared_ptr<platform::Node> kept, kept_;
};

TEST_F(TracksTest, TracksAreBoundByName) {
  EXPECT_FALSE(cut->Bind(stage, "Same"));  // it has no director yet
  play(R"(<node name="Same"><ScriptTrack/></node><node name="Same"><ScriptTrack/></node>)");
  cut->take();
  // Names are compared with their case.
  EXPECT_FALSE(cut->Bind(stage, "same"));
  EXPECT_TRUE(cut->Bind(stage, "Same"));
  // Of two tracks with the same name only the first is bound.
  EXPECT_TRUE(director->tracks()[0]->bound());
  EXPECT_FALSE(director->tracks()[1]->bound());
  // Binding an empty node also succeeds and releases the track.
  EXPECT_TRUE(cut->Bind({}, "Same"));
  EXPECT_FALSE(director->tracks()[0]->bound());
}

TEST_F(TracksTest, LightBlurAndEffectsFollowTheirClips) {
  play(R"(<node name="Light"><VexaTimelineLightTrack/>
            <node name="c"><VexaTimelineLightClip start="0" end="4" easeIn="4" m_color="#FF8000FF"/></node></node>
          <node name="Blur"><VexaLiveCamBlurTrack/>
            <node name="b"><VexaLiveCamBlurClip start="0" end="4" easeIn="4" _blur="0.8" _white="0.4"/></node></node>
          <node name="Effect"><VexaTimelineNewEffectTrack/>
            <node name="one"><VexaTimelineNewEffectClip start="0" end="2" m_position="10 -4 2"/></node></node>)");
  auto light = platform::Node::create("light", stage)->add<platform::Light>();
  auto camera = platform::Node::create("camera", stage)->add<VexaCameraLowResolution>();
  auto effect = platform::Node::create("effect", stage);
  director->bind("Light", &light->node());
  director->bind("Blur", camera);
  director->bind("Effect", effect);
  // One second into an ease-in of four the weight is 0.25: red and alpha of 1 give 0.25, blur 0.8
  // gives 0.2 and white 0.4 gives 0.1.
  at(1);
  EXPECT_NEAR(light->color().r, 0.25f, 0.001f);
  EXPECT_NEAR(light->color().a, 0.25f, 0.001f);
  EXPECT_NEAR(camera->m_blur, 0.2f, 0.001f);
  EXPECT_NEAR(camera->m_white, 0.1f, 0.001f);
  // Position is scaled by 0.05 and then moved 0.4 along z, so 10, -4, 2 ends at 0.5, -0.2, 0.5.
  // Scale 1 becomes 0.1.
  EXPECT_LT(glm::distance(effect->localPosition(), platform::Vec3(0.5f, -0.2f, 0.5f)), 0.001f);
  EXPECT_NEAR(effect->localScale().x, 0.1f, 0.001f);
  // All clips are over by now: the sums fall to zero and the effect is hidden.
  at(5);
  EXPECT_EQ(light->color().r, 0);
  EXPECT_EQ(camera->m_blur, 0);
  EXPECT_FALSE(effect->active());
}

// A did well, C failed.
TEST_F(TracksTest, SoundsTellHowARoleDid) {
  using Sounds = QRVFW::CRI::Sound::SE::Player;
  platform::Clock::stepReal(true);  // nobody listens
  Sounds::Initialize(stage);
  struct Case {
    const char* when;
    bool sounds;
  };
  // A plays only for OK and C only for NG, as TestCut lets C alone fail; ALLWAYS doesn't ask.
  for (auto [when, sounds] : {Case{R"(chara="ALLWAYS")", true},
                              {R"(chara="A" outcome="OK")", true},
                              {R"(chara="A" outcome="NG")", false},
                              {R"(chara="C" outcome="OK")", false},
                              {R"(chara="C" outcome="NG")", true}}) {
    play(R"(<node name="Sound"><VexaSoundPlayerTrack/><node name="one">
              <VexaSoundPlayerClip start="1" end="2" cueSheetName="SE" name="se_live_04" )" +
         std::string(when) + "/></node></node>");
    auto heard = [] { return Sounds::GetStatus(0) != platform::SoundStatus::Stop; };
    // This is exactly the clip's start, which must already count as inside it.
    at(1);
    EXPECT_EQ(heard(), sounds) << when;
    at(3);
    EXPECT_FALSE(heard()) << when;
    // The next case calls play() again, which adds a new director to the same stage.
    director->remove();
  }
}

// Its sparks are where they would be had they played all along, however the time was moved.
TEST_F(TracksTest, EffectsKeepTheTimelinesTime) {
  // The two clips of the first track overlap from 4 to 5, where the effect moves from one place to
  // the other.
  play(R"(<node name="A_sparks_OK"><VexaTimelineEffectTrack/>
            <node name="left"><VexaTimelineEffectClip start="1" end="5" m_position="left"/></node>
            <node name="right"><VexaTimelineEffectClip start="4" end="8" m_position="right"/></node></node>
          <node name="C_sparks_OK"><VexaTimelineEffectTrack/>
            <node name="c"><VexaTimelineEffectClip start="0" end="8"/></node></node>)");
  auto makeSparks = [&] {
    auto made = platform::Node::create("sparks", stage);
    platform::Templates::read(
        "sparks", R"(<node><ParticleSystem loops="true" rate="10" lifetime="20 20" most="500"/></node>)",
        [&](auto root) { kept_ = std::move(root); });
    return platform::Node::copy(kept_.get(), made);
  };
  auto sparks = makeSparks(), failed = makeSparks();
  // With 10 particles a second that each live 20 seconds none dies during the test, so the count
  // is ten times the seconds since the clip began.
  auto count = [&] { return sparks->component<platform::ParticleSystem>()->particles().size(); };
  platform::Node::create("left", stage);
  auto right = platform::Node::create("right", stage);
  right->setPosition({10, 0, 0});
  director->bind("A_sparks_OK", sparks);
  director->bind("C_sparks_OK", failed);
  at(0.5);
  EXPECT_FALSE(sparks->active());
  at(1);
  EXPECT_TRUE(sparks->active());
  // Adding 0.1 repeatedly isn't exact; the limit of 3.05 makes sure that the step at about 3.0 is
  // still taken. Two seconds after the start there are about 20.
  for (double time = 1.1; time < 3.05; time += 0.1) at(time);
  EXPECT_NEAR(count(), 20, 2);
  // Going back must take particles away: one second after the start only 10 are left.
  at(2);  // back
  EXPECT_NEAR(count(), 10, 2);
  // The half second skipped over has to be filled in, which makes 15.
  at(2.5);  // a jump
  EXPECT_NEAR(count(), 15, 2);
  // A quarter of the overlap has passed, so the effect is a quarter of the way from x 0 to x 10.
  at(4.25);
  EXPECT_NEAR(sparks->position().x, 2.5f, 0.01f);
  at(9);
  EXPECT_FALSE(sparks->active());
  // The track's name asks for an OK of C, who failed. Its clip ended at 8 like the other one, yet
  // the effect stays as it was.
  EXPECT_TRUE(failed->active());  // of a role that failed nothing is touched
}

// A simple one begins anew with each clip, with all that it is made of.
TEST_F(TracksTest, ASimpleEffectHangsOnItsPlace) {
  play(R"(<node name="Sparks"><VexaTimelineEffectTrack/>
            <node name="clip"><VexaTimelineEffectClip start="1" end="3" m_position="hand" m_obsolete="true"/></node></node>)");
  auto sparks = platform::Node::create("sparks", stage), hand = platform::Node::create("hand", stage);
  platform::Templates::read(
      "sparks", R"(<node><ParticleSystem loops="true" rate="10" lifetime="20 20" most="500"/></node>)",
      [&](auto root) { kept_ = std::move(root); });
  // Two systems below one effect show that the clip starts all of them and not just the first.
  for (int i = 0; i < 2; ++i) platform::Node::copy(kept_.get(), sparks);
  director->bind("Sparks", sparks);
  // The second round would count about 20 instead of 10 if particles of the first were still
  // there.
  for (int round = 0; round < 2; ++round) {
    for (double time = 1; time < 2.05; time += 0.1) at(time);
    EXPECT_EQ(sparks->parent(), hand.get());
    for (auto& system : sparks->componentsBelow<platform::ParticleSystem>())
      EXPECT_NEAR(system->particles().size(), 10, 1);
    at(3.5);
    EXPECT_FALSE(sparks->active());
  }
}

TEST_F(TracksTest, ALineTellsHowItsRoleDid) {
  play(R"(<node name="Subtitle"><ScriptTrack/>
            <node name="a"><SubtitlePlayableScriptAsset start="0" end="1" m_chara="A" m_text="well" m_failure="badly"/></node>
            <node name="c"><SubtitlePlayableScriptAsset start="1" end="2" m_chara="C" m_text="well" m_failure="badly"/></node>
            <node name="n"><SubtitlePlayableScriptAsset start="2" end="3" m_text="same" m_failure="same"/></node></node>)");
  auto line = cut->line->component<platform::Text>();
  struct Case {
    double time;
    const char* text;
    // Green alone tells the colours apart: it is 1 in white and 0 in red.
    float green;
  };
  // The last case names no role and has two equal texts, so it takes the failure text but stays
  // white.
  for (Case one : {Case{0.5, "well", 1}, Case{1.5, "badly", 0}, Case{2.5, "same", 1}}) {
    at(one.time);
    EXPECT_TRUE(cut->line->active());
    EXPECT_EQ(line->text(), one.text);
    EXPECT_EQ(line->color().g, one.green) << one.text;
  }
  at(4);
  EXPECT_FALSE(cut->line->active());
}

}  // namespace
KNOWN(TestCut)
