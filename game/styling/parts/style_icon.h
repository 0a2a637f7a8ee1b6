#pragma once

#include "game/styling/parts/styles.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Styling {

// The picture of a style or a costume, with the marks that a list needs. Templates "style_icon", a card with
// its level, and "style_picture", which is as large as it is made.
class StyleIcon final : public platform::Component {
 public:
  enum class Type : std::int32_t { None, Costume, Tresure, Accessory };
  FIELDS(iconImage, levelObj, levelText, badgeBase, costumeTypeObj, tresureTypeObj, acceTypeObj,
         silverRareObj, goldRareObj)

  void SetData(const SvCharaStyleBase& style, bool isBadge = false);
  void SetTypeObj(Type type);
  void SetRareObj(int rarity);  // 1 is silver, 2 gold
  // A picture of that name, hidden until it is there.
  void SetLoadTexture(const std::string& name);
  // Also for what it will show later.
  void SetActiveLevelText(bool isActive);

  void awake() override { isReady(); }

 private:
  bool isReady();
  static constexpr const char* levelTextKey = "Lv[a]";
  using Node = platform::Ref<platform::Node>;
  platform::Ref<platform::RawImage> iconImage;
  platform::Ref<platform::Text> levelText;
  Node levelObj, badgeBase, costumeTypeObj, tresureTypeObj, acceTypeObj, silverRareObj, goldRareObj, badgeObj;
  bool isPrepared = false, isError = false, isViewText = true;
};

}  // namespace Vexa::Scenes::Styling
