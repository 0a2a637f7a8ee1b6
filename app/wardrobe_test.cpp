/*
 * Dresses an idol by taps and follows her costume through the rest of the game. The fixture gives
 * costumes on the server, hands the client the new character list and opens the styling scene with
 * its guide unseen. The test compares pairs of idol and model in the booth, goes home, asks the
 * server what she wears, and looks for the same pair in the deck and on the stage.
 */
#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "game/api/player/idol_info.h"
#include "game/chara/sd_character.h"
#include "game/data/chara_data.h"
#include "game/data/tutorial.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/styling/parts/fitting_booth.h"

namespace {

using platform::Node;

// Idols are dressed by taps, and wear it elsewhere.
class WardrobeWalk : public ChapterGame {
 protected:
  static constexpr int kGuide = 11030;

  void open() {
    startAtHome();
    // Costumes that were won a moment ago: lesson wear and a yukata.
    changePlayer(files(), [](server::Player& player) {
      HttpRequest::Util::SvRewardPack got;
      for (int costume : {12, 13, 22})
        player.give(got, server::prizeOf(QRVFW::Server::GameDef::PRIZE_TYPE_COSTUME, costume, 1), 0);
    });
    // The gifts went straight to the server's player, so the client needs a fresh list before the
    // wardrobe opens.
    CharaData::update(ask<::HttpRequest::Chara::CharacterListRequest>()->chara_list);
    for (auto& seen : Vexa::Scenes::Tutorial::Manager::tutorial_status->flag_list)
      if (seen->id == kGuide) seen->val = 0;
    ASSERT_TRUE(taps({"text:スタイル"}));
    ASSERT_TRUE(comes("StylingAvatar"));
    frames(60);
  }
  // Whom the booth shows, and the models that she wears.
  static std::pair<int, int> seen() {
    auto idol =
        Node::any("booth")->component<Vexa::Scenes::Styling::UI::FittingBooth>()->idol()->sdCharacterNow();
    return idol ? std::pair(idol->mCharId, idol->mModelId) : std::pair(0, 0);
  }
  static void tap(const char* what) {
    ASSERT_TRUE(taps({what}));
    frames(60);
  }
};

TEST_F(WardrobeWalk, IdolsWearWhatTheyAreGiven) {
  open();
  shot("wardrobe_guide");
  tap("text:閉じる");
  EXPECT_EQ(Vexa::Scenes::Tutorial::Manager::CheckTutorialStatus(kGuide), 1);
  shot("wardrobe");
  EXPECT_EQ(seen(), std::pair(1, 100));
  tap("text:しおみレッスン着");
  EXPECT_EQ(seen(), std::pair(1, 200));
  shot("wardrobe_worn");

  platform::InputFeed::tap({427, 400});
  frames(20);
  shot("wardrobe_laughs");

  // Whoever has something new is marked until the player looks at her.
  platform::InputFeed::tap({150, 520});
  frames(60);
  EXPECT_EQ(seen(), std::pair(2, 100));
  shot("wardrobe_second");
  tap("next/ui_btn_arrow_01");
  shot("wardrobe_page_2");
  // Idol 9 loses her costumes in the client's data, so that the next picture has none to offer.
  CharaData::getByCharaId(9)->data->style->costume_list.clear();
  platform::InputFeed::tap({70, 520});
  frames(60);
  shot("wardrobe_none");

  platform::InputFeed::escape(true);
  platform::InputFeed::escape(false);
  ASSERT_TRUE(comes("Home"));
  // A fresh answer from the server shows that the choice was saved. Costume 12 is what the booth
  // showed as model 200: the two numbers aren't interchangeable.
  EXPECT_EQ(ask<::HttpRequest::Chara::CharacterListRequest>()->chara_list[0]->style->equip_costume_id, 12);

  // She comes to the stage in it.
  Vexa::MGContext::data().SetGameId(101);
  QRVFW::Scene::Manager::ChangeSceneNoReturn("MiniGame.MGDeck");
  ASSERT_TRUE(waitsFor("deck", [] { return Driver::tappable("text:準備完了").has_value(); }));
  auto deck = Node::any("MGDeckScene");
  deck->component<Vexa::Scenes::MiniGame::MGDeck::MGDeckManager>()->OnSetCharData(0, 1);
  // Climbs from the named node to the root of its tree and searches everything below, so the name
  // only has to belong to the right scene. While the node is missing the check says false and the
  // wait goes on.
  auto comesDressed = [](const char* stage) {
    return waitsFor(stage, [&] {
      auto place = Node::any(stage);
      if (!place) return false;
      while (place->parent()) place = place->parent();
      auto idols = place->componentsBelow<Vexa::Common::SDCharacter>();
      return std::ranges::any_of(idols,
                                 [](auto& idol) { return idol->mCharId == 1 && idol->mModelId == 200; });
    });
  };
  EXPECT_TRUE(comesDressed("MGDeckScene"));
  frames(30);
  shot("wardrobe_deck");
  ASSERT_TRUE(taps({"text:準備完了", "text:ライブ開始"}) && comes("MiniGame.MG00"));
  EXPECT_TRUE(comesDressed("TimelineCamera"));
  frames(240);
  shot("wardrobe_live");
}

}  // namespace
