/*
 * Declares the ranking screen and the list of the player's units that steers it. The scene fills
 * viewData and then calls SetupList; the unit list reports its selection through a callback, and
 * the view passes the selected unit to its three pages.
 */
#pragma once

#include "game/api/records/minigame_master.h"
#include "game/rewards/ranking/table/table_tabs.h"

namespace Vexa::Scenes::Ranking::Table::UI {

// The player's units above the table. One of them is selected.
class UnitList final : public platform::Tracked {
 public:
  void Setup(const NodeRef& listItemBase, const TableData& viewData, platform::Callback<> change);
  // `unit` must not be null. The change callback runs even if the unit was selected already.
  void SetUnit(const UnitRef& unit);
  const UnitRef& GetSelectUnit() const { return selectUnit; }  // none when the player has no unit

 private:
  std::vector<platform::Ref<IdolRankingUnitItemView>> viewList;
  UnitRef selectUnit;
  platform::Callback<> onChangeUnit;
};

// The screen.
class View final : public platform::Component {
 public:
  enum class StageType : std::int32_t { None, Silver, Gold };
  // Drama comes before Live here, while the records count Live as 1 and Drama as 2, so a record's
  // type is not to be cast to this.
  enum class MinigameType : std::int32_t { None, Drama, Live, Variety };
  using Data = TableData;
  struct TitleTextKey {
    FIELDS(header, description)
    std::string header = "アイドルランキング", description = "報酬と順位";
  };
  struct UnitListContent {
    FIELDS(listItemBase)
    NodeRef listItemBase;
  };
  FIELDS(titleTextKey, unitListItemContent, tabContent, sRewardListContent, sTopListContent,
         sPlayerListContent, achievementBtnBase, nonEntryObj, updateTimeObj, updateTimeText, finishTimeObj,
         finishTimeText, aggregatingObj, missingText, sprMgr)

  void awake() override;
  void SetInitRankingTable(int minigameId);
  void SetViewTab();
  // From `viewData` as it is now.
  void SetupList();

  TitleTextKey titleTextKey;
  // Filled by the scene from outside; a change shows only after the next SetupList or change of
  // unit.
  Data viewData;
  platform::Callback<> onChangeStageRequest;
  std::shared_ptr<const ::HttpRequest::Minigame::SvMinigameBase> minigame;  // the program of the week

 private:
  void CreateStageType();
  void SetupStageType();
  void OnChangeUnit();
  void UpdateNonEntryView();
  void OnAchievementBtn();

  UnitListContent unitListItemContent;
  Tab::TabVertical::Content tabContent;
  Tab::ScrollContent sRewardListContent, sTopListContent, sPlayerListContent;
  NodeRef achievementBtnBase, nonEntryObj, updateTimeObj, finishTimeObj, aggregatingObj, missingText;
  TextRef updateTimeText, finishTimeText;
  platform::Ref<SpriteManager> sprMgr;

  UnitList bannerUnitList;
  Tab::SRewardTabList tabSRewardList;
  Tab::STopTabList tabSTopList;
  Tab::SPlayerTabList tabSPlayerList;
  // True once SetupList has filled the pages; until then OnChangeUnit does nothing.
  bool isSetupTabList = false;
};

}  // namespace Vexa::Scenes::Ranking::Table::UI
