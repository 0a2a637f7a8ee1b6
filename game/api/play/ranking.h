/*
 * Defines what is asked and answered about the leagues: an entry reply with the open leagues and
 * the periods, one reply for each league, and two smaller ones for changes of rank and for icons.
 * Bronze and silver share a reply, while gold has its own, built from rooms, rewards and MVP
 * lists. The records come first because the replies hold them as members. The namespace is also
 * opened in minigame_play.h, so new names must not clash with those there.
 */
#pragma once

#include "game/api/player/home.h"

// The leagues in which the player's units compete for points.

namespace HttpRequest::Rank {

// A period of the rankings, in milliseconds.
struct SvRankingTopInfo {
  FIELDS(start_ts, end_ts, minigame_id)
  std::int64_t start_ts = 0, end_ts = 0;
  int minigame_id = 0;  // below 1: there is no such period
};
// One of the player's units.
struct SvRankingGroupInfo {
  FIELDS(id, icon, gu, pt)
  int id = 0;
  std::string icon;
  int gu = 0, pt = 0;  // grade and points
};
// Entries of both room_list and grade_list in the gold reply, so a change here reaches the two
// lists.
struct SvRankingListInfo {
  FIELDS(id, is_npc, rank, point, lv, name, icon)
  int id = 0;
  bool is_npc = false;
  int rank = 0, point = 0, lv = 0;
  std::string name, icon;
};
struct SvRankingRewardDetail {
  FIELDS(prize, border_max, border_min)
  Shared<Util::SvPrize> prize;
  int border_max = 0, border_min = 0;
};
// The gold reply uses this in two places: singly inside a group's record, and as a list for the
// whole reply.
struct SvRankingRewardInfo {
  FIELDS(grade, detail)
  int grade = 0;
  Records<SvRankingRewardDetail> detail;
};
struct SvRankingGroupGoldInfo {
  FIELDS(group_id, room_id, reward, group_info, room_list, grade_list)
  int group_id = 0, room_id = 0;
  Shared<SvRankingRewardInfo> reward;
  Shared<SvRankingGroupInfo> group_info;
  Records<SvRankingListInfo> room_list, grade_list;
};
struct SvRankingMvpInfo {
  FIELDS(name, lv, point, grade, chara_id, rank)
  std::string name;
  int lv = 0, point = 0, grade = 0, chara_id = 0, rank = 0;
};
// The player's own entry stands apart from the list but has the same type, so both can be read
// alike.
struct SvRankingMvpData {
  FIELDS(my_mvp, mvp_list)
  Shared<SvRankingMvpInfo> my_mvp;
  Records<SvRankingMvpInfo> mvp_list;
};
// Has the same four fields as Minigame::SvMinigameResultRanking, but as a separate type: a change
// to one doesn't reach the other.
struct SvRankingGroupRank {
  FIELDS(id, grade, before_rank, after_rank)
  int id = 0, grade = 0, before_rank = 0, after_rank = 0;
};
struct SvRankingIconList {
  FIELDS(group_id, icon)
  int group_id = 0;
  Records<Util::SvKV_IntStr> icon;
};
struct SvGoldRankingData {
  FIELDS()
};

struct RankingTopResponse : Reply<RankingTopResponse> {
  FIELDS(is_silver, is_gold, is_aggr, now_data, prev_data, next_data, shop_id)
  bool is_silver = false, is_gold = false, is_aggr = false;  // the leagues that are open
  // A record that keeps its default minigame_id of 0 stands for no period, since 0 is below 1.
  // Check that number as well as whether the record is there.
  Shared<SvRankingTopInfo> now_data, prev_data, next_data;
  int shop_id = 0;
};
struct RankingTopRequest : Endpoint<RankingTopRequest, RankingTopResponse> {
  static constexpr EndpointInfo kInfo{"RankingTop.do"};
};

// Also the reply of the silver league through the alias below, so a field added here appears in
// both. Its rewards are Home records, unlike the SvRankingRewardInfo of the gold reply.
struct RankingBronzeInfoResponse : Reply<RankingBronzeInfoResponse> {
  FIELDS(reward_list, group_info)
  Records<Home::SvHomeRecode> reward_list;
  Records<SvRankingGroupInfo> group_info;
};
struct RankingBronzeInfoRequest : Endpoint<RankingBronzeInfoRequest, RankingBronzeInfoResponse> {
  static constexpr EndpointInfo kInfo{"RankingBronzeInfo.do"};
  // A fresh request holds 0, so the sender has to set the value itself.
  FIELDS(type)
  int type = 0;  // always 1, here and below
};

using RankingSilverInfoResponse = RankingBronzeInfoResponse;
// Needs a type of its own even though its field and reply match bronze's, because the endpoint's
// name is a constant of the type.
struct RankingSilverInfoRequest : Endpoint<RankingSilverInfoRequest, RankingSilverInfoResponse> {
  static constexpr EndpointInfo kInfo{"RankingSilverInfo.do"};
  FIELDS(type)
  int type = 0;
};

struct RankingGoldInfoResponse : Reply<RankingGoldInfoResponse> {
  FIELDS(is_silver, is_aggr, info, mvp, update_ts, end_message, reward)
  bool is_silver = false, is_aggr = false;
  Records<SvRankingGroupGoldInfo> info;
  Shared<SvRankingMvpData> mvp;
  std::int64_t update_ts = 0;
  std::string end_message;
  Records<SvRankingRewardInfo> reward;
};
struct RankingGoldInfoRequest : Endpoint<RankingGoldInfoRequest, RankingGoldInfoResponse> {
  static constexpr EndpointInfo kInfo{"RankingGoldInfo.do"};
  FIELDS(type)
  int type = 0;
};

struct RankingGroupRankResponse : Reply<RankingGroupRankResponse> {
  FIELDS(ranking)
  Records<SvRankingGroupRank> ranking;
};
// Without fields it asks about no particular group; the reply tells them apart by the id in each
// record.
struct RankingGroupRankRequest : Endpoint<RankingGroupRankRequest, RankingGroupRankResponse> {
  static constexpr EndpointInfo kInfo{"RankingGroupRank.do"};
};

struct RankingIconListResponse : Reply<RankingIconListResponse> {
  FIELDS(icon_list, icon_group)
  Records<SvRankingIconList> icon_list;
  Records<Util::SvKV_IntInt> icon_group;
};
struct RankingIconListRequest : Endpoint<RankingIconListRequest, RankingIconListResponse> {
  static constexpr EndpointInfo kInfo{"RankingIconList.do"};
  FIELDS(type)
  int type = 0;
};

}  // namespace HttpRequest::Rank
