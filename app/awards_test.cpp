/*
 * Opens the case of awards from the profile three times: with nothing won, with eight awards
 * written into the server's reply, and with a request refused. The helpers read nodes of the case
 * by their path below its window, and open() has to come first, because they find nothing while
 * the screen is missing.
 */
#include "app/testing/chapter_game.h"
#include "platform/ui/text.h"
#include "platform/values/format.h"

namespace {

class AwardsTest : public ChapterGame {
 protected:
  static platform::Ref<platform::Node> award(const std::string& path) {
    auto screen = platform::Node::any("_sim_achievement");
    return screen ? screen->find("window/case/" + path) : nullptr;
  }
  static std::string text(const std::string& path) {
    auto node = award(path);
    return node ? node->component<platform::Text>()->text() : "";
  }
  static void open() {
    ASSERT_TRUE(taps({"text:受賞履歴"}));
    ASSERT_TRUE(comes("AwardsReceived"));
    frames(60);
  }
};

// The producer's awards: eight were won.
TEST_F(AwardsTest, LieInTheirCaseSixOnAPage) {
  start();
  ASSERT_TRUE(taps({"text:閉じる", "SubMenu/button", "text:プロフィール"}));
  ASSERT_TRUE(comes("UserProf"));
  frames(60);
  if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
  ASSERT_TRUE(taps({"text:引き継ぎ\nID確認"}));

  // Nothing was won yet.
  open();
  shot("awards_none");
  EXPECT_EQ(text("number"), "1/1");
  ASSERT_TRUE(taps({"case/close/ui_btn_m_white/btn_anim_root"}));
  ASSERT_TRUE(comes("UserProf"));

  std::string won;
  auto records = ask<::HttpRequest::Home::RecodeListRequest>()->list;
  // The braces written so far serve as the counter, so the loop stops adding after eight awards.
  // The first gets the time 1767225600000 and no comma, the second a comma in front and
  // 1768089600000. Doubled braces in the format come out as single ones.
  for (auto& record : records)
    if (record->renk > 0 && std::ranges::count(won, '{') < 8)
      won +=
          platform::format("{2}{{\"id\":{0},\"time\":{1}}}", record->id,
                           1767225600000 + 864000000 * std::ranges::count(won, '{'), won.empty() ? "" : ",");
  alter("ProducerAwardList.do", [won](std::string reply) {
    std::string none = "\"list\":[]";
    return reply.replace(reply.find(none), none.size(), "\"list\":[" + won + "]");
  });
  open();
  shot("awards");
  // Eight awards at six a page make two pages, the last with two. The arrow that would lead beyond
  // either end is hidden.
  EXPECT_EQ(text("number"), "1/2");
  EXPECT_FALSE(award("arrow_l/ui_btn_arrow_01")->active());
  ASSERT_TRUE(taps({"arrow_r/ui_btn_arrow_01"}));
  frames(30);
  shot("awards_last");
  EXPECT_EQ(text("number"), "2/2");
  EXPECT_FALSE(award("arrow_r/ui_btn_arrow_01")->active());
  backKey();
  ASSERT_TRUE(comes("UserProf"));

  // Without an answer it says so, and can be left.
  refuse("RecodeList.do");
  open();
  shot("awards_refused");
  EXPECT_TRUE(award("missing")->active());
  backKey();
  EXPECT_TRUE(comes("UserProf"));
}

}  // namespace
