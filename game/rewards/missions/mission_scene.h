#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/rewards/missions/mission_window.h"

namespace Vexa::Scenes::Mission {

struct Argument {
  int tab = 1;  // the one that opens; the first one with missions if it has none
};

// What can be done for a prize. The server decides which missions there are and how far they have come.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, MissionTop, MissionDitail, MissionRecieve, Error)
  // Banners name a mission: its tab opens.
  ARGUMENTS(std::shared_ptr<Argument>, platform::Array<int>)
  static constexpr const char* GroupName = "Mission";
  static constexpr const char *MISSION_NAME = "ミッション", *MISSION_DESCRIPTION = "項目を確認";

  void OnInitScene() override;
  void OnStartScene() override;
  void OnDestroyScene() override;

  void MissionTop_Init();
  void MissionDitail_Init();
  void MissionRecieve_Init();

 private:
  using Mission = UI::Mission;
  using Missions = UI::Missions;
  using Pack = Rewards::PrizeWindow::Pack;

  void ReceiveArgument(const std::string&, const std::shared_ptr<Argument>& argument) {
    _first_tab = argument->tab;
  }
  void ReceiveArgument(const std::string&, const platform::Array<int>& mission) {
    if (!mission.empty()) _first_tab_id = mission[0];
  }
  void GetMissionListFromHttp();
  void createView();
  void showFirstTab();
  void MissionClearHttp(const Mission& mission);
  void MissionAllClearHttp(int tab);
  void refused(int code, const std::string& message);
  // What a collection has changed.
  void take(const Pack& reward, const Missions& changed, const std::vector<int>& hidden,
            const std::vector<int>& clear);
  void go(const ::HttpRequest::Util::SvJumpAction& act);

  QRVFW::Scene::PageMode<State> mode_{*this};
  Once onStartSceneOnce, onFirstListOnce;
  platform::Ref<UI::View> view_;
  platform::Ref<MissionDialog::UI::View> missionDialog;
  std::shared_ptr<::HttpRequest::Home::MissionListResponse> resMissionList;
  Missions missionList;
  Mission selectMission;
  Pack reward_;                // of the last collection
  std::vector<int> received_;  // what it was for
  int _first_tab = 1, _first_tab_id = -1;
};

}  // namespace Vexa::Scenes::Mission
