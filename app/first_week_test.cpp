/*
 * Plays one player through seven days in a single test, mostly by tapping through the client's own
 * screens, while chapters are played by requests sent straight to the server. Each morning moves
 * the server's clock on by a day and closes windows until the home screen is free. The steps of a
 * day start from home and lead back there, because the next tap looks for home's own links and
 * bar. The days build on each other: photos, missions and chapters of one day decide what a later
 * one shows. An ASSERT in a helper ends only that helper, not the test.
 */
#include "app/testing/bag.h"
#include "app/testing/show_player.h"
#include "app/testing/story_game.h"
#include "game/api/player/idol_info.h"
#include "game/idols/unit_page.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/styling/parts/fitting_booth.h"
#include "game/ui/buttons/button_view.h"
#include "server/clock.h"
#include "server/dice.h"

namespace {

using platform::Node;

// A new player's first seven days: what each of them brings, what it tempts to, and whether it can be done.
// Leaves pictures of all that they see, "week_" with the day.
class FirstWeekTest : public ShowPlayer<StoryGame> {
 protected:
  FirstWeekTest() {
    // A fixed seed makes the server's draws repeat from run to run; another order of steps may
    // still draw something else.
    server::dice.seed(11);
    hasLoginBonus = true;
  }
  ~FirstWeekTest() override {
    end();
    // The lead is global and would outlast this test: six days and the three minutes of the show
    // would be passed on to the next one.
    server::clockLead = 0;
  }

  // The day keeps pictures of the same name apart, as in week_1_evening and week_7_evening. A name
  // used twice on one day gives the same picture name again.
  void look(const std::string& what) const {
    frames(40);
    shot("week_" + std::to_string(day_) + "_" + what);
  }
  static void backKey() {
    frames(20);
    WholeGame::backKey(20);
  }
  static bool isMarked(const char* link) {
    // The mark hangs below the home screen's node, which has to be there before it can be
    // searched.
    waitsFor("the home screen", [] { return Node::any("ui_home_top") != nullptr; });
    return Node::any("ui_home_top")->find("links/" + std::string(link) + "/mark")->active();
  }

  // Taps whatever closes a window until the condition holds.
  static bool closes(const std::string& until, auto isSo) {
    return waitsFor(until, [&] {
      if (isSo()) return true;
      // A story that is already in skip mode is left alone. This tap doesn't end the round; the
      // windows below are still tried.
      if (player() && !player()->isSkipMode() && Driver::tappable("btn_skip")) taps({"btn_skip"});
      // The first of these that can be tapped is tapped, then the round ends with false, so the
      // condition is asked again before the next window is touched.
      for (const char* what : {"ui_btn_skip", "next/button", "text:閉じる", "text:次へ", "text:OK"})
        if (Driver::tappable(what)) return taps({what}), frames(6), false;
      return false;
    });
  }
  // The scene's name alone doesn't tell of a window lying over it. So nothing may offer to be
  // closed, and the buttons from which takeMissions and takePhotos start must take taps.
  static bool isHomeFree() {
    return scene() == "Home" && !Driver::tappable("text:閉じる") && Driver::tappable("links/mission/btn") &&
           Driver::tappable("bar/Menu5/button");
  }

  // The next morning, with its cards.
  void wakeUp() {
    // The first call finds 0 and only starts the client, as day 1. Each later one switches it off
    // before the clock moves, so a new day begins with a fresh start; on day 7 six days have been
    // added.
    if (day_++ > 0) {
      switchOff();
      server::clockLead += server::kDay;
    }
    switchOn();
    ASSERT_TRUE(waitsFor("the cards", [] {
      for (const char* what : {"picture", "text:はじめから", "text:同意する", "text:開始"})
        if (Driver::tappable(what)) taps({what});
      return scene() == "Home";
    }));
    ASSERT_TRUE(closes("home", isHomeFree));
    // Home can look free for a moment before another window opens, so it is asked a second time.
    frames(30);
    ASSERT_TRUE(closes("home", isHomeFree));
    look("home");
  }
  // Nothing is left to be told of once all has been taken.
  void takePresents() {
    if (!isMarked("present")) return;
    ASSERT_TRUE(taps({"links/present/btn", "text:すべて受け取る"}));
    look("presents");
    while (!isHomeFree()) backKey(), frames(20);
    // The mark may go some frames after the presents do, so it is waited for.
    EXPECT_TRUE(waitsFor("no presents", [] { return !isMarked("present"); }));
  }
  void takeMissions() {
    if (!isMarked("mission")) return;
    ASSERT_TRUE(taps({"links/mission/btn"}) && comes("Mission"));
    frames(30);
    // The daily tab comes twice: what becomes ready there while the others are emptied is taken
    // too, or the mark could remain at the end.
    for (const char* tab : {"text:初心者", "text:デイリー", "text:限定", "text:特別", "text:デイリー"}) {
      if (!Driver::tappable(tab)) continue;
      taps({tab});
      // Leaves out the five characters of "text:", so "text:限定" becomes "missions_限定".
      look("missions_" + std::string(tab + 5));
      // Repeated until the button no longer takes taps, since taking some missions can bring up
      // others.
      while (Driver::tappable("text:すべて受け取る")) {
        ASSERT_TRUE(taps({"text:すべて受け取る"}));
        frames(30);
        for (int window = 0; window < 3 && Driver::tappable("text:閉じる"); ++window) taps({"text:閉じる"});
        frames(20);
      }
    }
    backKey();
    ASSERT_TRUE(comes("Home"));
    frames(30);
    EXPECT_FALSE(isMarked("mission")) << "all has been taken";
    // Rewards may have arrived as presents; without a mark this returns at once.
    takePresents();
  }
  static void goHome() {
    // Changes the scene directly, so it doesn't matter how many pages or windows the last step
    // left open.
    QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
    ASSERT_TRUE(comes("Home"));
    frames(30);  // an event's story may begin by itself
    closes("home", isHomeFree);
    frames(30);
  }
  // A whole chapter, as far as the player's idols come.
  static void produce(int chapter) {
    constexpr int kWell = 10'000;
    // No screen takes part in this, so go home before looking for what the chapter has changed.
    ask<::HttpRequest::Adv::ChapterStartRequest>(chapter);
    liveDays(40, kWell);
    ask<::HttpRequest::Adv::ChapterEndRequest>();
  }
  void takePhotos(const char* button) {
    ASSERT_TRUE(taps({"bar/Menu5/button"}) && comes("Gacha.GachaTop"));
    look("shoots");
    ASSERT_TRUE(taps({button, "text:OK"}));
    auto isOpen = [](const char* panel) { return Node::any("ui_gacha_new")->find(panel)->active(); };
    // Either panel counts as the photos, so the helper serves a single shoot as well as ten.
    // Closing then goes on until the top panel is back, from where the back key leads home.
    ASSERT_TRUE(closes("the photos", [&] { return isOpen("panel_ten") || isOpen("panel_one"); }));
    look("photos");
    ASSERT_TRUE(closes("the shoots", [&] { return isOpen("panel_top"); }));
    backKey();
    ASSERT_TRUE(comes("Home"));
  }
  void playShow() {
    using Button = Vexa::Scenes::MiniGame::Common::MGMenuButton::eButtonType;
    ASSERT_TRUE(taps({"text:活動"}) && comes("MiniGame.MGModeSelect"));
    frames(30);
    if (Driver::tappable("text:閉じる")) taps({"text:閉じる"});
    look("doors");
    ASSERT_TRUE(taps({"doors/live"}));
    frames(40);
    look("songs");
    ASSERT_TRUE(taps({"text:決定"}) && comes("MiniGame.MGDeck"));
    ASSERT_TRUE(waitsFor("the unit", [] { return Vexa::MiniGameDataManager::LoadingCount == 0; }));
    frames(40);
    // Who presses while an idol is still on her way needn't press again.
    ++Vexa::MiniGameDataManager::LoadingCount;
    ASSERT_TRUE(taps({"text:準備完了"}));
    look("hurry");
    // The count raised by hand stands for an idol still loading: the player sees one notice and
    // can't start yet. It has to be lowered again before the start is tapped.
    EXPECT_TRUE(count("読み込み中…") == 1 && !Driver::tappable("text:ライブ開始"));
    --Vexa::MiniGameDataManager::LoadingCount;
    ASSERT_TRUE(taps({"text:ライブ開始"}) && comes("MiniGame.MG00"));
    ASSERT_TRUE(waitsFor("the song",
                         [] { return show() && show()->mMode >= Vexa::Scenes::MiniGame::MG00::Mode::Game; }));
    show()->MenuButton->IsOn(Button::Auto, true);
    show()->MenuButton->IsOn(Button::Skip, true);
    // Skipping cuts the song short, so the server's clock is moved on by the time that a song
    // would take. This lead stays for the days that follow.
    server::clockLead += 3 * 60'000;
    ASSERT_TRUE(closes("its end", [] { return !show() && scene() == "MiniGame.MGModeSelect"; }));
    goHome();
  }
  void visit(const char* tab, const char* id, const char* picture) {
    ASSERT_TRUE(taps({tab}));
    // An empty id means that the tab opens within the present scene, so there is no scene to wait
    // for.
    if (*id) {
      ASSERT_TRUE(comes(id));
    }
    frames(60);
    look(picture);
  }
  // The banner that leads there takes turns with others.
  void visitEvent() {
    constexpr int kPostOffice = 2;
    QRVFW::Scene::Manager::ChangeSceneNoReturn("EventTop", platform::Array<int>{kPostOffice, 0, 0, 0});
    ASSERT_TRUE(comes("EventTop"));
    look("event");
  }

  // Lesson wear from the shop, which she then wears.
  void dress() {
    constexpr int kMedals = 2001, kPrice = 80, kLessonWear = 12, kItsModel = 200;
    bring(files(), kMedals, kPrice);  // what the rankings pay in a week
    ASSERT_TRUE(taps({"SubMenu/button", "text:ショップ"}) && comes("Shop"));
    frames(60);
    ASSERT_TRUE(taps({"text:アイテム交換"}) && comes("TradeShop"));
    frames(60);
    ASSERT_TRUE(taps({"text:メダル交換所"}));
    look("trade");
    // Pulls the list up by 160, from 560 to 400, to bring the lesson wear within reach.
    platform::InputFeed::drag({640, 560}, {640, 400}, 12);
    frames(40);
    ASSERT_TRUE(taps({"text:あと1回\n交換する", "text:OK"}));
    EXPECT_TRUE(waitsFor("clothes", [] { return count("汐音のレッスン着を購入しました。") > 0; }));
    goHome();
    visit("text:スタイル", "StylingAvatar", "wardrobe");
    ASSERT_TRUE(taps({"text:しおみレッスン着"}));
    look("dressed");
    auto idol = Node::any("booth")->component<Vexa::Scenes::Styling::UI::FittingBooth>()->idol();
    EXPECT_EQ(idol->sdCharacterNow()->mModelId, kItsModel);
    goHome();
    auto idols = ask<::HttpRequest::Chara::CharacterListRequest>()->chara_list;
    // The same clothes have two numbers: the booth shows model 200, while the server keeps costume
    // 12. Checking both tells that the change was seen and also saved.
    EXPECT_EQ(idols[0]->style->equip_costume_id, kLessonWear);
  }
  // Her mirror leads to what is new about her; once it has been heard nothing is marked.
  void hearNews() {
    // Hides the fixture's function of the same name, which looks at home's links. Here a place
    // without a badge counts as unmarked, and so does a badge whose parent is hidden.
    auto isMarked = [](const char* place) {
      auto badge = Node::any("idol_page")->find(place)->componentBelow<Vexa::Common::UI::Badge::View>();
      return badge && badge->node().activeInTree();
    };
    ASSERT_TRUE(taps({"text:浜名 汐音"}));
    frames(60);
    look("idol");
    EXPECT_TRUE(isMarked("tabs"));
    ASSERT_TRUE(taps({"text:コンテンツ"}));
    look("idol_news");
    EXPECT_TRUE(isMarked("panel/contents/voices"));
    ASSERT_TRUE(taps({"text:ボイス", "text:閉じる"}));
    frames(40);
    EXPECT_FALSE(isMarked("panel/contents/voices"));
    look("idol_heard");
  }

  // 0 until the first wakeUp, then 1 to 7.
  int day_ = 0;
};

TEST_F(FirstWeekTest, EachDayBringsSomethingAndLeavesNothingStuck) {
  // Chapter ids for produce. This kPostOffice is the event's chapter; the one in visitEvent is the
  // event itself, number 2.
  constexpr int kFestival = 100201, kFishMarket = 100301, kPostOffice = 200201, kTraining = 300101;

  wakeUp();
  EXPECT_TRUE(shows("おはようございます。"));
  takePhotos("ten/btn_gacha_root");
  EXPECT_TRUE(waitsFor("her next line", [] { return count("おかえりなさい。") > 0; }));
  produce(kFestival);
  goHome();
  look("evening");
  EXPECT_TRUE(shows("ランク3で第2話が読める")) << "the next story tempts";
  takeMissions();

  // An event is on: its page and its story, then a show for its points.
  wakeUp();
  takePresents();
  visitEvent();
  produce(kPostOffice);
  goHome();
  playShow();
  takeMissions();
  EXPECT_TRUE(shows("第2話「魚市場は撮影中」")) << "the story goes on";

  // The event is over. A photo grows.
  wakeUp();
  takePresents();
  visitEvent();
  // The event's page is visited on three days running: open on day 2, counting on day 3, and with
  // results on day 4, when this word must be gone.
  EXPECT_TRUE(shows("集計中"));
  goHome();
  visit("Menu2/button", "CardMenu", "photo_menu");
  auto hasNewPhotos = [] { return Node::any("ui_footer_menu_part")->find("bar/Menu2/badge")->active(); };
  // Has to be asked before the box is opened, because opening it is what clears the badge.
  EXPECT_TRUE(hasNewPhotos());
  ASSERT_TRUE(taps({"page/box"}) && comes("PhotoBox"));
  EXPECT_TRUE(waitsFor("a bar without news", [&] { return !hasNewPhotos(); })) << "all have been seen";
  look("photo_box");
  backKey();
  ASSERT_TRUE(comes("CardMenu"));
  frames(60);
  ASSERT_TRUE(taps({"page/strengthen"}) && comes("PhotoStrengthen"));
  frames(40);
  look("grow_list");
  ASSERT_TRUE(taps({"content/0/1"}));
  frames(30);
  look("grow");
  ASSERT_TRUE(taps({"level/plus", "level/plus", "text:強化", "text:OK"}));
  frames(30);
  // Bare points instead of named buttons: two taps, 60 frames apart, lead through what follows the
  // confirmation.
  platform::InputFeed::tap({300, 300});
  frames(60);
  platform::InputFeed::tap({300, 300});
  look("grown");
  goHome();
  produce(kFishMarket);
  goHome();
  EXPECT_TRUE(shows("第1話でランクAをめざそう")) << "the next story is far";
  takeMissions();

  // The event's results.
  wakeUp();
  takePresents();
  visitEvent();
  EXPECT_TRUE(shows("参加ありがとう！")) << "a place far down";
  EXPECT_FALSE(shows("集計中"));
  goHome();
  produce(kTraining);
  goHome();
  takeMissions();
  dress();

  // Whoever has something new can be found.
  wakeUp();
  takePresents();
  visit("text:アイドル", "", "idols");
  auto idols = Node::any("UI")->componentsBelow<Vexa::Scenes::IdolInfo::UI::CellCharacterItem>();
  // One marked idol is enough here; hearNews then opens her page from this list, so it has to
  // follow this visit.
  EXPECT_TRUE(std::ranges::any_of(idols, [](auto& idol) { return idol->node().find("mark")->active(); }));
  hearNews();
  goHome();
  // With the one of day 4 these make three runs of this chapter.
  produce(kTraining);
  produce(kTraining);
  goHome();
  takeMissions();

  // What is still to come tempts.
  wakeUp();
  takePresents();
  visit("text:アルバム", "", "album");
  EXPECT_TRUE(shows("プロデューサーランク8で読めます"));
  goHome();
  ASSERT_TRUE(taps({"SubMenu/button", "text:ショップ"}));
  frames(60);
  look("shop");
  goHome();
  ASSERT_TRUE(taps({"text:プロデュース"}) && comes("ChapterSelect.Category"));
  look("doors");
  EXPECT_TRUE(shows("12月30日から"));
  ASSERT_TRUE(taps({"doors/normal"}) && comes("Training.ChapterSelect"));
  EXPECT_TRUE(waitsFor("somebody who waits as well",
                       [] { return count("第3話まで、あと3ランク！\n強化で、ひと汗どうですか？") > 0; }));
  frames(60);
  look("chapters");
  goHome();

  // Another event begins.
  wakeUp();
  takePresents();
  takePhotos("ten/btn_gacha_root");
  // Comes after the shoot, so that missions fulfilled by it are taken on the same day.
  takeMissions();
  look("evening");
}

}  // namespace
