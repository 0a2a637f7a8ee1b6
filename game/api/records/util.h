#pragma once

#include <cstdint>
#include <string>

#include "platform/core/fields.h"
#include "platform/values/array.h"
#include "platform/values/shared.h"

// The records of the game server. Each field bears its key's name, misspelt ones included. What the server
// leaves out stays 0, false, empty or null; using a record that is null throws.

namespace HttpRequest {

using platform::Array;
using platform::Shared;
template <class T>
using Records = Array<Shared<T>>;

}  // namespace HttpRequest

// What many replies and master tables share.
namespace HttpRequest::Util {

struct SvPrizeCore {
  FIELDS(is_base, name, text, type, id, num, cause, cause_a, cause_b, limit, present, item)
  bool is_base = false;
  std::string name, text;
  int type = 0, id = 0, num = 0, cause = 0;
  std::int64_t cause_a = 0, cause_b = 0, limit = 0;
  bool present = false;
  std::int64_t item = 0;
};
struct SvPrize : SvPrizeCore {
  FIELDS_AFTER(SvPrizeCore, pp_icon, pack)
  std::string pp_icon;
  Records<SvPrizeCore> pack;  // a prize of several
};
// An entry of the present box.
struct SvPresent : SvPrize {
  FIELDS_AFTER(SvPrize, present_id, recv, present_limit, get_time, present_text)
  std::int64_t present_id = 0, recv = 0, present_limit = 0, get_time = 0;
  std::string present_text;
};

struct SvLvExp {
  FIELDS(lv, exp, max_exp, max_lv)
  int lv = 0, exp = 0, max_exp = 0, max_lv = 0;
};
// The state before a gain, and the gain.
struct SvLvExpUp {
  FIELDS(old_lv, old_exp, old_max_exp, add_exp)
  int old_lv = 0, old_exp = 0, old_max_exp = 0, add_exp = 0;
};
struct SvLv {
  FIELDS(lv, max_lv)
  int lv = 0, max_lv = 0;
};
struct SvLvUp {
  FIELDS(old_lv)
  int old_lv = 0;
};

// A jump to a screen, as the home screen carries it out.
struct SvJumpAction {
  FIELDS(type, target, para_a, para_b, para_c, para_d)
  int type = 0;
  std::string target;
  int para_a = 0, para_b = 0, para_c = 0, para_d = 0;
};

// The state of a button of the home screen, its footer or the menu.
struct SvLink {
  FIELDS(is_lock, is_badge, is_new, num_badge, lock_txt, info_txt, campaign_txt)
  bool is_lock = false, is_badge = false, is_new = false;
  int num_badge = 0;
  std::string lock_txt, info_txt, campaign_txt;
};
struct SvMenuLink : SvLink {
  FIELDS_AFTER(SvLink, text, view_no, is_view, img, act)
  std::string text;
  int view_no = 0;
  bool is_view = false;
  std::string img;
  Shared<SvJumpAction> act;
};

// Names a story script as the script store does.
struct SvScriptKey {
  FIELDS(id, block_id, type, index)
  int id = 0, block_id = 0, type = 0, index = 0;
};

// Channels from 0 to 255.
struct SvColor {
  FIELDS(r, g, b, a)
  int r = 0, g = 0, b = 0, a = 0;
};

struct SvDecoBaloon {
  FIELDS(file, mes)
  std::string file, mes;
};

struct DbgTransfrer {
  FIELDS(acid, uuid, trid, svid)
  std::string acid, uuid, trid, svid;
};

template <class K, class V>
struct SvKV {
  FIELDS(k, v)
  K k{};
  V v{};
};
using SvKV_IntInt = SvKV<int, int>;
using SvKV_IntLong = SvKV<int, std::int64_t>;
using SvKV_IntStr = SvKV<int, std::string>;
using SvKV_IntFloat = SvKV<int, float>;
using SvKV_IntDouble = SvKV<int, double>;
using SvKV_LongInt = SvKV<std::int64_t, int>;
using SvKV_LongLong = SvKV<std::int64_t, std::int64_t>;
using SvKV_LongStr = SvKV<std::int64_t, std::string>;
using SvKV_LongFloat = SvKV<std::int64_t, float>;
using SvKV_LongDouble = SvKV<std::int64_t, double>;
using SvKV_StrInt = SvKV<std::string, int>;
using SvKV_StrLong = SvKV<std::string, std::int64_t>;
using SvKV_StrStr = SvKV<std::string, std::string>;
using SvKV_StrFloat = SvKV<std::string, float>;
using SvKV_StrDouble = SvKV<std::string, double>;

// ---------------------------------------------------------------- master tables

// What each step of a card's bloom costs.
struct SvRarityBase {
  FIELDS(rarity, gold_evo1, gold_evo2, gold_evo3)
  int rarity = 0, gold_evo1 = 0, gold_evo2 = 0, gold_evo3 = 0;
};
struct SvRecipeBase {
  FIELDS(id, list)
  int id = 0;
  Records<SvKV_IntInt> list;  // item, count
};
struct SvIconBase {
  FIELDS(id, sub, file)
  int id = 0, sub = 0;
  std::string file;
};
struct SvVoiceBase {
  FIELDS(id, chara, index, file, name, open_condition, act)
  int id = 0, chara = 0, index = 0;
  std::string file, name, open_condition;
  Shared<SvJumpAction> act;
};
// A tip of the download screen, for players from `rank` up.
struct SvLoadingMessageBase {
  FIELDS(id, type, title, message, rank, file)
  int id = 0, type = 0;
  std::string title, message;
  int rank = 0;
  std::string file;
};

}  // namespace HttpRequest::Util
