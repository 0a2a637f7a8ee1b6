#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/idols/records.h"
#include "game/rewards/achievements/achievement_view.h"
#include "game/rewards/achievements/achievement_window.h"

namespace Vexa::Scenes::Achievement {

// What the player has done so far, with its prizes and titles. The server decides what can be collected; the
// list comes anew after each window.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Achievement, AchieveDitail, AchieveRecieve, NewBatch)
  ARGUMENTS(std::shared_ptr<Argument>)
  static constexpr const char* GroupName = "Achievement";
  static constexpr const char *ACHIEVE_NAME = "実績", *ACHIEVE_DESCRIPTION = "各実績の内容を確認";

  void OnInitScene() override;
  void OnStartScene() override;
  void OnDestroyScene() override;

  void Achievement_Init();
  void AchieveDitail_Init();
  void AchieveRecieve_Init();

 private:
  using Pack = Rewards::PrizeWindow::Pack;
  using Ids = std::vector<int>;

  void ReceiveArgument(const std::string&, const std::shared_ptr<Argument>& argument) { sceneArg = argument; }
  void GetRecordListFromHttp();
  void createView();
  void AchieveClearHttp(const Record& record);
  void AchieveAllClearHttp();
  void refused(int code, const std::string& message);
  // What a collection has brought: the records that were paid, and those that are told by their titles.
  void take(const Pack& reward, const Ids& received, const Ids& titles);

  QRVFW::Scene::PageMode<State> mode_{*this};
  Once onStartSceneOnce;
  std::shared_ptr<Argument> sceneArg;
  platform::Ref<UI::View> view_;
  std::shared_ptr<::HttpRequest::Home::RecodeListResponse> resRecordList;
  Record selectRecord;
  Pack reward_;  // of the last collection
  Ids received_, clearId;
};

}  // namespace Vexa::Scenes::Achievement
