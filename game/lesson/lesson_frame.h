#pragma once

#include <string>

#include "game/api/play/event_start.h"
#include "game/lesson/lesson_top.h"

namespace Vexa::Scenes::Drama {

// The lesson of a day: the player chooses an idol, and sees her train.
class LessonFrame final : public platform::Component {
 public:
  using Event = platform::Shared<::HttpRequest::Adv::SvAdvChapterEvent>;
  using Border = platform::Shared<::HttpRequest::Adv::SvAdvMinigameBorder>;

  // An idol has been chosen. Whoever listens tells the server, and then calls what it is given.
  platform::Event<platform::Callback<>> OnClickIdol;
  platform::Callback<> onStartTutorial;

  void SetChoiceFrames(const Event& event,
                       const ::HttpRequest::Records<::HttpRequest::Adv::SvAdvChara>& chara_list,
                       const Border& border);
  bool IsOpen() const { return is_open; }
  bool IsChoiced() const { return choiced; }      // it has been shown to its end
  int ChoiceCharaID() const { return chara_id; }  // stays after End; -1 while none is chosen
  const std::string& logText() const { return log_text; }
  const Event& getGetChapterEvent() const { return now_event_data; }
  platform::Ref<Lesson::Top::View> getLessonTop() const { return view_top; }
  void Close() { node().setActive(false); }
  void End();

 private:
  Event now_event_data;
  platform::Ref<Lesson::Top::View> view_top;
  std::string log_text;
  int chara_id = -1;
  bool is_open = false, choiced = false;
};

}  // namespace Vexa::Scenes::Drama
