/*
 * Tests the album view without scene or server. The fixture loads a small set of cards, gives the
 * player two of them and replaces the detail window by a hook that notes which card was opened.
 * The tests then read the nodes by path: which photo or blank stands where, the count and the new
 * badges.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/photo/album/album_view.h"

namespace Vexa::Scenes::PhotoAlbum::UI {
namespace {

using platform::Node;
using platform::Ref;
using testing::ElementsAre;

class AlbumTest : public QRVFW::uGUI::ScreenTest {
 protected:
  AlbumTest() {
    Node::create("boot")->add<QRVFW::Common::Time::Manager>();
    // Card 4 has rarity 6 and gets no place; card 3 has no recipe and no bloom. That leaves three
    // cards with two places each.
    addMasterData(R"({
      "Card":[{"id":1,"rarity":2,"group_id":1,"recipe":[7]}, {"id":2,"rarity":5,"group_id":2,"recipe":[7]},
              {"id":3,"rarity":1,"group_id":1}, {"id":4,"rarity":6,"group_id":1}],
      "Rarity":[{"rarity":2,"gold_evo1":5},{"rarity":5,"gold_evo1":5}],
      "Character":[{"id":1,"name":"浜名 汐音","alias":"a1"},{"id":2,"name":"栗原 つづみ","alias":"a2"}],
      "CharacterGroup":[{"id":1,"list":[1],"name":"汐音"},{"id":2,"list":[2],"name":"つづみ"}],
      "Unit":[{"id":1,"list":[1,2]}]})");
    // Card 1 has bloomed, card 3 hasn't, and card 2 is missing.
    own(1, 1);
    own(3, 0);
    CardDetail::hooks().open = [this](auto& card, auto&) {
      told.push_back(card->base_data->id);
      return CardDetail::Hooks::Window();
    };
    album = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/PhotoAlbum/UI/ui_photo_album", {});
  }
  ~AlbumTest() override { CardDetail::hooks() = {}; }
  static void own(int id, int evo) {
    auto card = std::make_shared<CardData::SvCard>();
    card->base_id = id, card->num = 1, card->lv = 4, card->max_lv = 20, card->evo = evo;
    CardData::update(card);
  }
  std::string count() const {
    return album->node().find("room/side/count/txt")->component<platform::Text>()->text();
  }
  // Place 6 is the second cell of row 1, since nodes in a row count from 1.
  Node& cell(int place) const {
    return *album->node().find("room/list/view/content/" + std::to_string(place / 5) + "/" +
                               std::to_string(place % 5 + 1));
  }
  // "photo", or what stands there in its place.
  std::string shown(int place) const {
    if (!cell(place).find("blank")->active()) return "photo";
    return cell(place).find("blank/name")->component<platform::Text>()->text();
  }
  bool isNew(int place) const { return cell(place).find("picture/card_s_ui/new")->active(); }

  Ref<View> album;
  std::vector<int> told;
};

TEST_F(AlbumTest, EachPhotoHasAPlaceBeforeAndInBloom) {
  album->SetCardList(nullptr);
  frames(3);
  std::vector<std::string> places;
  for (int place = 0; place < 6; ++place) places.push_back(shown(place));
  EXPECT_THAT(places, ElementsAre("★5\nつづみ", "★5\nつづみ", "photo", "photo", "photo", "開花なし"));
  // Both places of card 1 and the first of card 3.
  EXPECT_EQ(count(), "3/6");
  // Six places fill row 0 and one cell of row 1; the rest of that row is hidden.
  EXPECT_FALSE(cell(6).active());
  hold(cell(0), 2);
  hold(cell(5), 2);
  EXPECT_THAT(told, ElementsAre());

  press("フィルター");
  frames(20);
  press("栗原\nつづみ");
  press("OK");
  frames(20);
  // Only card 2 is left, and neither of its places is filled.
  EXPECT_EQ(count(), "0/2");
}

TEST_F(AlbumTest, WhatIsNewIsSoUntilThePlayerHasLookedAtIt) {
  auto news = std::make_shared<::HttpRequest::Card::CardAlbumResponse>();
  news->badge_list.clear();
  for (auto [card, evo] : {std::pair(1, 2), std::pair(3, 0)})
    news->badge_list.push_back(std::make_shared<::HttpRequest::Card::SvCardAlbumBadge>(card, evo));
  album->SetCardList(news);
  frames(3);
  // Evo 2 counts as 1, so the badge of card 1 lands on place 3, its bloom; card 3 has its first
  // photo at place 4.
  EXPECT_TRUE(!isNew(2) && isNew(3) && isNew(4));
  hold(cell(3), 2);
  EXPECT_THAT(told, ElementsAre(1));
  EXPECT_TRUE(!isNew(3) && isNew(4));
  ASSERT_EQ(news->badge_list.size(), 1);  // the next visit shows the rest
  EXPECT_EQ(news->badge_list[0]->card_id, 3);
}

}  // namespace
}  // namespace Vexa::Scenes::PhotoAlbum::UI
