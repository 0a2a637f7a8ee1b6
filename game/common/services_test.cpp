/*
 * Runs settings, sounds, transitions, cameras and tap effects against the platform's own nodes,
 * with time moved on by stepping frames by hand. Much of what is tested is static state that
 * outlives a test, so some tests end by putting a value or the loop back. Within a test the steps
 * build on each other: a later expectation often holds only because of what an earlier line left
 * behind.
 */
#include <gmock/gmock.h>

#include "framework/scene/manager.h"
#include "framework/sound/se_player.h"
#include "framework/sound/voice_player.h"
#include "framework/ui/testing/screen_test.h"
#include "game/common/cues.h"
#include "game/common/settings.h"
#include "game/common/sound.h"
#include "game/common/tap_effect.h"
#include "game/common/testing/game_cameras.h"
#include "game/common/transition.h"
#include "platform/audio/sound_category.h"
#include "platform/files/preferences.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/input/input_feed.h"
#include "platform/particles/particle_system.h"
#include "platform/render/blur.h"
#include "platform/ui/canvas.h"

namespace Test::Plain {
struct Scene : QRVFW::Scene::Base {};
}  // namespace Test::Plain
// The namespaces match the names used below, "Test" for Initialize and "Plain" for BootScene.
KNOWN(Test::Plain::Scene)

namespace Vexa {
namespace {

using platform::Loop;
using platform::Node;
using platform::Preferences;

TEST(SettingsTest, ComeBackAsTheyWereSaved) {
  using Settings = Util::UserSetting::Manager;
  platform::ScratchData data;
  Loop::reset();
  // Adding the component loads the settings in awake(), so values left in the static fields give
  // way to stored ones or standards.
  Node::create("settings")->add<Settings>();
  // Loading falls back to the standard value without writing it.
  EXPECT_FALSE(Preferences::exists("UserSetting_SoundVolumeBGM"));
  EXPECT_EQ(Settings::GetTextAnimSpeed(), 0.05f);

  Settings::VolumeBGM = 0.25f;
  Settings::EnvPerformance = false;
  Settings::OtherTextSpeed = Settings::TextSpeedType::FAST;
  // Assigning only marks a group as changed; the component's update in this frame brings the new
  // frame rate about.
  Loop::frame(0.1f);
  EXPECT_EQ(platform::Clock::targetFrameRate(), 20);
  Settings::Save();
  // From here the values in memory differ from the saved ones, so that Load has something to undo.
  Settings::VolumeBGM = 0.5f;
  Settings::SetDefaultEnvironment();
  Settings::SetDefaultOther();
  Preferences::write("UserSetting_SoundMuteSE", 2);  // on is 1 only
  Settings::Load();
  EXPECT_EQ(Settings::VolumeBGM, 0.25f);
  EXPECT_FALSE(Settings::EnvPerformance);
  EXPECT_FALSE(Settings::MuteSE);
  EXPECT_EQ(Settings::GetTextAnimSpeed(), 0.02f);

  // Without stored keys Load gives the standards again, which also leaves the static settings
  // clean for whoever comes next.
  Preferences::removeAll();
  Settings::Load();
  Loop::frame(0.1f);
  EXPECT_EQ(platform::Clock::targetFrameRate(), 30);
  Loop::reset();
}

TEST(MusicTest, StepsBackWhileSomebodySpeaks) {
  using Voices = QRVFW::CRI::Sound::Voice::Player;
  Loop::reset();
  Util::Sound::Player::initSoundPlayer(Node::create("sounds"));
  // Steps about as many frames of 0.05 s as fit into the time, then reads the gain.
  auto musicAfter = [](float seconds) {
    for (float time = 0; time < seconds; time += 0.05f) Loop::frame(0.05f);
    return platform::SoundCategory::gain("BGM");
  };
  const char* sheet = "VOICEMG_a2";
  Voices::AddCueSheet(sheet, true);
  EXPECT_EQ(musicAfter(0.1f), 1);
  Voices::Play(sheet, 0);
  // The way down takes 0.2 s and the way up 0.7 s, so 0.4 s and 0.8 s leave some room for both.
  EXPECT_EQ(musicAfter(0.4f), 0.5f);
  Util::Sound::Player::lowersMusic = false;  // a story sets its volume itself
  EXPECT_EQ(musicAfter(0.8f), 1);
  Voices::Play(sheet, 0);
  Util::Sound::Player::lowersMusic = true;
  // Two frames are too short to get all the way down; it's enough that the gain has begun to fall.
  EXPECT_LT(musicAfter(0.1f), 1);
  Voices::Stop();
  EXPECT_EQ(musicAfter(0.8f), 1);
  Loop::reset();
}

TEST(EffectTest, SoundsOnceAFrame) {
  using Sounds = Util::Sound::Player;
  using Cue = Vexa::Sound::SE;
  Loop::reset();
  Sounds::initSoundPlayer(Node::create("sounds"));
  QRVFW::CRI::Sound::SE::Player::AddCueSheet("SE", true);
  int first = Sounds::Play(Cue::SE_00_0002);
  // With -1 the next comparison could hold although nothing plays.
  ASSERT_GE(first, 0);
  EXPECT_EQ(Sounds::Play(Cue::SE_00_0002), first);
  EXPECT_NE(Sounds::Play(Cue::SE_00_0010), first);
  // A new frame forgets what began in the last one, so the same cue gets a channel of its own.
  Loop::frame(0.05f);
  EXPECT_NE(Sounds::Play(Cue::SE_00_0002), first);
  Loop::reset();
}

class TransitionTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The scene manager must be there before the transitions, because their Initialize hands it the
  // default one. One whole change then runs before a test begins.
  TransitionTest() {
    Node::create("scenes")->add<QRVFW::Scene::Manager>();
    QRVFW::Scene::Manager::Initialize("Test");
    Transition::Manager::Initialize();
    QRVFW::Scene::Manager::BootScene("Plain");
    change();
  }

  // Which one covers the screen during a change; 0 is none.
  static std::vector<int> change(std::function<void()> halfWay = {}) {
    QRVFW::Scene::Manager::ChangeSceneNoReturn("Plain");
    std::vector<int> seen;
    // 100 frames of 0.05 s are five seconds, meant to hold a whole change with covering and
    // uncovering.
    for (int frame = 0; frame < 100; ++frame) {
      Loop::frame(0.05f);
      int covering = 0;
      // Each type that covers adds a digit: 1 and 3 at once would give 13, so a single digit in
      // the result also shows that no two overlapped.
      for (int type = 1; type <= 4; ++type)
        if (Transition::Manager::Get(static_cast<Transition::TYPE>(type))->covers())
          covering = covering * 10 + type;
      // Notes only what differs from the frame before and skips the uncovered frames at the start,
      // so a plain fade gives 1, 0.
      if (seen.empty() ? covering != 0 : seen.back() != covering) seen.push_back(covering);
      // Runs in the first covered frame; the exchange empties halfWay before the call, so it runs
      // just once.
      if (covering && halfWay) std::exchange(halfWay, nullptr)();
    }
    return seen;
  }
};

TEST_F(TransitionTest, OneForTheNextChangeServesJustThat) {
  using testing::ElementsAre;
  using Transition::Manager;
  using Transition::TYPE;
  Manager::SetTransitionOnce(TYPE::SCREEN_01);
  // Replaces the first request, but what comes back afterwards is still the fade, not SCREEN_01.
  Manager::SetTransitionOnce(TYPE::SCREEN_02);
  EXPECT_THAT(change(), ElementsAre(3, 0));
  EXPECT_THAT(change(), ElementsAre(1, 0));
  // Asked for while another one runs, or itself: that one also uncovers what it has covered.
  for (int i = 0; i < 2; ++i)
    EXPECT_THAT(change([] { Manager::SetTransitionOnce(TYPE::SCREEN_03); }), ElementsAre(i == 0 ? 1 : 4, 0));
  // The second request came while 4 itself was covering, so 4 is owed one more change before the
  // fade returns.
  EXPECT_THAT(change(), ElementsAre(4, 0));
  EXPECT_THAT(change(), ElementsAre(1, 0));

  // Photos that can't be had hold up nobody.
  auto photos = std::make_shared<Transition::ScreenPhoto::ArgPhoto>();
  int told = 0;
  photos->photoIds = {1, 2, 3};
  photos->onFinishedLoad = platform::Callback<>::always([&] { ++told; });
  Manager::SetArg(photos);  // the fade takes none
  EXPECT_EQ(told, 0);
  // SetArg goes by the type that is set now, which this changes at once, without a change of
  // scene.
  Manager::SetTransitionOnce(TYPE::SCREEN_03);
  Manager::SetArg(photos);
  // One call for three photos, and it has come by the time SetArg returns.
  EXPECT_EQ(told, 1);
}

class CamerasTest : public QRVFW::uGUI::ScreenTest {
 protected:
  CamerasTest() : ScreenTest(makeGameCameras) {}

  using Cameras = Util::Cam::Manager;
  template <class T>
  using Ref = platform::Ref<T>;

  // A main camera without a Blur component counts as not blurred.
  static bool blurred() {
    auto blur = Cameras::GetMainCamera()->component<platform::Blur>();
    return blur && blur->enabled();
  }
};

TEST_F(CamerasTest, BlurEndsWithTheLastWhoAskedForIt) {
  // Requests are counted: two on need two off. The surplus off must not take the count below zero,
  // or the last on would show nothing.
  for (auto [enable, seen] : {std::pair(false, false),
                              {true, true},
                              {true, true},
                              {false, true},
                              {false, false},
                              {false, false},
                              {true, true}}) {
    Cameras::EnableCameraBlur(enable);
    EXPECT_EQ(blurred(), seen);
  }
  // Drops the request still open from the last row, without a matching off.
  Cameras::ResetCameraBlur();
  EXPECT_FALSE(blurred());
  Cameras::EnableCameraBlur(true, "overlay");
  EXPECT_FALSE(blurred());
  // A name that no camera has falls back to the main camera.
  Cameras::EnableCameraBlur(true, "no such camera");
  EXPECT_TRUE(blurred());
}

TEST_F(CamerasTest, OnlyTheTopmostIsDrawnAboveTheBlur) {
  std::vector<Ref<Node>> objects;
  for (const char* name : {"a", "b", "c", "d"}) {
    objects.push_back(Node::create(name));
    objects.back()->add<platform::Canvas>();
    Cameras::AddDrawOverlayStack(objects.back());
  }
  // Joins the names of the objects that are on both the overlay camera and its layer, so two at
  // once would show as two letters. Removed objects are skipped.
  auto above = [&] {
    std::string names;
    for (auto& object : objects)
      if (object && object->component<platform::Canvas>()->camera() == Cameras::GetOverlayCamera() &&
          object->layer() == platform::layerByName("UIOverlay"))
        names += object->name();
    return names;
  };
  EXPECT_EQ(above(), "d");
  // Taking one out of the middle leaves the top alone.
  Cameras::DelDrawOverlayStack(objects[1]);
  EXPECT_EQ(above(), "d");
  objects[3]->remove();
  // Lets the removal take effect, so that the stack is then asked to drop an object that is
  // already gone.
  Loop::frame(0.1f);
  Cameras::DelDrawOverlayStack(objects[3]);
  // "b" has left the stack before, so "c" is next below "d".
  EXPECT_EQ(above(), "c");
}

TEST_F(CamerasTest, ParticlesFollowTheirCanvas) {
  auto object = Node::create("window");
  auto canvas = object->add<platform::Canvas>();
  canvas->setSortingOrder(5);
  auto particles = Node::create("sparks", object)->add<platform::ParticleSystem>();
  Cameras::AttachCanvasCamera(object, "overlay", 10);
  EXPECT_EQ(canvas->camera(), Cameras::GetOverlayCamera());
  // The 10 is added to the canvas's own 5, and the particles below it get the sum.
  EXPECT_EQ(canvas->sortingOrder(), 15);
  EXPECT_EQ(particles->sortingOrder(), 15);
}

TEST_F(CamerasTest, TapsShowTheirEffectsInTurn) {
  using Util::TapEffect::Manager;
  Node::create("taps")->add<Manager>();
  Manager::Init(2);
  // Does nothing, since a view exists already; hence two effects and not five.
  Manager::Init(5);
  auto effects = Node::any("UI")->componentBelow<Util::TapEffect::View>()->node().find("effects");
  ASSERT_EQ(effects->children().size(), 2u);
  auto tapped = [&](platform::Vec2 place) {
    platform::InputFeed::tap(place);
    for (int i = 0; i < 3; ++i) Loop::frame(0.05f);
    // The effect shown last is moved behind its siblings in the list, so the last child is the one
    // that the tap used.
    return Ref<Node>(effects->children().back());
  };
  auto first = tapped({100, 100});
  EXPECT_NE(tapped({200, 100}), first);
  auto before = first->position();
  // With two effects the third tap comes round to the first again.
  EXPECT_EQ(tapped({300, 100}), first);
  EXPECT_GT(first->position().x, before.x);
  Manager::Pause(true);
  // Had the tap counted, the other effect would now be last.
  EXPECT_EQ(tapped({100, 100}), first);
  // The pause is static and would otherwise last into later tests.
  Manager::Pause(false);
}

}  // namespace
}  // namespace Vexa
