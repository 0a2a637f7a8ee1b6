/*
 * Shows an event's rankings as a strip above four lists with tabs: rewards for places, top
 * players, the player's own ranking and rewards for points. awake makes the lists, SetData keeps
 * the reply and picks out the player's numbers, and Setup fills the strip and the lists and
 * chooses the tab. The callbacks that fill the rows read from the reply in viewData.res, so it has
 * to be kept for as long as the lists use them.
 */
#include "game/rewards/event/ranking_view.h"

#include "framework/core/time.h"
#include "framework/http/define_game.h"
#include "game/common/loader.h"
#include "game/rewards/event/ranking_cells.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::EventRanking::UI::EventRankingView)

namespace Vexa::Scenes::EventRanking::UI {

using namespace ::HttpRequest::Event;
using platform::Callback;
using platform::Node;
using QRVFW::Server::GameDef;

void EventRankingView::awake() {
  auto make = [this](const RowList::Setting& setting) {
    return std::make_unique<RowList>(content.tabContent, setting,
                                     Callback<>(this, [this] { OnChangeTab(); }));
  };
  rewardList = make(content.rewardList);
  topList = make(content.topList);
  userList = make(content.userList);
  ptRewardList = make(content.ptRewardList);
  content.nonEntryObj->setActive(false);
  head->setActive(false);
}

void EventRankingView::SetData(std::shared_ptr<EventRankingResponse> reply) {
  // Replaces the whole of viewData, so no numbers from an earlier reply stay behind if the player
  // has no row in this one.
  viewData = {std::move(reply)};
  auto& rows = viewData.res->user_ranking_data;
  auto own = std::ranges::find_if(rows, [](auto& row) { return row && row->is_p; });
  if (own == rows.end()) return;
  viewData.userPointNum = (*own)->po;
  viewData.userRankNum = (*own)->ra;
  // The rate comes from the event's info, unlike points and place, which are in the player's row.
  viewData.userRateNum = viewData.res->event_ranking_info->player_rank_rate;
}

void EventRankingView::Setup(Tab tab) {
  SetView();
  // Three of the lists depend on places, so they are covered and not filled while these are
  // counted. The rewards for points don't, and are filled in any case below.
  if (viewData.hasStatus(GameDef::EVENT_STATUS_AGGR)) {
    for (auto* list : {&rewardList, &topList, &userList}) (*list)->Cover();
  } else {
    ShowRewards();
    // Who hasn't entered gets no rows of players; OnChangeTab shows the note on those tabs
    // instead.
    if (viewData.isEntered()) {
      ShowRanking(*topList, viewData.res->top_ranking_data);
      ShowRanking(*userList, viewData.res->user_ranking_data);
    }
  }
  ShowPtRewards();
  (tab == Ranking ? userList : tab == PtReward ? ptRewardList : rewardList)->SetTabSelect();
}

// ---------------------------------------------------------------- the strip above

void EventRankingView::SetView() {
  auto& info = *viewData.res->event_ranking_info;
  // Dashes stand in for each number of a player who hasn't entered: "----Pt" instead of "50Pt".
  auto own = [this](int number) { return viewData.isEntered() ? amount(number) : "----"; };
  auto time = [](std::int64_t time, const char* format) {
    return QRVFW::Common::Time::UnixTime::ConvertDateTimeString(time, format);
  };
  bool isCounted = !viewData.hasStatus(GameDef::EVENT_STATUS_AGGR);
  head->setActive(true);
  Util::Loader::Manager::LoadTexture(info.logo_img + ".png", {}, content.logoImg);
  content.pointText->setText(own(viewData.userPointNum) + "Pt");
  content.rankText->setText(isCounted ? own(viewData.userRankNum) + "位" : "集計中");
  content.rateText->setText(isCounted ? "上位" + own(viewData.userRateNum) + "%" : "");
  content.termText->setText("開催期間:" + time(info.end_tm, "yyyy/MM/dd HH:mm") + "まで");
  content.timeText->node().setActive(viewData.hasStatus(GameDef::EVENT_STATUS_START));
  content.timeText->setText(time(info.up_time, "HH:mm") + "更新");
}

// ---------------------------------------------------------------- the lists

// While places are counted, the cloth says all that there is to say.
void EventRankingView::OnChangeTab() {
  // Before SetData there is no reply, and so no status to go by.
  if (!viewData.res) return;
  bool isCounted = !viewData.hasStatus(GameDef::EVENT_STATUS_AGGR);
  // Only the two tabs with players need the note. The rewards can be looked at without taking
  // part.
  content.nonEntryObj->setActive(isCounted && !viewData.isEntered() && (topList->isOn() || userList->isOn()));
}

void EventRankingView::ShowRewards() {
  auto& rewards = viewData.res->reward;
  rewardList->Show(rewards.size(), {this, [this](int index, Node& row) {
                                      row.component<RewardItemView>()->SetReward(viewData.res->reward[index],
                                                                                 viewData.userRankNum);
                                    }});
}

void EventRankingView::ShowRanking(RowList& list, const ::HttpRequest::Records<SvEventRankingData>& rows) {
  auto own = std::ranges::find_if(rows, [](auto& row) { return row->is_p; });
  // Only the player's own list begins at their row: if that has index 7, the list starts there,
  // while the top list starts at 0. The lists are told apart by address, since both come through
  // here.
  bool isAroundPlayer = &list == userList.get() && own != rows.end();
  // `rows` is captured by reference. It is a part of the reply in viewData and not a local of the
  // caller, so it is still there when rows are filled later.
  list.Show(rows.size(),
            {this, [&rows](int index,
                           Node& row) { row.component<UserInfoItemView>()->SetParameter(*rows[index]); }},
            isAroundPlayer ? static_cast<int>(own - rows.begin()) : 0);
}

// The list begins with what comes next.
void EventRankingView::ShowPtRewards() {
  auto& entries = viewData.res->catalog_list;
  // The highest cost among the entries that don't loop, for the title of those that do. Costs of
  // 100, 300 and 200 give 300, so their order doesn't matter.
  int loopPt = 0;
  for (auto& entry : entries)
    if (!entry->is_loop) loopPt = std::max(loopPt, entry->cost_item_num);
  // The first entry that loops or still costs more than the player has. With 150 points and costs
  // of 100, 200 and 300, the list begins at index 1.
  auto next = std::ranges::find_if(
      entries, [](auto& entry) { return entry->is_loop || entry->user_cost_num < entry->cost_item_num; });
  auto fill = [this, loopPt](int index, Node& row) {
    row.component<PtRewardItemView>()->SetEntry(*viewData.res->catalog_list[index], loopPt);
  };
  ptRewardList->Show(entries.size(), {this, fill}, static_cast<int>(next - entries.begin()));
}

}  // namespace Vexa::Scenes::EventRanking::UI
