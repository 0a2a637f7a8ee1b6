#pragma once

#include <string>

#include "framework/ui/icon_text.h"
#include "framework/ui/text_hyphenation.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/cards/card_image.h"
#include "game/ui/items/item_icon.h"

namespace Vexa::Common::UI::ListCell {

// A row that tells about one thing that the player has or can get: a photo, an item or any other prize. What
// comes in by chance (the date, the time left, a line with icons, a button) stays away until it is set.
class ItemInfoView final : public platform::Component {
 public:
  using Node = platform::Node;
  using Text = platform::Text;
  FIELDS(cardIconRoot, itemIconRoot, nameTitleLabel, nameValueLabel, descTitleLabel, descValueLabel,
         dateTitleObj, dateTitleLabel, dateValueLabel, limitDateObj, limitDateLabel, limitDateSuffixLabel,
         limitDateNoneObj, iconTextObj, iconTextLabel, buttonRoot)

  static platform::Ref<ItemInfoView> Create(const platform::Ref<Node>& parent);
  void Init();

  void SetupCard(const CardData::Ref& data);
  void SetupItem(const ItemData::Ref& data);
  // Of one that has been used up since, none are left.
  void SetupItem(const ::HttpRequest::Item::SvItem& item);
  // Leaves the date and the time as they are.
  void SetupPrize(const std::shared_ptr<PrizeData>& prize);
  void SetupPrize(const platform::Shared<::HttpRequest::Util::SvPrizeCore>& prize);

  // ---- the parts one by one

  void SetCardIcon(const CardData::Ref& data);
  void SetItemIcon(const ItemData::Ref& data);
  void SetItemIcon(const std::string& path);
  void SetItemNum(bool active, int num);
  void SetNameLabel(const std::string& titleText, const std::string& valueText);
  void SetDescValueLabel(const std::string& valueText) { descValueLabel->SetText(valueText); }
  // Milliseconds since 1970.
  void SetDateLabel(bool isViewDate, const std::string& titleText = {}, std::int64_t unixTime = 0);
  void SetDateTitleLabel(const std::string& titleText) { dateTitleLabel->setText(titleText); }
  // How long it can still be used, in milliseconds, or that it doesn't expire.
  void SetLimitDate(bool isLimitView, bool isLimit = false, std::int64_t limit = 0);
  void SetTextWithIcon(bool isView, const std::string& text = {}, const std::string& spriteName = {});
  // Called again, it replaces label and action.
  void SetButton(const std::string& text, platform::Callback<> act, bool isTwoLine = false);

  platform::Ref<platform::Button> button() const { return btnView ? btnView->button() : nullptr; }
  platform::Ref<Item::InactiveItemIconView> iconView() const { return itemIconView; }

 private:
  CardImage::View& cardIcon();  // shows the card's place
  Item::InactiveItemIconView& itemIcon();

  platform::Ref<Node> cardIconRoot, itemIconRoot, dateTitleObj, limitDateObj, limitDateNoneObj, iconTextObj,
      buttonRoot;
  platform::Ref<Text> nameTitleLabel, nameValueLabel, descTitleLabel, dateTitleLabel, dateValueLabel,
      limitDateLabel, limitDateSuffixLabel;
  platform::Ref<QRVFW::uGUI::TextHyphenation> descValueLabel;
  platform::Ref<QRVFW::uGUI::TextWithIcon> iconTextLabel;
  platform::Ref<CardImage::View> cardIconView;
  platform::Ref<Item::InactiveItemIconView> itemIconView;
  platform::Ref<CommonButton::ButtonView> btnView;
};

}  // namespace Vexa::Common::UI::ListCell
