#pragma once

#include "framework/scene/page.h"
#include "game/api/play/calendar.h"
#include "game/api/play/chapter_list.h"

namespace Vexa::Scenes::Tutorial::CalendarSkip {

// Plays the prologue of the first run without its calendar. It shows nothing itself: it finds the next day
// and hands it to the chapter's loading screen; when the day is over, the story leads back here.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, ChapStart, Connect1, ScriptCheck, DownloadScript, ScriptLoad, Main)
  ARGUMENTS(bool)
  static constexpr const char* GroupName = "CalendarSkip";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void ChapStart_Init();
  void Connect1_Init();
  void ScriptCheck_Init();
  void ScriptCheck_Proc();
  void DownloadScript_Init();
  void ScriptLoad_Proc();
  void Main_Init();

 private:
  void ReceiveArgument(const std::string&, bool isStarted) { isStartedChapter = isStarted; }
  void start(int chapter);
  void markStarted();
  // For a request's reply; without one the player is told.
  template <class Request, class Take, class... Values>
  void ask(Take take, const Values&... values);
  void end();
  void giveUp();

  QRVFW::Scene::PageMode<State> mode_{*this};
  bool isStartedChapter = false;  // on the server
  platform::Shared<::HttpRequest::Adv::ChapterHomeResponse> chapHomeRes;
  bool onStartSceneOnce = false;
};

}  // namespace Vexa::Scenes::Tutorial::CalendarSkip
