#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/chapter.h"

// The event of a calendar's block.

namespace HttpRequest::Adv {

struct SvAdvCardEffect {
  FIELDS(card_id, skill_id, tgt)
  int card_id = 0;
  Array<int> skill_id;
  Array<int> tgt;  // the idols that the skills reach
};
struct SvAdvLessonCharaSelect {
  FIELDS(card_list, chara_id, up_param, sp_disp, score, up_chara, exclusion)
  Records<SvAdvCardEffect> card_list;
  int chara_id = 0;
  Array<int> up_param;  // by the parameter's number; the first stands for none
  Records<Util::SvKV_IntStr> sp_disp;
  int score = 0;
  Array<int> up_chara;     // others whom the lesson raises
  bool exclusion = false;  // she can't be chosen
};
struct SvAdvLesson {
  FIELDS(type, chara_list, pair, start_text, bg, eboost)
  int type = 0;
  Records<SvAdvLessonCharaSelect> chara_list;
  int pair = 0;  // the idol who joins in; 0: none
  std::string start_text, bg;
  bool eboost = false;
};
struct SvAdvChoice {
  FIELDS(choice_id, card_id, effect_list, add_eff)
  int choice_id = 0, card_id = 0;
  Array<std::string> effect_list;
  bool add_eff = false;
};
struct SvAdvChapterEvent {
  FIELDS(text, sub_text, block_icon, lesson, choice, minigame_id, sudden, read, script_type, script_id,
         script_index, boost)
  std::string text, sub_text;
  int block_icon = 0;
  Shared<SvAdvLesson> lesson;
  Records<SvAdvChoice> choice;
  int minigame_id = 0;  // 0: none
  bool sudden = false;  // a bonus
  Shared<SvAdvReadBlock> read;
  int script_type = 0, script_id = 0, script_index = 0;
  Shared<SvAdvBoostInfo> boost;
};
struct SvAdvDeckEdit {
  FIELDS(chara_column, free_deck, ignore_item)
  Records<SvAdvCharaColumn> chara_column;
  Shared<SvAdvRecommendDeck> free_deck;
  Records<Util::SvKV_IntStr> ignore_item;  // items that can't be used, and why
};

struct ChapterEventStartResponse : Reply<ChapterEventStartResponse> {
  FIELDS(switch_param, mission_info, mgm_border, data, deck_edit)
  Records<Util::SvKV_StrStr> switch_param;
  Records<SvAdvConditionInfo> mission_info;
  Shared<SvAdvMinigameBorder> mgm_border;
  Shared<SvAdvChapterEvent> data;
  Shared<SvAdvDeckEdit> deck_edit;  // only where the unit is put together
};
struct ChapterEventStartRequest : Endpoint<ChapterEventStartRequest, ChapterEventStartResponse> {
  static constexpr EndpointInfo kInfo{"ChapterEventStart.do"};
  FIELDS(block_id)
  int block_id = 0;
};

// The event under way, told as at its start.
using ChapterEventInfoResponse = ChapterEventStartResponse;
struct ChapterEventInfoRequest : Endpoint<ChapterEventInfoRequest, ChapterEventInfoResponse> {
  static constexpr EndpointInfo kInfo{"ChapterEventInfo.do"};
};

}  // namespace HttpRequest::Adv
