/*
 * Plays the download scene between two empty scenes, with the fixture standing in for the server
 * of the files. The one test breaks the server, sees the scene ask again, repairs it and lets the
 * download finish, then starts the scene a second time. Both runs share the files fetched and the
 * counter told, so the second has nothing to fetch because the first came through.
 */
#include "game/boot/asset_download.h"

#include <gmock/gmock.h>

#include "framework/scene/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/common/sound.h"
#include "game/common/testing/offered_files.h"
#include "game/ui/loading/loader_screens.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Before {
struct Scene : QRVFW::Scene::Base {};
}  // namespace Vexa::Scenes::Before
namespace Vexa::Scenes::After {
struct Scene : QRVFW::Scene::Base {};
}  // namespace Vexa::Scenes::After
KNOWN(Vexa::Scenes::Before::Scene)
KNOWN(Vexa::Scenes::After::Scene)

namespace Vexa {
namespace {

using platform::Node;
using QRVFW::Scene::Manager;
using Download = Scenes::AssetDownload::Scene;

class AssetDownloadTest : public QRVFW::uGUI::ScreenTest {
 protected:
  AssetDownloadTest() {
    auto boot = Node::create("boot");
    boot->add<Manager>();
    Manager::Initialize("Vexa.Scenes");
    for (const char* name : {"a.png", "b.png", "c.png"}) server.offer(name, "Asset", "card_img");
    server.open(boot);
  }
  // The name of the music is static and would otherwise reach the next test.
  ~AssetDownloadTest() override { Util::Sound::Player::nowPlayBGM.clear(); }

  static std::string scene() {
    auto current = Manager::CurrentScene();
    return current ? current->sceneId->text() : "";
  }
  // Gives up after 200 frames, so a scene that doesn't come fails the test and doesn't hang it.
  static bool until(const std::string& id) {
    for (int i = 0; i < 200 && scene() != id; ++i) OfferedFiles::frames(1);
    return scene() == id;
  }
  // Searches anew in each frame, so a button that appears late is found as well. A match counts
  // from i = 11 on: a button that is there at once is clicked after eleven frames.
  static bool press(const std::string& label) {
    for (int i = 0; i < 60; ++i, OfferedFiles::frames(1))
      for (auto& button : Node::any("UI")->componentsBelow<platform::Button>())
        if (auto text = button->node().componentBelow<platform::Text>();
            text && text->text() == label && i > 10)
          return button->click(), true;
    return false;
  }

  OfferedFiles server;
};

TEST_F(AssetDownloadTest, GoesOnWhenAllThatIsWantedIsThere) {
  Manager::BootScene("Before");
  ASSERT_TRUE(until("Before"));
  Util::Sound::Player::nowPlayBGM = "a song that nobody offers";  // and for which nobody waits
  int told = 0;
  auto start = [&] {
    Download::SetDownloadTag("first_load");
    Download::SetDownloadData({QRVFW::Ab::Manager::GetData("a.png")});
    Download::FirstDownload = true;
    Download::ActNextScene = platform::Callback<>::always([&] { ++told; });
    Download::NextSceneName = "After";
    Manager::ChangeSceneNoReturn("AssetDownload");
  };
  start();
  ASSERT_TRUE(until("Dialog"));
  // It breaks while the question is still open, so the start button leads into a failing download
  // and the next dialog is the one with the retry.
  server.setBroken(true);
  EXPECT_TRUE(press("開始"));
  ASSERT_TRUE(until("AssetDownload"));
  ASSERT_TRUE(until("Dialog"));
  EXPECT_EQ(told, 0);
  server.setBroken(false);
  EXPECT_TRUE(press("リトライ"));
  ASSERT_TRUE(until("After"));
  EXPECT_EQ(told, 1);
  EXPECT_THAT(Util::Loader::Manager::CheckDownloadAsset("", "first_load"), testing::IsEmpty());

  // With nothing to fetch the player sees nothing of it.
  start();
  // Nobody presses a button in this run. A question to the player would hold the scene up, and
  // told would stay at 1.
  OfferedFiles::frames(10);
  EXPECT_EQ(told, 2);
  EXPECT_EQ(scene(), "After");
  EXPECT_FALSE(Node::any("ui_system_bg_seasons01"));
}

}  // namespace
}  // namespace Vexa
