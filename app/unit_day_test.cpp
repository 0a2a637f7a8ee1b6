#include "app/testing/bag.h"
#include "app/testing/chapter_game.h"
#include "game/data/handover.h"
#include "game/training/unit/member_produce_scene.h"
#include "game/training/unit/member_produce_view.h"
#include "server/route.h"

namespace {

using namespace ::HttpRequest::Adv;
using Unit = Vexa::Scenes::Training::MemberProduce::View;
using Vexa::Context;

// The day on which a chapter's unit is put together, by taps, and the same decks outside a chapter.
class UnitDayTest : public ChapterGame {
 protected:
  UnitDayTest() { start(); }
  // Puts an item into the player's bag.
  void bring(int item) {
    changePlayer(files(), [item](server::Player& player) {
      ::HttpRequest::Util::SvRewardPack got;
      player.give(got, server::prizeOf(QRVFW::Server::GameDef::PRIZE_TYPE_ITEM, item, 1),
                  QRVFW::Server::AddCauseDef::NONE);
      ItemData::update(got.item);
    });
  }
  // As the calendar hands it over.
  void enterUnitDay() {
    constexpr int kChapter = 100201, kFirstDay = 1;
    if (!isInChapter_) ask<ChapterStartRequest>(kChapter);
    auto day = std::exchange(isInChapter_, true) ? ask<ChapterEventInfoRequest>()
                                                 : ask<ChapterEventStartRequest>(kFirstDay);
    auto& user = Context::data().userdata();
    user.SetChapterCharaColumn(day->deck_edit->chara_column);
    user.SetChapterFreeDeck(day->deck_edit->free_deck);
    Vexa::Scenes::Training::MemberProduce::HandOver::Begin(day, kChapter);
    open("Training.MemberProduce");
  }
  static void open(const std::string& scene) {
    QRVFW::Scene::Manager::ChangeSceneNoReturn(scene);
    comes(scene);
  }
  static bool isUnitDayOver() {
    auto home = ask<ChapterHomeRequest>();
    constexpr int kPassed = 4;
    return home->calendar->block_list[0]->state == kPassed;
  }
  static void leavesUnitDay() {
    waitsFor("way out", [] { return scene() != "Training.MemberProduce" && scene() != ""; });
  }

  // The first try gets lost on the way to the server.
  void savesAtSecondTry() {
    ASSERT_TRUE(waitsFor("the question", [] { return Driver::tappable("text:リトライ").has_value(); }));
    allow("DeckCardChange.do");
    ASSERT_TRUE(taps({"text:リトライ", "text:OK"}));
  }

  bool isInChapter_ = false;
};

TEST_F(UnitDayTest, TheWholeUnitIsChosenAtOnceAndTheDayEnds) {
  constexpr int kRiceBall = 200001;
  for (int item : {kRiceBall, 200002, 200011, 200021, 200031}) bring(item);
  enterUnitDay();
  // Without a guest nobody goes on.
  ASSERT_TRUE(taps({"foot/next/face", "text:OK"}));
  ASSERT_TRUE(taps({"text:アイドル選択", "text:閉じる", "foot/all/btn_anim_root", "text:OK"}));
  frames(20);
  shot("unit_all");
  ASSERT_TRUE(taps({"change/5"}));
  frames(20);
  shot("unit_guests");
  // A finger on her face chooses her, and the back button closes the panel before it leaves.
  auto unit = Unit::instance->GetCharaList();
  auto faces =
      platform::Node::any("FrontUI")->find("anim_root/02_chara_select/root_02/card_all/scroll/content/0");
  for (const char* face : {"1", "2"})
    platform::InputFeed::tap(platform::EventSystem::screenPoint(*faces->find(face))), frames(10);
  EXPECT_NE(Unit::instance->GetCharaList(), unit);
  frames(20);
  ASSERT_TRUE(taps({"line/back"}));
  frames(20);
  EXPECT_FALSE(Driver::tappable("text:閉じる"));
  EXPECT_EQ(scene(), "Training.MemberProduce");
  ASSERT_TRUE(taps({"columns/2"}));
  frames(20);
  shot("unit_photos");
  ASSERT_TRUE(taps({"null_number_icon/1"}));
  frames(20);
  ASSERT_TRUE(taps({"null_02_ui_btn_m_white/btn_anim_root"}));
  frames(20);
  shot("unit_recommend");
  ASSERT_TRUE(taps({"text:OK", "null_card_s_ui_02/card"}));
  frames(20);
  shot("unit_choose");
  ASSERT_TRUE(taps({"text:閉じる"}));
  frames(20);
  ASSERT_TRUE(taps({"text:閉じる", "foot/next/face"}));
  frames(20);
  // The second is of the same kind as the first.
  ASSERT_TRUE(
      taps({"null_ui_itemicon_m_item_01/icon/root/base", "null_ui_itemicon_m_item_03/icon/root/base"}));
  shot("unit_items");
  // An item has expired meanwhile: the player is back at the unit, and chooses again.
  refuse("ChapterEventEnd.do", 30000);
  ASSERT_TRUE(taps({"text:決定", "text:OK"}));
  EXPECT_EQ(scene(), "Training.MemberProduce");
  allow("ChapterEventEnd.do");
  ASSERT_TRUE(taps({"columns/2", "text:閉じる", "foot/next/face"}));
  frames(20);
  ASSERT_TRUE(taps({"null_ui_itemicon_m_item_01/icon/root/base", "text:決定"}));
  leavesUnitDay();
  EXPECT_TRUE(isUnitDayOver());
  EXPECT_EQ(ItemData::getByItemId(kRiceBall)->num(), 0);
}

TEST_F(UnitDayTest, WhatHasChangedIsSavedOrTakenBack) {
  enterUnitDay();
  // Her second deck is empty at first.
  auto deck = [] { return Context::data().GetChapterDeck(6)->deck_list[1]->card_id_list; };
  // A guest alone is worth the question.
  ASSERT_TRUE(taps({"foot/all/btn_anim_root", "text:OK", "line/back", "text:破棄する"}));
  leavesUnitDay();
  enterUnitDay();
  auto before = deck();
  auto fill = [] {
    bool isOpen = taps({"columns/1"});
    frames(15);
    return isOpen &&
           taps({"null_number_icon/2", "null_02_ui_btn_m_white/btn_anim_root", "text:OK", "text:閉じる"});
  };

  ASSERT_TRUE(taps({"columns/3"}));
  frames(15);
  ASSERT_TRUE(taps({"null_number_icon/2"}));
  frames(20);
  shot("unit_empty");
  ASSERT_TRUE(fill());
  ASSERT_TRUE(waitsFor("photos", [&] { return deck() != before; }));
  ASSERT_TRUE(taps({"line/back", "text:閉じる", "line/back", "text:破棄する"}));
  leavesUnitDay();
  EXPECT_EQ(deck(), before);

  // A refused save keeps the player here, and the changes.
  enterUnitDay();
  ASSERT_TRUE(taps({"foot/all/btn_anim_root", "text:OK"}));
  auto unit = Unit::instance->GetCharaList();
  ASSERT_TRUE(fill());
  ASSERT_TRUE(waitsFor("photos", [&] { return deck() != before; }));
  auto after = deck();
  refuse("DeckCardChange.do", 30000);
  ASSERT_TRUE(taps({"line/back", "text:保存する", "text:OK"}));
  frames(30);
  EXPECT_EQ(scene(), "Training.MemberProduce");
  EXPECT_EQ(deck(), after);
  auto decks = Unit::instance->GetDeckList();
  lose("DeckCardChange.do");
  ASSERT_TRUE(taps({"line/back", "text:保存する"}));
  savesAtSecondTry();
  leavesUnitDay();
  EXPECT_FALSE(isUnitDayOver());

  // Back from the costumes the screen shows the unit that was saved, and nothing is left to ask about.
  enterUnitDay();
  ASSERT_TRUE(taps({"columns/2", "null_03_ui_btn_m_white/btn_anim_root"}));
  ASSERT_TRUE(comes("StylingAvatar"));
  Context::data().userdata().chapter_idol_column.clear();
  ASSERT_TRUE(taps({"line/back"}));
  ASSERT_TRUE(comes("Training.MemberProduce"));
  ASSERT_TRUE(waitsFor("columns", [] { return Driver::tappable("columns/5").has_value(); }));
  EXPECT_EQ(Unit::instance->GetCharaList(), unit);
  EXPECT_EQ(Unit::instance->GetDeckList(), decks);
  ASSERT_TRUE(taps({"line/back"}));
  leavesUnitDay();
}

TEST_F(UnitDayTest, DecksAreEditedOutsideAChapter) {
  open("DeckEdit");
  waitsFor("idols", [] { return Driver::tappable("unit/arrow_r").has_value(); });
  frames(20);
  ASSERT_TRUE(taps({"unit/arrow_r"}));
  frames(40);
  shot("deck_edit");
  ASSERT_TRUE(taps({"unit/arrow_r"}));
  frames(40);
  shot("deck_edit_c");
  ASSERT_TRUE(taps({"unit/arrow_l"}));
  frames(40);
  auto decks = platform::Node::any("ui_deckedit")->component<Unit>();
  decks->OnClickChara(5);
  frames(15);
  ASSERT_TRUE(taps({"null_number_icon/2", "null_02_ui_btn_m_white/btn_anim_root", "text:OK", "text:閉じる"}));
  ASSERT_TRUE(waitsFor("photos", [&] { return decks->changes().size() == 1; }));
  EXPECT_EQ(decks->changes()[0].charaId, 6);
  lose("DeckCardChange.do");
  ASSERT_TRUE(taps({"line/back", "text:保存する"}));
  savesAtSecondTry();
  EXPECT_TRUE(comes("CardMenu"));
}

}  // namespace
