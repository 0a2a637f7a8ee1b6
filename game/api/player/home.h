/*
 * Describes what is exchanged around the home screen. HomeResponse gathers everything shown on
 * entering it in one reply, while PreLoad and GetLandInfo are the two requests that name
 * Key::Default in their kInfo. Missions and achievements follow one pattern: a list is fetched,
 * then one entry is collected by id and time_idx or many at once by tab, and the reply tells which
 * entries are to be changed in the list already held. Both kinds share SvHomeMissionCore, so a
 * field added there reaches both.
 */
#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/player.h"

// The home screen, the start-up switches, missions and achievements.

namespace HttpRequest::Home {

struct SvHomeBanner {
  // The same record serves the sliding list at the top and the two single banners at the bottom of
  // SvHomeBody.
  FIELDS(id, file, end_time, act)
  int id = 0;
  std::string file;
  std::int64_t end_time = 0;
  Shared<Util::SvJumpAction> act;
};
// A line of an idol, with a voice unless that is empty.
struct SvHomeMessage {
  FIELDS(chara_id, mes, voice, card_id)
  int chara_id = 0;
  std::string mes, voice;
  int card_id = 0;
};
struct SvSelectCard {
  FIELDS(base_id, evo)
  int base_id = 0, evo = 0;
};
struct SvHomeBody {
  FIELDS(top_banner, btm_banner, btm_banner2, bg_file, an_file, bgm_file, news, present, mission, train,
         select_card, mes, lmes)
  Records<SvHomeBanner> top_banner;
  Shared<SvHomeBanner> btm_banner, btm_banner2;
  std::string bg_file, an_file, bgm_file;
  Shared<Util::SvLink> news, present, mission, train;
  // The namespace has to be written out: a plain SvSelectCard would mean the struct declared above
  // in this namespace, which is another type.
  Records<User::SvSelectCard> select_card;
  Records<SvHomeMessage> mes, lmes;  // the second ones after a minute without a touch
};

// A page shown on entering, at most `view_cnt` times.
struct SvNotice {
  // The limit is counted for each id, and the period is bounded separately by start_time and
  // end_time, so a page has to pass both tests.
  FIELDS(id, file, view_cnt, start_time, end_time, act)
  int id = 0;
  std::string file;
  int view_cnt = 0;
  std::int64_t start_time = 0, end_time = 0;
  Shared<Util::SvJumpAction> act;
};

struct SvLoginBonusPrize {
  // Pairs a prize with its day, so a list of these needn't have an entry for every day.
  FIELDS(day, prize)
  int day = 0;
  Shared<Util::SvPrize> prize;
};
struct SvAddLoginBonus {
  FIELDS(stamp_id, today, view_type, chara_id, next_stamp_id, file, detail_list, next_detail_list)
  int stamp_id = 0, today = 0;
  int view_type = 0;  // 1 daily, 2 birthday, else a stamp card
  int chara_id = 0, next_stamp_id = 0;
  std::string file;
  // The second list belongs to next_stamp_id: it has the prizes of the card that follows, so the
  // change to it can be shown without another request.
  Records<SvLoginBonusPrize> detail_list, next_detail_list;
};
struct SvBackground {
  FIELDS(chara_id1, chara_id2, file1, file2)
  int chara_id1 = 0, chara_id2 = 0;
  std::string file1, file2;
};
// The bonuses are a list, as more than one may be given on the same day. The recode members stand
// apart from them with a prize of their own.
struct SvLoginBonus {
  FIELDS(add_login_bonus, background, recode_id, recode_num, recode_prize)
  Records<SvAddLoginBonus> add_login_bonus;
  Shared<SvBackground> background;
  int recode_id = 0, recode_num = 0;
  Shared<Util::SvPrize> recode_prize;
};

struct HomeResponse : Reply<HomeResponse> {
  FIELDS(head, body, foot, login_bonus, tuto_up, notice, is_minigame, is_notice_view, auto_script)
  Shared<SvHomeHeader> head;
  Shared<SvHomeBody> body;
  Shared<SvHomeFooter> foot;
  Shared<SvLoginBonus> login_bonus;
  // Tutorial flags can arrive with this reply, so whoever keeps them has to take these over as
  // well as those from TutorialStatus.
  Records<Tutorial::SvTutorialFlag> tuto_up;
  Records<SvNotice> notice;
  bool is_minigame = false;  // one was interrupted
  bool is_notice_view = false;
  Shared<Util::SvScriptKey> auto_script;
};
struct HomeRequest : Endpoint<HomeRequest, HomeResponse> {
  static constexpr EndpointInfo kInfo{"Home.do"};
};

// For a start that leads into the tutorial instead of the home screen.
struct GetHomeInfoResponse : Reply<GetHomeInfoResponse> {
  FIELDS(head, foot)
  Shared<SvHomeHeader> head;
  Shared<SvHomeFooter> foot;
};
struct GetHomeInfoRequest : Endpoint<GetHomeInfoRequest, GetHomeInfoResponse> {
  static constexpr EndpointInfo kInfo{"GetHomeInfo.do"};
};

struct PreLoadResponse : Reply<PreLoadResponse> {
  FIELDS(url, is_yelk_enable)
  Records<Util::SvKV_IntStr> url;
  bool is_yelk_enable = false;
};
struct PreLoadRequest : Endpoint<PreLoadRequest, PreLoadResponse> {
  // The key is named here because this one differs from the requests that give just a path. The
  // test passes Key::Default too, so a change has to be made in both places.
  static constexpr EndpointInfo kInfo{"PreLoad.do", Key::Default};
  FIELDS(account)
  std::string account;
};

struct GetLandInfoResponse : Reply<GetLandInfoResponse> {
  FIELDS(cap, svr)
  std::string cap, svr;
};
struct GetLandInfoRequest : Endpoint<GetLandInfoRequest, GetLandInfoResponse> {
  static constexpr EndpointInfo kInfo{"GetLandInfo.do", Key::Default};
};

// ---------------------------------------------------------------- missions and achievements

struct SvHomeMissionCore {
  FIELDS(id, time_idx, name, text, cond, tab, range, end, max, val, state, prize, act)
  int id = 0, time_idx = 0;
  std::string name, text, cond;
  int tab = 0, range = 0;
  std::int64_t end = 0;
  int max = 0, val = 0;  // how far it is, of how much
  // With val 3 and max 5 a mission is under way. The values 10 and 11 are written by the client
  // into its own copy, so a list fetched anew replaces them.
  int state = 0;         // 0 under way, 1 to be collected; screens set 10 collected, 11 hidden
  Shared<Util::SvPrize> prize;
  Shared<Util::SvJumpAction> act;
};
struct SvHomeMission : SvHomeMissionCore {
  // FIELDS_AFTER names the base first and then just the members added here; those of the core
  // mustn't be listed again.
  FIELDS_AFTER(SvHomeMissionCore, image1, image2, is_novice_badge, is_daily_badge, is_event_badge,
               is_special_badge)
  std::string image1, image2;
  bool is_novice_badge = false, is_daily_badge = false, is_event_badge = false, is_special_badge = false;
};
struct SvHomeRecode : SvHomeMissionCore {
  FIELDS_AFTER(SvHomeMissionCore, renk, career, chara)
  int renk = 0;  // the medal: 1 bronze, 2 silver, 3 gold
  std::string career;
  int chara = 0;  // an idol or a unit, as the tab tells
};

struct MissionListResponse : Reply<MissionListResponse> {
  FIELDS(list, image1, image2, is_novice_badge, is_daily_badge, is_event_badge, is_special_badge)
  Records<SvHomeMission> list;
  std::string image1, image2;
  // The same six members, two images and four flags, are also in each SvHomeMission. These belong
  // to the list as a whole.
  bool is_novice_badge = false, is_daily_badge = false, is_event_badge = false, is_special_badge = false;
};
struct MissionListRequest : Endpoint<MissionListRequest, MissionListResponse> {
  static constexpr EndpointInfo kInfo{"MissionList.do"};
};

struct MissionResultResponse : Reply<MissionResultResponse> {
  // After one mission is collected, hidden is a single number, whereas the reply for a whole tab
  // has an array under the same name. Code shared by the two has to treat them separately.
  FIELDS(reward, new_mission, hidden)
  Shared<Util::SvRewardPack> reward;
  Records<SvHomeMission> new_mission;
  int hidden = 0;
};
struct MissionResultRequest : Endpoint<MissionResultRequest, MissionResultResponse> {
  static constexpr EndpointInfo kInfo{"MissionResult.do"};
  // Both values are copied from the mission's record; id alone wouldn't tell which period is
  // meant.
  FIELDS(id, time_idx)
  int id = 0, time_idx = 0;
};

struct MissionResultAllResponse : Reply<MissionResultAllResponse> {
  // clear is found only in the replies that collect many: the request names a tab and no missions,
  // so the reply has to say which ones were collected.
  FIELDS(reward, new_mission, hidden, clear)
  Shared<Util::SvRewardPack> reward;
  Records<SvHomeMission> new_mission;
  Array<int> hidden, clear;
};
struct MissionResultAllRequest : Endpoint<MissionResultAllRequest, MissionResultAllResponse> {
  static constexpr EndpointInfo kInfo{"MissionResultAll.do"};
  FIELDS(tab)
  int tab = 0;
};

struct RecodeListResponse : Reply<RecodeListResponse> {
  FIELDS(list, is_chara_badge, is_unit_badge, is_produce_badge, badge_chara_list, badge_unit_list)
  Records<SvHomeRecode> list;
  bool is_chara_badge = false, is_unit_badge = false, is_produce_badge = false;
  // The flags above mark whole tabs, and these arrays mark single idols and units within them.
  Array<int> badge_chara_list, badge_unit_list;
};
struct RecodeListRequest : Endpoint<RecodeListRequest, RecodeListResponse> {
  static constexpr EndpointInfo kInfo{"RecodeList.do"};
};

struct RecodeResultResponse : Reply<RecodeResultResponse> {
  FIELDS(reward, new_mission, hidden)
  Shared<Util::SvRewardPack> reward;
  // Differs from the mission reply only in this record type, which brings the medal and the idol
  // or unit along.
  Records<SvHomeRecode> new_mission;
  int hidden = 0;
};
struct RecodeResultRequest : Endpoint<RecodeResultRequest, RecodeResultResponse> {
  static constexpr EndpointInfo kInfo{"RecodeResult.do"};
  FIELDS(id, time_idx)
  int id = 0, time_idx = 0;
};

struct RecodeResultAllResponse : Reply<RecodeResultAllResponse> {
  FIELDS(reward, new_mission, hidden, clear)
  Shared<Util::SvRewardPack> reward;
  Records<SvHomeRecode> new_mission;
  Array<int> hidden, clear;
};
struct RecodeResultAllRequest : Endpoint<RecodeResultAllRequest, RecodeResultAllResponse> {
  static constexpr EndpointInfo kInfo{"RecodeResultAll.do"};
  // An achievement tab can be split by idol or unit, so tab alone isn't enough here as it is for
  // missions.
  FIELDS(tab, chara_id)
  int tab = 0, chara_id = 0;
};

}  // namespace HttpRequest::Home
