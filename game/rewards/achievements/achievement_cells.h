#pragma once

#include "game/rewards/parts/goal_cell.h"

namespace Vexa::Scenes::Achievement {

using Record = platform::Shared<::HttpRequest::Home::SvHomeRecode>;
using Records = ::HttpRequest::Records<::HttpRequest::Home::SvHomeRecode>;

namespace AchievementDialog::UI {

// A title, with its medal of bronze, silver or gold.
class CellRewardCareerItem final : public platform::Component {
 public:
  FIELDS(CareerKind, CareerPlate, CareerText, medals, plates)
  // `kind` is a record's `renk`; 0 brings no title.
  void SetCareerPrizeItem(int kind, const std::string& text);

 private:
  platform::Ref<platform::Image> CareerKind, CareerPlate;
  platform::Ref<platform::Text> CareerText;
  std::vector<std::shared_ptr<platform::Sprite>> medals, plates;  // by kind
};

}  // namespace AchievementDialog::UI

namespace UI {

// The row of one achievement.
class CellRecordItemContent final : public Rewards::GoalCell {
 public:
  FIELDS_AFTER(GoalCell, recordString, career)
  platform::Ref<platform::Button> SetRecordParameter(const Record& record);

 private:
  platform::Ref<platform::Text> recordString;
  platform::Ref<AchievementDialog::UI::CellRewardCareerItem> career;
};

// An idol or a unit, whose achievements can be chosen.
class CellRecordCharaContent final : public platform::Component {
 public:
  FIELDS(charaRoot, Icon, Name, unitRoot, UnitIcon, UnitName, setBadge, charaButton, Frame)
  platform::Ref<platform::Button> SetChara(const ::HttpRequest::Chara::SvCharaBase& idol);
  platform::Ref<platform::Button> SetUnit(const ::HttpRequest::Chara::SvCharaUnitBase& unit);
  // Whether it is the chosen one.
  void SetCharaUnitCell(bool on) { Frame->setActive(on); }
  void SetBadge(bool shown);

 private:
  platform::Ref<platform::Node> charaRoot, unitRoot, setBadge, Frame, badge;
  platform::Ref<platform::RawImage> Icon, UnitIcon;
  platform::Ref<platform::Text> Name, UnitName;
  platform::Ref<platform::Button> charaButton;
};

}  // namespace UI

}  // namespace Vexa::Scenes::Achievement
