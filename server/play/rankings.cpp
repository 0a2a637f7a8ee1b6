#include "server/play/rankings.h"

#include "game/api/play/ranking.h"
#include "platform/values/format.h"
#include "server/play/progress.h"

// The leagues in which the player's units compete week by week.

namespace server {
namespace {

using namespace ::HttpRequest::Rank;

struct RankingRules {
  static constexpr const char* kFile = "rankings";
  struct Silver {
    FIELDS(rank, prize)
    int rank = 0;
    std::shared_ptr<Util::SvPrize> prize;
  };
  struct Gold {
    FIELDS(first, last, num)
    int first = 0, last = 0, num = 0;
  };
  FIELDS(rise, shop, minigames, grades, end_message, silver, gold)
  int rise = 0, shop = 0;
  Array<int> minigames, grades;
  std::string end_message;
  Records<Silver> silver;
  Records<Gold> gold;
};

constexpr int kSilverGrade = 0;
constexpr int kUnitGroups = 200;  // the character group of a unit is its id and this
constexpr std::int64_t kWeek = 7 * kDay;

std::vector<const Chara::SvCharaUnitBase*> ownUnits() {
  std::vector<const Chara::SvCharaUnitBase*> units;
  for (auto& unit : master().Unit)
    if (!unit->is_npc) units.push_back(unit.get());
  return units;
}
int pointsOf(const Player& player, int unit) { return player.noted("unit points", Range::Week, unit); }
bool isGold(const Player& player, int unit) { return player.noted("league", Range::Total, unit) > 0; }
int gradeOf(const Player& player, int unit) {
  if (!isGold(player, unit)) return kSilverGrade;
  int all = player.noted("unit points", Range::Total, unit);
  return static_cast<int>(
      std::ranges::count_if(rules<RankingRules>().grades, [&](int from) { return from <= all; }));
}

// Among the rivals of its grade.
int rankOf(const Player& player, int unit, int points) {
  int grade = gradeOf(player, unit);
  return 1 + static_cast<int>(std::ranges::count_if(
                 master().NpcUnit, [&](auto& rival) { return rival->gu == grade && rival->pt > points; }));
}
int rankOf(const Player& player, int unit) { return rankOf(player, unit, pointsOf(player, unit)); }

std::shared_ptr<SvRankingGroupInfo> groupInfo(const Player& player, const Chara::SvCharaUnitBase& unit) {
  return copyOf(
      SvRankingGroupInfo{unit.id, unit.icon_m, gradeOf(player, unit.id), pointsOf(player, unit.id)});
}

// A week's mini-game; weeks begin on Monday.
std::shared_ptr<SvRankingTopInfo> week(int shift) {
  auto& games = rules<RankingRules>().minigames;
  std::int64_t end = endOf(Range::Week) + shift * kWeek;
  std::size_t number = static_cast<std::size_t>(end / kWeek);
  return copyOf(SvRankingTopInfo{end - kWeek, end, games[number % games.size()]});
}

const PlayerAnswer<RankingTopRequest> kTop([](const auto&, Player& player) {
  RankingTopResponse reply;
  for (auto* unit : ownUnits()) (isGold(player, unit->id) ? reply.is_gold : reply.is_silver) = true;
  reply.now_data = week(0);
  reply.prev_data = week(-1);
  reply.next_data = week(1);
  reply.shop_id = rules<RankingRules>().shop;
  return reply;
});

template <class Request>
typename Request::ReplyRecord silver(const Request& asked, Player& player) {
  typename Request::ReplyRecord reply;
  reply.group_info.clear();
  reply.reward_list.clear();
  if (asked.type != GameDef::RANKING_TYPE_UNIT) return reply;
  for (auto* unit : ownUnits()) {
    if (isGold(player, unit->id)) continue;
    reply.group_info.push_back(groupInfo(player, *unit));
    for (auto& rule : rules<RankingRules>().silver) {
      auto reward = std::make_shared<Home::SvHomeRecode>();
      reward->id = unit->id * 100 + rule->rank;
      reward->chara = unit->id;
      reward->max = rule->rank;
      reward->text = platform::format("{0}位以内に入る", rule->rank);
      reward->prize = rule->prize;
      if (player.noted("silver", Range::Total, reward->id)) reward->state = GameDef::MISSION_STATE_COMPLETE;
      reply.reward_list.push_back(reward);
    }
  }
  return reply;
}
const PlayerAnswer<RankingBronzeInfoRequest> kBronze(silver<RankingBronzeInfoRequest>);
const PlayerAnswer<RankingSilverInfoRequest> kSilver(silver<RankingSilverInfoRequest>);

std::shared_ptr<SvRankingRewardInfo> goldReward(int grade) {
  auto info = copyOf(SvRankingRewardInfo{.grade = grade});
  for (auto& rule : rules<RankingRules>().gold)
    info->detail.push_back(copyOf(SvRankingRewardDetail{
        copyOf(prizeOf(GameDef::PRIZE_TYPE_ITEM, ItemDef::RANKING_MEDAL, rule->num * grade)), rule->first,
        rule->last}));
  return info;
}

const PlayerAnswer<RankingGoldInfoRequest> kGold([](const auto& asked, Player& player) {
  RankingGoldInfoResponse reply;
  reply.info.clear();
  if (asked.type != GameDef::RANKING_TYPE_UNIT) return reply;
  for (auto* unit : ownUnits()) {
    if (!isGold(player, unit->id)) {
      reply.is_silver = true;
      continue;
    }
    auto info = std::make_shared<SvRankingGroupGoldInfo>();
    info->group_id = kUnitGroups + unit->id;
    info->group_info = groupInfo(player, *unit);
    info->room_id = info->group_info->gu;
    info->reward = goldReward(info->group_info->gu);
    info->room_list.push_back(
        copyOf(SvRankingListInfo{unit->id, false, rankOf(player, unit->id), info->group_info->pt,
                                 player.user.lv, unit->name, unit->icon_m}));
    for (auto& rival : master().NpcUnit) {
      auto* base = find(master().Unit, rival->id);
      if (rival->gu == info->group_info->gu && base)
        info->room_list.push_back(
            copyOf(SvRankingListInfo{rival->id, true, 0, rival->pt, rival->lv, base->name, base->icon_m}));
    }
    std::ranges::stable_sort(info->room_list, std::greater(), [](auto& row) { return row->point; });
    for (std::size_t i = 0; i < info->room_list.size(); ++i) {
      auto& row = *info->room_list[i];
      row.rank = i > 0 && info->room_list[i - 1]->point == row.point ? info->room_list[i - 1]->rank
                                                                     : static_cast<int>(i) + 1;
    }
    info->grade_list = info->room_list;
    reply.info.push_back(info);
  }
  auto mvp = reply.mvp = std::make_shared<SvRankingMvpData>();
  for (auto& idol : player.charas) {
    int points = player.noted("idol points", Range::Week, idol->id);
    if (points == 0 || (mvp->my_mvp && mvp->my_mvp->point >= points)) continue;
    mvp->my_mvp = copyOf(SvRankingMvpInfo{player.user.user_name, player.user.lv, points, 0, idol->id, 1});
  }
  mvp->mvp_list.clear();
  if (mvp->my_mvp) mvp->mvp_list.push_back(mvp->my_mvp);
  for (int grade = 1; grade <= static_cast<int>(rules<RankingRules>().grades.size()); ++grade)
    reply.reward.push_back(goldReward(grade));
  reply.update_ts = now();
  reply.end_message = rules<RankingRules>().end_message;
  return reply;
});

const PlayAnswer<RankingGroupRankRequest> kRanks([](const auto&, Player& player, Progress& progress) {
  RankingGroupRankResponse reply;
  Records<Util::SvKV_IntInt> ranks(0);
  for (auto* unit : ownUnits()) {
    int rank = rankOf(player, unit->id);
    auto old = std::ranges::find(progress.ranks, unit->id, [](auto& old) { return old->k; });
    reply.ranking.push_back(copyOf(SvRankingGroupRank{unit->id, gradeOf(player, unit->id),
                                                      old == progress.ranks.end() ? rank : (*old)->v, rank}));
    ranks.push_back(copyOf(Util::SvKV_IntInt{unit->id, rank}));
  }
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
    for (auto& icon : master().RankingIcon)
      if (icon->group == 1 || player.owns(GameDef::PRIZE_TYPE_RANK_ICON, icon->id))
        list->icon.push_back(copyOf(Util::SvKV_IntStr{icon->id, icon->file}));
    reply.icon_list.push_back(list);
  }
  return reply;
});

}  // namespace

Records<SvUnitRankingData> compete(Player& player, const Array<int>& charas, const Array<int>& scores,
                                   int pointScore) {
  closeWeek(player);
  Records<SvUnitRankingData> risen(0);
  for (auto* unit : ownUnits()) {
    int points = 0;
    for (std::size_t i = 0; i < charas.size(); ++i) {
      auto* idol = find(master().Character, charas[i]);
      if (idol && idol->unit_id == unit->id) points += scores[i] / pointScore;
    }
    if (points == 0) continue;
    int before = pointsOf(player, unit->id), oldRank = rankOf(player, unit->id);
    player.note("unit points", points, unit->id);
    int rank = rankOf(player, unit->id);
    if (rank < oldRank)
      risen.push_back(
          copyOf(SvUnitRankingData{rank, oldRank, kUnitGroups + unit->id, before, before + points}));
    if (isGold(player, unit->id)) continue;
    for (auto& rule : rules<RankingRules>().silver) {
      int reward = unit->id * 100 + rule->rank;
      if (rank > rule->rank || player.noted("silver", Range::Total, reward)) continue;
      player.note("silver", 1, reward);
      player.send(*rule->prize, AddCauseDef::RECODE,
                  platform::format("{0}がランキング{1}位以内に入りました", unit->name, rule->rank));
    }
  }
  return risen;
}

void closeWeek(Player& player) {
  const RankingRules& rule = rules<RankingRules>();
  for (auto* unit : ownUnits()) {
    int points = player.closed("unit points", Range::Week, unit->id);
    if (points == 0) continue;
    int rank = rankOf(player, unit->id, points), grade = gradeOf(player, unit->id);
    if (!isGold(player, unit->id)) {
      if (rank > rule.rise) continue;
      player.note("league", 1, unit->id);
      player.mark("ranking", kUnitGroups + unit->id);
      continue;
    }
    for (auto& place : rule.gold)
      if (place->first <= rank && rank <= place->last)
        player.send(prizeOf(GameDef::PRIZE_TYPE_ITEM, ItemDef::RANKING_MEDAL, place->num * grade),
                    AddCauseDef::RECODE,
                    platform::format("{0}がランキングで{1}位になりました", unit->name, rank));
  }
}

}  // namespace server
