/*
 * Moves one player's account between two devices that share a server but not their files. The old
 * device sets a password and hands over an id; the new one tries an unknown id and a wrong
 * password before the right pair. The account read on the old device is the measure for what
 * follows.
 */
#include "app/testing/whole_game.h"
#include "framework/account/login_manager.h"
#include "platform/text/utf16.h"
#include "platform/ui/text.h"
#include "server/clock.h"

namespace {

using Login = QRVFW::Login::Manager;
using QRVFW::Scene::Manager;

class TransferTest : public WholeGame {
 protected:
  static void type(const std::string& id, const std::string& password) {
    types("ui_transfer_window/id", id);
    types("ui_transfer_window/password", password);
  }
  // Digits as a Japanese keyboard writes them.
  static std::string wide(const std::string& digits) {
    std::u16string units;
    // A digit's distance from '0' is added to the wide zero: '7' gives U+FF10 + 7 = U+FF17. Other
    // characters would land elsewhere, so this takes digits alone.
    for (char digit : digits) units += static_cast<char16_t>(u'０' + digit - '0');
    return platform::toUtf8(units);
  }
};

TEST_F(TransferTest, AnAccountMovesToAnotherDevice) {
  switchOn("old");
  ASSERT_TRUE(taps({"picture", "text:はじめから", "text:同意する", "text:開始"}));
  ASSERT_TRUE(comes("Home"));
  Manager::ChangeScene("AccountTransfer");
  ASSERT_TRUE(comes("AccountTransfer"));
  ASSERT_TRUE(taps({"AccountTransfer/card/transfer"}));
  auto told = platform::Node::any("AccountTransfer")->find("card/main")->component<platform::Text>()->text();
  EXPECT_TRUE(told.starts_with("引継ぎ失敗")) << told;
  Manager::ChangeScene("RegistAccountTransfer");
  ASSERT_TRUE(comes("RegistAccountTransfer"));
  types("RegistAccountTransfer/card/password", "ｋａmome");
  ASSERT_TRUE(taps({"text:登録する"}));
  frames(30);
  // Read before the switch-off, because the new device has its own login.
  std::string account = Login::Account(), id = Login::TransferId();
  switchOff();

  switchOn("new");
  ASSERT_TRUE(taps({"picture", "text:引き継ぎ", "text:引き継ぎコード入力"}));
  frames(30);
  EXPECT_FALSE(Driver::tappable("text:引き継ぐ"));

  type("nobody", "kamome");
  ASSERT_TRUE(taps({"text:引き継ぐ", "text:OK"}));
  ASSERT_TRUE(taps({"text:キャンセル", "text:引き継ぎ", "text:引き継ぎコード入力"}));
  type(id, "wrong");
  for (int guess = 0; guess < 5; ++guess) ASSERT_TRUE(taps({"text:引き継ぐ", "text:OK"}));
  ASSERT_TRUE(taps({"text:引き継ぐ"}) && waitsFor("the answer", [] { return Driver::tappable("text:OK"); }));
  shot("transfer_pause");
  ASSERT_TRUE(taps({"text:OK"}));
  // Puts the server's clock forward, so that the pause needn't be waited out. The lead outlives
  // the game, hence the reset at the end.
  server::clockLead += 61'000;
  EXPECT_NE(Login::Account(), account);

  ASSERT_TRUE(taps({"text:キャンセル", "text:引き継ぎ", "text:引き継ぎコード入力"}));
  // Other letters are wide here than at registration, yet both spellings must count as the same
  // password.
  type(wide(id), "kaｍｏｍｅ");
  ASSERT_TRUE(taps({"text:引き継ぐ", "text:OK"}));
  ASSERT_TRUE(comes("Title"));
  EXPECT_EQ(Login::Account(), account);
  ASSERT_TRUE(taps({"picture", "text:同意する", "text:開始"}));
  EXPECT_TRUE(comes("Home"));
  EXPECT_EQ(Login::Account(), account);
  server::clockLead = 0;
}

}  // namespace
