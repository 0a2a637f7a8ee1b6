/*
 * Checks that the support menu stays open while its entries open their windows, and that the
 * inquiry window copies the account's id. The account has to be stored and loaded before the menu
 * opens, because the inquiry entry reads the id from the login manager when it is clicked.
 */
#include "game/ui/options/support_menu.h"

#include <gtest/gtest.h>

#include "framework/account/login_manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/ui/window/dialog_scene.h"
#include "game/ui/window/text_window.h"
#include "game/ui/window/web_view.h"
#include "platform/files/preferences.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/services/device.h"

namespace Vexa::Scenes::MainMenu {
namespace {

using platform::Node;

using SupportMenuTest = QRVFW::uGUI::ScreenTest;

TEST_F(SupportMenuTest, ItsWindowsOpenAboveIt) {
  platform::ScratchData data;
  // Stored while the scratch data is in place, and before the login manager loads it on the next
  // line.
  platform::Preferences::write("qrvfw_login_account_", std::string("a1b2c3"));
  Node::create("login")->add<QRVFW::Login::Manager>()->LoadAccountData();
  OpenSupportMenu();
  auto root = Node::any("UI");
  auto menu = root->componentBelow<Common::UI::MenuWindow::View>();
  auto entries = menu->node().componentsBelow<platform::Button>();
  ASSERT_EQ(entries.size(), 5u);
  for (auto& entry : entries) entry->click();
  frames(20);
  EXPECT_TRUE(menu);
  // Four of the five entries are pages; the remaining one opens the inquiry window checked below.
  EXPECT_EQ(root->componentsBelow<Common::UI::WebView::View>().size(), 4u);

  auto inquiry = root->componentBelow<InquiryWindow::UI::View>();
  ASSERT_TRUE(inquiry);
  // Puts another text on the clipboard first, so that finding the id there later proves that the
  // click copied it.
  platform::DeviceService::get().setClipboard("something else");
  inquiry->node().find("copy")->componentBelow<platform::Button>()->click();
  EXPECT_EQ(platform::DeviceService::get().clipboard(), "a1b2c3");
  EXPECT_TRUE(root->componentBelow<Dialog::UI::View>());

  // Before the first login there is nothing to copy.
  auto unknown = InquiryWindow::UI::View::Create({});
  EXPECT_FALSE(unknown->node().find("copy")->componentBelow<platform::Button>()->interactable());
}

}  // namespace
}  // namespace Vexa::Scenes::MainMenu
