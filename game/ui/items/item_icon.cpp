/*
 * Draws the picture of an item or prize, switches the marks around it and wires up its touches.
 * The setters for items and prizes pass through the same two steps, loading the picture and
 * writing the amount, and the marks can then be changed one by one. Parts that a template lacks
 * are skipped, while the tag and the number badge are made on first use if their root exists. A
 * long press leads on to the card detail or to a check window, which again draws its prize with
 * this icon.
 */
#include "game/ui/items/item_icon.h"

#include "framework/http/define_game.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/data/context.h"
#include "game/ui/cards/card_detail.h"
#include "game/ui/items/check_window.h"
#include "game/ui/parts/amount.h"
#include "platform/values/format.h"

KNOWN(Vexa::Common::UI::Item::ItemIconView)
KNOWN(Vexa::Common::UI::Item::InactiveItemIconView)
KNOWN(Vexa::Common::UI::Item::ui_icon_item)

namespace Vexa::Common::UI::Item {

using platform::Callback;
using platform::Node;
using platform::Ref;
using platform::Text;
using QRVFW::Server::GameDef;
using Manager = QRVFW::uGUI::Manager;
using Loader = Util::Loader::Manager;

namespace {

void write(const Ref<Node>& object, std::string_view label, std::string text) {
  // The path starts at `object` and must lead to a node with a Text, as neither lookup is tested.
  object->find(label)->component<Text>()->setText(std::move(text));
}

// What a long press on a prize opens.
void openDetail(const std::shared_ptr<PrizeData>& prize, bool iconnum) {
  if (prize->type() == GameDef::PRIZE_TYPE_CARD) {
    auto card = prize->card();
    // A prize that brings no card of its own gets one made from its id.
    if (!card) card = CardData::create(prize->id());
    if (card) Scenes::CardDetail::hooks().open(card, {});
    // Leaves even if no card could be made, so a card never ends up in the item window below.
    return;
  }
  std::string text = prize->text(), got = prize->gettext();
  // The second text goes on a line of its own: "A" and "B" become "A", line break, "B". If it is
  // empty, no blank line is left at the end.
  if (!got.empty()) text.append("\n").append(got);
  // The icon in that window gets no long press, or one detail window could open the next without
  // end. `text` is passed even when empty, which keeps the standard text about received items
  // away.
  View::Create(prize->name(), prize, text, {}, false, iconnum);
}

}  // namespace

// ---------------------------------------------------------------- what it shows

void ItemIconView::SetItemData(const ItemData::Ref& data, bool isViewHaveNum, bool isViewLimit) {
  ItemId = data->base_data->id;
  UniqId = data->uniq_id;
  // Only an item that expires touches the mark; for others it stays as it was.
  if (data->IsLimit()) SetLimit(isViewLimit);
  OnSetLoadAssetTexture(data->base_data->icon_s);
  OnSetActiveHaveNum(isViewHaveNum, data->num());
}

void ItemIconView::SetItemData(int itemId, bool isViewHaveNum, int num) {
  // There is no stack behind a bare id, so UniqId keeps its value.
  ItemId = itemId;
  auto item = Context::data().basedata()->GetItemData(itemId);
  OnSetLoadAssetTexture(item ? item->icon_s : std::string());
  OnSetActiveHaveNum(isViewHaveNum, num);
}

void ItemIconView::SetPrize(const Prize& prize, bool isViewHaveNum, bool isViewLimit) {
  OnSetLoadAssetTexture(size == Size::S ? prize->icon_p() : prize->icon_s());
  OnSetActiveHaveNum(isViewHaveNum, prize->num());
  if (auto item = prize->item(); item && item->IsLimit()) SetLimit(isViewLimit);
  // The arguments after the first only fill the hidden labels; what counts here is that the bottom
  // count is off.
  OnSetActiveBottomHaveNum(false, 0, 999, false);
}

void ItemIconView::SetPrize(const platform::Shared<::HttpRequest::Util::SvPrizeCore>& sv,
                            bool isViewHaveNum) {
  SetPrize(std::make_shared<PrizeData>(sv), isViewHaveNum, false);
}

void ItemIconView::OnSetLoadAssetTexture(const std::string& name) {
  if (!iconImage) return;
  // The old picture goes before the new one is asked for, so an icon used again doesn't show its
  // former item while loading.
  iconImage->setEnabled(false);
  iconImage->setTexture(nullptr);
  Loader::LoadTexture(name + ".png", {}, iconImage);
}

// ---------------------------------------------------------------- marks

void ItemIconView::OnSetActiveHaveNum(bool isActive, int num) {
  if (!haveNumObj) return;
  haveNumObj->setActive(isActive);
  // The number is written even while hidden, so the object holds the latest one if it is switched
  // on later.
  write(haveNumObj, "txt_value", "x" + amount(num));
}

void ItemIconView::OnSetActiveBottomHaveNum(bool isActive, int num, int max, bool isShortageRed) {
  if (!bottomHaveNumObj) return;
  bottomHaveNumObj->setActive(isActive);
  std::string count = std::to_string(num);
  // Text markup colours only the first number: 3 of 5 turns red if asked for, 5 of 5 stays plain
  // because the test is strict.
  if (num < max && isShortageRed) count = platform::format("<color=#{0}>{1}</color>", FONT_COLOR_RED, count);
  write(bottomHaveNumObj, "txt_desc/txt_value_01", std::move(count));
  write(bottomHaveNumObj, "txt_desc/txt_value_02", std::to_string(max));
}

bool ItemIconView::makeNewTag() {
  // A tag that is already there, be it from the template or an earlier call, is kept and reported
  // as not new. Without a root the tag stays empty, which show() tolerates.
  if (newTagObj || !newTagObjRoot) return false;
  newTagObj = Manager::Create("Prefabs/UI/Common/ui_icon_new", {.root = newTagObjRoot});
  return true;
}

void ItemIconView::OnSetActiveNewTag(bool isActive) {
  makeNewTag();
  show(newTagObj, isActive);
}

void ItemIconView::OnSetActiveFeatureTag(bool isActive) {
  // The word is written only at the moment the tag is made.
  if (makeNewTag()) write(newTagObj, "bg/txt", "目玉");
  show(newTagObj, isActive);
}

void ItemIconView::OnSetActiveNumberTag(bool isActive, NumberTagColor color, int num) {
  if (!numberObj && numberObjRoot)
    numberObj = Manager::Create("Prefabs/UI/Common/number_base", {.root = numberObjRoot});
  if (!numberObj) return;
  numberObj->setActive(isActive);
  // The badge has two bases with a label each. One base is shown at a time, and the number goes
  // into that one's label only.
  bool white = color == NumberTagColor::White;
  numberObj->find("base_on")->setActive(!white);
  numberObj->find("base_off")->setActive(white);
  write(numberObj, white ? "base_off/txt" : "base_on/txt", std::to_string(num));
}

void ItemIconView::OnSetActiveFill(bool isActive, bool isViewDuplication, bool isViewNonEpisode) {
  if (!blackFill) return;
  blackFill->setActive(isActive);
  // Both reasons are set anew on each call, so leaving out the last two arguments hides them.
  SetDuplication(isViewDuplication);
  SetNonEpisode(isViewNonEpisode);
}

void ItemIconView::cover(const Ref<Node>& fill, bool isActive, const Label& text) {
  if (!fill) return;
  // `fill` is the text node itself; its parent is switched along with it, so that both appear and
  // vanish together.
  fill->parent()->setActive(isActive);
  fill->setActive(isActive);
  if (text) fill->component<Text>()->setText(*text);
}

// ---------------------------------------------------------------- touches

void ItemIconView::OnSetButtonAction(Callback<> act) {
  if (!btn) return;
  btn->setEnabled(true);
  btn->onClick().add(std::move(act));
}

void ItemIconView::SetButtonEnabled(bool enabled) {
  if (btn) btn->setEnabled(enabled);
}

void ItemIconView::AddLongPressBtn(Callback<> act) {
  if (!iconBaseObj) return;
  // Each call adds another press component and remembers the latest, which is why AddItemDetailed
  // looks for an existing one first.
  longPressBtn = iconBaseObj->add<ButtonLongPress>();
  longPressBtn->holdTime = HOLD_TIME;
  // The finger that then comes up isn't a tap as well.
  longPressBtn->onLongPress.add({this, [] { platform::EventSystem::cancelTouch(); }});
  longPressBtn->onLongPress.add(std::move(act));
}

void ItemIconView::AddItemDetailed(const Prize& prize, bool iconnum) {
  // The callback shares ownership of the prize, so the caller may let go of it. A second call adds
  // another detail to the first instead of replacing it.
  Callback<> detail{this, [prize, iconnum] { openDetail(prize, iconnum); }};
  if (longPressBtn)
    longPressBtn->onLongPress.add(std::move(detail));
  else
    AddLongPressBtn(std::move(detail));
}

void ItemIconView::AddItemDetailed(const platform::Shared<::HttpRequest::Util::SvPrize>& prize,
                                   bool iconnum) {
  AddItemDetailed(std::make_shared<PrizeData>(prize), iconnum);
}

// ---------------------------------------------------------------- with its name

Ref<ui_icon_item> ui_icon_item::Create(const std::shared_ptr<PrizeData>& bonusPrizeData,
                                       const Ref<Node>& parent) {
  auto made = Manager::Create<ui_icon_item>(iconName, {.root = parent});
  // If the template gives no object, the empty reference goes back to the caller and nothing is
  // filled in.
  return made ? made->setItemData(bonusPrizeData) : made;
}

Ref<ui_icon_item> ui_icon_item::setItemData(const std::shared_ptr<PrizeData>& bonusPrizeData) {
  Loader::LoadTexture(bonusPrizeData->icon_m() + ".png", {}, image);
  text->setText(bonusPrizeData->name());
  numText->setText("x" + amount(bonusPrizeData->num()));
  return this;
}

}  // namespace Vexa::Common::UI::Item
