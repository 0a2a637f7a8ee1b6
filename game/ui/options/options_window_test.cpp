/*
 * Drives the settings window through its scene, the way a player would, and compares what the
 * controls show with the static values of the settings. The fixture boots a bare scene first, and
 * each test then opens the window above it and finds the controls by their node paths. As the
 * settings are static, a change made by one step is still there in the next, so the order of steps
 * inside a test matters. Frames have to be run after a scene change or a click before the result
 * can be checked.
 */
#include "game/ui/options/options_window.h"

#include <gtest/gtest.h>

#include "framework/scene/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "platform/files/testing/scratch_data.h"

namespace Vexa::Scenes::Before {
// The bare scene that the window opens above; the last test expects to be back in it once the
// window has closed.
struct Scene : QRVFW::Scene::Base {};
}  // namespace Vexa::Scenes::Before
KNOWN(Vexa::Scenes::Before::Scene)

namespace Vexa::Scenes::UserSettingWindow {
namespace {

using platform::Node;
using platform::Ref;
using QRVFW::Scene::Manager;
using Settings = Util::UserSetting::Manager;

class OptionsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The scratch data is a member, so it is built before this body runs and is in place when the
  // settings are added.
  OptionsTest() {
    auto boot = Node::create("boot");
    boot->add<Manager>();
    boot->add<Settings>();
    Manager::Initialize("Vexa.Scenes");
    Manager::BootScene("Before");
    frames(10);
  }
  static Ref<UI::View> open() {
    Manager::AddScene("UserSettingWindow");
    frames(30);
    return Node::any("UI")->componentBelow<UI::View>();
  }
  static std::string scene() { return Manager::CurrentScene()->sceneId->text(); }

  platform::ScratchData data;
};

TEST_F(OptionsTest, SlidingToNothingMutesAndBackEndsIt) {
  auto window = open();
  ASSERT_TRUE(window);
  // The three rows share one layout, so the first letter of the name is enough to pick the
  // matching mute flag.
  for (const char* name : {"bgm", "se", "vo"}) {
    auto row = window->node().find(std::string("sound/") + name);
    auto slider = row->find("slider")->component<platform::Slider>();
    auto percent = row->find("percent")->component<platform::Text>();
    auto& muted = name[0] == 'b'   ? Settings::MuteBGM
                  : name[0] == 's' ? Settings::MuteSE
                                   : Settings::MuteVoice;
    slider->setValue(0);
    EXPECT_TRUE(muted);
    EXPECT_TRUE(row->find("mute/off")->active());
    EXPECT_EQ(percent->text(), "0%");
    slider->setValue(40);
    EXPECT_FALSE(muted);
    EXPECT_EQ(percent->text(), "40%");
    // Muting by the toggle pulls the slider to 0, and unmuting has to bring back the 40 set above,
    // not a default.
    row->find("mute")->component<platform::Toggle>()->setOn(true);
    EXPECT_EQ(slider->value(), 0);
    row->find("mute")->component<platform::Toggle>()->setOn(false);
    EXPECT_EQ(slider->value(), 40);
  }
  // The slider counts in percent while the setting holds a share of one, so 40 is kept as 0.4.
  EXPECT_FLOAT_EQ(Settings::VolumeBGM, 0.4f);
}

TEST_F(OptionsTest, SampleIsTypedAtTheChosenSpeed) {
  auto window = open();
  ASSERT_TRUE(window);
  window->node().find("tabs")->componentsBelow<platform::Toggle>()[3]->setOn(true);
  auto sample = window->node().find("other/sample/txt")->component<platform::Text>();
  // Bounds for the letters shown after nine frames; "all" has to show the whole sample of 24 at
  // once.
  for (auto [name, shortest, longest] : {std::tuple("slow", 1, 3), {"fast", 10, 16}, {"all", 24, 24}}) {
    window->node().find(std::string("other/speed/") + name)->component<platform::Toggle>()->setOn(true);
    frames(9);
    // The size is in bytes, and kana and kanji take three each in UTF-8, so 72 bytes count as 24
    // letters.
    int letters = static_cast<int>(sample->text().size()) / 3;
    EXPECT_GE(letters, shortest) << name;
    EXPECT_LE(letters, longest) << name;
  }
}

TEST_F(OptionsTest, OkKeepsAndCancelTakesBack) {
  // Cancelling comes first because it has to leave the stored values alone: the second round then
  // starts from the same state. The other way round, the kept changes would break what the cancel
  // round expects.
  for (bool keeps : {false, true}) {
    auto window = open();
    ASSERT_TRUE(window);
    EXPECT_TRUE(window->node().find("env")->active());
    window->node().find("env/quality/off")->component<platform::Toggle>()->setOn(true);
    window->node().find("other/speed/fast")->component<platform::Toggle>()->setOn(true);
    EXPECT_FALSE(Settings::EnvPerformance);
    EXPECT_EQ(Settings::OtherTextSpeed, Settings::TextSpeedType::FAST);
    // The flag serves as the button's index: 0 cancels, 1 is OK.
    window->BaseWindowView()->GetButton(keeps)->click();
    frames(30);
    EXPECT_EQ(scene(), "Before");
    EXPECT_FALSE(window);
    // Reading the settings again shows what was stored, not just what was left in memory.
    Settings::Load();
    EXPECT_EQ(Settings::EnvPerformance, !keeps);
    EXPECT_EQ(Settings::OtherTextSpeed,
              keeps ? Settings::TextSpeedType::FAST : Settings::TextSpeedType::NORMAL);
  }
}

}  // namespace
}  // namespace Vexa::Scenes::UserSettingWindow
