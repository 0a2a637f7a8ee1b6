/*
 * Drives the album screen of a running game by taps and checks what it then shows. Requests sent
 * with ask() change the server's state behind the screen, openAlbum() leads from Home to one tab,
 * and count() and hasBadge() read the result. Replies are altered or refused by path until allow()
 * lifts that, so each failure has to be lifted before the step that needs the true answer.
 */
#include "app/testing/chapter_game.h"
#include "game/api/play/story.h"
#include "server/testing/wait.h"

namespace {

// The album's stories of units and events.
class AlbumStoriesTest : public ChapterGame {
 protected:
  // Waits 30 frames before counting, so that what the last tap set off is on screen; it hides the
  // count() of the base.
  static int count(const std::string& part) {
    frames(30);
    return WholeGame::count(part);
  }
  static bool hasBadge(const std::string& unit) {
    auto mark = platform::Node::any("units")->find(unit + "/null_ui_icon_mark");
    return mark->children().at(0)->active();
  }
  void openAlbum(const char* tab) {
    ASSERT_TRUE(taps({"text:閉じる", "Menu6/button"}));
    ASSERT_TRUE(comes("EpisodeChapter"));
    ASSERT_TRUE(taps({tab}));
    frames(60);
  }
};

TEST_F(AlbumStoriesTest, AUnitsStoryIsNewUntilItIsRead) {
  start();
  ask<::HttpRequest::Story::StoryOpenRequest>(2001, 1);
  openAlbum("text:ユニット");
  EXPECT_TRUE(hasBadge("unit_2"));
  EXPECT_FALSE(hasBadge("unit_1"));
  shot("album_units");
  ASSERT_TRUE(taps({"unit_2/Image_unit"}));
  EXPECT_EQ(count("ヒバナ ストーリー"), 1);
  shot("album_unit");

  EXPECT_EQ(count("開放条件"), 2);
  ASSERT_TRUE(taps({"text:未読を表示する"}));
  EXPECT_EQ(count("開放条件"), 0);
  EXPECT_EQ(count("読む"), 1);
  ASSERT_TRUE(taps({"text:全て表示する", "text:開放条件"}));
  EXPECT_EQ(count("「ヒバナ結成」を読む"), 2);  // in the list, and with a way there
  backKey();

  ASSERT_TRUE(taps({"text:読む"}));
  ASSERT_TRUE(comes("EpisodeChapterEvent"));
  ASSERT_TRUE(taps({"btn_menu", "text:ドラマ終了", "text:はい"}));
  ASSERT_TRUE(comes("EpisodeChapter"));
  EXPECT_EQ(count("開放条件"), 1);  // it opens the next one
  ASSERT_TRUE(taps({"text:未読を表示する"}));
  EXPECT_EQ(count("読む"), 1);
}

TEST_F(AlbumStoriesTest, WhatAPastEventToldOpensForDiamonds) {
  server::waitForEvent(2);
  start();
  openAlbum("text:イベント");
  shot("album_events");
  ASSERT_TRUE(taps({"raw_event_02"}));
  EXPECT_EQ(count("もどり潮郵便局"), 4);  // its name, and what each story waits for
  shot("album_event_now");
  ASSERT_TRUE(taps({"text:開放する"}));
  EXPECT_EQ(count("びん手紙を50本集める"), 2);  // there is time to take part
  EXPECT_EQ(count("→"), 0);
  backKey();
  backKey();

  // Too few: the shop opens, and the question comes back.
  alter("StoryEventSelect.do", [](std::string reply) {
    // Each value runs up to the next comma or brace, so "free":120, becomes "free":5, and the
    // search goes on behind the key just found. With 5 free and 5 bought, a story for 20 diamonds
    // is 10 short, which is the number expected below.
    for (const char* kind : {R"("free":)", R"("buy":)"})
      for (auto at = reply.find(kind); at != std::string::npos; at = reply.find(kind, at + 1)) {
        auto from = at + std::string(kind).size();
        reply.replace(from, reply.find_first_of(",}", from) - from, "5");
      }
    return reply;
  });
  ASSERT_TRUE(taps({"raw_event_01", "text:開放する"}));
  EXPECT_EQ(count("ダイヤが 10個不足しています"), 1);
  shot("album_event_open");
  allow("StoryEventSelect.do");
  ASSERT_TRUE(taps({"text:ダイヤ購入"}));
  frames(60);
  shot("album_event_shop");
  backKey();
  EXPECT_EQ(count("→"), 1);

  refuse("StoryOpen.do");
  ASSERT_TRUE(taps({"text:開放する", "text:はい"}));
  EXPECT_EQ(count("code:30000"), 1);
  shot("album_event_refused");
  ASSERT_TRUE(taps({"text:OK"}));
  allow("StoryOpen.do");
  // The refusal has closed the question, so the first tap asks it again and the second one answers
  // it.
  ASSERT_TRUE(taps({"text:開放する", "text:開放する", "text:はい"}));
  EXPECT_EQ(count("ダイヤを20個消費してストーリーを開放しました。"), 1);
  ASSERT_TRUE(taps({"text:閉じる"}));
  EXPECT_EQ(count("読む"), 1);
  shot("album_event_opened");
}

}  // namespace
