/*
 * Drives the waiting room as a player or AUTO would: the fixture builds the scene from chosen
 * moods and cards, and the tests press cards, then read back moods, passion, plays left and the
 * history. The room's opening isn't started here, so its own update stays idle, and a test that
 * needs the hand to run calls the hand's OnUpdate itself. The game's data sits in the shared
 * MGContext, which open fills before it creates the scene.
 */
#include <gmock/gmock.h>

#include "framework/ui/testing/screen_test.h"
#include "game/common/sound.h"
#include "game/data/testing/master_data.h"
#include "game/minigame/common/icons/icon_bar.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/room/waiting_room.h"
#include "platform/files/files.h"
#include "platform/values/random.h"

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {
namespace {

using testing::Each;
using testing::ElementsAre;

// Five idols wait; nobody has come in person, so only what cards do to them can be seen.
class WaitingRoomTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // How they feel, the cards from the first slot on, and how many can be played.
  void open(std::vector<int> status, std::vector<int> cards, int plays = 3, int idols = 5) {
    // SetGameId(7) below picks this row, and its type 2 leads to the second table. The passion of
    // 500 is shared out among the idols: 100 each for five, about 166.7 each for three. The two
    // lists run from the best result down to none, so the best one brings 0.3 * 100 + 5 = 35 to
    // one of five idols.
    addMasterData(
        R"({"Minigame":[{"id":7,"type":2,"program_id":1,"passion_max":500,"chara_max":5,"plus_param":1,"attr_id":2,
        "passion_up_rate_list":[0.3,0.2,0.12,0],"passion_up_value_list":[5,3,2,0]}],
      "MinigameType":[{"type":2,"para":[false,false,true,false,true,false,true]}]})");
    Util::Sound::Player::initSoundPlayer(platform::Node::create("sounds"));
    auto& play = MGContext::data();
    play.SetAdvFlg(false, {}, false);
    play.SetGameId(7);
    // The context is shared, so what was used before must not count here.
    play.UseItemList.clear();
    std::vector<MGUseCharaData> unit;
    for (int id = 1; id <= idols; ++id)
      unit.push_back({.charId = id, .mainUpScore = {420, 300, 510}, .subUpScore = 160});
    play.SetMGUseCharDataList(unit);
    play.DramaWaitingData = MGDramaWaitingRandData{
        .actionCnt = plays, .status = std::move(status), .supportCommond = std::move(cards)};

    room = QRVFW::uGUI::Manager::Create<MGWaitingRoom>(
        "Prefabs/Scenes/MiniGame/MG01/MGWaitingRoom/MGWaitingRoom");
    game = QRVFW::uGUI::Manager::Create<MGActionManager>("Prefabs/Scenes/MiniGame/MG01/MGActingScene");
    game->InitCommonGameData();
    game->skillManager->setEnabled(false);
    // StartWaitngRoom isn't called, which skips the flyer, the blur and the opening entry of the
    // history. The hand, which would be shown only after these, is therefore switched on by hand.
    room->OnSetUp(game);
    room->OnInitialize(0);
    room->cardBase->node().setActive(true);
    frames(2);
    for (auto& icon : game->CharaIconManager->mMGCharaIconList) icon->node().setActive(true);
  }
  // Until the cut-in has ended.
  void play(int slot) {
    room->cardBase->OnClickCard(slot);
    // The limit keeps a cut-in that doesn't end from hanging the test; the expectations after it
    // then decide.
    for (int i = 0; i < 100 && room->cardBase->IsAction; ++i) frames(1);
  }
  std::vector<int> feelings() const {
    std::vector<int> found;
    for (auto& idol : room->CharData->charStatusList) found.push_back(static_cast<int>(idol->Status));
    return found;
  }
  std::vector<float> passions() const {
    std::vector<float> found;
    for (auto& idol : room->CharData->actionManager->CharaIconManager->mCharaManager->mMGCharData)
      found.push_back(idol->mMGCharcterParam->GetPassion());
    return found;
  }

  platform::Ref<MGWaitingRoom> room;
  platform::Ref<MGActionManager> game;
};

// 100 is the most; 30 % and 5, 20 % and 3, 12 % and 2 with a further 0.12.
TEST_F(WaitingRoomTest, ACardHelpsWhoNeedsIt) {
  // The script, card 4, cures the two idols in state 4 and brings them 20 + 3 = 23. The content
  // one gains the small 14.1, and the hungry one, state 6, nothing. The present then adds 35 to
  // the first three, so 14.1 becomes 49.1 and 23 becomes 58.
  open({0, 4, 4, 6, 8}, {0, 4, 0, 2, 6}, 5);
  play(1);  // the script
  EXPECT_THAT(feelings(), ElementsAre(0, 0, 0, 6, 8));
  EXPECT_THAT(passions(), ElementsAre(14.1f, 23, 23, 0, 14.1f));
  play(0);  // a present
  EXPECT_THAT(feelings(), ElementsAre(8, 8, 8, 6, 8));
  EXPECT_THAT(passions(), ElementsAre(49.1f, 58, 58, 0, 28.2f));
  play(2);  // another one: nobody can be happier
  EXPECT_THAT(feelings(), ElementsAre(8, 8, 8, 6, 8));

  auto& history = room->ResultSupportActionList;
  // One entry for each played card and none for the beginning. The passion in it is a share of the
  // most: 58 of 100 is 0.58.
  ASSERT_EQ(history.size(), 3u);
  EXPECT_EQ(history[0].actionId, 4);
  EXPECT_EQ(history[0].actionText, "台本を渡す");
  EXPECT_THAT(history[0].upValue, ElementsAre(1, 2, 2, 0, 1));
  EXPECT_THAT(history[1].upValue, ElementsAre(3, 3, 3, 0, 1));
  EXPECT_FLOAT_EQ(history[1].passionAry[1], 0.58f);
  EXPECT_EQ(room->cardBase->ActionCount, 2);
}

TEST_F(WaitingRoomTest, AShortTouchPlaysALongOneOnlyShows) {
  open({0, 0, 5, 0, 0}, {5, 1, 2, 3, 4}, 2);
  auto& hand = *room->cardBase;
  auto touch = [&](int slot, int count) {
    // No release here, so that a test can look at the icons while the finger is still down.
    hand.OnHoldDown(slot);
    for (int i = 0; i < count; ++i) {
      hand.OnUpdate();
      frames(1);
    }
  };
  auto arrows = [&] {
    std::vector<bool> shown;
    for (auto& arrow : game->GetIconArrowList()) shown.push_back(arrow->active());
    return shown;
  };
  // Twelve updates make a long touch, two a short one. The idol in state 5 gets no arrow for card
  // 1, and letting go hides the arrows without costing a play.
  touch(1, 12);
  EXPECT_THAT(arrows(), ElementsAre(true, true, false, true, true));
  hand.OnHoldUp();
  EXPECT_THAT(arrows(), Each(false));
  EXPECT_EQ(hand.ActionCount, 2);
  touch(0, 2);
  hand.OnHoldUp();
  EXPECT_EQ(hand.ActionCount, 1);
  touch(1, 2);  // the first one still plays
  hand.OnHoldUp();
  EXPECT_EQ(hand.ActionCount, 1);
}

TEST_F(WaitingRoomTest, AutoTakesWhatBringsMost) {
  // Slots count from 0, and -1 as a card is an empty slot. In the first case card 2 fits two
  // idols, cards 1 and 3 one each. In the second the fitting card 1 is in slot 6, and slot 2, four
  // before it, is expected. An empty hand gives -1.
  struct Case {
    std::vector<int> status, cards;
    int slot;
  };
  for (auto& [status, cards, slot] :
       {Case{{1, 2, 2, 0, 3}, {1, 2, 3, 0}, 1},          // two at once
        {{1, 1, 1, 1, 1}, {2, 3, 4, 5, 6, 7, 1, 2}, 2},  // below it lies the right one
        {{1, 1, 1, 1, 1}, {-1, -1, 4, -1}, 2},           // no choice
        {{1, 1, 1, 1, 1}, {}, -1}}) {
    open(status, cards);
    EXPECT_EQ(room->cardBase->AutoSelectCardId(), slot);
    // Each case opens a new room, so the old one has to go, with a frame to let it.
    room->node().remove();
    game->node().remove();
    frames(1);
  }
}

// Three idols, who have heard less of themselves than expected, and fewer cards than could be played.
TEST_F(WaitingRoomTest, AutoPlaysWhatThereIs) {
  // Idols without a mood of their own start content. The present goes first: 55 each for the last
  // two, nothing for the forgetful one. The script then brings her 36.3 and the others 22.1, and
  // card 3 brings 22.1 to all three. That makes 36.3 + 22.1 = 58.4 and 55 + 22.1 + 22.1 = 99.2.
  // The hand ends up empty after three plays, so neither -1 nor 9 costs one.
  open({4}, {4, 0, -1, 3, 9}, 5, 3);
  game->IsAuto = true;
  for (int i = 0; i < 900 && (!room->cardBase->IsEmpty() || room->cardBase->IsAction); ++i) {
    room->cardBase->OnUpdate();
    frames(1);
  }
  EXPECT_TRUE(room->cardBase->IsEmpty());
  EXPECT_EQ(room->cardBase->ActionCount, 2);
  EXPECT_THAT(passions(), ElementsAre(58.4f, 99.2f, 99.2f));
}

TEST_F(WaitingRoomTest, EveryoneThanksInHerOwnWords) {
  // Each pair of idols is compared once for each card and for the plain answer. An idol or a card
  // outside the table must still get some words, so that no bubble is empty.
  for (int id = 1; id <= 18; ++id)
    for (int card = 0; card <= Thanks::kPlain; ++card)
      for (int other = 1; other < id; ++other) EXPECT_NE(Thanks::line(id, card), Thanks::line(other, card));
  EXPECT_FALSE(Thanks::line(19, 0).empty());
  EXPECT_FALSE(Thanks::line(1, -1).empty());
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
