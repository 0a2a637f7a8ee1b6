/*
 * Makes a cell that shows one costume and reports clicks with its id. Create loads the cell and
 * fills it through Setup, which can run again to show another costume in the same cell.
 */
#include "game/styling/parts/costume_cell.h"

#include "framework/ui/manager.h"
#include "game/common/sound.h"

KNOWN(Vexa::Scenes::Styling::Equip::CellAvatarItem)

namespace Vexa::Scenes::Styling::Equip {

using Maker = QRVFW::uGUI::Manager;

platform::Ref<CellAvatarItem> CellAvatarItem::Create(int costumeId,
                                                     const platform::Ref<platform::Node>& parent) {
  auto cell = Maker::Create<CellAvatarItem>("Prefabs/Scenes/Styling/UI/cell_styling_item", {.root = parent});
  if (cell) cell->Setup(costumeId);
  return cell;
}

void CellAvatarItem::Setup(int costumeId) {
  auto costume = Context::data().basedata()->GetCharaCostumeBase(costumeId);
  // In a new cell an unknown id means no icon, no click handler and an avatarId_ of 0.
  if (!costume) return;
  // The icon also marks the first run. Adding the handler on every Setup would make one click
  // report several times.
  if (!icon) {
    avatarButton->onClick().add({this, [this] { clicked(); }});
    icon = Maker::Create<StyleIcon>(styleIconTemplate, {.root = avatarIconBase});
  }
  avatarId_ = costumeId;
  icon->SetLoadTexture(costume->icon);
  nameText->setText(costume->name);
}

void CellAvatarItem::clicked() {
  // Without a callback the click makes no sound either.
  if (!onButtonCallback) return;
  Util::Sound::Player::PlayOk();
  onButtonCallback(avatarId_);
}

void CellAvatarItem::SetBadge(bool isNew) {
  // The badge is made when first needed and then just shown or hidden.
  if (isNew && !badgeObj) badgeObj = Maker::Create("Prefabs/UI/Common/ui_icon_new", {.root = badgeBase});
  if (badgeObj) badgeObj->setActive(isNew);
}

void CellAvatarItem::Cleanup() { node().remove(); }

}  // namespace Vexa::Scenes::Styling::Equip
