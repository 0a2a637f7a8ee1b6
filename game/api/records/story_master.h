#pragma once

#include "game/api/records/util.h"

// The master tables of stories, computer-run units and the cards' special effects.

namespace HttpRequest::Story {

// A story of a unit or an event.
struct SvStoryBase {
  FIELDS(id, open_condition, act, name, cost_item_id, cost_item_num, cost_cp_num)
  int id = 0;
  std::string open_condition;
  Shared<Util::SvJumpAction> act;
  std::string name;
  int cost_item_id = 0, cost_item_num = 0;
  int cost_cp_num = 0;  // diamonds that unlock it
};
struct SvStoryCategoryBase {
  FIELDS(id, name)
  int id = 0;
  std::string name;
};

}  // namespace HttpRequest::Story

namespace HttpRequest::Rank {

// A unit of a league table that the computer runs.
struct SvNpcUnitBase {
  FIELDS(id, gu, pt, lv)
  int id = 0;  // of the character unit
  int gu = 0;  // the grade
  int pt = 0, lv = 0;
};

}  // namespace HttpRequest::Rank

namespace HttpRequest::Event {

// A card's special effect, from `start` until before `end`, in milliseconds.
struct SvEventAbilityBase {
  FIELDS(card_id, start, end, text)
  int card_id = 0;
  std::int64_t start = 0, end = 0;
  std::string text;
};

}  // namespace HttpRequest::Event
