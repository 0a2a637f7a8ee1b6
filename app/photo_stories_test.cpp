#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "game/data/card_data.h"
#include "platform/files/preferences.h"
#include "platform/ui/controls/scroll_view.h"

namespace {

using platform::Node;

// The album's stories of photos.
class PhotoStoriesTest : public ChapterGame {
 protected:
  // A photo of the first idol that has got so far with its stories, and none of them has been read.
  int win(int idols, std::size_t stories, int points) {
    auto master = Vexa::Context::data().basedata();
    int id = 0;
    for (auto& [number, photo] : master->GetCardBaseAll()) {
      auto& there = master->GetCharaGroupBase(photo->group_id)->list;
      if (!id && photo->epsd.size() == stories && static_cast<int>(there.size()) >= idols &&
          std::ranges::find(there, 1) != there.end())
        id = photo->id;
    }
    changePlayer(files(), [&](server::Player& player) {
      ::HttpRequest::Util::SvRewardPack got;
      player.give(got, server::prizeOf(QRVFW::Server::GameDef::PRIZE_TYPE_CARD, id, 1), 0);
      auto* card = player.card(id);
      card->epsd_point = points;
      for (auto& story : master->GetCardBase(id)->epsd)
        if (story->exp <= points) player.mark("card story", id, story->rank);
      CardData::update(std::make_shared<CardData::SvCard>(*card));
    });
    return id;
  }
  static int count(const std::string& part) {
    frames(30);
    return WholeGame::count(part);
  }
  static int news() {
    int shown = 0;
    for (auto& row : Node::any("idols")->find("view/content")->children())
      for (auto* card : row->children())
        if (card->active()) shown += card->find("null_ui_icon_mark")->children().at(0)->active();
    return shown;
  }
};

TEST_F(PhotoStoriesTest, AreReadWhereTheirPhotoIsFound) {
  start();
  ASSERT_TRUE(taps({"text:閉じる"}));
  int photo = win(1, 3, 150), together = win(2, 1, 0);
  std::string name = CardData::getByBaseId(photo)->base_data->name;
  std::string pair = CardData::getByBaseId(together)->group_name();
  ASSERT_TRUE(taps({"Menu6/button"}));
  ASSERT_TRUE(comes("EpisodeChapter"));
  ASSERT_TRUE(taps({"tabs/photo"}));
  frames(60);
  shot("album_idols");
  auto list = Node::any("idols")->component<platform::ScrollView>();
  list->setNormalizedPosition({0, 0});
  frames(10);
  shot("album_idols_below");
  list->setNormalizedPosition({0, 1});
  EXPECT_EQ(news(), 1);
  ASSERT_TRUE(taps({"null_photo_01"}));
  EXPECT_EQ(count("汐音 の\nフォト一覧"), 1);
  EXPECT_EQ(count(pair), 1);
  shot("album_photos");

  // Its stories are asked for once, a moment after the last tap, and not when the player goes elsewhere.
  int asked = 0;
  alter("StoryCardSelect.do", [&](std::string reply) { return ++asked, reply; });
  auto at = Driver::tappable("text:浜名 汐音");
  ASSERT_TRUE(at);
  platform::InputFeed::tap(*at);
  frames(6);
  shot("album_photo_chosen");
  ASSERT_TRUE(taps({"tabs/main"}));
  frames(60);
  EXPECT_EQ(asked, 0);
  ASSERT_TRUE(taps({"tabs/photo", "null_photo_01"}));
  frames(60);
  for (int tap = 0; tap < 2; ++tap) platform::InputFeed::tap(*at), frames(6);
  EXPECT_EQ(count("150"), 1);
  EXPECT_EQ(asked, 1);
  shot("album_photo");

  EXPECT_EQ(count("/400"), 1);
  EXPECT_EQ(count("読む"), 2);
  ASSERT_TRUE(taps({"text:未読を表示する"}));
  EXPECT_EQ(count("開放条件"), 0);
  ASSERT_TRUE(taps({"text:全て表示する", "text:開放条件"}));
  EXPECT_EQ(count("「 " + name + " 浜名 汐音 」"), 1);
  shot("album_photo_locked");
  backKey(40);

  // Afterwards the same list stands there. What was read isn't new any more.
  for (int story = 0; story < 2; ++story) {
    ASSERT_TRUE(taps({"text:未読を表示する", "text:読む"}));
    ASSERT_TRUE(waitsFor("the story", [] {
      if (Driver::tappable("text:開始")) taps({"text:開始"});  // with files of its own
      return scene() == "EpisodeChapterEvent";
    }));
    ASSERT_TRUE(taps({"btn_menu", "text:ドラマ終了", "text:はい"}));
    ASSERT_TRUE(comes("EpisodeChapter"));
    EXPECT_EQ(count("読む"), 2);
  }
  ASSERT_TRUE(taps({"text:未読を表示する"}));
  EXPECT_EQ(count("読む"), 0);
  backKey(40);
  EXPECT_EQ(count("フォト一覧"), 1);

  // A long press tells all about a photo, and leads to its stories, too.
  at = Driver::tappable("text:" + pair);
  ASSERT_TRUE(at);
  platform::InputFeed::touch(1, platform::Touch::Phase::Began, *at);
  frames(40);
  platform::InputFeed::touch(1, platform::Touch::Phase::Ended, *at);
  frames(40);
  EXPECT_TRUE(Node::any("ui_photo_info_window"));
  ASSERT_TRUE(taps({"text:ストーリー", "text:フォトストーリー\nを見る"}));
  frames(10);
  ASSERT_TRUE(comes("EpisodeChapter"));
  EXPECT_EQ(count("/50"), 1);
  backKey(40);
  EXPECT_EQ(count("汐音 の\nフォト一覧"), 1);
  backKey(40);
  EXPECT_EQ(count("アイドルを選択"), 1);
  EXPECT_EQ(news(), 0);

  // One with several idols stands at each of them. In bloom it can be shown as it was; what the server
  // doesn't tell of is closed.
  auto photoOfTwo = CardData::getByBaseId(together);
  photoOfTwo->data->evo = 1;
  platform::Preferences::write("evo_key_" + std::to_string(together), 0);
  alter("StoryCardSelect.do", [](std::string reply) {
    auto from = reply.find("\"story\":[") + 8;
    return reply.replace(from, reply.find(']', from) + 1 - from, "[]");
  });
  int other = photoOfTwo->chara_list().at(1);
  std::string idol = "text:" + Vexa::Context::data().basedata()->GetCharaBase(other)->name;
  ASSERT_TRUE(taps({idol.c_str(), ("text:" + pair).c_str()}));
  frames(60);
  EXPECT_EQ(count("開放条件"), 1);
  EXPECT_FALSE(Node::any("card_m_ui")->find("flowers")->active());
  shot("album_photo_of_two");
}

}  // namespace
