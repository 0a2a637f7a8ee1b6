#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/chapter.h"

// The end of a calendar's event: what the player decided, and what came of it.

namespace HttpRequest::Adv {

struct SvAdvCharaUpParam {
  FIELDS(chara_id, old_param, new_param)
  int chara_id = 0;
  Array<int> old_param, new_param;
};
struct SvAdvMgmConditionUp {
  FIELDS(chara_id, old_cond, cond)
  int chara_id = 0, old_cond = 0, cond = 0;
};
struct SvAdvCharaSkillTarget {
  FIELDS(id, card_id)
  int id = 0;  // of the skill pack
  Array<int> card_id;
};
struct SvAdvEventRewardPack : Util::SvRewardPack {
  FIELDS_AFTER(Util::SvRewardPack, chara_skill_tgt)
  Records<SvAdvCharaSkillTarget> chara_skill_tgt;
};

struct ChapterEventEndResponse : Reply<ChapterEventEndResponse> {
  FIELDS(is_skip, switch_param, up_param, mission_info, mgm_border, reward, cond_list, use_item, is_end,
         is_failure, tuto_up)
  bool is_skip = false;  // with `is_end`: the chapter's result is skipped as well
  Records<Util::SvKV_StrStr> switch_param;
  Records<SvAdvCharaUpParam> up_param;
  Records<SvAdvConditionInfo> mission_info;
  Shared<SvAdvMinigameBorder> mgm_border;
  Shared<SvAdvEventRewardPack> reward;
  Records<SvAdvMgmConditionUp> cond_list;
  Records<Item::SvItem> use_item;
  bool is_end = false, is_failure = false;  // of the chapter
  Records<Tutorial::SvTutorialFlag> tuto_up;
};
struct ChapterEventEndRequest : Endpoint<ChapterEventEndRequest, ChapterEventEndResponse> {
  static constexpr EndpointInfo kInfo{"ChapterEventEnd.do"};
  FIELDS(choice_list, lesson_chara_id, chara, deck, use_card0, use_card1, use_card2, use_card3, use_card4,
         item)
  Array<int> choice_list;   // -1: none was taken
  int lesson_chara_id = 0;  // -1: no one
  Array<int> chara;         // one for each column; 0: left empty
  Array<int> deck;          // the place of each one's deck, from 0; -1: the automatic one
  Array<int> use_card0, use_card1, use_card2, use_card3, use_card4;
  Array<std::int64_t> item;  // the stacks put to use
};

}  // namespace HttpRequest::Adv
