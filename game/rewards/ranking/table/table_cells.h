#pragma once

#include "game/rewards/ranking/table/table_data.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/items/item_icon.h"
#include "game/ui/window/idol_ranking_window.h"

// The rows of the table's three tabs, and the cells above them.

namespace Vexa::Scenes::Ranking::Table::UI {

using NodeRef = platform::Ref<platform::Node>;
using TextRef = platform::Ref<platform::Text>;
using SpriteManager = Common::UI::SpriteManager;
using UnitRef = TableData::UnitRef;

// One of the player's units.
class IdolRankingUnitItemView final : public platform::Component {
 public:
  FIELDS(unitNmaeText, gradeText, roomIdText, rankText, pointText, iconImage, selectFrameObj, button, line)
  void Init(platform::Callback<const UnitRef&> action);
  void SetData(const UnitRef& unit);
  int unitId() const { return viewData ? viewData->id() : 0; }
  void select(bool isSelected) { selectFrameObj->setActive(isSelected); }

 private:
  void OnButton();

  TextRef unitNmaeText, gradeText, roomIdText, rankText, pointText;
  platform::Ref<platform::RawImage> iconImage;
  NodeRef selectFrameObj;
  platform::Ref<platform::Button> button;
  platform::Ref<platform::Image> line;  // in the colour of the unit
  UnitRef viewData;
  platform::Callback<const UnitRef&> onClick;
};

// A unit in the table.
class IdolRankingRankItemView final : public platform::Component {
 public:
  FIELDS(rankIconImage, rankText, nameText, LevelText, pointText, iconImage, playerViewObj)
  void Init(const platform::Ref<SpriteManager>& sprites);
  void SetData(const TableData::Unit& unit, bool isSelect);
  static std::string GetName(const TableData::Unit& unit);

 private:
  platform::Ref<platform::Image> rankIconImage;
  TextRef rankText, nameText, LevelText, pointText;
  platform::Ref<platform::RawImage> iconImage;
  NodeRef playerViewObj;  // of the selected unit
  std::array<std::shared_ptr<platform::Sprite>, 4> sprList;
};

// What there is for a place.
struct RewardData {
  std::shared_ptr<::HttpRequest::Home::SvHomeRecode> reward;
  int borderPt = 0;       // of the unit that stands at the border now
  bool isSelect = false;  // the place that the selected unit has reached
  int pRank = 0;          // its rank, there
};

class IdolRankingRewardItemView final : public platform::Component {
 public:
  FIELDS(rankRangeText, borderPointText, playerRankText, rewardIconBase, btnBase, playerViewObj,
         playerFrameObj, clearViewObj)
  void Init();
  void SetData(const RewardData& data);

 private:
  using Prize = std::shared_ptr<::HttpRequest::Util::SvPrizeCore>;
  void CreateIcon(const Prize& prize);
  void ClearIcon();
  void OnDetailButton();

  TextRef rankRangeText, borderPointText, playerRankText;
  NodeRef rewardIconBase, btnBase, playerViewObj, playerFrameObj, clearViewObj;
  std::vector<platform::Ref<Common::UI::Item::InactiveItemIconView>> iconList;
  platform::Ref<platform::Button> btn;
  RewardData viewData;
};

// 報酬詳細: all that is in a prize.
class IdolRankingRewardDetailView final : public Common::UI::BaseWindow::IdolRankingContentViewBase {
 public:
  FIELDS_AFTER(IdolRankingContentViewBase, listBase)
  using Prize = std::shared_ptr<::HttpRequest::Util::SvPrize>;
  static platform::Ref<IdolRankingRewardDetailView> Open(const Prize& prize);

 private:
  void Setup(const Prize& prize);
  void CreateItem(const std::shared_ptr<::HttpRequest::Util::SvPrizeCore>& prize);
  NodeRef listBase;
};

}  // namespace Vexa::Scenes::Ranking::Table::UI
