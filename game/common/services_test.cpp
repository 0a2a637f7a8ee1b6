#include <gmock/gmock.h>

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/settings.h"
#include "game/common/transition.h"
#include "platform/files/preferences.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/ui/look.h"

namespace Test::Plain {
struct Scene : QRVFW::Scene::Base {};
}  // namespace Test::Plain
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
  Node::create("settings")->add<Settings>();
  EXPECT_FALSE(Preferences::exists("UserSetting_SoundVolumeBGM"));
  EXPECT_EQ(Settings::GetTextAnimSpeed(), 0.05f);

  Settings::VolumeBGM = 0.25f;
  Settings::EnvPerformance = false;
  Settings::OtherTextSpeed = Settings::TextSpeedType::FAST;
  Loop::frame(0.1f);
  EXPECT_EQ(platform::Clock::targetFrameRate(), 20);
  Settings::Save();
  Settings::VolumeBGM = 0.5f;
  Settings::SetDefaultEnvironment();
  Settings::SetDefaultOther();
  Preferences::write("UserSetting_SoundMuteSE", 2);  // on is 1 only
  Settings::Load();
  EXPECT_EQ(Settings::VolumeBGM, 0.25f);
  EXPECT_FALSE(Settings::EnvPerformance);
  EXPECT_FALSE(Settings::MuteSE);
  EXPECT_EQ(Settings::GetTextAnimSpeed(), 0.02f);

  Preferences::removeAll();
  Settings::Load();
  Loop::frame(0.1f);
  EXPECT_EQ(platform::Clock::targetFrameRate(), 30);
  Loop::reset();
}

class TransitionTest : public testing::Test {
 protected:
  TransitionTest() {
    Loop::reset();
    platform::Look::read();
    QRVFW::uGUI::Manager::Terminate();
    QRVFW::uGUI::Manager::Initialize(Node::create("UI"), Node::create("camera")->add<platform::Camera>());
    Node::create("scenes")->add<QRVFW::Scene::Manager>();
    QRVFW::Scene::Manager::Initialize("Test");
    Transition::Manager::Initialize();
    QRVFW::Scene::Manager::BootScene("Plain");
    change();
  }
  ~TransitionTest() override { Loop::reset(); }

  // Which one covers the screen during a change; 0 is none.
  static std::vector<int> change(std::function<void()> halfWay = {}) {
    QRVFW::Scene::Manager::ChangeSceneNoReturn("Plain");
    std::vector<int> seen;
    for (int frame = 0; frame < 100; ++frame) {
      Loop::frame(0.05f);
      int covering = 0;
      for (int type = 1; type <= 4; ++type)
        if (Transition::Manager::Get(static_cast<Transition::TYPE>(type))->covers())
          covering = covering * 10 + type;
      if (seen.empty() ? covering != 0 : seen.back() != covering) seen.push_back(covering);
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
  Manager::SetTransitionOnce(TYPE::SCREEN_02);
  EXPECT_THAT(change(), ElementsAre(3, 0));
  EXPECT_THAT(change(), ElementsAre(1, 0));
  // Asked for while another one runs: that one also uncovers what it has covered.
  EXPECT_THAT(change([] { Manager::SetTransitionOnce(TYPE::SCREEN_03); }), ElementsAre(1, 0));
  EXPECT_THAT(change(), ElementsAre(4, 0));
  EXPECT_THAT(change(), ElementsAre(1, 0));

  // Photos that can't be had hold up nobody.
  auto photos = std::make_shared<Transition::ScreenPhoto::ArgPhoto>();
  int told = 0;
  photos->photoIds = {1, 2, 3};
  photos->onFinishedLoad = platform::Callback<>::always([&] { ++told; });
  Manager::SetArg(photos);  // the fade takes none
  EXPECT_EQ(told, 0);
  Manager::SetTransitionOnce(TYPE::SCREEN_03);
  Manager::SetArg(photos);
  EXPECT_EQ(told, 1);
}

}  // namespace
}  // namespace Vexa
