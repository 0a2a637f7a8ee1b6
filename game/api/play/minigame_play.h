#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/player.h"

// The start and the result of a mini-game.

namespace HttpRequest::Rank {

// What the play changed for a group of idols.
struct SvUnitRankingData {
  FIELDS(after_rank, before_rank, group_id, before_point, after_point)
  int after_rank = 0, before_rank = 0, group_id = 0, before_point = 0, after_point = 0;
};

}  // namespace HttpRequest::Rank

namespace HttpRequest::Event {

struct SvEventPointPrize {
  FIELDS(before_pt, after_pt, add_pt, ability_pt, ability_rate, prize)
  int before_pt = 0, after_pt = 0, add_pt = 0;
  int ability_pt = 0, ability_rate = 0;  // won by special effects, and their percentage
  Shared<Util::SvRewardPack> prize;
};

}  // namespace HttpRequest::Event

namespace HttpRequest::Minigame {

struct SvMinigameResult {
  FIELDS(new_score, old_high_score, link_skill_score, rank_coin, rank)
  std::int64_t new_score = 0, old_high_score = 0;
  std::int64_t link_skill_score = 0;  // part of `new_score`
  int rank_coin = 0, rank = 0;
};
struct SvMinigameResultChara {
  FIELDS(score, point, old_point, highscore, is_new, is_mvp)
  int score = 0, point = 0, old_point = 0, highscore = 0;
  bool is_new = false, is_mvp = false;
};
struct SvMinigameResultRanking {
  FIELDS(id, grade, before_rank, after_rank)
  int id = 0, grade = 0, before_rank = 0, after_rank = 0;
};
struct SvMinigameReward {
  FIELDS(clear_prize, drop_prize, rank_prize, prize_list)
  Shared<Util::SvPrize> clear_prize;
  Records<Util::SvPrize> drop_prize, rank_prize;
  Shared<Util::SvRewardPack> prize_list;  // all of it, as the player's data takes it
};

struct MinigameStartResponse : Reply<MinigameStartResponse> {
  FIELDS(mgm_stm, now_sp)
  Shared<User::SvUserAp> mgm_stm;
  int now_sp = 0;
};
struct MinigameStartRequest : Endpoint<MinigameStartRequest, MinigameStartResponse> {
  static constexpr EndpointInfo kInfo{"MinigameStart.do"};
  FIELDS(is_adv)
  int is_adv = 0;  // 1: it belongs to a chapter
};

struct MinigameResultResponse : Reply<MinigameResultResponse> {
  FIELDS(unit_rank_local_list, prize, result, chara_result, result_ranking, update_time, now_sp, event_data,
         unlock_text_list, item_list)
  Records<Rank::SvUnitRankingData> unit_rank_local_list;
  Shared<SvMinigameReward> prize;
  Shared<SvMinigameResult> result;
  Records<SvMinigameResultChara> chara_result;  // one for each of the request's `chara_ids`
  Records<SvMinigameResultRanking> result_ranking;
  std::int64_t update_time = 0;
  int now_sp = 0;
  Shared<Event::SvEventPointPrize> event_data;
  Array<std::string> unlock_text_list;
  Records<Item::SvItem> item_list;
};
struct MinigameResultRequest : Endpoint<MinigameResultRequest, MinigameResultResponse> {
  static constexpr EndpointInfo kInfo{"MinigameResult.do"};
  FIELDS(id, score, chara_ids, is_adv, link_skill_score)
  int id = 0;
  Array<int> score, chara_ids;  // in the order of the slots
  int is_adv = 0, link_skill_score = 0;
};

}  // namespace HttpRequest::Minigame
