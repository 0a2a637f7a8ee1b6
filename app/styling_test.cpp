/*
 * Drives the screens for styles by taps and the back key, and checks which page shows, how many
 * badges are lit and what the client's data says afterwards. A test opens the screen from home,
 * has material put into the server's store, and walks between the pages. Taps made while a page
 * changes are lost, so nearly every step is followed by a rest. One test also opens the window for
 * changing outfits by itself, without the screen around it.
 */
#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "game/data/chara_data.h"
#include "game/styling/growth/style_list.h"
#include "game/training/unit/avatar_change_window.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/text.h"

namespace {

using platform::Node;

// The idols' styles, by taps.
class StylingTest : public ChapterGame {
 protected:
  static constexpr int kCoins = 1, kThread = 7101, kOwnThread = 7201;  // what the first idol's styles need

  void open() {
    startAtHome();
    ASSERT_TRUE(taps({"SubMenu/button", "text:スタイリング"}));
    ASSERT_TRUE(comes("Styling"));
    rest();
  }
  // Long enough for a change of pages to end. A tap or a check that comes sooner meets a page
  // still on its way.
  static void rest() { frames(60); }
  // Joins the names of all active pages, in the order of the list. Two pages left open together
  // give "menuequip", and none gives an empty text, so a comparison with one name also proves that
  // the others are closed.
  static std::string page() {
    std::string shown;
    for (const char* name : {"menu", "equip", "styles", "material", "result"})
      if (Node::any("styling_ui")->find(std::string(name) + "/page")->active()) shown += name;
    return shown;
  }
  static std::string text(const std::string& path) {
    return Node::any("styling_ui")->find(path)->component<platform::Text>()->text();
  }
  static bool canEnhance() {
    return Node::any("enhance")->componentBelow<platform::Button>()->interactable();
  }
  // A badge counts only if everything above it is active as well, so those on closed pages add
  // nothing.
  static int marks(const std::string& page) {
    int marks = 0;
    for (auto& mark : Node::any("styling_ui")->find(page)->componentsBelow<Vexa::Common::UI::Badge::View>())
      marks += mark->node().activeInTree();
    return marks;
  }
  // Pressing and letting go make one use of the key; without the second call it would stay down.
  static void pressBack() {
    platform::InputFeed::escape(true);
    platform::InputFeed::escape(false);
    rest();
  }
  static int level() { return CharaData::getByCharaId(1)->data->style->style1->level; }
};

TEST_F(StylingTest, AStyleRisesUntilItGivesItsCostume) {
  open();
  EXPECT_EQ(page(), "menu");
  EXPECT_EQ(marks("menu"), 0);
  shot("styling_menu");

  // Without material there is all to see, and nothing to press.
  ASSERT_TRUE(taps({"text:スタイル強化"}));
  rest();
  EXPECT_EQ(marks("styles"), 0);
  ASSERT_TRUE(taps({"shelf/1"}));
  rest();
  EXPECT_EQ(page(), "material");
  EXPECT_EQ(text("material/page/place/table/pattern/name"), "波待ちのドレス");
  EXPECT_FALSE(canEnhance());
  shot("styling_material_missing");

  // This goes straight into the server's store while the client shows the material page, so that
  // page is left before the badges are looked at.
  bring(files(), kCoins, 100'000);
  bring(files(), kThread, 100);
  bring(files(), kOwnThread, 30);
  pressBack();
  EXPECT_EQ(page(), "styles");
  EXPECT_EQ(marks("styles"), 4);  // three styles and the tab
  shot("styling_enhance");

  // A refusal is told, and the page can be used again.
  ASSERT_TRUE(taps({"shelf/1"}));
  rest();
  // The route refuses until it is allowed again below; the first successful rise depends on that.
  refuse("StyleMergeExec.do");
  ASSERT_TRUE(canEnhance());
  ASSERT_TRUE(taps({"text:強化", "text:OK"}));
  rest();
  EXPECT_EQ(page(), "material");
  ASSERT_TRUE(canEnhance());
  allow("StyleMergeExec.do");
  shot("styling_material");

  // Read before the first rise, since the four rises together must lift it by 20.
  int cap = CharaData::getByCharaId(1)->param[1]->max_lv;
  // The style starts at level 1, so the four rounds end at levels 2, 3, 4 and 5. Round 3 leaves
  // the result by the back key and the others by OK, and both must lead to the list. Only round 5
  // shows a costume.
  for (int next = 2; next <= 5; ++next) {
    ASSERT_TRUE(taps({"text:強化"}));
    rest();
    EXPECT_EQ(page(), "result");
    EXPECT_EQ(level(), next);
    EXPECT_EQ(Node::any("result")->find("page/costume")->active(), next == 5);
    if (next == 5) shot("styling_result_costume");
    if (next == 3)
      pressBack();
    else
      ASSERT_TRUE(taps({"text:OK"}));
    rest();
    EXPECT_EQ(page(), "styles");
    // After the last rise the style isn't opened here: that tap is tried by itself below, and must
    // lead nowhere.
    if (next < 5) {
      ASSERT_TRUE(taps({"shelf/1"}));
    }
    rest();
  }
  EXPECT_EQ(CharaData::getByCharaId(1)->param[1]->max_lv, cap + 20);
  constexpr int kCostume = 11;
  auto& clothes = CharaData::getByCharaId(1)->data->style->costume_list;
  EXPECT_TRUE(std::ranges::any_of(clothes, [](auto& one) { return one->id == kCostume; }));

  // It can't rise any more.
  ASSERT_TRUE(taps({"shelf/1"}));
  rest();
  EXPECT_EQ(page(), "styles");
  shot("styling_highest");
}

TEST_F(StylingTest, EachTapAndBackKeyDoesOneThing) {
  open();
  bring(files(), kCoins, 100'000);
  bring(files(), kThread, 100);
  bring(files(), kOwnThread, 30);

  // Of what is pressed during a change nothing counts.
  ASSERT_TRUE(Driver::tappable("text:スタイル/素材一覧"));
  // Both places are looked up while the menu is at rest, because the second tap is sent when the
  // first has already set the page in motion.
  auto list = *Driver::tappable("text:スタイル/素材一覧"), grow = *Driver::tappable("text:スタイル強化");
  platform::InputFeed::tap(list);
  frames(2);
  platform::InputFeed::tap(grow);
  frames(2);
  // Had either the second tap or this key counted, another page than the list would show.
  pressBack();
  EXPECT_EQ(page(), "styles");
  EXPECT_EQ(marks("styles"), 0);  // this list is for looking
  shot("styling_list");

  // A tap tells about a style, the back key closes that first.
  ASSERT_TRUE(taps({"shelf/2"}));
  rest();
  EXPECT_TRUE(Driver::tappable("text:閉じる"));
  shot("styling_info");
  // The first press closes only the window about the style; the list stays beneath it.
  pressBack();
  EXPECT_FALSE(Driver::tappable("text:閉じる"));
  EXPECT_EQ(page(), "styles");
  ASSERT_TRUE(taps({"text:アクセサリー"}));
  rest();
  shot("styling_accessories");
  pressBack();
  EXPECT_EQ(page(), "menu");
  EXPECT_EQ(marks("menu"), 1);
  EXPECT_EQ(Node::any("doors")->componentsBelow<Vexa::Common::UI::CommonButton::MenuButtonView>().size(), 3u);
  pressBack();
  ASSERT_TRUE(comes("Home"));

  // From among the materials a button leads to the page where styles rise.
  ASSERT_TRUE(taps({"SubMenu/button", "text:アイテムBOX"}));
  ASSERT_TRUE(comes("ItemBox"));
  rest();
  ASSERT_TRUE(taps({"text:そのほか"}));
  rest();
  shot("styling_items");
  ASSERT_TRUE(taps({"text:スタイル強化"}));
  ASSERT_TRUE(comes("Styling"));
  rest();
  EXPECT_EQ(page(), "styles");
  EXPECT_EQ(marks("styles"), 4);
  // The way in was the item box, yet back leads to the menu of this screen.
  pressBack();
  EXPECT_EQ(page(), "menu");
}

// The equip page, there and in a window.
TEST_F(StylingTest, AnIdolShowsHerStylesAndTriesOutfitsOn) {
  open();
  bring(files(), kCoins, 100'000);
  bring(files(), kThread, 100);
  bring(files(), kOwnThread, 30);
  ASSERT_TRUE(taps({"text:装備"}));
  rest();
  EXPECT_EQ(page(), "equip");
  EXPECT_EQ(marks("equip"), 4);  // three styles and their idol
  shot("styling_equip");
  ASSERT_TRUE(taps({"treasure_1/card"}));
  rest();
  shot("styling_equip_info");
  ASSERT_TRUE(taps({"text:強化する"}));
  rest();
  EXPECT_EQ(page(), "material");
  // The material page was reached from an idol's styles here, so back returns there and not to the
  // list of styles.
  pressBack();
  EXPECT_EQ(page(), "equip");

  // Taps the last button beside the idol. The equip page and the window have the same nodes below
  // their own names, so one helper serves both.
  auto change = [](const char* page) {
    auto buttons = Node::any(page)->find("page/place/stand/buttons");
    platform::InputFeed::tap(platform::EventSystem::screenPoint(*buttons->children().back()));
    rest();
  };
  change("equip");
  shot("styling_outfits");
  ASSERT_TRUE(taps({"text:探しもののコート"}));
  // A first picture while the clothes are being changed, the next once all is at rest.
  frames(12);
  shot("styling_new_clothes");
  rest();
  shot("styling_outfit_on");
  pressBack();
  EXPECT_EQ(page(), "equip");
  pressBack();
  EXPECT_EQ(page(), "menu");

  bool isClosed = false;
  Vexa::Scenes::Training::MemberProduce::AvatarChange::View::Create(
      platform::Callback<>::always([&] { isClosed = true; }));
  rest();
  shot("avatar_change");
  change("fitting");
  ASSERT_TRUE(taps({"text:むかしむかしの袴"}));
  rest();
  shot("avatar_change_outfits");
  // One press after an outfit was chosen must end the whole window and run the callback given to
  // it.
  pressBack();
  EXPECT_TRUE(isClosed);
}

}  // namespace
