#pragma once

#include "framework/scene/page.h"
#include "game/data/handover.h"
#include "game/training/event/rewards.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Drama {
class ScriptController;
}

namespace Vexa::Scenes::Training::Event {

// Plays a day of a chapter's calendar. What it plays stands in its hand-over fields; then it leads back to
// the calendar, or on to the chapter's result.
class Scene final : public QRVFW::Scene::Page, public HandOver {
 public:
  STATES(State, None, Drama)
  static constexpr const char* GroupName = "Event";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Drama_Init();

 private:
  using Window = Vexa::Common::UI::BaseWindow::ContentViewBase;
  void makePlayer();
  static platform::Ref<Window> openChapterInfo(platform::Callback<> closed);
  static platform::Ref<Window> openIdolInfo(platform::Callback<> closed);
  void leaveWithoutStory();
  void RewardCheckAndStart();
  void DramaSceneEndinDrama();
  void choosePhotos();
  void returnToCalendar();

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<platform::Node> goMainScene;
  platform::Ref<Drama::ScriptController> dramaScriptController;
  Rewards rewards_;
  std::vector<int> photos_;  // that show on the way back to the calendar
  bool isStarted = false;
};

}  // namespace Vexa::Scenes::Training::Event
