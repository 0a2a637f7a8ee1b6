#include "server/home/events.h"

#include "game/api/play/event.h"
#include "platform/values/format.h"

// Timed events: their points, their ranking, and the screens that tell of them.

namespace server {

int Event::bonusOf(const Player& player) const {
  int sum = 0;
  for (auto& ability : master().EventAbility)
    if (ability->start <= now() && now() < ability->end && player.card(ability->card_id)) sum += percent;
  return sum;
}

int Event::rankOf(int points) const {
  return 1 +
         static_cast<int>(std::ranges::count_if(rivals, [&](auto& rival) { return rival->point > points; }));
}

int Event::pointsFor(int rank) const {
  std::vector<int> points;
  for (auto& rival : rivals) points.push_back(rival->point);
  std::ranges::sort(points, std::greater());
  return rank <= static_cast<int>(points.size()) ? points[rank - 1] : 1;
}

int Event::gain(Player& player, Util::SvRewardPack& pack, int points) const {
  int before = pointsOf(player), won = points + points * bonusOf(player) / 100;
  if (won <= 0) return 0;
  player.note("event", won, id);
  player.give(pack, prizeOf(GameDef::PRIZE_TYPE_ITEM, item, won), AddCauseDef::ADV_CLEAR);
  for (auto& reward : this->points)
    if (reward->point > before && reward->point <= before + won)
      player.give(pack, *reward->prize, AddCauseDef::EVENT);
  return won;
}

int Event::gainOfChapter(Player& player, Util::SvRewardPack& pack, int rank) const {
  bool isFirst = player.noted("event chapter", Range::Day, id) == 0;
  player.note("event chapter", 1, id);
  return gain(player, pack, per_rank * rank * (isFirst ? daily : 1));
}

void closeEvents(Player& player) {
  for (auto& event : rules<EventTable>().list) {
    int points = event->pointsOf(player);
    if (event->end > now() || points == 0 || player.noted("event end", Range::Total, event->id)) continue;
    player.note("event end", 1, event->id);
    int rank = event->rankOf(points);
    for (auto& reward : event->ranks)
      if (reward->first <= rank && rank <= reward->last)
        player.send(*reward->prize, AddCauseDef::EVENT,
                    platform::format("「{0}」で{1}位になりました", event->name, rank));
  }
}

const Event* eventOfGroup(int group) {
  auto& all = rules<EventTable>().list;
  auto found = std::ranges::find(all, group, [](auto& event) { return event->group; });
  return found == all.end() ? nullptr : found->get();
}

namespace {

using namespace ::HttpRequest::Event;

const Event& eventOf(int id) {
  auto* event = find(rules<EventTable>().list, id);
  if (!event || event->start > now() || event->view_end <= now())
    throw Refused{Code::ERR_OUT_OF_TERM, "このイベントは終了しました。"};
  return *event;
}

const PlayerAnswer<EventTopRequest> kTop([](const auto& asked, Player& player) {
  const Event& event = eventOf(asked.id);
  EventTopResponse reply;
  auto info = reply.event_info = std::make_shared<SvEventInfo>();
  info->group_id = event.group;
  info->item_id = event.item;
  info->logo_img = event.logo;
  info->event_img = event.image;
  info->link = event.link;
  info->start_tm = event.start;
  info->end_tm = event.end;
  info->view_end_tm = event.view_end;
  info->is_event_open = info->is_chapter = event.isOpen();
  info->ability_event = event.bonusOf(player);
  info->event_pt = event.pointsOf(player);
  info->next_prize.clear();
  for (auto& reward : event.points) {
    if (reward->point <= info->event_pt) continue;
    info->next_pt = reward->point;
    info->next_prize.push_back(reward->prize);
    break;
  }
  info->ranking = event.rankOf(info->event_pt);
  info->ranking_pct = info->ranking * 100 / static_cast<int>(event.rivals.size() + 1);
  info->ability_card.clear();
  for (auto& ability : master().EventAbility)
    if (auto* card = player.card(ability->card_id))
      info->ability_card.push_back(copyOf(SvAbilityCard{card->base_id, card->evo}));
  // Its guide comes once.
  if (player.noted("event guide", Range::Total, event.id) == 0) {
    reply.navi_id = QRVFW::Server::TutorialFlagDef::FREE_EVENT_TYPE_1;
    player.note("event guide", 1, event.id);
  }
  reply.is_story_badge = player.isMarked("event story");
  return reply;
});

// The best, and the player among the neighbours.
void showPlaces(EventRankingResponse& reply, const Event& event, const Player& player) {
  int points = event.pointsOf(player);
  auto own = std::make_shared<SvEventRankingData>();
  own->name = player.user.user_name;
  own->pro = player.profile;
  own->po = points;
  own->lv = player.user.lv;
  own->ra = event.rankOf(points);
  own->is_p = true;
  Records<SvEventRankingData> table(0);
  for (auto& rival : event.rivals) {
    auto row = std::make_shared<SvEventRankingData>();
    row->name = rival->name;
    row->pro = rival->pro;
    row->po = rival->point;
    row->lv = rival->lv;
    row->ra = event.rankOf(rival->point) + (points > rival->point);
    table.push_back(row);
  }
  if (points > 0) table.push_back(own);
  std::ranges::stable_sort(table, std::greater(), [](auto& row) { return row->po; });
  reply.top_ranking_data = pageOf(table, 1, 5);
  reply.user_ranking_data.clear();
  auto place = std::ranges::find(table, own) - table.begin();
  for (auto i = std::max<std::ptrdiff_t>(place - 2, 0);
       i <= place + 2 && i < static_cast<std::ptrdiff_t>(table.size()); ++i)
    if (points > 0) reply.user_ranking_data.push_back(table[i]);
}

const PlayerAnswer<EventRankingRequest> kRanking([](const auto& asked, Player& player) {
  const Event& event = eventOf(asked.id);
  int points = event.pointsOf(player), all = static_cast<int>(event.rivals.size()) + 1;
  EventRankingResponse reply;
  showPlaces(reply, event, player);
  reply.reward.clear();
  for (auto& reward : event.ranks)
    reply.reward.push_back(
        copyOf(SvEventRankingRewardInfo{.prize = reward->prize,
                                        .border_max = reward->first * 100 / all,
                                        .border_min = std::min(reward->last * 100 / all, 100),
                                        .border_max_rank = reward->first,
                                        .border_min_rank = reward->last,
                                        .border_point = event.pointsFor(reward->last)}));
  reply.catalog_list.clear();
  for (auto& reward : event.points) {
    auto entry = std::make_shared<::HttpRequest::ItemShop::SvEventCatalogList>();
    entry->catalog_id = reward->point;
    entry->catalog_name = event.name;
    entry->get_prize = reward->prize;
    entry->cost_item_id = event.item;
    entry->cost_item_num = reward->point;
    entry->user_cost_num = points;
    reply.catalog_list.push_back(entry);
  }
  auto info = reply.event_ranking_info = std::make_shared<SvEventRankingInfo>();
  info->player_rank_rate = points > 0 ? event.rankOf(points) * 100 / all : 0;
  info->status = event.isOpen() ? GameDef::EVENT_STATUS_START : GameDef::EVENT_STATUS_END;
  info->logo_img = event.logo;
  info->up_time = now();
  info->start_tm = event.start;
  info->end_tm = event.end;
  info->link = event.link;
  return reply;
});

}  // namespace
}  // namespace server
