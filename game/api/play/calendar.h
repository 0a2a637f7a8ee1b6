#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/chapter.h"

// The calendar of the chapter under way.

namespace HttpRequest::Adv {

struct SvAdvCalendarBlock {
  FIELDS(id, icon, pair, icon_text, state, x, y, is_r, is_l, is_d, text, sub_text, btclr, bbclr)
  int id = 0, icon = 0;
  int pair = 0;  // the idol shown on it; 0: none
  std::string icon_text;
  int state = 0;      // 1 can be begun, 3 gone on with, 4 passed
  int x = 0, y = 0;   // its day, from 0, and its row there
  bool is_r = false;  // read
  bool is_l = false;  // locked
  bool is_d = false;  // greyed out
  std::string text, sub_text;
  Shared<Util::SvColor> btclr, bbclr;  // behind the icon, from top to bottom
};
struct SvAdvCalendarLine {
  FIELDS(start_id, end_id, open_now)
  int start_id = 0, end_id = 0;
  bool open_now = false;  // its route opens as the calendar is shown
};
struct SvAdvCalendarSudden {
  FIELDS(eff_type, val_a, val_b, mes)
  int eff_type = 0;  // 0 a bonus episode, 1 a bonus action of an idol
  std::int64_t val_a = 0, val_b = 0;
  std::string mes;
};
struct SvAdvCalendarTalk {
  FIELDS(chara_id, voice_id, text)
  int chara_id = 0, voice_id = 0;
  std::string text;
};
struct SvAdvCalendar {
  FIELDS(is_skip, id, name, sub, month, enable_use_item, block_list, line_list, chara_list, bg, bgm,
         rest_count, sudden_info)
  bool is_skip = false;
  int id = 0;  // of the chapter
  std::string name, sub;
  int month = 0;
  Array<std::int64_t> enable_use_item;
  Records<SvAdvCalendarBlock> block_list;
  Records<SvAdvCalendarLine> line_list;
  Records<SvAdvChara> chara_list;
  std::string bg, bgm;
  int rest_count = 0;  // days left
  Shared<SvAdvCalendarSudden> sudden_info;
};

struct ChapterHomeResponse : Reply<ChapterHomeResponse> {
  FIELDS(mission_info, mgm_border, calendar, chara_skill, cal_talk, boost, is_end, clear_count, enable_auto)
  Records<SvAdvConditionInfo> mission_info;
  Shared<SvAdvMinigameBorder> mgm_border;
  Shared<SvAdvCalendar> calendar;
  Records<Chara::SvCharaSkill> chara_skill;
  Shared<SvAdvCalendarTalk> cal_talk;
  Shared<SvAdvBoostInfo> boost;
  bool is_end = false;
  int clear_count = 0;
  bool enable_auto = false;
};
struct ChapterHomeRequest : Endpoint<ChapterHomeRequest, ChapterHomeResponse> {
  static constexpr EndpointInfo kInfo{"ChapterHome.do"};
  FIELDS(use_item_id)
  std::int64_t use_item_id = 0;
};

struct ChapterBlockInfoResponse : Reply<ChapterBlockInfoResponse> {
  FIELDS(block, condition, sel_eff)
  Shared<SvAdvCalendarBlock> block;
  Array<std::string> condition;  // what its branches ask for
  Array<int> sel_eff;
};
struct ChapterBlockInfoRequest : Endpoint<ChapterBlockInfoRequest, ChapterBlockInfoResponse> {
  static constexpr EndpointInfo kInfo{"ChapterBlockInfo.do"};
  FIELDS(block_id)
  int block_id = 0;
};

}  // namespace HttpRequest::Adv
