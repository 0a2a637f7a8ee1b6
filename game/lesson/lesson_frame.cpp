#include "game/lesson/lesson_frame.h"

KNOWN(Vexa::Scenes::Drama::LessonFrame)

namespace Vexa::Scenes::Drama {

// Takes the idol whom the lesson helps most.
void LessonFrame::SetChoiceFrames(const Event& event,
                                  const ::HttpRequest::Records<::HttpRequest::Adv::SvAdvChara>&,
                                  const Border&) {
  now_event_data = event;
  is_open = true;
  choiced = false;
  chara_id = -1;
  int best = -1;
  if (event && event->lesson)
    for (auto& candidate : event->lesson->chara_list)
      if (candidate && !candidate->exclusion && candidate->score > best) {
        best = candidate->score;
        chara_id = candidate->chara_id;
      }
  OnClickIdol({this, [this] { choiced = true; }});
}

void LessonFrame::End() {
  is_open = choiced = false;
  now_event_data = nullptr;
}

}  // namespace Vexa::Scenes::Drama
