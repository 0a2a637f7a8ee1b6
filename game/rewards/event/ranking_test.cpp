/*
 * Tests what the ranking screen and its rows for points show, on the real prefabs but with replies
 * made here. The screen test gives a reply to SetData and then calls Setup, in the same order as
 * the scene, and looks up nodes by their paths in the prefab after some frames. Both tests walk
 * through a table of cases, and each failure names the case it belongs to.
 */
#include "framework/http/define_game.h"
#include "framework/ui/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/rewards/event/ranking_cells.h"
#include "game/rewards/event/ranking_view.h"

namespace Vexa::Scenes::EventRanking::UI {
namespace {

using namespace ::HttpRequest::Event;
using QRVFW::Server::GameDef;

class RankingTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // What the server tells a player with so many points.
  static std::shared_ptr<EventRankingResponse> reply(int status, int points) {
    auto made = std::make_shared<EventRankingResponse>();
    made->event_ranking_info = std::make_shared<SvEventRankingInfo>();
    made->event_ranking_info->status = status;
    auto row = std::make_shared<SvEventRankingData>();
    row->po = points, row->ra = 2, row->is_p = true;
    // Without points there is no row at all, so SetData finds none of the player's own and sets
    // neither points nor place.
    if (points > 0) made->user_ranking_data.push_back(row);
    return made;
  }
  // A node under a hidden parent counts as unseen, even if it is active itself. The path has to
  // exist in the prefab, since the result is dereferenced.
  bool isSeen(const char* path) const { return screen_->node().find(path)->activeInTree(); }

  platform::Ref<EventRankingView> screen_ =
      QRVFW::uGUI::Manager::Create<EventRankingView>("Prefabs/Scenes/Event/Ranking/UI/ui_event_ranking");
};

// One note at a time: that places are counted, or that the player has none.
TEST_F(RankingTest, TellsWhyThereAreNoPlaces) {
  // With 0 points the note belongs to the Ranking tab, not to RankReward, and 50 points make it go
  // away. While places are counted the cloth takes its place, with or without points; after the
  // end the note is back.
  struct {
    int status, points;
    Tab tab;
    bool isCounting, isMissing;
  } cases[] = {{GameDef::EVENT_STATUS_START, 0, Ranking, false, true},
               {GameDef::EVENT_STATUS_START, 0, RankReward, false, false},
               {GameDef::EVENT_STATUS_START, 50, Ranking, false, false},
               {GameDef::EVENT_STATUS_AGGR, 0, Ranking, true, false},
               {GameDef::EVENT_STATUS_AGGR, 50, Ranking, true, false},
               {GameDef::EVENT_STATUS_END, 0, Ranking, false, true}};
  for (auto& [status, points, tab, isCounting, isMissing] : cases) {
    SCOPED_TRACE(std::to_string(status) + " with " + std::to_string(points));
    // A new screen for each case, so that no note or cloth from the case before can be mistaken
    // for this one's.
    screen_ =
        QRVFW::uGUI::Manager::Create<EventRankingView>("Prefabs/Scenes/Event/Ranking/UI/ui_event_ranking");
    screen_->SetData(reply(status, points));
    screen_->Setup(tab);
    frames(2);
    EXPECT_EQ(isSeen("around/cloth"), isCounting);
    EXPECT_EQ(isSeen("no_entry"), isMissing);
    // Points are shown even while places are counted, so this depends on the points alone and not
    // on the status.
    EXPECT_EQ(textAt(screen_->node(), "head/points/value"), points > 0 ? "50Pt" : "----Pt");
    screen_->node().remove();
  }
}

// Rows are used again for other entries.
TEST_F(RankingTest, WhatHasBeenReachedIsGrey) {
  auto row = QRVFW::uGUI::Manager::Create<PtRewardItemView>(
      "Prefabs/Scenes/Event/Ranking/UI/cell_event_pt_reward_item");
  ::HttpRequest::ItemShop::SvEventCatalogList entry;
  entry.get_prize = std::make_shared<::HttpRequest::Util::SvPrize>();
  entry.get_prize->type = GameDef::PRIZE_TYPE_ITEM, entry.get_prize->id = 1, entry.get_prize->num = 5;
  entry.cost_item_num = 100;
  // The same row goes from reached to open and back again, so a mark that is only ever switched on
  // would fail at 99. The last case has 500 points for a cost of 100, but it loops and so is never
  // done.
  struct {
    int points;
    bool loops, isReached;
  } cases[] = {{100, false, true}, {99, false, false}, {100, false, true}, {500, true, false}};
  for (auto& [points, loops, isReached] : cases) {
    entry.user_cost_num = points, entry.is_loop = loops;
    row->SetEntry(entry, 100);
    frames(1);
    // Both parts have to change together; one left over from the entry before fails here.
    for (const char* part : {"own", "stamp"})
      EXPECT_EQ(row->node().find(part)->activeInTree(), isReached) << part << " with " << points;
  }
}

}  // namespace
}  // namespace Vexa::Scenes::EventRanking::UI
