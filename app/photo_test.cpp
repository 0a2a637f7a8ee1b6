#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "game/data/card_data.h"
#include "game/photo/list/own_photos.h"
#include "platform/ui/text.h"

namespace {

using platform::Node;
using QRVFW::Scene::Manager;

// The photo tab: its menu, the box and the album.
class PhotoTest : public ChapterGame {
 protected:
  void open() {
    startAtHome();
    ASSERT_TRUE(taps({"Menu2/button"}));
    ASSERT_TRUE(comes("CardMenu"));
    frames(60);
  }
  static void goesBack(const char* scene) {
    platform::InputFeed::escape(true);
    platform::InputFeed::escape(false);
    EXPECT_TRUE(comes(scene));
    frames(40);
  }
  static bool isMarked(const std::string& button) {
    auto mark = Node::any("ui_photo_top_menu")->find("room/page/" + button + "/mark/ui_icon_mark");
    return mark && mark->active();
  }
  static int news(const char* screen) {
    int count = 0;
    for (auto& picture : Node::any(screen)->componentsBelow<Vexa::Common::UI::CardImage::View>())
      count += picture->node().find("new")->active();
    return count;
  }
  // The server tells of a photo that it hadn't told of before.
  void announce(const char* path, const std::string& old, const std::string& with) {
    alter(path, [=](std::string reply) {
      auto at = reply.find(old);
      EXPECT_NE(at, reply.npos) << reply;
      return reply.replace(at, old.size(), with);
    });
  }
};

TEST_F(PhotoTest, LeadsToTheBoxAndTheAlbum) {
  announce("CardTop.do", "\"is_box_badge\":false", "\"is_box_badge\":true");
  open();
  shot("photo_menu");
  EXPECT_TRUE(isMarked("box"));
  EXPECT_FALSE(isMarked("album"));
  allow("CardTop.do");

  auto first = CardData::getList().at(1)->base_data->id;
  announce("CardBox.do", "[]", "[{\"card_id\":" + std::to_string(first) + "}]");
  ASSERT_TRUE(taps({"page/box"}));
  ASSERT_TRUE(comes("PhotoBox"));
  frames(60);
  shot("photo_box");
  EXPECT_EQ(news("ui_photo_box"), 1);
  ASSERT_TRUE(taps({"text:フィルター"}));
  frames(30);
  shot("photo_filter");
  ASSERT_TRUE(taps({"text:キャンセル"}));
  frames(30);
  ASSERT_TRUE(taps({"content/0/2"}));
  frames(30);
  EXPECT_TRUE(Node::any("ui_photo_info_window"));
  goesBack("PhotoBox");
  EXPECT_FALSE(Node::any("ui_photo_info_window"));
  goesBack("CardMenu");
  EXPECT_FALSE(isMarked("box"));

  // Two rare photos, of which one has bloomed since the last visit.
  std::vector<int> rare;
  for (auto& [id, photo] : Vexa::Context::data().basedata()->GetCardBaseAll())
    if (photo->rarity == 5 && rare.size() < 2) rare.push_back(id);
  for (int id : rare) {
    auto card = std::make_shared<CardData::SvCard>();
    card->base_id = id, card->num = 1, card->lv = 42, card->max_lv = 60, card->evo = id == rare[0];
    CardData::update(card);
  }
  announce("CardAlbum.do", "[]", "[{\"card_id\":" + std::to_string(rare[0]) + ",\"evo\":1}]");
  // A second tap opens nothing more.
  auto album = Driver::tappable("page/album").value();
  for (int i = 0; i < 2; ++i) platform::InputFeed::tap(album), frames(3);
  ASSERT_TRUE(comes("PhotoAlbum"));
  frames(60);
  shot("photo_album");
  EXPECT_EQ(news("ui_photo_album"), 1);
  ASSERT_TRUE(taps({"content/0/2"}));
  frames(30);
  shot("photo_album_detail");
  goesBack("PhotoAlbum");
  goesBack("CardMenu");
  // It was asked for once, and the player has seen it.
  ASSERT_TRUE(taps({"page/album"}));
  ASSERT_TRUE(comes("PhotoAlbum"));
  frames(60);
  EXPECT_EQ(news("ui_photo_album"), 0);
  // Until there are others.
  announce("CardTop.do", "\"is_album_badge\":false", "\"is_album_badge\":true");
  goesBack("CardMenu");
  EXPECT_TRUE(isMarked("album"));
  ASSERT_TRUE(taps({"page/album"}));
  ASSERT_TRUE(comes("PhotoAlbum"));
  frames(60);
  EXPECT_EQ(news("ui_photo_album"), 1);
  goesBack("CardMenu");

  // What the box of another idol didn't show is still new.
  allow("CardBox.do");
  changePlayer(files(), [&](server::Player& player) { player.mark("card", first); });
  int other = CardData::getByBaseId(first)->chara_list().at(0) % 18 + 1;
  Manager::ChangeScene("PhotoBox", std::to_string(other));
  ASSERT_TRUE(comes("PhotoBox"));
  frames(60);
  EXPECT_EQ(news("ui_photo_box"), 0);
  goesBack("CardMenu");
  EXPECT_TRUE(isMarked("box"));
  ASSERT_TRUE(taps({"page/box"}));
  ASSERT_TRUE(comes("PhotoBox"));
  frames(60);
  EXPECT_EQ(news("ui_photo_box"), 1);
  goesBack("CardMenu");
  EXPECT_FALSE(isMarked("box"));

  ASSERT_TRUE(taps({"page/deck"}));
  ASSERT_TRUE(comes("DeckEdit"));
  frames(60);
  shot("photo_deck");
  goesBack("CardMenu");
  goesBack("Home");
}

// What the server hands back leaves no screen empty, and none without a way on.
TEST_F(PhotoTest, PhotosAreThereWithoutNews) {
  for (const char* path : {"CardTop.do", "CardBox.do", "CardAlbum.do"}) refuse(path);
  open();
  ASSERT_TRUE(taps({"page/album"}));
  ASSERT_TRUE(comes("PhotoAlbum"));
  frames(60);
  EXPECT_TRUE(Driver::tappable("text:フィルター"));
  goesBack("CardMenu");

  // For one idol the box is a page of the screen before it. What is no idol's id shows all.
  ASSERT_TRUE(taps({"page/album"}));
  for (auto [argument, photos, before] :
       {std::tuple("2", 1, "PhotoAlbum"), std::tuple("2x", 18, "CardMenu")}) {
    ASSERT_TRUE(comes("PhotoAlbum"));
    Manager::ChangeScene("PhotoBox", std::string(argument));
    ASSERT_TRUE(comes("PhotoBox"));
    frames(60);
    auto box = Node::any("ui_photo_box")->componentBelow<Vexa::Scenes::PhotoStrengthen::UI::OwnPhotos>();
    EXPECT_EQ(box->shown().size(), photos);
    goesBack(before);
  }
}

}  // namespace
