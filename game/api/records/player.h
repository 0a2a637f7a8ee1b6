#pragma once

#include "game/api/records/chara.h"

// What replies of many families tell about the player.

namespace HttpRequest::User {

struct SvCp {
  FIELDS(buy, free)
  int buy = 0, free = 0;  // the balance is their sum
};
struct SvUser : Util::SvLvExp {
  FIELDS_AFTER(Util::SvLvExp, user_id, user_name, nick_name, first_name, last_name, deck_card, skill_max, cp)
  int user_id = 0;
  std::string user_name, nick_name, first_name, last_name;
  int deck_card = 0;  // cards in a training deck
  int skill_max = 0;  // skills in a mini-game deck
  Shared<SvCp> cp;
};
// A stamina gauge. Until `max_time` a point comes back every `span` milliseconds.
struct SvUserAp {
  FIELDS(now, max, span, now_time, max_time)
  int now = 0, max = 0;
  std::int64_t span = 0, now_time = 0, max_time = 0;
};
struct SvSelectCard {
  FIELDS(base_id, evo)
  int base_id = 0, evo = 0;
};

}  // namespace HttpRequest::User

namespace HttpRequest::Home {

struct SvHomeHeader {
  FIELDS(user, adv_stm, mgm_stm, cp)
  Shared<User::SvUser> user;
  Shared<User::SvUserAp> adv_stm, mgm_stm;
  Shared<User::SvCp> cp;  // screens take the user's
};
// A button without a link stays as it is.
struct SvHomeFooter {
  FIELDS(home, chara, card, equip, mini, gacha, story, menu)
  Shared<Util::SvLink> home, chara, card, equip, mini, gacha, story, menu;
};

}  // namespace HttpRequest::Home

namespace HttpRequest::Tutorial {

struct SvTutorialFlag {
  FIELDS(id, val)
  int id = 0, val = 0;
};

}  // namespace HttpRequest::Tutorial

namespace HttpRequest::Item {

// A stack of the item `id`.
struct SvItem {
  FIELDS(uniq_id, id, num, limit)
  std::int64_t uniq_id = 0;
  int id = 0, num = 0;
  std::int64_t limit = 0;  // when it expires, in milliseconds; 0: never
};
struct SvItemGet {
  FIELDS(item, old_num)
  Shared<SvItem> item;
  int old_num = 0;
};

}  // namespace HttpRequest::Item

namespace HttpRequest::Card {

struct SvCard : Util::SvLvExp {
  FIELDS_AFTER(Util::SvLvExp, base_id, evo, limit_break, disp_type, epsd_point, num)
  int base_id = 0;
  int evo = 0;  // the bloom stage, 0 to 3
  int limit_break = 0, disp_type = 0, epsd_point = 0;
  int num = 0;  // copies obtained so far
};
struct SvCardPrize : SvCard {
  FIELDS_AFTER(SvCard, old_limit_break)
  int old_limit_break = 0;
};
struct SvCardSkillKey {
  FIELDS(cid, sid)
  int cid = 0, sid = 0;  // a card and one of its skills
};

}  // namespace HttpRequest::Card

namespace HttpRequest::Adv {

struct SvAdvOpenChapter {
  FIELDS(open_id)
  int open_id = 0;
};

}  // namespace HttpRequest::Adv

namespace HttpRequest::Util {

// All that one action gave the player.
struct SvRewardPack {
  FIELDS(card, item, link_skill, chara_skill, adv_chara_skill, open_chapter, chara_lv_max, cp, costume, prize)
  Records<Card::SvCardPrize> card;
  Records<Item::SvItemGet> item;
  Records<Chara::SvCharaLinkSkillGet> link_skill;
  Records<Chara::SvCharaSkillGet> chara_skill, adv_chara_skill;
  Records<Adv::SvAdvOpenChapter> open_chapter;
  Records<Chara::SvCharaParamMaxLvUp> chara_lv_max;
  Shared<User::SvCp> cp;
  Records<Chara::SvCostumeGet> costume;
  Records<SvPrize> prize;
};

}  // namespace HttpRequest::Util
