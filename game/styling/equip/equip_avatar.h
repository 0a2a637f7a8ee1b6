#pragma once

#include "game/styling/parts/costume_cell.h"
#include "game/ui/buttons/button_view.h"

namespace Vexa::Scenes::Styling::Equip {

// What an idol has on in the booth, by the number of its models.
constexpr int kOwnClothes = 100;

// The outfits that every idol can try on. Each number names a costume, for its picture, and its models.
class AvatarList final : public platform::Tracked {
 public:
  static constexpr int avatarList[] = {200, 300, 301, 302, 303, 304};

  void Setup(const platform::Ref<platform::Node>& cell, const platform::Ref<platform::Node>& parent,
             const platform::Callback<int>& chosen);
  void Select(int avatarId);
  void Clear();

 private:
  std::vector<platform::Ref<CellAvatarItem>> itemList;
};

// The panel with the outfits, a button that takes them off and one that keeps them on.
class EquipAvatar final : public platform::Tracked {
 public:
  using Node = platform::Ref<platform::Node>;
  using Button = platform::Ref<Common::UI::CommonButton::ButtonView>;
  struct Content {
    FIELDS(root, releaseBtn, releaseBtnBase, releaseBtnTextKey, decisionBtn, decisionBtnBase,
           decisionBtnTextKey, cell, listBase)
    Node root, releaseBtn, releaseBtnBase, decisionBtn, decisionBtnBase;
    std::string releaseBtnTextKey, decisionBtnTextKey;
    Node cell, listBase;
  };

  void Init(const Content& layout);
  // `chosen` gets the outfit, also the one that she has on without any.
  void Setup(platform::Callback<int> chosen, platform::Callback<> decided);
  void Show(bool isShown) { content.root->setActive(isShown); }
  void Select(int avatarId);
  void Clear() { avatarList.Clear(); }

 private:
  Content content;
  Button releaseBtn;
  AvatarList avatarList;
  platform::Callback<int> onReleaseAvatar;
  platform::Callback<> onDecision;
};

}  // namespace Vexa::Scenes::Styling::Equip
