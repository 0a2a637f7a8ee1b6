/*
 * Tests the page from two sides. The first test fills a view by hand with a made-up profile and
 * needs no request; the second logs in at a test server, boots the real scene and looks at what
 * the reply has put on the page.
 */
#include "game/boot/closed_scene.h"

#include <gtest/gtest.h>

#include "framework/scene/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/ui/screen/system_bg.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/services/device.h"
#include "platform/ui/controls/button.h"
#include "server/testing/server_test.h"

namespace Vexa::Scenes::Closed {
namespace {

using platform::Node;

using ClosedTest = QRVFW::uGUI::ScreenTest;

TEST_F(ClosedTest, ShowsTheProfileAndThanksAFaithfulCopier) {
  openWindow();
  Common::UI::SystemBG::View::Create(View::GroupName);

  ::HttpRequest::User::AccountProfileResponse profile;
  profile.title = "サービス終了のお知らせ";
  profile.text =
      "長らくのご愛顧、まことにありがとうございました。\n汐見劇場は、みなさまの拍手とともに幕を下ろします。";
  profile.tid = "ABCD-1234";
  profile.btn1 = std::make_shared<::HttpRequest::User::SvAccountBtn>();
  profile.btn1->text = "公式サイト";
  auto view = View::Create();
  view->SetView(profile);
  frames(1);
  // The profile has no btn2, so its place must stay without a button.
  EXPECT_FALSE(view->node().find("frame/links/second")->componentBelow<platform::Button>());
  picture("closed");

  auto copy = view->node().find("frame/copy")->componentBelow<platform::Button>();
  // Nineteen presses reach both sides of the one special copy: 17 without thanks, the 18th with
  // it, and one more without.
  for (int press = 1; press <= 19; ++press) {
    copy->click();
    auto dialogs = Node::any("UI")->componentsBelow<Dialog::UI::View>();
    ASSERT_EQ(dialogs.size(), 1u);
    auto text = dialogs[0]->node().componentBelow<platform::Text>()->text();
    EXPECT_EQ(text.find("Thank you") != text.npos, press == 18) << press;
    // The dialog has to go before the next press, or the count of one above would fail.
    dialogs[0]->Dispose();
    frames(1);
  }
  EXPECT_EQ(platform::DeviceService::get().clipboard(), "ABCD-1234");
}

using ClosedServiceTest = server::ServerTest;

TEST_F(ClosedServiceTest, TheServerHasTheLastWord) {
  // The login comes first, because the scene's request is made for the logged-in account.
  ASSERT_EQ(logIn(), 0);
  QRVFW::uGUI::Manager::Initialize(Node::create("UI"), Node::create("camera")->add<platform::Camera>());
  Node::create("scenes")->add<QRVFW::Scene::Manager>();
  QRVFW::Scene::Manager::Initialize("Vexa.Scenes");
  QRVFW::Scene::Manager::BootScene("Closed");
  auto view = [] { return Node::any("UI")->componentBelow<View>(); };
  // The view exists only after the reply, so its presence shows that the request has come through.
  until([&] { return bool(view()); });
  auto id = view()->node().find("frame/id/txt")->component<platform::Text>()->text();
  // The label begins with a fixed text, so a greater length proves that an id follows it.
  EXPECT_GT(id.size(), std::string("引き継ぎID:").size());
  EXPECT_TRUE(view()->node().find("frame/links/first")->componentBelow<platform::Button>());
}

}  // namespace
}  // namespace Vexa::Scenes::Closed
