#pragma once

#include "game/api/play/event_start.h"

namespace Vexa::Scenes::Training::Calendar {

struct CalendarUtil {
  using Start = ::HttpRequest::Adv::ChapterEventStartResponse;
  // A day that is gone on with, told as if it had just begun.
  static std::shared_ptr<Start> getEventStartResponse(
      const ::HttpRequest::Adv::ChapterEventInfoResponse& info) {
    auto start = std::make_shared<Start>();
    start->data = info.data;
    start->mission_info = info.mission_info;
    start->switch_param = info.switch_param;
    start->deck_edit = info.deck_edit;
    start->mgm_border = info.mgm_border;
    return start;
  }
};

}  // namespace Vexa::Scenes::Training::Calendar
