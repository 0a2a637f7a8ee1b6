/*
 * Plays both ways to improve a photo, a higher level and blooming, by tapping through the screens.
 * Each test enters through open(), tries what mustn't cost anything, then pays once and compares
 * the items left with the price. A refusal or loss is set up before the tap that sends the
 * request. Amounts set with leave() hold for the client alone; the materials for blooming are
 * brought first and then fetched from the server.
 */
#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "framework/http/define.h"
#include "game/api/player/shop.h"
#include "game/data/card_data.h"
#include "game/data/item_data.h"
#include "game/data/tutorial.h"
#include "platform/ui/text.h"

namespace {

using platform::Node;
using QRVFW::Server::ItemDef;

// Photos are strengthened, and bloom.
class PhotoGrowthTest : public ChapterGame {
 protected:
  // Through the photo menu, at the first visit.
  void open(const char* button, const char* scene, int guide) {
    startAtHome();
    ASSERT_TRUE(taps({"Menu2/button"}));
    ASSERT_TRUE(comes("CardMenu"));
    frames(60);
    // Marks the guide as unseen before its scene is entered, so that it comes up there; closing it
    // has to set this to 1.
    for (auto& seen : Vexa::Scenes::Tutorial::Manager::tutorial_status->flag_list)
      if (seen->id == guide) seen->val = 0;
    ASSERT_TRUE(taps({button}));
    ASSERT_TRUE(comes(scene));
    frames(60);
    shot(std::string("photo_guide_") + scene);
    ASSERT_TRUE(taps({"text:次へ"}));
    frames(40);
    ASSERT_TRUE(taps({"text:閉じる"}));
    frames(40);
    EXPECT_EQ(Vexa::Scenes::Tutorial::Manager::CheckTutorialStatus(guide), 1);
  }
  // Two taps, as impatient players make them.
  static void tapsTwice(const char* what) {
    // Looked up once, since the first tap may take the button away; the second lands on the same
    // place three frames later.
    auto place = Driver::tappable(what);
    ASSERT_TRUE(place) << what;
    for (int i = 0; i < 2; ++i) platform::InputFeed::tap(*place), frames(3);
  }
  static std::string text(const std::string& path) {
    auto screen = Node::any("power_up_ui");
    if (!screen) screen = Node::any("ui_evolution");
    return screen->find(path)->component<platform::Text>()->text();
  }
  static int held(int item) {
    int count = 0;
    // An item may lie in several stacks, so their numbers are added up.
    for (auto& stack : ItemData::getListByItemId(item)) count += stack->num();
    return count;
  }
  // So many are left, as far as the client knows.
  static void leave(int item, int num) {
    // Changes a copy and hands that to the client's data.
    auto stack = std::make_shared<ItemData::SvItem>(*ItemData::getByItemId(item)->get());
    stack->num = num;
    ItemData::update(stack);
  }
  static void lookAtEffect(const std::string& name, std::initializer_list<int> moments) {
    int before = 0;
    for (int at : moments) {
      // Moments count from the call and have to ascend: {24, 50, 62} waits 24, 26 and 12 frames.
      frames(at - std::exchange(before, at));
      shot("photo_" + name + "_effect_" + std::to_string(at));
    }
  }
  static void look(const std::string& name) {
    frames(40);
    shot("photo_" + name);
  }
};

// From the photo menu to a higher level and back, with all that can come between.
TEST_F(PhotoGrowthTest, APhotoReachesAHigherLevelForPointsAndCoins) {
  open("page/strengthen", "PhotoStrengthen", 11010);
  look("grow_list");
  ASSERT_TRUE(taps({"content/0/2"}));
  look("grow");
  auto level = [] { return text("View01/page/level/line/next"); };
  EXPECT_EQ(level(), "Lv 2");
  ASSERT_TRUE(taps({"text:パラメータ\n確認"}));
  look("grow_parameters");
  ASSERT_TRUE(taps({"text:フォト\n確認"}));

  // A held button goes on by itself, up to the highest level.
  auto plus = Driver::tappable("level/plus").value();
  // The touch isn't ended until long after, so the steps come from holding alone: Lv 6 after 24
  // frames, Lv 20 after 124.
  platform::InputFeed::touch(1, platform::Touch::Phase::Began, plus);
  frames(24);
  EXPECT_EQ(level(), "Lv 6");
  frames(100);
  platform::InputFeed::touch(1, platform::Touch::Phase::Ended, plus);
  frames(10);
  EXPECT_EQ(level(), "Lv 20");
  // This fits a price of 4 points times the current level for each step: 4 * (1 + ... + 19) = 760.
  // Up to Lv 12 it is 4 * 66 = 264, as below.
  EXPECT_EQ(text("View01/page/cost/point/need"), "760");
  ASSERT_TRUE(taps({"text:フォトスキル\n確認"}));
  look("grow_skills");
  backKey(40);

  // Nothing has been paid when the player thinks again, when the server refuses, or before it has heard.
  ASSERT_TRUE(taps({"text:強化"}));
  look("grow_check");
  backKey(40);
  EXPECT_EQ(level(), "Lv 2");
  ASSERT_TRUE(taps({"level/plus", "level/plus", "level/minus", "text:強化"}));
  // Two steps up and one down chose Lv 3. After the refusal the choice has to be back at Lv 2,
  // with no points gone.
  refuse("CardMergeExec.do");
  ASSERT_TRUE(taps({"text:OK"}));
  frames(60);
  ASSERT_TRUE(taps({"text:OK"}));
  frames(40);
  EXPECT_EQ(level(), "Lv 2");
  EXPECT_EQ(held(ItemDef::CARD_MERGE_POINT), 3000);
  allow("CardMergeExec.do");
  for (int i = 2; i < 12; ++i) ASSERT_TRUE(taps({"level/plus"}));
  lose("CardMergeExec.do");
  ASSERT_TRUE(taps({"text:強化"}));
  frames(40);
  tapsTwice("text:OK");
  ASSERT_TRUE(waitsFor("retry", [] { return Driver::tappable("text:リトライ").has_value(); }));
  // Allowed again before the retry is tapped, so that the repeated request gets through.
  allow("CardMergeExec.do");
  ASSERT_TRUE(taps({"text:リトライ"}));

  // The effect can't be left before it has ended, and one tap leads to one result.
  auto panel = [](const char* name) { return Node::any("power_up_ui")->find(name)->active(); };
  ASSERT_TRUE(waitsFor("effect", [] { return Node::any("null_card_m_ui") != nullptr; }));
  lookAtEffect("grow", {24, 50, 62});
  // Comes while the effect still runs, so the result has to stay hidden.
  platform::InputFeed::tap({300, 300});
  frames(3);
  EXPECT_FALSE(panel("View02"));
  frames(40);
  // Now the first tap leads on, and the second mustn't skip the result.
  for (int i = 0; i < 2; ++i) platform::InputFeed::tap({300, 300}), frames(3);
  EXPECT_TRUE(panel("View02"));
  look("grow_result");
  tapsTwice("text:OK");
  EXPECT_TRUE(panel("View03"));
  look("grow_result_skills");
  ASSERT_TRUE(taps({"text:OK"}));
  frames(60);
  look("grow_list_again");
  EXPECT_EQ(ask<::HttpRequest::Item::ItemListRequest>()->item_list.size(), ItemData::getList().size());
  // Levels 2 to 12 once.
  EXPECT_EQ(held(ItemDef::CARD_MERGE_POINT), 3000 - 264);
  // Three coins for each point: 792 are paid, and 29208 are left.
  EXPECT_EQ(held(ItemDef::GOLD), 30000 - 3 * 264);

  // What is missing is told before anything is sent: points first, then coins.
  for (auto [item, word] :
       {std::pair(ItemDef::CARD_MERGE_POINT, "points"), std::pair(ItemDef::GOLD, "coins")}) {
    leave(item, 7);
    ASSERT_TRUE(taps({"content/0/1", "level/plus", "text:強化"}));
    look(std::string("grow_few_") + word);
    EXPECT_FALSE(Driver::tappable("text:キャンセル"));
    ASSERT_TRUE(taps({"text:OK"}));
    frames(40);
    // Points are checked first, so the round for coins needs enough of them again to get that far.
    leave(item, 3000);
    backKey(40);
  }
  backKey(40);
  EXPECT_TRUE(comes("CardMenu"));
}

// Each photo can, also one of a single star.
TEST_F(PhotoGrowthTest, APhotoBloomsOnceItsMaterialsAreThere) {
  open("page/bloom", "Evolution", 11020);
  look("bloom_list");
  ASSERT_TRUE(taps({"content/0/2"}));
  look("bloom");
  auto photo = CardData::getList().at(0);
  // The page shows only a name, so the photo is found by it; the first in the list stays if none
  // fits.
  for (auto& one : CardData::getList())
    if (text("View01/page/tape/txt") == one->name_full()) photo = one;
  ASSERT_EQ(photo->base_data->rarity, 1);
  ASSERT_TRUE(taps({"text:パラメータ\n確認"}));
  look("bloom_parameters");

  ASSERT_TRUE(taps({"text:開花"}));
  look("bloom_few_materials");
  backKey(40);
  int coins = held(ItemDef::GOLD);
  leave(ItemDef::GOLD, 7);
  backKey(40);
  ASSERT_TRUE(taps({"content/0/2", "text:開花"}));
  look("bloom_few_coins");
  backKey(40);
  leave(ItemDef::GOLD, coins);

  auto& need = *photo->evo_recipe()->list.at(0);
  // One more than the recipe asks for, so that one is left at the end.
  bring(files(), need.k, need.v + 1);
  ItemData::update(ask<::HttpRequest::Item::ItemListRequest>()->item_list);
  backKey(40);
  ASSERT_TRUE(taps({"content/0/2", "text:開花"}));
  look("bloom_check");
  // Here no message has to be closed after the refusal: the button for blooming can be tapped
  // again.
  refuse("CardEvoExec.do", QRVFW::Server::ResCode::GACHA_FINISH);
  ASSERT_TRUE(taps({"text:OK"}));
  frames(60);
  allow("CardEvoExec.do");
  ASSERT_TRUE(taps({"text:開花"}));
  frames(40);
  tapsTwice("text:OK");
  ASSERT_TRUE(waitsFor("effect", [] { return Node::any("null_evo_card_l_ui") != nullptr; }));
  // Waits 30, 40, 8, 12 and 40 frames between the pictures.
  lookAtEffect("bloom", {30, 70, 78, 90, 130});
  frames(40);
  platform::InputFeed::tap({300, 300});
  look("bloom_result");
  backKey(40);
  look("bloom_list_again");
  // The photo was fetched before it bloomed, so this also checks that the client brings it up to
  // date.
  EXPECT_EQ(photo->data->evo, 1);
  EXPECT_EQ(held(need.k), 1);
  // The price was paid once, although OK was tapped twice.
  EXPECT_EQ(held(ItemDef::GOLD), coins - 1000);
  // It can't any more.
  ASSERT_TRUE(taps({"content/0/2"}));
  frames(40);
  EXPECT_FALSE(Driver::tappable("text:開花"));
  backKey(40);
  EXPECT_TRUE(comes("CardMenu"));
}

}  // namespace
