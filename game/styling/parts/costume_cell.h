/*
 * Declares a reusable costume cell, whose owner sets the click action, the selection frame and the
 * badge separately from the costume. These stay as they are when Setup puts another costume in.
 */
#pragma once

#include "game/styling/parts/style_icon.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::Styling::Equip {

// A costume on its hanger.
class CellAvatarItem final : public platform::Component {
 public:
  FIELDS(styleIconTemplate, avatarIconBase, nameText, avatarButton, selectFrameObj, badgeBase)

  static platform::Ref<CellAvatarItem> Create(int costumeId, const platform::Ref<platform::Node>& parent);
  // Another one takes its place. One that doesn't exist changes nothing.
  void Setup(int costumeId);
  // Replaces the action set before; an empty one silences the cell.
  void SetOnButton(platform::Callback<int> action) { onButtonCallback = std::move(action); }
  void SetSelect(bool isSelected) { selectFrameObj->setActive(isSelected); }
  void SetBadge(bool isNew);
  void Cleanup();
  int avatarId() const { return avatarId_; }

 private:
  void clicked();

  // badgeObj is not among the FIELDS, since SetBadge makes it under badgeBase.
  platform::Ref<platform::Node> styleIconTemplate, avatarIconBase, selectFrameObj, badgeBase, badgeObj;
  platform::Ref<platform::Text> nameText;
  platform::Ref<platform::Button> avatarButton;
  platform::Ref<StyleIcon> icon;
  platform::Callback<int> onButtonCallback;
  // The costume shown now, which a click reports; 0 until Setup has found one.
  int avatarId_ = 0;
};

}  // namespace Vexa::Scenes::Styling::Equip
