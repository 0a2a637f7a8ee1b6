/*
 * Types the exchange with the server for styles and the wardrobe. StyleEquipInfo and StyleMerge
 * replies describe each style with its next level and the recipe for it; StyleMergeExecRequest
 * then names a style and its present level, and its reply brings the idol, items and badges to
 * take over. Costumes have one request for the badges and two that send an idol with a costume.
 */
#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/player.h"

// Styles and costumes of the idols.

namespace HttpRequest::Chara {

struct StyleTopResponse : Reply<StyleTopResponse> {
  FIELDS(footer)
  Shared<Home::SvHomeFooter> footer;
};
struct StyleTopRequest : Endpoint<StyleTopRequest, StyleTopResponse> {
  static constexpr EndpointInfo kInfo{"StyleTop.do"};
};

struct SvCharaStyleRecipe {
  // An ingredient suffices once user_num reaches item_num; with 5 needed and 3 in hand, two are
  // missing.
  FIELDS(item_id, item_num, user_num)
  int item_id = 0, item_num = 0;
  int user_num = 0;  // what the player has of it
};
struct SvCharaStyle {
  FIELDS(id, level, name, chara_id, type, lv_max, lv_up, next_level, next_name, recipe_list, max_level)
  int id = 0, level = 0;
  std::string name;
  int chara_id = 0, type = 0;
  // With both flags false there is a next level, but the player can't reach it yet.
  bool lv_max = false;
  bool lv_up = false;  // the next level can be reached now
  // Check lv_max before using the next level, its name or its recipe, as a style at its maximum
  // has no further step.
  int next_level = 0;
  std::string next_name;
  Records<SvCharaStyleRecipe> recipe_list;  // for the next level
  int max_level = 0;
};
// A style that is new.
struct SvStyleBadge {
  FIELDS(chara_id, style_id)
  int chara_id = 0, style_id = 0;
};
struct StyleEquipInfoResponse : Reply<StyleEquipInfoResponse> {
  FIELDS(style_list, badge_list, footer)
  Records<SvCharaStyle> style_list;
  Records<SvStyleBadge> badge_list;
  Shared<Home::SvHomeFooter> footer;
};
struct StyleEquipInfoRequest : Endpoint<StyleEquipInfoRequest, StyleEquipInfoResponse> {
  static constexpr EndpointInfo kInfo{"StyleEquipInfo.do"};
};

// A shorter record than SvCharaStyle, without name, idol or recipe. Its four fields are those of
// SvEquipInfo in chara.h.
struct SvCharaStyleList {
  FIELDS(id, level, max_level, type)
  int id = 0, level = 0, max_level = 0, type = 0;
};
struct StyleListResponse : Reply<StyleListResponse> {
  FIELDS(style_list)
  Records<SvCharaStyleList> style_list;
};
struct StyleListRequest : Endpoint<StyleListRequest, StyleListResponse> {
  static constexpr EndpointInfo kInfo{"StyleList.do"};
};

// Has the same fields as StyleEquipInfoResponse but is a separate type, so a field added to one
// doesn't reach the other.
struct StyleMergeResponse : Reply<StyleMergeResponse> {
  FIELDS(style_list, badge_list, footer)
  Records<SvCharaStyle> style_list;
  Records<SvStyleBadge> badge_list;
  Shared<Home::SvHomeFooter> footer;
};
struct StyleMergeRequest : Endpoint<StyleMergeRequest, StyleMergeResponse> {
  static constexpr EndpointInfo kInfo{"StyleMerge.do"};
};

struct StyleMergeExecResponse : Reply<StyleMergeExecResponse> {
  // The idol comes as a full SvChara, so her parameters and style slots can both be read from this
  // reply.
  FIELDS(chara, item, badge_list)
  Shared<SvChara> chara;
  Records<Item::SvItem> item;
  Records<SvStyleBadge> badge_list;
};
struct StyleMergeExecRequest : Endpoint<StyleMergeExecRequest, StyleMergeExecResponse> {
  static constexpr EndpointInfo kInfo{"StyleMergeExec.do"};
  // Send the level before the merge and not the target: for a step from 2 to 3, level is 2, so
  // next_level of SvCharaStyle is the wrong value here.
  FIELDS(style_id, level)
  int style_id = 0;
  int level = 0;  // the one it has
};

// What is new in the wardrobe.
struct SvCostumeTopCosBadge {
  FIELDS(chara_id, costume_id)
  int chara_id = 0, costume_id = 0;
};
struct SvCostumeTopCharaBadge {
  // A record around a single id, because the list holds objects and not plain numbers.
  FIELDS(chara_id)
  int chara_id = 0;
};
struct CharaCostumeResponse : Reply<CharaCostumeResponse> {
  FIELDS(badge_costume_list, badge_chara_list, footer)
  Records<SvCostumeTopCosBadge> badge_costume_list;
  Records<SvCostumeTopCharaBadge> badge_chara_list;
  Shared<Home::SvHomeFooter> footer;
};
struct CharaCostumeRequest : Endpoint<CharaCostumeRequest, CharaCostumeResponse> {
  static constexpr EndpointInfo kInfo{"CharaCostume.do"};
};

struct CharaCostumeEditResponse : Reply<CharaCostumeEditResponse> {
  FIELDS(chara_list)
  Records<SvChara> chara_list;
};
// Costume first, idol second, while CharaCostumeSelectRequest lists the idol first. Both are int,
// so values passed in the wrong order still compile. This request is also the one of the two that
// gets idols back.
struct CharaCostumeEditRequest : Endpoint<CharaCostumeEditRequest, CharaCostumeEditResponse> {
  static constexpr EndpointInfo kInfo{"CharaCostumeEdit.do"};
  FIELDS(costume_id, chara_id)
  int costume_id = 0;  // 0 takes the costume off
  int chara_id = 0;
};

// The same two values, the other way round.
struct CharaCostumeSelectResponse : Reply<CharaCostumeSelectResponse> {
  // Replies without data write an empty FIELDS(), while requests without parameters leave the
  // macro out. As nothing comes back, the caller has to remember the idol and costume it sent to
  // show the change.
  FIELDS()
};
struct CharaCostumeSelectRequest : Endpoint<CharaCostumeSelectRequest, CharaCostumeSelectResponse> {
  static constexpr EndpointInfo kInfo{"CharaCostumeSelect.do"};
  FIELDS(chara_id, costume_id)
  int chara_id = 0, costume_id = 0;
};

}  // namespace HttpRequest::Chara
