#pragma once

#include "game/api/player/shop.h"

// Timed events and their rankings. Times are in milliseconds.

namespace HttpRequest::Event {

struct SvAbilityCard {
  FIELDS(base_id, evo)
  int base_id = 0, evo = 0;
};
struct SvEventInfo {
  FIELDS(group_id, pt_shop_id, rank_shop_id, item_id, logo_img, main_img, event_img, link, start_tm, end_tm,
         view_end_tm, is_event_open, ability_event, ability_score, ability_lesson, event_pt, next_pt,
         next_prize, ranking, ranking_pct, is_rank_calc, ability_card, is_chapter)
  int group_id = 0, pt_shop_id = 0, rank_shop_id = 0, item_id = 0;
  std::string logo_img;
  int main_img = 0;
  std::string event_img;
  std::string link;  // the page with its details
  std::int64_t start_tm = 0, end_tm = 0, view_end_tm = 0;
  bool is_event_open = false;
  int ability_event = 0, ability_score = 0, ability_lesson = 0;  // percent that special effects add
  int event_pt = 0;                                              // 0: the player hasn't taken part
  int next_pt = 0;
  Records<Util::SvPrize> next_prize;
  int ranking = 0, ranking_pct = 0;
  bool is_rank_calc = false;  // the ranking is being totalled
  Records<SvAbilityCard> ability_card;
  bool is_chapter = false;
};

struct SvEventRankingData {
  FIELDS(name, pro, icon, ic, po, lv, ra, is_p)
  std::string name, pro, icon;
  int ic = 0, po = 0, lv = 0, ra = 0;  // po: points, ra: rank
  bool is_p = false;                   // the player
};
struct SvEventRankingInfo {
  FIELDS(player_rank_rate, status, logo_img, up_time, start_tm, end_tm, link)
  int player_rank_rate = 0;
  int status = 0;  // 1 it runs, 2 it is being totalled
  std::string logo_img;
  std::int64_t up_time = 0, start_tm = 0, end_tm = 0;
  std::string link;
};
struct SvEventRankingRewardInfo {
  FIELDS(prize, border_max, border_min, border_max_rank, border_min_rank, border_point)
  Shared<Util::SvPrize> prize;
  int border_max = 0, border_min = 0;            // percent
  int border_max_rank = 0, border_min_rank = 0;  // the first and the last rank
  int border_point = 0;
};

struct EventTopResponse : Reply<EventTopResponse> {
  FIELDS(event_info, navi_id, is_event_badge, is_story_badge)
  Shared<SvEventInfo> event_info;
  int navi_id = 0;  // a guide to start; 0: none
  bool is_event_badge = false, is_story_badge = false;
};
struct EventTopRequest : Endpoint<EventTopRequest, EventTopResponse> {
  static constexpr EndpointInfo kInfo{"EventTop.do"};
  FIELDS(id)
  int id = 0;
};

struct EventRankingResponse : Reply<EventRankingResponse> {
  FIELDS(reward, top_ranking_data, user_ranking_data, event_ranking_info, catalog_list)
  Records<SvEventRankingRewardInfo> reward;
  Records<SvEventRankingData> top_ranking_data, user_ranking_data;
  Shared<SvEventRankingInfo> event_ranking_info;
  Records<ItemShop::SvEventCatalogList> catalog_list;
};
struct EventRankingRequest : Endpoint<EventRankingRequest, EventRankingResponse> {
  static constexpr EndpointInfo kInfo{"EventRanking.do"};
  FIELDS(id)
  int id = 0;
};

}  // namespace HttpRequest::Event
