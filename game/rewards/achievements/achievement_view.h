#pragma once

#include <array>
#include <map>

#include "game/chara/host_idol.h"
#include "game/rewards/achievements/achievement_cells.h"
#include "game/ui/screen/tab_list.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::Achievement::UI {

// What the player has achieved with each idol and each unit, and as a producer. Each of these is a group,
// known by a number: an idol's id, a unit's id + 100, and 0 for the producer.
class View final : public platform::Component {
 public:
  FIELDS(commonTab, lists, CellRecordListItem, setAchieveCharaRect, CellcharaListItem, obiBase,
         textAchieveChara, setBtnProfileRect, setBtnAllGet, host, emblem, noteText)
  using Badges = ::HttpRequest::Home::RecodeListResponse;

  platform::Callback<const Record&> onClickDitail, onClickRecieve;
  platform::Callback<> onClickAllRecieve, onClickProfile;

  void awake() override;
  // In the order of the rows. `received` are those whose prizes have just been taken.
  void SetRecordList(const Records& records, const std::vector<int>& received = {});
  void SetBadges(const Badges& reply);
  // Silently, with the group that the preferences name.
  void SetOpeningTab(int openTab);
  int GetTabNo() const;
  int GetCharaNo() const { return selected_[selectTabNo]; }

 private:
  static constexpr int TAB_CNT = 3;
  using Tab = Ranking::Table::UI::Tab::TabVertical;
  void createButtons();
  void createChoices();
  void openTab(int index);
  void select(int group);
  void showGroup();
  void showHost();
  platform::Ref<CellRecordItemContent> createCell(const Record& record);

  Tab::Content commonTab;
  std::array<platform::Ref<platform::ScrollView>, TAB_CNT> lists;  // each tab's rows
  std::array<platform::Ref<platform::Node>, TAB_CNT> CellRecordListItem;
  platform::Ref<platform::ScrollView> setAchieveCharaRect;  // who can be chosen
  platform::Ref<platform::Node> CellcharaListItem, obiBase, setBtnProfileRect, setBtnAllGet;
  platform::Ref<platform::Text> textAchieveChara, noteText;
  platform::Ref<Common::HostIdol> host;  // the chosen one
  platform::Ref<platform::RawImage> emblem;
  platform::Ref<platform::Button> allbtn;

  std::array<std::unique_ptr<Tab>, TAB_CNT> tabs;
  std::map<int, platform::Ref<CellRecordCharaContent>> choices;  // by group
  int selectTabNo = 0;
  std::array<int, TAB_CNT> selected_{1, 101, 0};

  Records recordList = Records(0);
  bool isFilled = false;
  std::vector<platform::Ref<CellRecordItemContent>> contents;  // one for each; none until its group is seen
};

}  // namespace Vexa::Scenes::Achievement::UI
