/*
 * Keeps the weekly contest of the player's units with the units of the town, whose points are
 * fixed in the master data. compete turns the scores of a game into points, compares the places
 * before and after, and sends the silver prizes that were reached. closeWeek settles a finished
 * week: silver units may rise to gold, and gold units get medals. The standing isn't stored as a
 * table but worked out from the player's notes whenever it is needed, by the same functions for
 * the pages and for the prizes.
 */
#include "server/play/rankings.h"

#include "game/api/play/ranking.h"
#include "platform/values/format.h"
#include "server/play/progress.h"

// The table in which the player's units and the others of the town compete week by week, and its two stages.

namespace server {
namespace {

using namespace ::HttpRequest::Rank;

// The numbers of the contest, read through rules<RankingRules>().
struct RankingRules {
  static constexpr const char* kFile = "rankings";
  // A prize for reaching this place or a better one, once in a week.
  struct Silver {
    FIELDS(rank, prize)
    int rank = 0;
    std::shared_ptr<Util::SvPrize> prize;
  };
  // A range of places, both ends included, and the medals for it, which are multiplied by the
  // grade.
  struct Gold {
    FIELDS(first, last, num)
    int first = 0, last = 0, num = 0;
  };
  // A silver unit rises if it ends a week at the place "rise" or better. A gold unit's points are
  // multiplied by "times" in the week's own mini-game.
  FIELDS(rise, shop, times, minigames, grades, end_message, silver, gold)
  int rise = 0, shop = 0, times = 1;
  // The mini-games take turns week by week. The grades are the total points from which each one
  // begins.
  Array<int> minigames, grades;
  std::string end_message;
  Records<Silver> silver;
  Records<Gold> gold;
};

// It has to stay 0, because addRewards takes a grade of 0 for the silver stage.
constexpr int kSilverGrade = 0;
constexpr int kUnitGroups = 200;  // the character group of a unit is its id and this
// closeWeek writes the "league" note under this number and isGold reads it, so unit 3 is 103 in
// both.
constexpr int kUnitNumber = 100;  // and what is counted for it, its id and this
constexpr std::int64_t kWeek = 7 * kDay;

// The pointers lead into the master data and own nothing.
std::vector<const Chara::SvCharaUnitBase*> ownUnits() {
  std::vector<const Chara::SvCharaUnitBase*> units;
  for (auto& unit : master().Unit)
    if (!unit->is_npc) units.push_back(unit.get());
  return units;
}
// The points of a week, by the player's units.
using Points = std::map<int, int>;
Points pointsOf(const Player& player) {
  Points points;
  // Every unit of the player gets an entry, even with 0 points. rankOf and groupInfo rely on that
  // when they use at().
  for (auto* unit : ownUnits()) points[unit->id] = player.noted("unit points", Range::Week, unit->id);
  return points;
}
bool isGold(const Player& player, int unit) {
  return player.noted("league", Range::Total, unit + kUnitNumber) > 0;
}
int gradeOf(const Player& player, int unit) {
  // In gold the grade is the number of limits that the total has reached: with limits 0, 500 and
  // 2000, a total of 700 is grade 2. The first limit has to be one that a risen unit has already
  // met, or the 0 would read as silver.
  if (!isGold(player, unit)) return kSilverGrade;
  int all = player.noted("unit points", Range::Total, unit);
  return static_cast<int>(
      std::ranges::count_if(rules<RankingRules>().grades, [&](int from) { return from <= all; }));
}

// Equal points share a place.
int rankOf(const Points& all, int unit) {
  // The place is one more than the number of units with strictly more points, so the unit never
  // counts itself. Points of 50, 40, 40 and 30 give the places 1, 2, 2 and 4. The unit must be in
  // the map, or at() throws.
  int points = all.at(unit);
  return 1 + static_cast<int>(
                 std::ranges::count_if(master().NpcUnit, [&](auto& rival) { return rival->pt > points; }) +
                 std::ranges::count_if(all, [&](auto& own) { return own.second > points; }));
}

std::shared_ptr<SvRankingGroupInfo> groupInfo(const Player& player, const Chara::SvCharaUnitBase& unit) {
  return copyOf(
      SvRankingGroupInfo{unit.id, unit.icon_m, gradeOf(player, unit.id), pointsOf(player).at(unit.id)});
}

// A week's mini-game; weeks begin on Monday.
std::shared_ptr<SvRankingTopInfo> week(int shift) {
  auto& games = rules<RankingRules>().minigames;
  // Ends of weeks lie a whole week apart, so the number below grows by one each time and the games
  // follow in turn without anything being stored. With three games, weeks 2900, 2901 and 2902 take
  // the games at 2, 0 and 1. The list must not be empty, as the remainder would have no divisor.
  std::int64_t end = endOf(Range::Week) + shift * kWeek;
  std::size_t number = static_cast<std::size_t>(end / kWeek);
  return copyOf(SvRankingTopInfo{end - kWeek, end, games[number % games.size()]});
}

const PlayerAnswer<RankingTopRequest> kTop([](const auto&, Player& player) {
  RankingTopResponse reply;
  // Both flags can be true, when some units have risen and others haven't.
  for (auto* unit : ownUnits()) (isGold(player, unit->id) ? reply.is_gold : reply.is_silver) = true;
  reply.now_data = week(0);
  reply.prev_data = week(-1);
  reply.next_data = week(1);
  reply.shop_id = rules<RankingRules>().shop;
  return reply;
});

Util::SvPrize medals(const RankingRules::Gold& place, int grade) {
  // A place worth 10 medals gives 30 at grade 3.
  return prizeOf(GameDef::PRIZE_TYPE_ITEM, ItemDef::RANKING_MEDAL, place.num * grade);
}

// What a unit can win in the stage that it plays in, from the first place down.
void addRewards(Records<Home::SvHomeRecode>& list, const Player& player, int unit) {
  auto add = [&](int rank, std::shared_ptr<Util::SvPrize> prize) {
    auto reward = std::make_shared<Home::SvHomeRecode>();
    // The id joins unit and place, as 310 for unit 3 and place 10. compete notes a silver prize
    // under the same number, so both must be changed together, and places have to stay below 100
    // to keep the ids apart.
    reward->id = unit * 100 + rank;
    reward->chara = unit;
    reward->max = rank;
    reward->text = platform::format("{0}位以内に入る", rank);
    reward->prize = std::move(prize);
    list.push_back(reward);
    return reward;
  };
  if (int grade = gradeOf(player, unit)) {
    // For a range of places the last one is shown, as that is the one to reach.
    for (auto& place : rules<RankingRules>().gold) add(place->last, copyOf(medals(*place, grade)));
    return;
  }
  for (auto& rule : rules<RankingRules>().silver) {
    // The prize is shared with the rules, not copied, so it must not be changed through the
    // reward.
    auto reward = add(rule->rank, rule->prize);
    // The note counts for the week, so the reward is open again in the next one.
    if (player.noted("silver", Range::Week, reward->id)) reward->state = GameDef::MISSION_STATE_COMPLETE;
  }
}

// A unit that has risen keeps its place in the table.
template <class Request>
typename Request::ReplyRecord silver(const Request& asked, Player& player) {
  typename Request::ReplyRecord reply;
  reply.group_info.clear();
  reply.reward_list.clear();
  // Only units compete here; for other types the lists stay empty.
  if (asked.type != GameDef::RANKING_TYPE_UNIT) return reply;
  for (auto* unit : ownUnits()) {
    reply.group_info.push_back(groupInfo(player, *unit));
    addRewards(reply.reward_list, player, unit->id);
  }
  return reply;
}
// Bronze and silver give the same answer, which differs only in the type of the reply.
const PlayerAnswer<RankingBronzeInfoRequest> kBronze(silver<RankingBronzeInfoRequest>);
const PlayerAnswer<RankingSilverInfoRequest> kSilver(silver<RankingSilverInfoRequest>);

// Describes all ranges of places for one grade, with the medals already multiplied.
std::shared_ptr<SvRankingRewardInfo> goldReward(int grade) {
  auto info = copyOf(SvRankingRewardInfo{.grade = grade});
  for (auto& rule : rules<RankingRules>().gold)
    info->detail.push_back(
        copyOf(SvRankingRewardDetail{copyOf(medals(*rule, grade)), rule->first, rule->last}));
  return info;
}

// All units of the town by their points.
Records<SvRankingListInfo> table(const Player& player) {
  Records<SvRankingListInfo> all(0);
  Points points = pointsOf(player);
  // The units of the player go in first, and the sort is stable, so they stand above rivals with
  // equal points.
  for (auto* unit : ownUnits())
    all.push_back(copyOf(SvRankingListInfo{unit->id, false, rankOf(points, unit->id), points[unit->id],
                                           player.user.lv, unit->name, unit->icon_m}));
  for (auto& rival : master().NpcUnit)
    if (auto* base = find(master().Unit, rival->id))
      all.push_back(
          copyOf(SvRankingListInfo{rival->id, true, 0, rival->pt, rival->lv, base->name, base->icon_m}));
  std::ranges::stable_sort(all, std::greater(), [](auto& row) { return row->point; });
  // This needs the sorted order: a row takes the place of the one above if their points are equal,
  // otherwise its position. 90, 70, 70, 50 become 1, 2, 2, 4. It replaces the places that were
  // filled in above, for rivals too.
  for (std::size_t i = 0; i < all.size(); ++i)
    all[i]->rank = i > 0 && all[i - 1]->point == all[i]->point ? all[i - 1]->rank : static_cast<int>(i) + 1;
  return all;
}

const PlayerAnswer<RankingGoldInfoRequest> kGold([](const auto& asked, Player& player) {
  RankingGoldInfoResponse reply;
  reply.info.clear();
  if (asked.type != GameDef::RANKING_TYPE_UNIT) return reply;
  for (auto* unit : ownUnits()) {
    // A silver unit only sets the flag; the details are for gold units.
    if (!isGold(player, unit->id)) {
      reply.is_silver = true;
      continue;
    }
    auto info = std::make_shared<SvRankingGroupGoldInfo>();
    info->group_id = kUnitGroups + unit->id;
    info->group_info = groupInfo(player, *unit);
    info->room_id = info->group_info->gu;
    info->reward = goldReward(info->group_info->gu);
    // There is one town, so both lists show the same table.
    info->room_list = info->grade_list = table(player);
    reply.info.push_back(info);
  }
  auto mvp = reply.mvp = std::make_shared<SvRankingMvpData>();
  for (auto& idol : player.charas) {
    int points = player.noted("idol points", Range::Week, idol->id);
    // The best idol of the week is kept. With equal points the first one stays, and idols without
    // points don't count, so there may be no best at all and the list is then empty.
    if (points == 0 || (mvp->my_mvp && mvp->my_mvp->point >= points)) continue;
    mvp->my_mvp = copyOf(SvRankingMvpInfo{player.user.user_name, player.user.lv, points, 0, idol->id, 1});
  }
  mvp->mvp_list.clear();
  if (mvp->my_mvp) mvp->mvp_list.push_back(mvp->my_mvp);
  // The prizes of all grades are sent, even if no unit of the player is in gold yet.
  for (int grade = 1; grade <= static_cast<int>(rules<RankingRules>().grades.size()); ++grade)
    reply.reward.push_back(goldReward(grade));
  reply.update_ts = now();
  reply.end_message = rules<RankingRules>().end_message;
  return reply;
});

const PlayAnswer<RankingGroupRankRequest> kRanks([](const auto&, Player& player, Progress& progress) {
  RankingGroupRankResponse reply;
  Records<Util::SvKV_IntInt> ranks(0);
  Points points = pointsOf(player);
  for (auto* unit : ownUnits()) {
    int rank = rankOf(points, unit->id);
    // A unit that was never told before gets its present place as the old one, so it shows no
    // movement.
    auto old = std::ranges::find(progress.ranks, unit->id, [](auto& old) { return old->k; });
    reply.ranking.push_back(copyOf(SvRankingGroupRank{unit->id, gradeOf(player, unit->id),
                                                      old == progress.ranks.end() ? rank : (*old)->v, rank}));
    ranks.push_back(copyOf(Util::SvKV_IntInt{unit->id, rank}));
  }
  // The places just told become the old ones for the next request, so a move from 8 to 5 is
  // reported once and is then 5 and 5. They are replaced after the loop because it still reads the
  // old ones.
  progress.ranks = ranks;
  return reply;
});

// What each unit can bear: the icons that everybody has, and those that were won.
const PlayerAnswer<RankingIconListRequest> kIcons([](const auto& asked, Player& player) {
  RankingIconListResponse reply;
  reply.icon_list.clear();
  reply.icon_group.clear();
  if (asked.type != GameDef::RANKING_TYPE_UNIT) return reply;
  for (auto& icon : master().RankingIcon)
    reply.icon_group.push_back(copyOf(Util::SvKV_IntInt{icon->id, icon->group}));
  for (auto* unit : ownUnits()) {
    auto list = copyOf(SvRankingIconList{unit->id});
    // Whether an icon was won depends on the player and not on the unit, so each unit gets the
    // same choice.
    for (auto& icon : master().RankingIcon)
      if (icon->group == 1 || player.owns(GameDef::PRIZE_TYPE_RANK_ICON, icon->id))
        list->icon.push_back(copyOf(Util::SvKV_IntStr{icon->id, icon->file}));
    reply.icon_list.push_back(list);
  }
  return reply;
});

}  // namespace

Records<SvUnitRankingData> compete(Player& player, int game, const Array<int>& charas,
                                   const Array<int>& scores, int pointScore) {
  const RankingRules& rule = rules<RankingRules>();
  // The finished week is settled before new points are noted. A unit that rises by it already
  // counts as gold below.
  closeWeek(player);
  // This has to be taken before the notes, as it is what the new places are compared with.
  Points before = pointsOf(player);
  for (auto* unit : ownUnits()) {
    int points = 0;
    for (std::size_t i = 0; i < charas.size(); ++i) {
      auto* idol = find(master().Character, charas[i]);
      // Scores belong to the idols by position, so there must be one for each. Every idol's score
      // is divided on its own and the rest is dropped: with 100 for a point, 250 and 199 give 2 +
      // 1 = 3 points, not 4. pointScore must not be 0.
      if (idol && idol->unit_id == unit->id) points += scores[i] / pointScore;
    }
    if (isGold(player, unit->id) && week(0)->minigame_id == game) points *= rule.times;
    // One note serves both counts: pointsOf reads it for the week, gradeOf in total.
    if (points > 0) player.note("unit points", points, unit->id);
  }

  Records<SvUnitRankingData> risen(0);
  Points after = pointsOf(player);
  // A second loop, because the places depend on the new points of all units together.
  for (auto* unit : ownUnits()) {
    int oldPoints = before[unit->id], points = after[unit->id];
    if (points == oldPoints) continue;
    int oldRank = rankOf(before, unit->id), rank = rankOf(after, unit->id);
    if (rank < oldRank)
      risen.push_back(copyOf(SvUnitRankingData{rank, oldRank, kUnitGroups + unit->id, oldPoints, points}));
    if (isGold(player, unit->id)) continue;
    for (auto& place : rule.silver) {
      int reward = unit->id * 100 + place->rank;
      // A good place wins the lesser ones too: with prizes for 3, 5 and 10, reaching place 4 gives
      // those for 5 and 10. The note keeps each from being sent again in the same week.
      if (rank > place->rank || player.noted("silver", Range::Week, reward)) continue;
      player.note("silver", 1, reward);
      player.send(*place->prize, AddCauseDef::RECODE,
                  platform::format("{0}がランキング{1}位以内に入りました", unit->name, place->rank));
    }
  }
  return risen;
}

void closeWeek(Player& player) {
  const RankingRules& rule = rules<RankingRules>();
  Points points;
  // All units are collected first, because rankOf compares each with the others.
  for (auto* unit : ownUnits()) points[unit->id] = player.closed("unit points", Range::Week, unit->id);
  for (auto* unit : ownUnits()) {
    // A unit without points in that week neither rises nor wins, whatever its place would be.
    if (points[unit->id] == 0) continue;
    int rank = rankOf(points, unit->id), grade = gradeOf(player, unit->id);
    if (!isGold(player, unit->id)) {
      // A unit that rises gets no medals for that week, as it was still in silver; the note makes
      // isGold true from then on.
      if (rank > rule.rise) continue;
      player.note("league", 1, unit->id + kUnitNumber);
      player.mark("ranking", kUnitGroups + unit->id);
      continue;
    }
    for (auto& place : rule.gold)
      if (place->first <= rank && rank <= place->last)
        player.send(medals(*place, grade), AddCauseDef::RECODE,
                    platform::format("{0}がランキングで{1}位になりました", unit->name, rank));
  }
}

}  // namespace server
