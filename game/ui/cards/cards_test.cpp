/*
 * Puts cards with known growth into pictures, the card window, the list filter and the large view,
 * and compares what can be seen or counted afterwards. The fixture supplies the master data, makes
 * cards that the player has, and looks up parts by their path in the tree. Where loading or
 * movement takes time, a test lets frames pass before it reads the result. Expected names, levels
 * and counts come from that shared master data, so a change there can alter several tests.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/common/testing/offered_files.h"
#include "game/data/testing/master_data.h"
#include "game/ui/cards/card_view.h"
#include "game/ui/cards/card_window.h"

namespace Vexa::Common::UI {
namespace {

using platform::Node;
using platform::Ref;
using testing::ElementsAre;
using testing::IsEmpty;
using UiManager = QRVFW::uGUI::Manager;

class CardsTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // Card 4 has two attributes and story steps, card 12 has no attribute, and card 30 has a day and
  // a night picture. Card 40 is of group 101, which joins idols 1 and 2. Group 3 of card 20 has no
  // entry, and group 1 has no signature.
  CardsTest() {
    boot->add<QRVFW::Common::Time::Manager>();
    addMasterData(R"({
      "Card":[{"id":4,"rarity":5,"group_id":1,"attr":[1,5],"epsd":[{"rank":1,"exp":50},{"rank":2,"exp":150}]},
              {"id":7,"rarity":3,"group_id":2,"attr":[3]},
              {"id":12,"rarity":5,"group_id":2},
              {"id":20,"rarity":1,"group_id":3,"attr":[0]},
              {"id":40,"rarity":4,"group_id":101},
              {"id":30,"rarity":3,"icon":[{"type":0,"s":"day","m":"day_m"},{"type":1,"s":"night"}]}],
      "CardLv":[{"rarity":5,"lv":40,"limitbreak":0},{"rarity":5,"lv":45,"limitbreak":1}],
      "CharacterGroup":[{"id":1,"name":"浜名 汐音","list":[1]},
                        {"id":2,"name":"栗原 つづみ","sign":"sign","list":[2]},{"id":101,"list":[1,2]}]})");
    frames(2);
  }
  // A hook may hold references to a test's local variables, so it is dropped before the next test
  // runs.
  ~CardsTest() override { Scenes::CardDetail::hooks() = {}; }

  struct Growth {
    int lv = 1, max = 40, evo = 0, limit = 0, points = 0;
  };
  static CardData::Ref owned(int id, Growth growth) {
    auto card = std::make_shared<CardData::SvCard>();
    card->base_id = id, card->lv = growth.lv, card->max_lv = growth.max;
    card->evo = growth.evo, card->limit_break = growth.limit, card->epsd_point = growth.points;
    return CardData::create(card);
  }
  // An overload and not a default argument, because `{}` would need Growth's member initializers
  // before the class around it is complete.
  static CardData::Ref owned(int id) { return owned(id, {}); }

  // A missing part counts as hidden, and so does an active one below a hidden parent.
  static bool shows(const Node& card, std::string_view path) {
    auto object = card.find(path);
    return object && object->activeInTree();
  }
  static int shown(const Node& card, std::string_view path) {
    auto holder = card.find(path);
    if (!holder || !holder->activeInTree()) return 0;
    return static_cast<int>(
        std::ranges::count_if(holder->children(), [](auto* child) { return child->active(); }));
  }
  static Ref<platform::RawImage> imageAt(const Node& node, std::string_view path) {
    return node.find(path)->component<platform::RawImage>();
  }

  Ref<Node> boot = Node::create("boot");
};

// One picture shows one card after the other, as in a list; nothing of the last one stays.
TEST_F(CardsTest, PictureTellsHowItsCardHasGrown) {
  auto card = UiManager::Create<CardImage::View>(CardImage::View::SMALL);
  Node& node = card->node();
  struct Case {
    CardData::Ref card;
    const char* level;
    bool highest;
    int stars, flowers, attributes;
    const char* limit;  // the mark that is shown
  };
  // The order matters: card 4 with two attributes and a limit mark comes right before card 7 with
  // one attribute and none, so leftovers would be counted. Rarity gives the number of stars, or of
  // flowers once evo is 1. A maximum of 0 reads "--" and must not bring the plate for the highest
  // level, although 3 is above 0. Card 12 names no attribute, yet one icon is expected.
  const Case cases[] = {
      {owned(4, {.lv = 9, .limit = 2}), "Lv 9/40", false, 5, 0, 2, "2"},
      {owned(7, {.lv = 10}), "Lv10/40", false, 3, 0, 1, nullptr},
      {owned(4, {.lv = 40, .evo = 1, .limit = 4}), "Lv40/40", true, 0, 5, 2, "4"},
      {CardData::create(20), "Lv 1/--", false, 1, 0, 1, nullptr},
      {owned(12, {.lv = 3, .max = 0, .evo = 1}), "Lv 3/--", false, 0, 5, 1, nullptr},
      {CardData::create(4), "Lv 1/--", false, 5, 0, 2, nullptr},
  };
  for (auto& expected : cases) {
    SCOPED_TRACE(expected.level);
    card->SetCardData(expected.card);
    EXPECT_EQ(textAt(node, expected.highest ? "level/plate_max/txt" : "level/plate/txt"), expected.level);
    EXPECT_NE(shows(node, "level/plate"), shows(node, "level/plate_max"));
    EXPECT_EQ(shows(node, "level/plate_max"), expected.highest);
    EXPECT_EQ(shown(node, "parts/stars"), expected.stars);
    EXPECT_EQ(shown(node, "parts/flowers"), expected.flowers);
    EXPECT_EQ(shows(node, "attributes/01/icon") + shows(node, "attributes/02/icon"), expected.attributes);
    EXPECT_EQ(shown(node, "limit"), expected.limit ? 1 : 0);
    EXPECT_TRUE(!expected.limit || shows(node, std::string("limit/") + expected.limit));
  }
  EXPECT_EQ(textAt(node, "name/txt"), "浜名 汐音");

  auto glows = [&] { return shows(node, "attributes/01/glow") + 2 * shows(node, "attributes/02/glow"); };
  // `glows` adds 1 for the first attribute and 2 for the second. Card 4 has attributes 1 and 5, so
  // 5 lights the second alone and gives 2; card 7 has only 3 and gives 0.
  card->SetCardData(owned(4), 5);
  EXPECT_EQ(glows(), 2);
  card->SetCardData(owned(7), 5);
  EXPECT_EQ(glows(), 0);

  card->SetCardData({});
  card->enableStoryRankIcon(false);
  EXPECT_TRUE(shows(node, "empty"));
  EXPECT_EQ(shown(node, "parts/stars"), 0);
}

TEST_F(CardsTest, PicturesFollowTheLatestCard) {
  OfferedFiles server;
  for (const char* name : {"day.png", "night.png", "day_m.png", "sign.png", "img_card_bg_s_3_0.png",
                           "img_card_bg_s_3_1.png", "img_card_bg_m_3_0.png"})
    server.offer(name, "Asset", "card_img");
  server.open(boot);
  auto card = UiManager::Create<CardImage::View>(CardImage::View::SMALL);
  auto photo = imageAt(card->node(), "photo"), ground = imageAt(card->node(), "ground");
  auto picture = [](const char* name) {
    return Util::Loader::Manager::Store::LoadAsset<platform::Texture>(
        Util::Loader::Manager::Store::GetData(name));
  };

  // The photo is still on its way when the card is taken off; its late arrival must not switch the
  // image on.
  card->SetCardData(owned(30));
  card->SetCardData({});
  OfferedFiles::frames(30);
  EXPECT_FALSE(photo->enabled());

  // Again two cards without a frame between them, and the later one wins. Its disp_type of 1 picks
  // the icon of type 1, "night", while rarity 3 and evo 1 give the ground "3_1".
  auto bloomed = owned(30, {.evo = 1});
  bloomed->set_disp_type(1);
  card->SetCardData(owned(30));
  card->SetCardData(bloomed);
  OfferedFiles::frames(30);
  EXPECT_TRUE(photo->enabled());
  EXPECT_EQ(photo->picture(), picture("night.png"));
  EXPECT_EQ(ground->picture(), picture("img_card_bg_s_3_1.png"));
  card->SetEvoPhotoImage(bloomed, 0);
  OfferedFiles::frames(10);
  EXPECT_EQ(photo->picture(), picture("day.png"));

  auto medium = UiManager::Create<CardImage::View>(CardImage::View::MEDIUM);
  medium->SetCardData(owned(30));
  OfferedFiles::frames(30);
  EXPECT_EQ(imageAt(medium->node(), "photo")->picture(), picture("day_m.png"));
  EXPECT_EQ(imageAt(medium->node(), "ground")->picture(), picture("img_card_bg_m_3_0.png"));

  // The signature of card 7 is still loading when card 4 takes its place, so it must not appear
  // once it arrives.
  for (int id : {7, 4}) medium->SetSign(owned(id), false);  // only the first has signed
  OfferedFiles::frames(30);
  EXPECT_FALSE(imageAt(medium->node(), "sign/image")->enabled());
  medium->SetSign(owned(7), false);
  OfferedFiles::frames(10);
  EXPECT_TRUE(imageAt(medium->node(), "sign/image")->enabled());
}

TEST_F(CardsTest, HeartsTakeThePlaceOfTheFace) {
  auto card = UiManager::Create<CardImage::View>(CardImage::View::SMALL);
  Node& node = card->node();
  auto filled = [&](const char* heart) {
    return node.find(std::string("hearts/") + heart + "/on")->component<platform::Image>()->fillAmount();
  };
  // Hearts are asked for before there is a card, so the choice has to outlast SetCardData.
  card->enableStoryRankIcon(true);
  // The exp values are running totals: 75 points fill the first heart at 50 and leave 25 of the
  // 100 up to 150, which is 0.25 of the second.
  card->SetCardData(owned(4, {.evo = 1, .points = 75}));
  EXPECT_EQ(shown(node, "hearts"), 2);
  EXPECT_FLOAT_EQ(filled("1"), 1);
  EXPECT_FLOAT_EQ(filled("2"), 0.25f);
  for (const char* part : {"level", "attributes", "parts/stars", "parts/flowers"})
    EXPECT_FALSE(shows(node, part)) << part;
  card->enableStoryRankIcon(false);
  EXPECT_TRUE(shows(node, "level") && shows(node, "attributes") && shows(node, "parts/flowers"));
  EXPECT_FALSE(shows(node, "hearts") || shows(node, "parts/stars"));
}

TEST_F(CardsTest, MarksComeWhenTheyAreAskedFor) {
  auto card = UiManager::Create<CardImage::View>(CardImage::View::SMALL);
  Node& node = card->node();
  card->SetCardData(owned(7));
  card->SetMask(false, "");
  card->EnebleSelectFrame(false);
  EXPECT_EQ(node.find("parts")->children().size(), 1u);  // the stars
  card->SetMask(true, "セット済");
  card->SetPhotoText("設定中", true);
  card->EnebleSelectFrame(true);
  // Without a text the earlier one stays. The cover must also end up as the last child, although
  // caption and frame were asked for after it.
  card->SetMask(true);
  EXPECT_TRUE(card->isMask());
  EXPECT_EQ(textAt(node, "parts/cover/txt"), "セット済");
  EXPECT_EQ(node.find("parts")->children().back()->name(), "cover");
  card->SetCardData(owned(7));
  EXPECT_TRUE(card->isMask());
  EXPECT_FALSE(shows(node, "parts/caption"));

  // The mark for the maximum takes the place of the count. A count of 0 without the maximum shows
  // nothing, even when the last argument is true.
  card->SetLimitBreakMark(3, false, true);
  EXPECT_EQ(textAt(node, "grown/count"), "3回目");
  EXPECT_TRUE(shows(node, "grown/count") && shows(node, "grown/panel") && !shows(node, "grown/max"));
  card->SetLimitBreakMark(0, true, false);
  EXPECT_TRUE(shows(node, "grown/max") && !shows(node, "grown/count") && !shows(node, "grown/panel"));
  card->SetLimitBreakMark(0, false, true);
  EXPECT_FALSE(shows(node, "grown"));

  // The signature is for those that can grow no further, and not for small cards.
  auto medium = UiManager::Create<CardImage::View>(CardImage::View::MEDIUM);
  // For rarity 5 the master data ends at level 45 with limit 1. Level 40 of 40 is therefore not
  // signed, since the next limit would still raise its maximum to 45.
  for (auto [growth, isSigned] : {std::pair(Growth{.lv = 45, .max = 45, .limit = 1}, true),
                                  std::pair(Growth{.lv = 44, .max = 45, .limit = 1}, false),
                                  std::pair(Growth{.lv = 40, .max = 40}, false)}) {
    medium->SetCardData(owned(4, growth));
    EXPECT_EQ(shows(medium->node(), "sign"), isSigned) << growth.lv;
  }
}

TEST_F(CardsTest, WindowListsCardsByRows) {
  // Eleven cards out of order. Higher rarity and then the lower id give 4, 12, 7 and the eight
  // 20s, so rows of five leave a single card in the third row.
  CardData::List cards{owned(12), owned(7), owned(4)};
  for (int i = 0; i < 8; ++i) cards.push_back(owned(20));
  auto window = CardWindow::View::Create("フォト選択", cards);
  std::vector<int> taps, opened;
  window->onClickCard = {window.get(), [&](int place) { taps.push_back(place); }};
  Scenes::CardDetail::hooks().open = [&](auto& card, auto&) {
    opened.push_back(card->base_data->id);
    return Scenes::CardDetail::Hooks::Window();
  };
  window->SetLongPressCardDetail({}, false, {});
  // Marks go by card id and are set before setUpScroll, yet must be found on the pictures
  // afterwards. onClickCard and GetCardData go by place in the sorted list instead.
  window->setIsSelected(7, true);
  window->setIsMask(12, true);
  window->setEnableSelectFrame(7);
  window->setUpScroll();
  window->SetCardNum(3, 20);
  frames(20);

  EXPECT_EQ(textAt(window->node(), "foot/number/txt"), "3/20");
  auto row = [&](int index) { return window->node().find("list/view/content/" + std::to_string(index)); };
  std::vector<int> ids;
  for (int place = 0; place < 3; ++place) ids.push_back(window->GetCardData(place)->base_data->id);
  EXPECT_THAT(ids, ElementsAre(4, 12, 7));
  EXPECT_TRUE(shows(*row(2), "1") && !shows(*row(2), "2") && !shows(*row(2), "5"));
  EXPECT_FALSE(row(3)->active());

  EXPECT_TRUE(window->GetCardView(12)->isMask() && !window->GetCardView(4)->isMask());
  EXPECT_TRUE(shows(window->GetCardView(7)->node(), "parts/caption"));
  EXPECT_TRUE(shows(window->GetCardView(7)->node(), "parts/chosen"));
  EXPECT_FALSE(shows(window->GetCardView(4)->node(), "parts/chosen"));
  window->cleanMaskDic();
  window->updateMask();
  EXPECT_FALSE(window->GetCardView(12)->isMask());

  // Two frames make a tap, thirty a long press. Button 5 is place 4, but the callback gets 3, the
  // first place with id 20. The long press opens card 4 and adds no tap.
  hold(*row(0)->find("2"), 2);
  hold(*row(0)->find("5"), 2);  // the second of its kind
  EXPECT_THAT(taps, ElementsAre(1, 3));
  EXPECT_THAT(opened, IsEmpty());
  hold(window->GetCardButton()->node(), 30);
  EXPECT_THAT(opened, ElementsAre(4));
  EXPECT_EQ(taps.size(), 2u);

  auto press = [&] { window->node().find("foot/switch")->componentBelow<platform::Button>()->click(); };
  press();
  EXPECT_TRUE(shows(window->GetCardView(4)->node(), "hearts"));
  press();
  EXPECT_FALSE(shows(window->GetCardView(4)->node(), "hearts"));
}

// A photo of two idols is there for each of them, and counts once.
TEST_F(CardsTest, FilterShowsChosenGroups) {
  using Filter = std::map<int, bool>;
  const CardData::List photos{CardData::create(4), CardData::create(7), CardData::create(12),
                              CardData::create(20), CardData::create(40)};
  struct Case {
    Filter filter;
    std::vector<int> shown;
    int total;
  };
  // Without an ALL entry every photo is shown, even with a group switched off. ALL adds nothing to
  // the total, which is -1 only for an empty filter. Group 2 takes cards 7 and 12 and also 40,
  // whose group contains idol 2, which makes 3. Group 3 has no master data and matches by its
  // number alone.
  for (auto& [filter, expected, total] :
       {Case{{}, {4, 7, 12, 20, 40}, -1}, Case{{{999, true}, {1, false}}, {4, 7, 12, 20, 40}, 0},
        Case{{{999, false}, {2, true}, {3, false}}, {7, 12, 40}, 3},
        Case{{{999, false}, {1, true}, {2, true}}, {4, 7, 12, 40}, 4},
        Case{{{999, false}, {3, true}}, {20}, 1}, Case{{{1, false}}, {4, 7, 12, 20, 40}, 0}}) {
    Scenes::PhotoStrengthen::UI::sortCardList list;
    list.sortFilter = filter;
    std::vector<int> ids;
    for (auto& photo : list.getSortedList(photos)) ids.push_back(photo->base_data->id);
    EXPECT_EQ(ids, expected);
    std::vector<platform::Shared<const CardData::SvCardBase>> masters;
    for (auto& photo : photos) masters.push_back(photo->base_data);
    EXPECT_EQ(list.totalNum(masters), total);
  }
}

TEST_F(CardsTest, LargeViewLeavesWithOneTapOnceItIsThere) {
  int begun = 0, ended = 0;
  auto count = [](int& number) { return platform::Callback<>::always([&number] { ++number; }); };
  auto view = CardView::View::Create(owned(4), true, count(begun), count(ended));
  auto tap = [](int rest) {
    platform::InputFeed::tap({40, 40});  // beside the photo
    frames(rest);
  };
  frames(2);
  // This tap comes while the view is still entering and must not close it. Of the next two the
  // first closes it and the second falls into the leaving, so `ended` stays at 1.
  tap(20);
  EXPECT_EQ(std::pair(begun, ended), std::pair(1, 0));
  tap(3);
  tap(20);
  EXPECT_EQ(std::pair(begun, ended), std::pair(1, 1));
  EXPECT_FALSE(view);

  // It stands in for the window with the photo's details.
  Scenes::CardDetail::hooks().open(owned(4), {.closed = count(ended)});
  frames(20);
  tap(20);
  EXPECT_EQ(ended, 2);
}

}  // namespace
}  // namespace Vexa::Common::UI
