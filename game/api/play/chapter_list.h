#pragma once

#include "game/api/endpoint.h"
#include "game/api/records/chapter.h"

// The chapters that can be trained in, and the start of one.

namespace HttpRequest::Adv {

// A chapter that was begun and not finished.
struct SvAdvRestart {
  FIELDS(id, mgm_border, chara_list, mission_info, get_prize1, rest_count)
  int id = 0;
  Shared<SvAdvMinigameBorder> mgm_border;
  Records<SvAdvChara> chara_list;
  Records<SvAdvConditionInfo> mission_info;
  bool get_prize1 = false;  // the first-clear bonus was received
  int rest_count = 0;
};

// A chapter in a group. What its master record tells is asked of the entry itself; without such a record it
// reads as empty.
class SvAdvChapterSelement {
 public:
  FIELDS(chapter_id, is_open, read_rate, x, y, mgm_border, max_clear_rank, is_new, open_eff, mission_info,
         get_prize1, baloon)
  int chapter_id = 0;
  bool is_open = false;
  int read_rate = 0;
  int x = 0, y = 0;  // its place in the group's map; x from 1
  Shared<SvAdvMinigameBorder> mgm_border;
  int max_clear_rank = 0;
  bool is_new = false;
  int open_eff = 0;  // not 0: it opens with an effect
  Records<SvAdvConditionInfo> mission_info;
  bool get_prize1 = false;
  Shared<Util::SvDecoBaloon> baloon;

  // Finds a chapter's master record; the data layer sets it.
  static inline std::function<Shared<const SvAdvChapterBase>(int id)> FindChapter;

  // Looked up once, and kept when `chapter_id` changes.
  const Shared<const SvAdvChapterBase>& chapBase() const {
    if (!base_ && FindChapter) base_ = FindChapter(chapter_id);
    return base_;
  }
  int id() const { return chapter_id; }
  const std::string& name() const { return base().name; }
  const std::string& sub() const { return base().sub; }
  int type() const { return base().type; }
  int tab() const { return base().tab; }
  int month() const { return base().month; }
  int ap() const { return base().ap; }
  bool is_skip() const { return base().is_skip; }
  const Records<Util::SvPrize>& prime_prize() const { return base().prime_prize; }
  const Records<Util::SvPrize>& s_prize() const { return base().s_prize; }
  const Records<Util::SvPrize>& a_prize() const { return base().a_prize; }
  const Records<Util::SvPrize>& b_prize() const { return base().b_prize; }
  const Records<Util::SvPrize>& c_prize() const { return base().c_prize; }
  const Records<Util::SvPrize>& drop_prize() const { return base().drop_prize; }
  Shared<Util::SvPrize> prize_1() const { return base().prize1; }
  const Array<Array<int>>& chara_column() const { return base().chara_column; }
  const std::string& open_txt() const { return base().open_txt; }
  bool no_mgm() const { return base().no_mgm; }

 private:
  const SvAdvChapterBase& base() const {
    static const SvAdvChapterBase none;
    return chapBase() ? *base_ : none;
  }
  mutable Shared<const SvAdvChapterBase> base_;
};

struct SvAdvChapterGroup {
  FIELDS(id, name, tab, chapter_list, event_id, event_banner, bg, bgm, is_lock)
  int id = 0;
  std::string name;
  int tab = 0;  // 1 normal, 2 event, 3 boost
  Records<SvAdvChapterSelement> chapter_list;
  int event_id = 0;
  std::string event_banner, bg, bgm;
  bool is_lock = false;
};

struct ChapterListResponse : Reply<ChapterListResponse> {
  FIELDS(restart, group_list, tuto_up, baloon)
  Shared<SvAdvRestart> restart;
  Records<SvAdvChapterGroup> group_list;
  Records<Tutorial::SvTutorialFlag> tuto_up;
  Shared<Util::SvDecoBaloon> baloon;
};
struct ChapterListRequest : Endpoint<ChapterListRequest, ChapterListResponse> {
  static constexpr EndpointInfo kInfo{"ChapterList.do"};
};

struct ChapterStartResponse : Reply<ChapterStartResponse> {
  FIELDS(head, tuto_up)
  Shared<Home::SvHomeHeader> head;
  Records<Tutorial::SvTutorialFlag> tuto_up;
};
struct ChapterStartRequest : Endpoint<ChapterStartRequest, ChapterStartResponse> {
  static constexpr EndpointInfo kInfo{"ChapterStart.do"};
  FIELDS(chapter_id)
  int chapter_id = 0;
};

}  // namespace HttpRequest::Adv
