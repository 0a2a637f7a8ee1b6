/*
 * Covers two areas: the menu with its gallery and support pages, and the registration of a new
 * player. In the first, lists are fetched without parameters and GallerySelect reports one entry
 * by its id. In the second, names, birthday and the first idol are each sent in a request of their
 * own. Some of those replies return tutorial flags in tuto_up, so progress can be updated without
 * asking for TutorialStatus again.
 */
#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/player.h"

// The menu, the gallery and a player's first steps.

namespace HttpRequest::Menu {

struct MenuResponse : Reply<MenuResponse> {
  FIELDS(footer, menu_list)
  Shared<Home::SvHomeFooter> footer;
  Records<Util::SvMenuLink> menu_list;
};
struct MenuRequest : Endpoint<MenuRequest, MenuResponse> {
  static constexpr EndpointInfo kInfo{"Menu.do"};
};

struct SvGallery {
  FIELDS(id, title, type, file, thumbnail, chara_list, msg, is_badge)
  int id = 0;
  std::string title;
  // The choice is made by the client, so gallery_list may hold entries of other types that must be
  // skipped and not counted.
  int type = 0;  // the gallery lists those of type 1
  std::string file, thumbnail;
  Array<int> chara_list;
  std::string msg;
  bool is_badge = false;
};
struct GalleryResponse : Reply<GalleryResponse> {
  FIELDS(footer, gallery_list)
  Shared<Home::SvHomeFooter> footer;
  Records<SvGallery> gallery_list;
};
struct GalleryRequest : Endpoint<GalleryRequest, GalleryResponse> {
  static constexpr EndpointInfo kInfo{"Gallery.do"};
};

struct GallerySelectResponse : Reply<GallerySelectResponse> {
  // The entry's file and text are already in the gallery's list, so choosing one brings no data
  // back.
  FIELDS()
};
struct GallerySelectRequest : Endpoint<GallerySelectRequest, GallerySelectResponse> {
  static constexpr EndpointInfo kInfo{"GallerySelect.do"};
  FIELDS(id)
  int id = 0;
};

struct SvSupport {
  FIELDS(id, url, msg)
  int id = 0;
  std::string url, msg;
};
struct SupportResponse : Reply<SupportResponse> {
  FIELDS(support_list)
  Records<SvSupport> support_list;
};
struct SupportRequest : Endpoint<SupportRequest, SupportResponse> {
  static constexpr EndpointInfo kInfo{"Support.do"};
};

}  // namespace HttpRequest::Menu

namespace HttpRequest::Tutorial {

struct TutorialStatusResponse : Reply<TutorialStatusResponse> {
  // The full set of flags, in the same record type as tuto_up, so both can go through one update.
  FIELDS(flag_list)
  Records<SvTutorialFlag> flag_list;
};
struct TutorialStatusRequest : Endpoint<TutorialStatusRequest, TutorialStatusResponse> {
  static constexpr EndpointInfo kInfo{"TutorialStatus.do"};
};

struct SetTutorialFlagResponse : Reply<SetTutorialFlagResponse> {
  FIELDS()
};
struct SetTutorialFlagRequest : Endpoint<SetTutorialFlagRequest, SetTutorialFlagResponse> {
  static constexpr EndpointInfo kInfo{"SetTutorialFlag.do"};
  // Sends one flag at a time; changing several takes several requests. The reply is empty, so the
  // caller keeps its own copy up to date.
  FIELDS(flag_id, flag_val)
  int flag_id = 0, flag_val = 0;
};

struct RegistUserInfoResponse : Reply<RegistUserInfoResponse> {
  // Neither the stored names nor tutorial flags come back, unlike after the birthday.
  FIELDS()
};
struct RegistUserInfoRequest : Endpoint<RegistUserInfoRequest, RegistUserInfoResponse> {
  static constexpr EndpointInfo kInfo{"RegistUserInfo.do"};
  FIELDS(first_name, last_name, nick_name, user_name)
  std::string first_name, last_name, nick_name, user_name;
};

struct RegistUserBirthdayResponse : Reply<RegistUserBirthdayResponse> {
  FIELDS(tuto_up)
  Records<SvTutorialFlag> tuto_up;
};
struct RegistUserBirthdayRequest : Endpoint<RegistUserBirthdayRequest, RegistUserBirthdayResponse> {
  static constexpr EndpointInfo kInfo{"RegistUserBirthday.do"};
  // Month and day only, with no year, so an age can't be worked out from it. Both default to 0,
  // which is no valid month or day, so they have to be filled in.
  FIELDS(birth_month, birth_date)
  int birth_month = 0, birth_date = 0;
};

struct CharaSelectInfoResponse : Reply<CharaSelectInfoResponse> {
  // The idols to choose from are grouped by unit; the choice itself is sent as a single chara_id.
  FIELDS(unit_list)
  Records<Chara::SvCharaUnitSelect> unit_list;
};
struct CharaSelectInfoRequest : Endpoint<CharaSelectInfoRequest, CharaSelectInfoResponse> {
  static constexpr EndpointInfo kInfo{"CharaSelectInfo.do"};
};

struct CharaSelectResponse : Reply<CharaSelectResponse> {
  // Cards that come with the chosen idol are returned whole, so they can be added to the held ones
  // without a new CardList.
  FIELDS(add_card, tuto_up)
  Records<Card::SvCard> add_card;
  Records<SvTutorialFlag> tuto_up;
};
struct CharaSelectRequest : Endpoint<CharaSelectRequest, CharaSelectResponse> {
  static constexpr EndpointInfo kInfo{"CharaSelect.do"};
  FIELDS(chara_id)
  int chara_id = 0;
};

}  // namespace HttpRequest::Tutorial
