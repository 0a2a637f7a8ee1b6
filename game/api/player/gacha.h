#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/player.h"

// The draw of photo cards.

namespace HttpRequest::Gacha {

struct SvGachaInfo {
  FIELDS(name, comment, id, first, multi, again, gacha_type, cost, group_id, group_name, point_type, point_id,
         charge, lineup_num, file, url, start_ts, end_ts)
  std::string name, comment;
  int id = 0, first = 0, multi = 0, again = 0;
  int gacha_type = 0;  // 3: the result may be drawn again
  int cost = 0, group_id = 0;
  std::string group_name;
  int point_type = 0;  // 2 an item, 3 the currency, 4 only its bought part
  int point_id = 0, charge = 0, lineup_num = 0;
  std::string file, url;
  std::int64_t start_ts = 0, end_ts = 0;  // in milliseconds
};
struct GachaResponse : Reply<GachaResponse> {
  FIELDS(header, info_list, has_redraw, charge_point, charge_point_max, premium_ticket, normal_ticket)
  Shared<Home::SvHomeHeader> header;
  Records<SvGachaInfo> info_list;
  bool has_redraw = false;  // a result waits for the player's decision
  int charge_point = 0, charge_point_max = 0, premium_ticket = 0, normal_ticket = 0;
};
struct GachaRequest : Endpoint<GachaRequest, GachaResponse> {
  static constexpr EndpointInfo kInfo{"Gacha.do"};
};

struct SvGachaExec : Util::SvRewardPack {
  FIELDS_AFTER(Util::SvRewardPack, effect, bg_effect, run_unit, style, frame_file)
  int effect = 0;  // 1 gold, 2 rainbow
  int bg_effect = 0, run_unit = 0, style = 0;
  std::string frame_file;
};
struct GachaExecResponse : Reply<GachaExecResponse> {
  FIELDS(reward)
  Shared<SvGachaExec> reward;
};
struct GachaExecRequest : Endpoint<GachaExecRequest, GachaExecResponse> {
  static constexpr EndpointInfo kInfo{"GachaExec.do"};
  FIELDS(id, first, multi, again)
  int id = 0, first = 0, multi = 0, again = 0;
};

struct GachaRedrawResponse : Reply<GachaRedrawResponse> {
  FIELDS(reward)
  Shared<SvGachaExec> reward;
};
// Keeps the result or draws again; with neither it only asks for the result that waits.
struct GachaRedrawRequest : Endpoint<GachaRedrawRequest, GachaRedrawResponse> {
  static constexpr EndpointInfo kInfo{"GachaRedraw.do"};
  FIELDS(is_ok, is_redraw)
  int is_ok = 0, is_redraw = 0;
};

struct SvGachaHistory : Util::SvPrize {
  FIELDS_AFTER(Util::SvPrize, gacha_name, create_ts)
  std::string gacha_name;
  std::int64_t create_ts = 0;
};
struct GachaHistoryResponse : Reply<GachaHistoryResponse> {
  FIELDS(list, max_page)
  Records<SvGachaHistory> list;
  int max_page = 0;
};
struct GachaHistoryRequest : Endpoint<GachaHistoryRequest, GachaHistoryResponse> {
  static constexpr EndpointInfo kInfo{"GachaHistory.do"};
  FIELDS(page)
  int page = 0;
};

}  // namespace HttpRequest::Gacha
