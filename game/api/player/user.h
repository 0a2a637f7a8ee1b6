/*
 * Defines the requests that read or change the player's own data, and the records their replies
 * are made of. SvUserApUp and SvUserUp belong to no reply here; they describe gains for replies
 * declared elsewhere. UserTimeRecoveryRequest completes what ShopRecoveryListRequest in shop.h
 * begins, using values from the chosen entry.
 */
#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/player.h"

// The player: record, profile, awards and the recovery of stamina.

namespace HttpRequest::User {

// What a finished chapter changed.
struct SvUserApUp {
  // old_max keeps the earlier maximum beside the stamina record, so a rise can be shown.
  FIELDS(ap, old_max)
  Shared<SvUserAp> ap;
  int old_max = 0;
};
struct SvUserUp : Util::SvLvExpUp {
  // FIELDS_AFTER takes the base and then only the new members; the inherited ones stay listed in
  // SvLvExpUp alone.
  FIELDS_AFTER(Util::SvLvExpUp, user, old_deck_card)
  Shared<SvUser> user;
  int old_deck_card = 0;
};

struct UserDataResponse : Reply<UserDataResponse> {
  FIELDS(user_data)
  Shared<SvUser> user_data;
};
struct UserDataRequest : Endpoint<UserDataRequest, UserDataResponse> {
  static constexpr EndpointInfo kInfo{"UserData.do"};
};

struct SvUserProfile : SvUser {
  FIELDS_AFTER(SvUser, profile, game_start, birth_month, birth_date, icon)
  std::string profile;
  std::int64_t game_start = 0;  // in milliseconds
  int birth_month = 0, birth_date = 0;
  std::string icon;
};
struct UserProfileResponse : Reply<UserProfileResponse> {
  FIELDS(my_data, icon_list, select_card, select_card_title)
  Shared<SvUserProfile> my_data;
  Array<int> icon_list;
  Records<SvSelectCard> select_card;
  std::string select_card_title;
};
// Without values it only asks.
struct UserProfileRequest : Endpoint<UserProfileRequest, UserProfileResponse> {
  static constexpr EndpointInfo kInfo{"UserProfile.do"};
  // Leave the defaults untouched to read the profile; values filled in are taken as an edit. The
  // same reply type answers both uses.
  FIELDS(first_name, last_name, nick_name, user_name, profile, icon_id)
  std::string first_name, last_name, nick_name, user_name, profile;
  int icon_id = 0;
};

struct CardSelectExecResponse : Reply<CardSelectExecResponse> {
  FIELDS()
};
struct CardSelectExecRequest : Endpoint<CardSelectExecRequest, CardSelectExecResponse> {
  static constexpr EndpointInfo kInfo{"CardSelectExec.do"};
  // The five cards are numbered pairs and not an array. A card's id and its evo value belong
  // together, so swapping cards 1 and 3 means swapping evo1 and evo3 as well.
  FIELDS(title, card1_id, evo1, card2_id, evo2, card3_id, evo3, card4_id, evo4, card5_id, evo5)
  std::string title;
  int card1_id = 0, evo1 = 0, card2_id = 0, evo2 = 0, card3_id = 0, evo3 = 0, card4_id = 0, evo4 = 0,
      card5_id = 0, evo5 = 0;
};

// Which ways of an account transfer are prepared.
struct AccountTransferInfoResponse : Reply<AccountTransferInfoResponse> {
  // Two independent flags: both, one or neither of the ways may be prepared.
  FIELDS(set_pw, set_tw)
  bool set_pw = false, set_tw = false;
};
struct AccountTransferInfoRequest : Endpoint<AccountTransferInfoRequest, AccountTransferInfoResponse> {
  static constexpr EndpointInfo kInfo{"AccountTransferInfo.do"};
};

// What a closed service tells its players.
struct SvAccountBtn {
  FIELDS(text, url)
  std::string text, url;
};
struct AccountProfileResponse : Reply<AccountProfileResponse> {
  FIELDS(title, text, tid, btn1, btn2)
  std::string title, text, tid;
  // Two single records and not a list, so a notice has room for two buttons at most.
  Shared<SvAccountBtn> btn1, btn2;
};
struct AccountProfileRequest : Endpoint<AccountProfileRequest, AccountProfileResponse> {
  // The one request in this header that passes Key::Default; it names the account as a parameter.
  static constexpr EndpointInfo kInfo{"AccountProfile.do", Key::Default};
  FIELDS(account)
  std::string account;
};

struct ProducerAwardListResponse : Reply<ProducerAwardListResponse> {
  // Uses the award record that idols and units share, so the time of each award is in milliseconds
  // here too.
  FIELDS(list)
  Records<Chara::SvAward> list;
};
struct ProducerAwardListRequest : Endpoint<ProducerAwardListRequest, ProducerAwardListResponse> {
  static constexpr EndpointInfo kInfo{"ProducerAwardList.do"};
};

struct UserTimeRecoveryResponse : Reply<UserTimeRecoveryResponse> {
  // Brings both an item and the currency, which covers the two ways of paying for a recovery.
  FIELDS(head, item, cp)
  Shared<Home::SvHomeHeader> head;
  Shared<Item::SvItem> item;
  Shared<SvCp> cp;
};
struct UserTimeRecoveryRequest : Endpoint<UserTimeRecoveryRequest, UserTimeRecoveryResponse> {
  static constexpr EndpointInfo kInfo{"UserTimeRecovery.do"};
  // The two ways to pay match use_type in SvShopRecoveryList: the currency goes with use_cp, an
  // item with use_uniq_id. The default stamina_flg of 0 names neither gauge, so set it.
  FIELDS(stamina_flg, use_uniq_id, use_cp, sp_use_num)
  int stamina_flg = 0;  // 1 for stories, 2 for mini-games
  std::int64_t use_uniq_id = 0;
  int use_cp = 0, sp_use_num = 0;
};

}  // namespace HttpRequest::User
