#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/rewards/event/event_top_view.h"
#include "game/training/chapters/select/chapter_select_res.h"

namespace Vexa::Scenes::EventTop {

// The front page of a timed event.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(SubState, None, Initialize, Main)
  // The event, and 1 when its back button leads to the choice of chapters. Banners give two more numbers.
  ARGUMENTS(platform::Array<int>)
  static constexpr const char* GroupName = "EventTop";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  void Main_Init();

 private:
  void ReceiveArgument(const std::string&, const platform::Array<int>& argument);
  void OnBackButton();
  void OnChapterButton();
  void goToChapters();
  void changeChapterSelectScene(bool comesBack);

  Once onStartSceneOnce;
  QRVFW::Scene::PageMode<SubState> mode_{*this};
  platform::Ref<UI::EventTopView> ui_view_;
  std::shared_ptr<Training::ChapterSelect::ChapterSelectRes> chapters_;  // as the next screen takes them
  int openEventId = 0;
  bool isReturnToTop = true;
};

}  // namespace Vexa::Scenes::EventTop
