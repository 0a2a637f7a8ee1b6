#pragma once

#include "framework/ui/icon_text.h"
#include "game/ui/items/item_icon.h"

namespace Vexa::Common::UI::Shop {

// What everything on the shop's shelves shows: its picture, what it is, and a button below. A template leaves
// out what it doesn't need.
class BuyCell : public platform::Component {
 public:
  FIELDS(SetItemIcon, iconImage, ItemKindText, ItemNameText, ItemEffectText, ItemEffectDscText,
         ItemUseLimitText, NeedCountText, SetButton)
  using Button = platform::Ref<platform::Button>;
  using Icon = platform::Ref<Item::ItemIconView>;
  static constexpr const char* GroupName =
      "ShopDialog";  // the loader's, for the pictures of all shop windows
  static constexpr const char* DIA_PICTURE = "img_icon_cp_1";

  platform::Ref<platform::Node> GetItemIconRect() const { return SetItemIcon; }
  // An icon with a picture of that name and, from 1, a number. Without a parent it waits for its window.
  static Icon createIcon(const std::string& picture, int count,
                         const platform::Ref<platform::Node>& parent = {});

  // Stands on the shelf in place of a square icon. False when there is no such picture.
  bool showGoods(const std::string& name);

 protected:
  template <class Text>
  static void write(const platform::Ref<Text>& text, const std::string& shown) {
    if (text) text->setText(shown);
  }
  Button createButton(const std::string& label);
  // With the icons of its tags.
  void writeNeed(const std::string& text);
  // A text longer than two lines goes on in a third.
  static std::string broken(const std::string& description);

  platform::Ref<platform::Node> SetItemIcon, SetButton;
  platform::Ref<platform::Image> iconImage;
  platform::Ref<platform::Text> ItemKindText, ItemNameText, ItemEffectText, ItemEffectDscText,
      ItemUseLimitText;
  platform::Ref<QRVFW::uGUI::TextWithIcon> NeedCountText;
};

}  // namespace Vexa::Common::UI::Shop
