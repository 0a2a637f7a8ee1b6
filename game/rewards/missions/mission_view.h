#pragma once

#include <map>

#include "game/rewards/parts/goal_cell.h"
#include "game/ui/screen/tab_list.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::Mission::UI {

using Mission = platform::Shared<::HttpRequest::Home::SvHomeMission>;
using Missions = ::HttpRequest::Records<::HttpRequest::Home::SvHomeMission>;

// The row of one mission.
class CellMissionItemContent final : public Rewards::GoalCell {
 public:
  FIELDS_AFTER(GoalCell, missionText)
  platform::Ref<platform::Button> SetMissionParameter(const Mission& mission);

 private:
  platform::Ref<platform::Text> missionText;
};

// The player's missions, with a tab for each kind that has any.
class View final : public platform::Component {
 public:
  FIELDS(commonTab, scroll, cell, setBtnAchievement, setBtnAllGet, rakugaki, noteText)

  platform::Callback<const Mission&> onClickDitail, onClickRecieve;
  platform::Callback<int> onClickAllRecieve;  // the open tab
  platform::Callback<> onClickAchievement;

  void awake() override;
  // In the order of the rows. The open tab stays open as long as it has missions. `received` are those whose
  // prizes have just been taken.
  void SetMissionList(const Missions& missions, const std::vector<int>& received = {});
  // The next list opens with it, if it can.
  void SetActiveTab(int tab) { selectTabNo = tab; }
  int openTab() const { return selectTabNo; }
  // What somebody has drawn on the board; empty names and pictures that don't exist leave it as it is.
  void SetPictures(const std::string& image1, const std::string& image2);

 private:
  using Tab = Ranking::Table::UI::Tab::TabVertical;
  static bool isShown(int tab, const Missions& missions);
  void setTabs();
  void TabChange(int tab);
  void addCell(const Mission& mission);

  Tab::Content commonTab;
  platform::Ref<platform::ScrollView> scroll;
  platform::Ref<platform::Node> cell;  // a row is a copy of it
  platform::Ref<platform::Node> setBtnAchievement, setBtnAllGet;
  std::vector<platform::Ref<platform::RawImage>> rakugaki;
  platform::Ref<platform::Text> noteText;
  platform::Ref<platform::Button> allBtn;

  Missions missionList;
  std::vector<int> received_;
  std::map<int, std::unique_ptr<Tab>> tabs;
  int selectTabNo = 1;
  int shownTab = 0;  // whose rows the list has
};

}  // namespace Vexa::Scenes::Mission::UI
