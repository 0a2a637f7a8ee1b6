#include <atomic>
#include <set>

#include "app/testing/chapter_game.h"
#include "framework/assets/manager.h"
#include "framework/sound/voice_player.h"
#include "game/idols/idol_info_view.h"
#include "game/idols/portrait.h"
#include "game/idols/voice_window.h"
#include "platform/files/preferences.h"

namespace {

using Voice = QRVFW::CRI::Sound::Voice::Player;
using namespace Vexa::Scenes::IdolInfo;

// An idol's own page, by taps from the home screen.
class IdolPageTest : public ChapterGame {
 protected:
  static platform::Ref<UI::Portrait> portrait() {
    auto page = platform::Node::any("idol_page");
    return page ? page->componentBelow<UI::Portrait>() : nullptr;
  }
  static bool isThere() {
    return waitsFor("her", [] {
      auto her = portrait();
      auto picture = her ? her->component<platform::RawImage>() : nullptr;
      return picture && picture->enabled() && !her->isChanging();
    });
  }
  static bool speaks() { return Voice::IsPlaying(0) || Voice::IsPlaying(1); }
  static void pressBack() {
    for (bool down : {true, false}) {
      platform::InputFeed::escape(down);
      frames(2);
    }
    frames(40);
  }
  void meet(const char* name) {
    startAtHome();
    ASSERT_TRUE(taps({"text:アイドル", name}));
    ASSERT_TRUE(isThere());
    frames(40);
  }
};

TEST_F(IdolPageTest, SheAnswersTapsAndChangesHerClothes) {
  meet("text:浜名 汐音");
  shot("idol_page");
  for (int tap = 0; tap < 8; ++tap) {
    int before = portrait()->motion();
    ASSERT_TRUE(taps({"idol_page/idol"}));
    ASSERT_TRUE(isThere());
    int now = portrait()->motion();
    EXPECT_NE(now, before);
    EXPECT_TRUE(speaks());
    frames(8);
    shot("idol_page_motion_" + std::to_string(now));
    // She doesn't answer at once again.
    ASSERT_TRUE(taps({"idol_page/idol"}));
    EXPECT_EQ(std::pair(portrait()->isChanging(), portrait()->motion()), std::pair(false, now));
    frames(30);
  }
  // Through all clothes that there are for her, and back to the first.
  std::set<int> worn, offered;
  for (int costume = 1; costume <= UI::Portrait::kCostumes; ++costume)
    if (QRVFW::Ab::Manager::GetData("a1_p1_c" + std::to_string(costume) + ".prefab")) offered.insert(costume);
  for (std::size_t i = 0; i < offered.size(); ++i) {
    ASSERT_TRUE(taps({"text:衣装変更", "text:衣装変更"}));  // the second one while she changes
    ASSERT_TRUE(isThere());
    worn.insert(portrait()->costumeId());
    frames(20);
    shot("idol_page_costume_" + std::to_string(portrait()->costumeId()));
  }
  EXPECT_EQ(std::pair(worn, portrait()->costumeId()), std::pair(offered, 1));
  // The next idol begins anew. Whoever leaves while somebody is on her way leaves nobody behind.
  ASSERT_TRUE(taps({"text:衣装変更", "idol_page/arrow_r"}));
  ASSERT_TRUE(shows("栗原 つづみ"));
  ASSERT_TRUE(isThere());
  EXPECT_EQ(std::pair(portrait()->costumeId(), portrait()->motion()), std::pair(1, 0));
  ASSERT_TRUE(taps({"text:衣装変更", "bar/line/back"}));
  EXPECT_TRUE(waitsFor("all idols", [] { return Driver::tappable("text:栗原 つづみ").has_value(); }));
  EXPECT_FALSE(platform::Node::any("Live2DStandalone"));
}

TEST_F(IdolPageTest, HerVoicesAreHeardAndWon) {
  meet("text:浜名 汐音");
  refuse("CharaVoiceList.do");
  ASSERT_TRUE(taps({"text:コンテンツ", "text:ボイス"}));
  frames(60);
  allow("CharaVoiceList.do");
  ASSERT_TRUE(taps({"text:ボイス", "text:はじめまして"}));
  ASSERT_TRUE(shows("浜名汐音です。"));
  EXPECT_TRUE(speaks());
  shot("idol_voices");
  // Another one ends it; the next tap begins.
  ASSERT_TRUE(taps({"text:おはよう"}));
  EXPECT_FALSE(speaks());
  ASSERT_TRUE(taps({"text:おはよう"}));
  ASSERT_TRUE(waitsFor("her voice", speaks));
  pressBack();
  EXPECT_FALSE(speaks());
  EXPECT_TRUE(Driver::tappable("text:ボイス"));

  ASSERT_TRUE(taps({"text:ボイス", "text:レッスンのあとで"}));
  EXPECT_TRUE(shows("汐音とチャプターを3回クリアする"));
  shot("idol_voice_condition");
  ASSERT_TRUE(taps({"text:移動する"}));
  ASSERT_TRUE(comes("Training.ChapterSelect"));
  frames(60);
  shot("idol_voice_leads");
}

TEST_F(IdolPageTest, TheContentsTellWhatElseThereIs) {
  meet("text:浜名 汐音");
  ASSERT_TRUE(taps({"text:コンテンツ", "text:アイドルスキル"}));
  EXPECT_TRUE(shows("スキル一覧"));
  shot("idol_skills");
  pressBack();
  // The server hears that the new ones have been seen: its badge goes.
  std::atomic<int> told = 0;
  alter("CharaLinkSkill.do", [&](std::string reply) {
    ++told;
    return reply;
  });
  ASSERT_TRUE(taps({"text:スペシャルアピール"}));
  EXPECT_TRUE(shows("スペシャルアピール一覧"));
  EXPECT_EQ(told, 1);
  allow("CharaLinkSkill.do");
  shot("idol_appeals");
  // With a chapter that was interrupted it leads there first.
  ask<::HttpRequest::Adv::ChapterStartRequest>(100100);
  ASSERT_TRUE(taps({"text:未開放", "text:移動する"}));
  ASSERT_TRUE(comes("Training.Restart"));
}

}  // namespace
