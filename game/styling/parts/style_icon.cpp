/*
 * Shows the picture of a style with its level, kind, rarity and badge. Each public method first
 * asks isReady, which prepares the icon once; if a required field is missing, they all do nothing
 * from then on.
 */
#include "game/styling/parts/style_icon.h"

#include "game/common/loader.h"
#include "game/ui/buttons/button_view.h"
#include "platform/core/log.h"

KNOWN(Vexa::Scenes::Styling::StyleIcon)

namespace Vexa::Scenes::Styling {

namespace {

// The marks are optional in a template; only the picture and the level are required.
void show(const platform::Ref<platform::Node>& object, bool isShown) {
  if (object) object->setActive(isShown);
}

}  // namespace

// Empty at first. One on a hidden page is filled before it wakes.
bool StyleIcon::isReady() {
  // The flag is set before the work, as SetTypeObj and SetRareObj below ask isReady again. They
  // get the verdict at once instead of an endless recursion.
  if (std::exchange(isPrepared, true)) return !isError;
  isError = lacks({{"iconImage", !!iconImage}, {"levelText", !!levelText}, {"levelObj", !!levelObj}});
  if (isError) return false;
  levelText->setText("");
  levelObj->setActive(false);
  if (badgeBase) badgeObj = Common::UI::Badge::View::CreateUpdate(badgeBase);
  show(badgeObj, false);
  SetTypeObj(Type::None);
  SetRareObj(0);
  return true;
}

void StyleIcon::SetData(const SvCharaStyleBase& style, bool isBadge) {
  if (!isReady()) return;
  levelText->setText(withNumber(levelTextKey, style.level));
  levelObj->setActive(isViewText);
  auto type = static_cast<Type>(style.type);
  // Another type leaves the mark as it is.
  if (type == Type::Costume || type == Type::Tresure) SetTypeObj(type);
  // Clears the rarity, so SetRareObj has to come after SetData.
  SetRareObj(0);
  SetLoadTexture(style.icon);
  show(badgeObj, isBadge);
}

void StyleIcon::SetTypeObj(Type type) {
  if (!isReady()) return;
  show(costumeTypeObj, type == Type::Costume);
  show(tresureTypeObj, type == Type::Tresure);
  show(acceTypeObj, type == Type::Accessory);
}

void StyleIcon::SetRareObj(int rarity) {
  if (!isReady()) return;
  show(silverRareObj, rarity == 1);
  show(goldRareObj, rarity == 2);
}

void StyleIcon::SetLoadTexture(const std::string& name) {
  if (!isReady()) return;
  iconImage->setEnabled(false);
  Util::Loader::Manager::LoadTexture(name + ".png", {}, iconImage);
}

void StyleIcon::SetActiveLevelText(bool isActive) {
  if (!isReady()) return;
  levelObj->setActive(isActive);
  // Kept for the next SetData, which shows or hides the level by it.
  isViewText = isActive;
}

}  // namespace Vexa::Scenes::Styling
