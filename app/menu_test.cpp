#include "app/testing/whole_game.h"
#include "platform/ui/text.h"

namespace {

class MenuTest : public WholeGame {
 protected:
  static bool shows(const std::string& begin) {
    frames(30);
    auto texts = platform::Node::any("UI")->componentsBelow<platform::Text>();
    return std::ranges::any_of(texts, [&](auto& text) { return text->text().starts_with(begin); });
  }
};

TEST_F(MenuTest, LeadsToTheHelpAndFetchesWhatIsMissing) {
  switchOn("device");
  ASSERT_TRUE(taps({"picture", "text:はじめから", "text:同意する", "text:開始"}));
  ASSERT_TRUE(comes("Home"));
  EXPECT_TRUE(shows("【今日の灯台プロダクション】"));
  ASSERT_TRUE(taps({"text:閉じる", "SubMenu/button", "text:ヘルプ"}));
  EXPECT_TRUE(shows("■ プロデュース"));

  // What leads nowhere yet says so.
  ASSERT_TRUE(taps({"text:閉じる", "ui_coming_soon"}));
  EXPECT_TRUE(shows("ただいま準備中です。"));

  ASSERT_TRUE(taps({"text:OK", "text:データチェック", "text:開始", "text:開始"}));
  ASSERT_TRUE(comes("AssetDownload"));
  ASSERT_TRUE(comes("MainMenu"));
  ASSERT_TRUE(taps({"text:データチェック", "text:開始"}));
  EXPECT_TRUE(shows("ダウンロードが必要なデータはありません。"));
  ASSERT_TRUE(taps({"text:閉じる", "bar/line/back"}));
  EXPECT_TRUE(comes("Home"));
}

}  // namespace
