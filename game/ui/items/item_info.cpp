/*
 * Fills a row that describes one card, item or prize: picture, name, text and, for items, how long
 * they can still be used. Create makes the row and Init blanks it, after which one of the Setup
 * methods fills it as a whole, or the single setters change parts of it. Card and item pictures
 * have separate roots, and asking for either icon makes it if need be and hides the other root. A
 * row can therefore change from one kind to the other without building its icons again.
 */
#include "game/ui/items/item_info.h"

#include "framework/core/time.h"
#include "framework/http/define_game.h"
#include "framework/ui/manager.h"
#include "framework/ui/text_manager.h"
#include "game/data/context.h"

KNOWN(Vexa::Common::UI::ListCell::ItemInfoView)

namespace Vexa::Common::UI::ListCell {

using platform::Callback;
using platform::Node;
using platform::Ref;
using QRVFW::Server::GameDef;
using Manager = QRVFW::uGUI::Manager;

Ref<ItemInfoView> ItemInfoView::Create(const Ref<Node>& parent) {
  auto row = Manager::Create<ItemInfoView>("Prefabs/UI/Common/ui_cell_item_info_item", {.root = parent});
  if (row) row->Init();
  return row;
}

void ItemInfoView::Init() {
  // The card side is on at first, but still empty: its icon is made only when cardIcon() is
  // called.
  cardIconRoot->setActive(true);
  itemIconRoot->setActive(false);
  SetNameLabel("", "");
  descTitleLabel->setText("説明");
  SetDescValueLabel("");
  SetDateLabel(false);
  SetDateTitleLabel("");
  dateValueLabel->setText("");
  SetLimitDate(false);
  limitDateLabel->setText("");
  SetTextWithIcon(false);
}

// ---------------------------------------------------------------- all at once

void ItemInfoView::SetupCard(const CardData::Ref& data) {
  SetCardIcon(data);
  SetNameLabel(Context::data().basedata()->GetMessage("PRIZE_TYPE_1"), data->name_full());
  SetDescValueLabel(data->base_data->text);
  // Takes away the dates that an item may have left in this row.
  SetDateLabel(false);
  SetLimitDate(false);
}

void ItemInfoView::SetupItem(const ItemData::Ref& data) {
  auto& item = *data->base_data;
  SetItemIcon(data);
  // The heading is looked up by the type's number: type 3 asks for "ITEM_TYPE_3".
  SetNameLabel(Context::data().basedata()->GetMessage("ITEM_TYPE_" + std::to_string(item.type)), item.name);
  SetDescValueLabel(item.text);
  SetDateLabel(data->IsLimit(), "使用期限", data->limitUnixTime());
  // An item without a limit hides the date above but still shows the object for "no limit" here.
  SetLimitDate(true, data->IsLimit(), data->limitRemain());
}

void ItemInfoView::SetupItem(const ::HttpRequest::Item::SvItem& item) {
  // The player's own stack comes first. If it isn't found, the server's id and the master data
  // make a temporary one; if the master data doesn't know the item either, the row stays as it is.
  auto data = ItemData::getByUniqId(item.uniq_id);
  auto base = Context::data().basedata()->GetItemData(item.id);
  if (!data && base) data = std::make_shared<ItemData>(item.uniq_id, base);
  if (data) SetupItem(data);
}

void ItemInfoView::SetupPrize(const platform::Shared<::HttpRequest::Util::SvPrizeCore>& prize) {
  SetupPrize(std::make_shared<PrizeData>(prize));
}

// Sets picture, name and text only. The dates are left alone, hidden since Init unless another
// setter has shown them.
void ItemInfoView::SetupPrize(const std::shared_ptr<PrizeData>& data) {
  if (data->type() == GameDef::PRIZE_TYPE_CARD) {
    auto card = data->card();
    SetCardIcon(card ? card : CardData::create(data->id()));
    // SetCardIcon has to come first, as it makes cardIconView.
    if (!card) cardIconView->disableLevel();  // nobody has it yet
  } else {
    itemIcon().SetPrize(data, true, false);
  }
  SetNameLabel(Context::data().basedata()->GetMessage("PRIZE_TYPE_" + std::to_string(data->type())),
               data->name());
  SetDescValueLabel(data->text());
}

// ---------------------------------------------------------------- its picture

CardImage::View& ItemInfoView::cardIcon() {
  cardIconRoot->setActive(true);
  itemIconRoot->setActive(false);
  // Made once and used again for later cards. The result is a reference, so the template has to
  // yield an icon.
  if (!cardIconView)
    cardIconView = Manager::Create<CardImage::View>(CardImage::View::SMALL, {.root = cardIconRoot});
  return *cardIconView;
}

Item::InactiveItemIconView& ItemInfoView::itemIcon() {
  cardIconRoot->setActive(false);
  itemIconRoot->setActive(true);
  if (!itemIconView) {
    itemIconView = Manager::Create<Item::InactiveItemIconView>(Item::ItemIconView::ITEMICON_PATH,
                                                               {.root = itemIconRoot});
    // A new icon starts without counts. This runs only on making it, so a count set later survives
    // the next call.
    itemIconView->OnSetActiveBottomHaveNum(false, 0, 999, false);
    itemIconView->OnSetActiveHaveNum(false, 0);
  }
  return *itemIconView;
}

void ItemInfoView::SetCardIcon(const CardData::Ref& data) { cardIcon().SetCardData(data, -1); }
void ItemInfoView::SetItemIcon(const ItemData::Ref& data) { itemIcon().SetItemData(data, true, false); }
// `path` comes without its ending, as the icon adds ".png" itself.
void ItemInfoView::SetItemIcon(const std::string& path) { itemIcon().OnSetLoadAssetTexture(path); }
// Going through itemIcon() also turns the row to its item side, even if a card was showing.
void ItemInfoView::SetItemNum(bool active, int num) { itemIcon().OnSetActiveHaveNum(active, num); }

// ---------------------------------------------------------------- its texts

void ItemInfoView::SetNameLabel(const std::string& titleText, const std::string& valueText) {
  nameTitleLabel->setText(titleText);
  nameValueLabel->setText(valueText);
}

void ItemInfoView::SetDateLabel(bool isViewDate, const std::string& titleText, std::int64_t unixTime) {
  dateTitleObj->setActive(isViewDate);
  // When hidden, the labels keep their old texts, and `unixTime` isn't looked at.
  if (!isViewDate) return;
  SetDateTitleLabel(titleText);
  dateValueLabel->setText(
      QRVFW::Common::Time::UnixTime::ConvertDateTimeString(unixTime, "yyyy/MM/dd  HH:mm"));
}

void ItemInfoView::SetLimitDate(bool isLimitView, bool isLimit, std::int64_t limit) {
  // At most one of the two shows: the remaining time, or the object for items without a limit. If
  // `isLimitView` is false, both are off.
  limitDateObj->setActive(isLimitView && isLimit);
  limitDateNoneObj->setActive(isLimitView && !isLimit);
  if (!isLimitView || !isLimit) return;
  constexpr std::int64_t kMinute = 60'000, kHour = 60 * kMinute, kDay = 24 * kHour, kMostDays = 99;
  // `limit` is in milliseconds, and the largest unit that fits is used, rounded down. 90 minutes
  // are 5'400'000, which is over an hour and under a day, so 5'400'000 / 3'600'000 gives 1 "時間".
  // Below a minute it reads 0 "分", and 150 days are capped at 99 "日".
  auto [unit, name] = limit < kHour  ? std::pair(kMinute, "分")
                      : limit < kDay ? std::pair(kHour, "時間")
                                     : std::pair(kDay, "日");
  limitDateLabel->setText(std::to_string(std::min(limit / unit, kMostDays)));
  limitDateSuffixLabel->setText(name);
}

void ItemInfoView::SetTextWithIcon(bool isView, const std::string& text, const std::string&) {
  iconTextObj->setActive(isView);
  if (isView) QRVFW::uGUI::TextManager::SetTextRaw(iconTextLabel, text);
}

void ItemInfoView::SetButton(const std::string& text, Callback<> act, bool isTwoLine) {
  using CommonButton::ButtonManager;
  // The button is made on the first call without a text; each call then passes its text and action
  // through Setup.
  if (!btnView) btnView = ButtonManager::CreateButton(ButtonManager::Type::BlueM, "", buttonRoot);
  btnView->Setup(text, std::move(act), isTwoLine);
}

}  // namespace Vexa::Common::UI::ListCell
