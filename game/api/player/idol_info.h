/*
 * Exchanges what is known of the player's idols. CharacterList takes no parameter and brings
 * idols, skills and link skills together, and the other requests then fetch details for one idol
 * or unit by its id. Much of what those replies hold is badges, which are either flags or lists of
 * ids where being listed is the mark. Replies that list awards share one record type, whether for
 * an idol or a unit.
 */
#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/player.h"

// The player's idols: all of them at the start, then what their information screens show.

namespace HttpRequest::Chara {

struct CharacterListResponse : Reply<CharacterListResponse> {
  // Skills come as lists of their own beside the idols, so they have to be joined to their idols
  // after loading.
  FIELDS(chara_list, chara_skill_list, link_skill_list)
  Records<SvChara> chara_list;
  Records<SvCharaSkill> chara_skill_list;
  Records<SvCharaLinkSkill> link_skill_list;
};
struct CharacterListRequest : Endpoint<CharacterListRequest, CharacterListResponse> {
  static constexpr EndpointInfo kInfo{"CharacterList.do"};
};

struct CharaInfoResponse : Reply<CharaInfoResponse> {
  FIELDS(foot, is_badge_voice, is_badge_linkskill, is_badge_recode, is_badge_story)
  Shared<Home::SvHomeFooter> foot;
  // These are numbers and not bool as in most other badge members, so the type matters when they
  // are read or copied.
  int is_badge_voice = 0, is_badge_linkskill = 0, is_badge_recode = 0, is_badge_story = 0;
};
struct CharaInfoRequest : Endpoint<CharaInfoRequest, CharaInfoResponse> {
  static constexpr EndpointInfo kInfo{"CharaInfo.do"};
  // The idol is called base_id here and chara_id in the requests below. The name is the key that
  // is sent, so making them alike would change the message.
  FIELDS(base_id)
  int base_id = 0;
};

struct SvUnitBadge {
  FIELDS(unit_id)
  int unit_id = 0;
};
struct SvCharaBadge {
  FIELDS(chara_id)
  int chara_id = 0;
};
struct CharaUnitListResponse : Reply<CharaUnitListResponse> {
  // Units have two separate lists, so the same unit may be in both, once for its achievements and
  // once for its stories.
  FIELDS(foot, recode_badge_list, story_badge_list, chara_badge_list)
  Shared<Home::SvHomeFooter> foot;
  Records<SvUnitBadge> recode_badge_list, story_badge_list;
  Records<SvCharaBadge> chara_badge_list;
};
struct CharaUnitListRequest : Endpoint<CharaUnitListRequest, CharaUnitListResponse> {
  static constexpr EndpointInfo kInfo{"CharaUnitList.do"};
};

struct CharaAwardListResponse : Reply<CharaAwardListResponse> {
  FIELDS(list)
  Records<SvAward> list;
};
struct CharaAwardListRequest : Endpoint<CharaAwardListRequest, CharaAwardListResponse> {
  static constexpr EndpointInfo kInfo{"CharaAwardList.do"};
  FIELDS(chara_id)
  int chara_id = 0;
};

struct UnitAwardListResponse : Reply<UnitAwardListResponse> {
  FIELDS(list)
  Records<SvAward> list;
};
// Like CharaAwardList but asked by unit; the results are SvAward records in both cases, so one
// display can serve them.
struct UnitAwardListRequest : Endpoint<UnitAwardListRequest, UnitAwardListResponse> {
  static constexpr EndpointInfo kInfo{"UnitAwardList.do"};
  FIELDS(unit_id)
  int unit_id = 0;
};

struct CharaLinkSkillResponse : Reply<CharaLinkSkillResponse> {
  // Plain ids without a record around them, unlike the badge lists of CharaUnitList.
  FIELDS(badge_list)
  Array<int> badge_list;
};
struct CharaLinkSkillRequest : Endpoint<CharaLinkSkillRequest, CharaLinkSkillResponse> {
  static constexpr EndpointInfo kInfo{"CharaLinkSkill.do"};
  FIELDS(chara_id)
  int chara_id = 0;
};

struct CharaVoiceListResponse : Reply<CharaVoiceListResponse> {
  // The lists are separate, so to mark a voice as new its id has to be looked up in the second
  // one.
  FIELDS(voice_list, badge_list)
  Array<int> voice_list, badge_list;  // those that can be played; those that are new
};
struct CharaVoiceListRequest : Endpoint<CharaVoiceListRequest, CharaVoiceListResponse> {
  static constexpr EndpointInfo kInfo{"CharaVoiceList.do"};
  FIELDS(chara_id)
  int chara_id = 0;
};

// An empty reply: the badge_list fetched before still names the voice until it is changed locally
// or requested again.
struct CharaVoicePlayResponse : Reply<CharaVoicePlayResponse> {
  FIELDS()
};
struct CharaVoicePlayRequest : Endpoint<CharaVoicePlayRequest, CharaVoicePlayResponse> {
  static constexpr EndpointInfo kInfo{"CharaVoicePlay.do"};
  FIELDS(chara_id, voice_id)
  int chara_id = 0, voice_id = 0;
};

}  // namespace HttpRequest::Chara
