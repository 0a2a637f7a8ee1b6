/*
 * Fills the cells of the achievement screen: a title with its medal, the row of one achievement,
 * and the choice of an idol or a unit. The methods that fill a row or a choice return its button,
 * so the caller can attach the click.
 */
#include "game/rewards/achievements/achievement_cells.h"

#include "game/common/loader.h"
#include "game/ui/buttons/button_view.h"

KNOWN(Vexa::Scenes::Achievement::AchievementDialog::UI::CellRewardCareerItem)
KNOWN(Vexa::Scenes::Achievement::UI::CellRecordItemContent)
KNOWN(Vexa::Scenes::Achievement::UI::CellRecordCharaContent)

namespace Vexa::Scenes::Achievement {

using platform::Button;
using platform::Ref;
using Loader = Util::Loader::Manager;

void AchievementDialog::UI::CellRewardCareerItem::SetCareerPrizeItem(int kind, const std::string& text) {
  // A kind outside the medals falls back to 0, the entry for no title: with four medals, 3 stays
  // 3, while 4 and -1 become 0. Since at() throws, medals must not be empty and plates must be at
  // least as long.
  std::size_t rank = kind > 0 && kind < static_cast<int>(medals.size()) ? kind : 0;
  node().setActive(true);
  CareerKind->setSprite(medals.at(rank));
  CareerPlate->setSprite(plates.at(rank));
  CareerText->setText(rank > 0 ? text : "称号なし");
}

namespace UI {

Ref<Button> CellRecordItemContent::SetRecordParameter(const Record& record) {
  career->SetCareerPrizeItem(record->renk, record->career);
  recordString->setText(record->text);
  return SetGoal(*record);
}

Ref<Button> CellRecordCharaContent::SetChara(const ::HttpRequest::Chara::SvCharaBase& idol) {
  // One cell serves idols and units, so both roots are set each time; a reused cell would
  // otherwise show both.
  charaRoot->setActive(true);
  unitRoot->setActive(false);
  Name->setText(idol.name);
  Loader::LoadTexture("img_chara_" + idol.alias + "_s_00_0.png", "Achievement", Icon);
  return charaButton;
}

Ref<Button> CellRecordCharaContent::SetUnit(const ::HttpRequest::Chara::SvCharaUnitBase& unit) {
  charaRoot->setActive(false);
  unitRoot->setActive(true);
  UnitName->setText(unit.name);
  // The id is appended as text, not added: id 1 gives img_logo_group_101.png.
  Loader::LoadTexture("img_logo_group_10" + std::to_string(unit.id) + ".png", "Achievement", UnitIcon);
  return charaButton;
}

void CellRecordCharaContent::SetBadge(bool shown) {
  // The badge is created when it is first needed and then only shown or hidden. Hiding one that
  // was never made does nothing.
  if (shown && !badge) badge = Common::UI::Badge::View::CreateUpdate(setBadge);
  if (badge) badge->setActive(shown);
}

}  // namespace UI

}  // namespace Vexa::Scenes::Achievement
