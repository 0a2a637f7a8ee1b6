#pragma once

#include "game/api/play/calendar.h"
#include "game/api/play/event_end.h"
#include "game/api/play/event_start.h"
#include "game/data/ends_with_start.h"

// What the calendar, the story, the mini-games and member produce hand one another during a day. Each scene
// has the fields of its own as statics too, so Event::Scene::res is Event::HandOver::res.

namespace Vexa::Scenes::Drama {

// How a story is entered: as a fresh day, or coming back from the day's mini-game.
enum class CallbackAdvType : std::int32_t { None, MiniGame };

}  // namespace Vexa::Scenes::Drama

namespace Vexa::Scenes::Training::Event {

struct HandOver {
  static inline platform::Shared<::HttpRequest::Adv::ChapterEventStartResponse> res;  // opened the day
  static inline platform::Shared<::HttpRequest::Adv::ChapterHomeResponse>
      resChapHome;  // the calendar's last one
  static inline platform::Shared<::HttpRequest::Adv::SvAdvCalendarBlock> svAdvCalendarBlk;  // that was tapped
  // None while the day's end hasn't been sent.
  static inline platform::Shared<::HttpRequest::Adv::ChapterEventEndResponse> eventEndResponse;
  static inline Drama::CallbackAdvType cbType = Drama::CallbackAdvType::None;

  // Whether an item in use raises what the day brings; results are marked then.
  static bool HasBonusItem();
  // The day is over. The calendar stays.
  static void Clear() {
    res = nullptr;
    svAdvCalendarBlk = nullptr;
    eventEndResponse = nullptr;
    cbType = Drama::CallbackAdvType::None;
  }

 private:
  static inline const EndsWithStart kEnds{res, resChapHome, svAdvCalendarBlk, eventEndResponse, cbType};
};

}  // namespace Vexa::Scenes::Training::Event

namespace Vexa::Scenes::Training::MemberProduce {

// Only one of the two replies is there: a day is begun or gone on with.
struct HandOver {
  using Start = platform::Shared<::HttpRequest::Adv::ChapterEventStartResponse>;
  using Info = platform::Shared<::HttpRequest::Adv::ChapterEventInfoResponse>;
  static inline Start StartRes;
  static inline Info InfoRes;
  static inline int chapterID = -1;
  // Back from the costumes the columns are asked for anew.
  static inline bool isFromAvatarScene = false;

  static void Begin(Start reply, int chapter) {
    StartRes = std::move(reply), InfoRes = nullptr;
    chapterID = chapter;
  }
  static void Resume(Info reply, int chapter) {
    InfoRes = std::move(reply), StartRes = nullptr;
    chapterID = chapter;
  }

 private:
  static inline const EndsWithStart kEnds{StartRes, InfoRes, chapterID, isFromAvatarScene};
};

}  // namespace Vexa::Scenes::Training::MemberProduce
