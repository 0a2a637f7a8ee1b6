/*
 * Plays stories from Home and from the album, and checks where the player stands afterwards.
 * Requests prepare the server's state, taps or a direct scene change enter the album, and
 * endStory() leaves a story by its menu. Failures are set by the path of a request and stay until
 * they are replaced or allowed again. The tests end on Home, which shows that there is a way out
 * of each state they bring about.
 */
#include "app/testing/chapter_game.h"
#include "game/api/play/story.h"
#include "platform/ui/controls/toggle.h"

namespace {

class AlbumTest : public ChapterGame {
 protected:
  // Out of a story by its menu.
  static void endStory() {
    ASSERT_TRUE(comes("EpisodeChapterEvent"));
    ASSERT_TRUE(taps({"btn_menu", "text:ドラマ終了", "text:はい"}));
  }
};

TEST_F(AlbumTest, AStoryThatHasOpenedPlaysOnceFromHome) {
  start();
  ASSERT_TRUE(taps({"text:閉じる"}));
  // The story opens on the server while Home is already showing. Going to the main menu and back
  // enters Home anew, and that is when the story starts.
  ask<::HttpRequest::Story::StoryOpenRequest>(9001, 1);
  ASSERT_TRUE(taps({"SubMenu/button"}));
  ASSERT_TRUE(comes("MainMenu"));
  ASSERT_TRUE(taps({"bar/line/back"}));
  endStory();
  ASSERT_TRUE(comes("Home"));
  // Time enough for a second start: if the story still counted as unplayed, the scene would have
  // changed by now.
  frames(120);
  EXPECT_EQ(scene(), "Home");
}

TEST_F(AlbumTest, BlocksOfTheMainStoryAreReadAgain) {
  constexpr int kPrologue = 100100;
  start();
  ASSERT_TRUE(taps({"text:閉じる", "Menu6/button"}));
  ASSERT_TRUE(comes("EpisodeChapter"));
  EXPECT_TRUE(shows("チャプターで読むと開放されます") && shows("プロデューサーランク"));
  shot("album_empty");

  // The album was empty above. Days lived in the chapter and then its end give it something to
  // read again.
  enterChapter(kPrologue);
  liveDays(3, 0);
  ask<::HttpRequest::Adv::ChapterEndRequest>();
  ASSERT_TRUE(taps({"Menu6/button", "raw_event_01"}));
  EXPECT_TRUE(shows("読みたいストーリーを選択"));
  shot("album_chapters");
  alter("StoryMainBlockSelect.do", [](std::string reply) {  // as if a day had gone another way
    std::string lock = R"("is_lock":false)";
    // Searching from the end locks just the last open block, so the ones before it can still be
    // read in the steps below.
    return reply.replace(reply.rfind(lock), lock.size(), R"("is_lock":true)");
  });
  ASSERT_TRUE(taps({"text:読む"}));
  EXPECT_TRUE(shows("開放条件"));
  shot("album_blocks");
  ASSERT_TRUE(taps({"text:開放条件"}));
  frames(30);
  shot("album_locked");
  ASSERT_TRUE(taps({"text:閉じる", "text:読む", "text:いいえ"}));
  refuse("Script.do");
  ASSERT_TRUE(taps({"text:読む", "text:はい"}));
  frames(60);
  EXPECT_EQ(scene(), "EpisodeChapter");
  // With 0 the game says that the story doesn't exist, while the refusal above only had to leave
  // the player in the album.
  refuse("Script.do", 0);  // there is none
  ASSERT_TRUE(taps({"text:読む", "text:はい"}));
  EXPECT_TRUE(shows("ストーリーが存在しません"));
  ASSERT_TRUE(taps({"text:OK"}));
  allow("Script.do");
  ASSERT_TRUE(taps({"text:読む", "text:はい"}));
  endStory();

  // It comes back to the chapters of the month.
  ASSERT_TRUE(comes("EpisodeChapter"));
  EXPECT_TRUE(shows("読みたいストーリーを選択"));
  backKey();
  EXPECT_TRUE(shows("月を選択"));
  shot("album_months");
  backKey();
  EXPECT_TRUE(comes("Home"));
}

// Other screens lead to one place of it; what can't be read leads to its beginning.
TEST_F(AlbumTest, OpensWhereItIsAskedTo) {
  start();
  ASSERT_TRUE(taps({"text:閉じる"}));
  struct Way {
    const char *argument, *shown, *title, *before;  // the title one step back; none: the album is left
  };
  const Way kWays[] = {{"event_1", "灯台まつり", "イベントストーリー", nullptr},
                       {"1", "灯台まつり", "イベントストーリー", "イベントを選択"},
                       {"unit_002", "ヒバナ ストーリー", "ユニットストーリー", "ユニットを選択"},
                       {"photo_5", "フォトを選択", "フォトストーリー", nullptr},
                       {"unit_x", "月を選択", "メインストーリー", nullptr},
                       {"pStory_99", "月を選択", "メインストーリー", nullptr},
                       {"", "月を選択", "メインストーリー", nullptr}};
  for (auto& way : kWays) {
    SCOPED_TRACE(way.argument);
    QRVFW::Scene::Manager::ChangeScene("EpisodeChapter", way.argument);
    ASSERT_TRUE(comes("EpisodeChapter"));
    EXPECT_TRUE(shows(way.shown));
    EXPECT_TRUE(shows(way.title));
    bool hasTabs = platform::Node::any("story_album_ui")->find("room/album/tabs")->active();
    // The argument "event_1" opens the event by itself, without tabs, and one step back leaves the
    // album. The argument "1" shows the same event within the album, so the list of events comes
    // first on the way back. The comparison needs a std::string, since two char pointers would
    // compare by address.
    EXPECT_EQ(hasTabs, std::string(way.argument) != "event_1");
    backKey();
    if (way.before) {
      EXPECT_TRUE(shows(way.before));
      backKey();
    }
    // The next round has to enter the album from outside, so each one ends on Home.
    ASSERT_TRUE(comes("Home"));
  }
}

TEST_F(AlbumTest, FurtherTapsChangeNothing) {
  start();
  ASSERT_TRUE(taps({"text:閉じる"}));
  ask<::HttpRequest::Story::StoryOpenRequest>(9001, 1);
  int asked = 0;
  // The comma counts the request and then hands the reply on unchanged.
  alter("Script.do", [&](std::string reply) { return ++asked, reply; });
  ASSERT_TRUE(taps({"Menu6/button", "tabs/event", "raw_event_01"}));
  auto tapsOften = [](const char* what) {
    ASSERT_TRUE(waitsFor(what, [&] { return Driver::tappable(what).has_value(); }));
    // The place is taken once, before the first tap. The three further taps hit the same point
    // even if the control has gone, one frame apart.
    auto at = *Driver::tappable(what);
    for (int i = 0; i < 4; ++i) platform::InputFeed::tap(at), frames(1);
  };
  tapsOften("text:読む");
  endStory();
  EXPECT_EQ(asked, 1);
  ASSERT_TRUE(comes("EpisodeChapter"));
  EXPECT_TRUE(shows("灯台まつり"));
  backKey();
  EXPECT_TRUE(shows("イベントを選択"));
  tapsOften("bar/line/back");
  ASSERT_TRUE(comes("Home"));

  // Without its first reply the book is empty, but there are other tabs, and a way out.
  refuse("StoryMainTop.do");
  ASSERT_TRUE(taps({"Menu6/button", "tabs/unit"}));
  EXPECT_TRUE(shows("ユニットを選択"));
  ASSERT_TRUE(taps({"tabs/main"}));
  frames(30);
  auto tabs = platform::Node::any("story_album_ui")->find("room/album/tabs");
  // The tap on the main tab must not take effect without that first reply, so the unit tab stays
  // chosen.
  EXPECT_TRUE(tabs->find("unit")->component<platform::Toggle>()->isOn());
  backKey();
  EXPECT_TRUE(comes("Home"));
}

}  // namespace
