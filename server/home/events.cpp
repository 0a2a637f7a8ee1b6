/*
 * Derives an event's standing from a player's tallies, the rules and the clock. gain adds points
 * to two tallies, one for the event and one for its round, and gives the rewards they reach.
 * Places come from comparing points with the rivals in the rules, whose strength varies by round
 * but stays the same between requests. closeEvents pays the prizes for places once a round is
 * counted, and later clears its tallies away. The handlers at the end turn all this into screens.
 */
#include "server/home/events.h"

#include "game/api/play/event.h"
#include "platform/values/format.h"
#include "server/home/stories.h"

// Timed events: their points, their ranking, and the screens that tell of them.

namespace server {

// `what` picks which percentage is meant. It counts once for each of the event's photos the player
// has a card of: 10 percent and three such cards make 30.
int Event::bonusOf(const Player& player, int Event::* what) const {
  return this->*what *
         static_cast<int>(std::ranges::count_if(photos, [&](int photo) { return player.card(photo); }));
}

std::vector<std::pair<int, const Event::Rival*>> Event::othersIn(int round) const {
  std::vector<std::pair<int, const Rival*>> others;
  for (auto* list : {&rivals, &rules<EventTable>().rivals})
    for (auto& rival : *list) {
      // The remainder is 0 to 20, so a rival gets 90 to 110 percent of its points. It uses no
      // dice, so a round's table is the same whenever it's asked for. With a round key of 12,
      // level 10 and 1000 points, 1214 % 21 is 17, which makes 107 percent and 1070 points.
      int luck = 90 + (key(round) * 7 + rival->lv * 13 + rival->point) % 21;  // percent
      others.emplace_back(rival->point * luck / 100, rival.get());
    }
  std::ranges::stable_sort(others, std::greater(), [](auto& other) { return other.first; });
  return others;
}

// Counts those with strictly more, so equals share the better place: against 500, 300, 300 and
// 100, a player with 300 is second.
int Event::rankOf(int points, int round) const {
  return 1 + static_cast<int>(
                 std::ranges::count_if(othersIn(round), [&](auto& other) { return other.first > points; }));
}

int Event::loopsFrom() const {
  int from = 0;
  for (auto& reward : points)
    if (!reward->loop) from = std::max(from, reward->point);
  return from;
}

// A reward that doesn't loop is won once. A looping one counts from the highest of those: if that
// is at 1000 and the loop is 200, then 1500 points have won it (1500 - 1000) / 200 = 2 times. A
// looping reward needs points above 0, as they are the divisor.
int Event::timesWon(const Reward& reward, int points) const {
  if (!reward.loop) return points >= reward.point ? 1 : 0;
  return std::max(points - loopsFrom(), 0) / reward.point;
}

int Event::gain(Player& player, Util::SvRewardPack& pack, int points) const {
  // `before` has to be read ahead of the notes below, which add to the tallies. With a bonus of
  // 30, 100 points become 130.
  int before = pointsOf(player), won = points + points * bonusOf(player) / 100;
  if (won <= 0) return 0;
  player.note("event", won, id);  // all rounds, which open its stories
  player.note("event round", won, key(round()));
  player.give(pack, prizeOf(GameDef::PRIZE_TYPE_ITEM, item, won), AddCauseDef::ADV_CLEAR);
  // Gives what lies between the old and the new total, however many steps that is. With a loop of
  // 200 from 1000 on, going from 1300 to 1600 raises timesWon from 1 to 3, so the prize is given
  // twice.
  for (auto& reward : this->points)
    for (int times = timesWon(*reward, before); times < timesWon(*reward, before + won); ++times)
      player.give(pack, *reward->prize, AddCauseDef::EVENT);
  return won;
}

int Event::gainOfChapter(Player& player, Util::SvRewardPack& pack, int rank) const {
  // Has to be asked before the note below, or no chapter would count as the first of the day and
  // get the `daily` factor.
  bool isFirst = player.noted("event chapter", Range::Day, id) == 0;
  player.note("event chapter", 1, id);
  return gain(player, pack, per_rank * rank * (isFirst ? daily : 1));
}

void closeEvents(Player& player) {
  // The keys are gathered first, since the loop below adds to the tallies and erases from them.
  std::vector<int> rounds;
  for (auto& tally : player.tallies)
    if (tally->what == "event round") rounds.push_back(tally->about);
  for (int key : rounds) {
    auto* event = find(rules<EventTable>().list, key / Event::kRounds);
    int round = key % Event::kRounds;
    if (!event || event->counted(round) > now()) continue;
    // This mark keeps the prizes from being sent again while the round is still the event's latest
    // and its tallies stay.
    if (player.noted("event end", Range::Total, key) == 0) {
      player.note("event end", 1, key);
      int rank = event->rankOf(player.noted("event round", Range::Total, key), round);
      for (auto& reward : event->ranks)
        if (reward->first <= rank && rank <= reward->last)
          player.send(*reward->prize, AddCauseDef::EVENT,
                      platform::format("「{0}」で{1}位になりました", event->name, rank));
    }
    // Its page still tells of the last one.
    if (round == event->round()) continue;
    // Both tallies must go together. Without the mark, a points tally left behind would be paid a
    // second time; once the points are gone, the round isn't visited any more. The tally over all
    // rounds has another name and stays.
    auto over = std::ranges::remove_if(player.tallies, [&](auto& tally) {
      return tally->about == key && (tally->what == "event round" || tally->what == "event end");
    });
    player.tallies.erase(over.begin(), over.end());
  }
}

const Event* eventOfGroup(int group) {
  auto& all = rules<EventTable>().list;
  auto found = std::ranges::find(all, group, [](auto& event) { return event->group; });
  return found == all.end() ? nullptr : found->get();
}

const Event* openEventOfGroup(int group) {
  auto* event = eventOfGroup(group);
  return event && event->isOpen() ? event : nullptr;
}

// An open event counts as beginning at 0 and so comes before those still ahead; among these the
// soonest wins. The list must not be empty, since the result is dereferenced at once.
const Event& nextEvent() {
  auto begins = [](auto& event) { return event->isOpen() ? 0 : event->begins(event->round() + 1); };
  return **std::ranges::min_element(rules<EventTable>().list, {}, begins);
}

Records<::HttpRequest::Event::SvEventAbilityBase> eventAbilities() {
  Records<::HttpRequest::Event::SvEventAbilityBase> abilities(0);
  for (auto& event : rules<EventTable>().list) {
    // An event that isn't open is listed with its next round, so the client knows the bonuses
    // ahead of time. The records therefore change when a round ends.
    std::int64_t begins = event->begins(event->isOpen() ? event->round() : event->round() + 1);
    std::int64_t ends = begins + event->days * kDay;
    for (auto [percent, text] : {std::pair(event->percent, "「{0}」のイベントPtが{1}%増える"),
                                 {event->score, "「{0}」の活動のスコアが{1}%上がる"},
                                 {event->lesson, "「{0}」のレッスンの成果が{1}%増える"}})
      for (int photo : event->photos)
        if (percent > 0)
          abilities.push_back(copyOf(::HttpRequest::Event::SvEventAbilityBase{
              photo, begins, ends, platform::format(text, event->name, percent)}));
  }
  return abilities;
}

namespace {

using namespace ::HttpRequest::Event;

const Event& eventOf(int id) {
  auto* event = find(rules<EventTable>().list, id);
  if (!event || !event->isShown()) throw Refused{Code::ERR_OUT_OF_TERM, "このイベントは終了しました。"};
  return *event;
}

// Rounded up: nobody is among the best 0 %.
int percentOf(int rank, int all) { return (rank * 100 + all - 1) / all; }

const PlayerAnswer<EventTopRequest> kTop([](const auto& asked, Player& player) {
  const Event& event = eventOf(asked.id);
  EventTopResponse reply;
  auto info = reply.event_info = std::make_shared<SvEventInfo>();
  info->group_id = event.group;
  info->item_id = event.item;
  info->logo_img = event.logo;
  info->event_img = event.image;
  info->link = event.link;
  info->start_tm = event.begins(event.round());
  info->end_tm = event.ends(event.round());
  info->view_end_tm = info->start_tm + event.view_days * kDay;
  info->is_event_open = info->is_chapter = event.isOpen();
  info->is_rank_calc = event.isCounting();
  info->ability_event = event.bonusOf(player);
  info->ability_score = event.bonusOf(player, &Event::score);
  info->ability_lesson = event.bonusOf(player, &Event::lesson);
  info->event_pt = event.pointsOf(player);
  info->next_prize.clear();
  for (auto& reward : event.points) {
    // Shows one reward, the first in the list's order that is still to be won; a looping one
    // always is. If loops of 200 begin at 1000, a player with 1500 has won two, and the next is
    // due at 1000 + 3 * 200 = 1600.
    int won = event.timesWon(*reward, info->event_pt);
    if (!event.isOpen() || (won > 0 && !reward->loop)) continue;
    info->next_pt = reward->loop ? event.loopsFrom() + (won + 1) * reward->point : reward->point;
    info->next_prize.push_back(reward->prize);
    break;
  }
  info->ranking = event.rankOf(info->event_pt, event.round());
  info->ranking_pct = percentOf(info->ranking, static_cast<int>(event.othersIn(event.round()).size()) + 1);
  info->ability_card.clear();
  for (int photo : event.photos)
    if (auto* card = player.card(photo))
      info->ability_card.push_back(copyOf(SvAbilityCard{card->base_id, card->evo}));
  // Its guide comes once.
  if (player.noted("event guide", Range::Total, event.id) == 0) {
    reply.navi_id = QRVFW::Server::TutorialFlagDef::FREE_EVENT_TYPE_1;
    player.note("event guide", 1, event.id);
  }
  reply.is_story_badge = hasNews(player, &StoryRule::event, event.id);
  return reply;
});

// Everybody, and those around the player.
void showPlaces(EventRankingResponse& reply, const Event& event, const Player& player) {
  constexpr std::ptrdiff_t kAround = 10;
  int points = event.pointsOf(player);
  auto others = event.othersIn(event.round());
  Records<SvEventRankingData> table(0);
  for (auto& [has, rival] : others)
    table.push_back(
        copyOf(SvEventRankingData{.name = rival->name, .pro = rival->pro, .po = has, .lv = rival->lv}));
  // As an index this is the number of rivals with more points, so the player goes in ahead of
  // equals and the table stays sorted. Points of 500, 300, 300 and 100 then get the places 1, 2, 2
  // and 4.
  std::ptrdiff_t place = event.rankOf(points, event.round()) - 1;
  if (points > 0)
    table.insert(table.begin() + place, copyOf(SvEventRankingData{.name = player.user.user_name,
                                                                  .pro = player.profile,
                                                                  .po = points,
                                                                  .lv = player.user.lv,
                                                                  .is_p = true}));
  // Who has as many has the same place.
  for (std::size_t i = 0; i < table.size(); ++i)
    table[i]->ra = i > 0 && table[i]->po == table[i - 1]->po ? table[i - 1]->ra : static_cast<int>(i) + 1;
  reply.top_ranking_data = table;
  reply.user_ranking_data.clear();
  // Up to ten rows on either side, cut off at the ends of the table: index 3 gives rows 0 to 13.
  // Without points the player isn't in the table, and the list stays empty.
  for (auto i = std::max<std::ptrdiff_t>(place - kAround, 0); i <= place + kAround; ++i)
    if (points > 0 && i < std::ssize(table)) reply.user_ranking_data.push_back(table[i]);
}

const PlayerAnswer<EventRankingRequest> kRanking([](const auto& asked, Player& player) {
  const Event& event = eventOf(asked.id);
  auto others = event.othersIn(event.round());
  int points = event.pointsOf(player), all = static_cast<int>(others.size()) + 1;
  EventRankingResponse reply;
  showPlaces(reply, event, player);
  reply.reward.clear();
  // Places are also told as percentages of all, the player included: among 30, places 1 to 3
  // become 4 and 10 percent. The points to beat are those of the rival at the range's last place.
  // A range that reaches the end of the table asks for just 1 point, and its percentage is cut to
  // 100.
  for (auto& reward : event.ranks)
    reply.reward.push_back(copyOf(
        SvEventRankingRewardInfo{.prize = reward->prize,
                                 .border_max = percentOf(reward->first, all),
                                 .border_min = std::min(percentOf(reward->last, all), 100),
                                 .border_max_rank = reward->first,
                                 .border_min_rank = reward->last,
                                 .border_point = reward->last < all ? others[reward->last - 1].first : 1}));
  reply.catalog_list.clear();
  for (auto& reward : event.points) {
    auto entry = std::make_shared<::HttpRequest::ItemShop::SvEventCatalogList>();
    entry->catalog_id = reward->point;
    entry->catalog_name = event.name;
    entry->get_prize = reward->prize;
    entry->cost_item_id = event.item;
    entry->cost_item_num = reward->point;
    entry->user_cost_num = points;
    entry->is_loop = reward->loop;
    reply.catalog_list.push_back(entry);
  }
  auto info = reply.event_ranking_info = std::make_shared<SvEventRankingInfo>();
  info->player_rank_rate = points > 0 ? percentOf(event.rankOf(points, event.round()), all) : 0;
  info->status = event.isOpen()       ? GameDef::EVENT_STATUS_START
                 : event.isCounting() ? GameDef::EVENT_STATUS_AGGR
                                      : GameDef::EVENT_STATUS_END;
  info->logo_img = event.logo;
  info->up_time = now();
  info->start_tm = event.begins(event.round());
  info->end_tm = event.ends(event.round());
  info->link = event.link;
  return reply;
});

}  // namespace
}  // namespace server
