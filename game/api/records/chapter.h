#pragma once

#include "game/api/records/player.h"

// Training chapters: their master tables, and what several replies tell about a chapter under way.

namespace HttpRequest::Adv {

// Clear ranks are 1 D, 2 C, 3 B, 4 A, 5 S, and 0 for none.

// ---------------------------------------------------------------- master tables

// A mission of a chapter.
struct SvAdvClearBase {
  FIELDS(text, chara_ids, reward_icon, reward_tx)
  std::optional<std::string> text;  // without it no mission is shown
  Array<int> chara_ids;
  std::string reward_icon, reward_tx;
};
struct SvAdvChapterBase {
  FIELDS(id, name, sub, summary, type, tab, group, month, ap, is_skip, is_prologue, prime_prize, s_prize,
         a_prize, b_prize, c_prize, drop_prize, prize1, chara_column, open_txt, no_mgm, clear_info)
  int id = 0;
  std::string name, sub, summary;
  int type = 0;
  int tab = 0;  // 1 normal, 2 event, 3 boost
  int group = 0, month = 0;
  int ap = 0;            // the stamina it costs
  bool is_skip = false;  // not listed
  bool is_prologue = false;
  Records<Util::SvPrize> prime_prize, s_prize, a_prize, b_prize, c_prize, drop_prize;
  Shared<Util::SvPrize> prize1;    // for clearing it the first time
  Array<Array<int>> chara_column;  // for each column of the unit, the idols who may fill it
  std::string open_txt;
  bool no_mgm = false;
  Records<SvAdvClearBase> clear_info;  // one for each SvAdvConditionInfo of the chapter
};

// A prop of a lesson: k is its slot (2 the first idol's, 3 the second's), v its file.
struct SvAdvLessonGadgetBase : Util::SvKV_IntStr {
  FIELDS_AFTER(Util::SvKV_IntStr, i)
  int i = 0;
};
struct SvAdvLessonTypeBase {
  FIELDS(type, name, anime, eff, peff, para, gadget, pgadget)
  int type = 0;
  std::string name;
  int anime = 0;
  std::string eff, peff;                           // the effect for one idol, and for a pair
  Array<int> para;                                 // above 0 for each parameter that it raises
  Records<SvAdvLessonGadgetBase> gadget, pgadget;  // likewise
};

struct SvAdvBlockEffViewBase {
  FIELDS(id, name, icon)
  int id = 0;
  std::string name, icon;
};
struct SvAdvBoostTypeBase {
  FIELDS(id, name, icon)
  int id = 0;
  std::string name, icon;
};

// ---------------------------------------------------------------- a chapter under way

// What the chapter's mini-game asks for. The score so far is the sum of `score`, `plus_score` and
// `link_skill_score`.
struct SvAdvMinigameBorder {
  FIELDS(minigame_id, rarity, plus_score, link_skill_score, score, border_c, border_b, border_a, border_s,
         max_clear_rank, is_mission, goal_score, play_score)
  int minigame_id = 0, rarity = 0, plus_score = 0, link_skill_score = 0;
  Records<Util::SvKV_IntInt> score;
  int border_c = 0, border_b = 0, border_a = 0, border_s = 0;
  int max_clear_rank = 0;
  bool is_mission = false;
  int goal_score = 0;  // of the mission; 0: none
  int play_score = 0;  // gained in this play
};
// How far a mission is. One with `complete` 0 is never cleared.
struct SvAdvConditionInfo {
  FIELDS(old_progress, progress, complete, is_get)
  int old_progress = 0, progress = 0, complete = 0;
  bool is_get = false;
};
// A column of the unit; with several idols it is one that can be shifted among them.
struct SvAdvChara {
  FIELDS(chara, param, card, cond, is_entry, b_lv, b_exp, a_lv, a_exp)
  Array<int> chara, param, card;
  int cond = 0;
  bool is_entry = false;   // has a part in the mini-game
  Array<int> b_lv, b_exp;  // levels and hundredths of the next one, before
  Array<int> a_lv, a_exp;  // and after
};

struct SvAdvBoostCharaInfo {
  FIELDS(chara_id, boost)
  int chara_id = 0;
  Array<int> boost;
};
struct SvAdvBoostInfo {
  FIELDS(item, card_skill, e_ability, cparam, total)
  Array<int> item;
  Records<Card::SvCardSkillKey> card_skill;
  Records<Util::SvKV_IntInt> e_ability;
  Records<SvAdvBoostCharaInfo> cparam;
  Records<Util::SvKV_IntInt> total;  // boost type, percent
};

// What was read in a block; the first three are the key of its script.
struct SvAdvReadBlock {
  FIELDS(type, id, index, swt, cho, lsn)
  int type = 0, id = 0, index = 0;
  Array<int> swt, cho, lsn;  // switches passed, choices taken, lessons
};

// ---------------------------------------------------------------- decks

struct SvAdvDeck {
  FIELDS(uniq_id, index, is_main, name, card_id_list)
  std::int64_t uniq_id = 0;
  int index = 0;
  bool is_main = false;
  std::string name;
  Array<int> card_id_list;
};
struct SvAdvCharaDeck {
  FIELDS(chara_id, deck_list)
  int chara_id = 0;
  Records<SvAdvDeck> deck_list;
};

// A column for which the player picks an idol and her deck.
struct SvAdvCharaColumn {
  FIELDS(chara, is_lock, lock_mes, pre_select, pre_deck)
  Array<int> chara;
  bool is_lock = false;
  std::string lock_mes;
  int pre_select = 0;  // the idol picked so far; below 1: none
  int pre_deck = 0;    // the place of her deck, from 0; -1: the automatic one
};
struct SvAdvRecommendColumn {
  FIELDS(chara_id, card_id_list)
  int chara_id = 0;
  Array<int> card_id_list;
};
// The automatic decks.
struct SvAdvRecommendDeck {
  FIELDS(columns)
  Records<SvAdvRecommendColumn> columns;
};

// ---------------------------------------------------------------- the developer's list of all scripts

struct SvDbgAdvScript {
  FIELDS(k, type, id, block_id, index)
  std::string k;
  int type = 0, id = 0, block_id = 0, index = 0;
};
struct SvDbgAdvScriptId {
  FIELDS(k, v)
  int k = 0;
  Records<SvDbgAdvScript> v;
};
struct SvDbgAdvScriptType {
  FIELDS(k, v)
  std::string k;
  Records<SvDbgAdvScriptId> v;
};

}  // namespace HttpRequest::Adv
