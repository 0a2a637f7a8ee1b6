/*
 * Lets the player choose the items to take along and plays them out when the stage begins.
 * ItemSelect sets up the pages, the arrows and the begin button; ItemPageView holds the choice in
 * setItemAry, which taps on the list fill and taps on either list or slots empty. The array stays
 * packed to the front, and after each change the slots are redrawn and the list is greyed anew.
 * The begin button only starts an animation; the view calls OnChangeCondition when that animation
 * says so.
 */
#include "game/minigame/deck/item_panel.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/front_view.h"
#include "game/minigame/deck/middle_view.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::ItemPageView)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::ItemSelect)

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;
using Vexa::Sound::SE;
using namespace Vexa::Common::UI::Item;

namespace {

// The result may be null for an item without a boost, so callers test it first.
auto boostOf(const ItemData::Ref& item) {
  return Context::data().basedata()->GetItemMgmBoostData(item->base_data->id);
}

}  // namespace

// ---------------------------------------------------------------- the list

void ItemPageView::OnInitialize(const platform::Ref<View>& view) {
  root = view;
  for (int i = 0; i < SET_ITEM_MAX && i < static_cast<int>(selectItemObjRoot.size()); ++i) {
    auto slot =
        Maker::Create<InactiveItemIconView>(ItemIconView::ITEMICON_PATH, {.root = selectItemObjRoot[i]});
    if (!slot) return;
    slot->OnSetActiveBottomHaveNum(false, 0, 999, false);
    slot->OnSetActiveFill(false);
    slot->OnSetActiveNumberTag(true, NumberTagColor::Blue, i + 1);
    slot->OnSetActiveHaveNum(false, 0);
    slot->OnSetButtonAction({this, [this, i] {
                               // An empty slot has nothing to give back, and the places below
                               // paid_ hold items that can't be taken out again.
                               if (!setItemAry[i] || i < paid_) return;
                               Sound::Play(SE::SE_00_0010);
                               release(setItemAry[i]->uniq_id);
                             }});
    selectItemObj.push_back(slot);
  }
  // A stack that yields no item is skipped and leaves no gap: if the first of two is unknown, the
  // second lands in place 0 and paid_ becomes 1.
  for (std::int64_t stack : root->DeckManager->ResData.last_set_item)
    if (auto item = paid_ < SET_ITEM_MAX ? ItemData::getByUniqId(stack) : nullptr) setItemAry[paid_++] = item;
  showSlots();
  constexpr int kSupport = 100;
  mgItemList = ItemData::getListByType(kSupport);
  // A boost with mgm_type 0 fits every kind of game; another type must equal the current one. An
  // item without a boost isn't dropped for its type.
  std::erase_if(mgItemList, [&](const ItemData::Ref& item) {
    auto boost = boostOf(item);
    bool isOther = boost && boost->mgm_type != 0 && boost->mgm_type != root->DeckManager->CurrentGameType;
    return item->num() < 1 || item->overLimit() || isOther;
  });
}

void ItemPageView::OnSetupItemList() {
  int count = static_cast<int>(mgItemList.size());
  dontHaveItemText->setActive(count == 0);
  // The hint depends on whether mgItemList is empty, so the list must be filled before this.
  describe(nullptr);
  // PageMax is the index of the last page, not their number: a page filled exactly gives 0 and one
  // item more gives 1. The max keeps an empty list at 0.
  PageScrollData->PageMax = std::max(count - 1, 0) / PAGE_ICON_NUM;
  PageScrollData->setEnabled(PageScrollData->PageMax >= 1);
  platform::Ref<platform::Node> page;
  for (int i = 0; i < count; ++i) {
    int place = i % PAGE_ICON_NUM;
    if (place == 0)
      page = Maker::Create("Prefabs/Scenes/MiniGame/MGDeck/UI/FrontUI/item_page", {.root = content});
    if (!page) return;
    auto icon = Maker::Create<ItemIconView>(ItemIconView::TAPPABLE_PATH,
                                            {.root = page->find("null_0" + std::to_string(place + 1))});
    if (!icon) return;
    icon->SetItemData(mgItemList[i], true, true);
    icon->OnSetActiveBottomHaveNum(false, 0, 999, false);
    // The icon's index is also its item's index in mgItemList; choosing, releasing and greying all
    // rely on the two lists running side by side.
    icon->OnSetButtonAction({this, [this, i] { tap(i); }});
    iconViewList.push_back(icon);
  }
  // Items already in the slots must grey out their kind from the start, before any tap.
  if (paid_ > 0) DuplicationIcon();
}

// ---------------------------------------------------------------- choosing

void ItemPageView::tap(int index) {
  if (iconViewList[index]->IsSet()) {
    Sound::Play(SE::SE_00_0010);
    release(mgItemList[index]->uniq_id);
    describe(nullptr);
  } else {
    choose(index);
  }
}

void ItemPageView::choose(int index) {
  // Takes the first empty place; with none left the tap is dropped without a sound.
  auto place = std::ranges::find(setItemAry, nullptr);
  if (place == setItemAry.end()) return;
  Sound::Play(SE::SE_00_0011);
  const ItemData::Ref& item = *place = mgItemList[index];
  // Only the figure on the icon goes down, so 5 in hand shows as 4. The item's own count stays,
  // and release reads it to restore the figure.
  iconViewList[index]->OnSetHaveNum(item->num() - 1);
  iconViewList[index]->SetCursol(true);
  describe(item);
  showSlots();
  DuplicationIcon();
}

// The second one moves up.
void ItemPageView::release(std::int64_t uniqId) {
  auto place = std::ranges::find_if(setItemAry, [&](auto& item) { return item && item->uniq_id == uniqId; });
  if (place == setItemAry.end()) return;
  for (std::size_t i = 0; i < mgItemList.size(); ++i)
    if (mgItemList[i]->uniq_id == uniqId) {
      iconViewList[i]->SetCursol(false);
      iconViewList[i]->OnSetHaveNum(mgItemList[i]->num());
    }
  // Releasing A from A, B leaves B in front, and the last place is then cleared by hand because
  // the shift doesn't empty it.
  std::shift_left(place, setItemAry.end(), 1);
  setItemAry.back() = nullptr;
  showSlots();
  DuplicationIcon();
}

void ItemPageView::showSlots() {
  for (std::size_t i = 0; i < selectItemObj.size(); ++i) {
    auto& slot = selectItemObj[i];
    // An empty slot keeps its old item data, and the two calls below switch it to its empty look.
    if (setItemAry[i]) slot->SetItemData(setItemAry[i], false, false);
    slot->OnSeticonBaseObj(bool(setItemAry[i]));
    slot->OnSetNoSetIcon(!setItemAry[i]);
  }
}

void ItemPageView::describe(const ItemData::Ref& item) {
  currentItem = item;
  itemName->setText(item ? item->base_data->name : "アイテム");
  itemEff->setText(item                 ? item->base_data->text
                   : mgItemList.empty() ? "チャプターの中で手に入ります。"
                                        : "ステージに二つまで持っていけます。");
  bool isLimited = item && item->IsLimit();
  // The parent goes with the text, so that nothing around it is left standing when there is no
  // limit.
  limitText->node().parent()->setActive(isLimited);
  if (isLimited) limitText->setText(item->limit());
}

// One of a kind, and two in all.
void ItemPageView::DuplicationIcon() {
  bool isFull = GetSetItemNum() == SET_ITEM_MAX;
  for (std::size_t i = 0; i < iconViewList.size(); ++i) {
    // A chosen icon stays enabled even when all places are taken, since a tap on it is how it is
    // released.
    if (iconViewList[i]->IsSet()) continue;
    // Compared by the item's base id, not by its stack: once one stack of an item is chosen,
    // another stack of it goes grey too.
    bool isDouble = std::ranges::any_of(
        setItemAry, [&](auto& item) { return item && item->base_data->id == mgItemList[i]->base_data->id; });
    iconViewList[i]->OnSetActiveFill(isFull || isDouble);
    iconViewList[i]->SetButtonEnabled(!isFull && !isDouble);
  }
}

void ItemPageView::UpdateIconNumBatch() {
  for (auto& icon : iconViewList) {
    auto place =
        std::ranges::find_if(setItemAry, [&](auto& item) { return item && item->uniq_id == icon->UniqId; });
    // The tag counts from 1, so the item in the second place shows 2. For an item not chosen the
    // number is past the end, but the tag is off.
    icon->OnSetActiveNumberTag(place != setItemAry.end(), NumberTagColor::Blue,
                               static_cast<int>(place - setItemAry.begin()) + 1);
  }
}

void ItemPageView::UpdateIconGray() {
  bool isFull = GetSetItemNum() == SET_ITEM_MAX;
  auto first = setItemAry.front();
  for (auto& icon : iconViewList) {
    // While a place is free, looking at the first one is enough, because the array is packed and
    // at most one item is in it. The test of first also guards the empty array.
    bool isFree = isFull ? icon->IsSet() : !first || icon->ItemId != first->base_data->id;
    icon->OnSetActiveFill(!isFree);
    icon->SetButtonEnabled(isFree);
  }
}

// ---------------------------------------------------------------- what is taken along

int ItemPageView::GetSetItemNum() const {
  return static_cast<int>(std::ranges::count_if(setItemAry, [](auto& item) { return bool(item); }));
}

std::array<std::int64_t, ItemPageView::SET_ITEM_MAX> ItemPageView::GetSetItemUniqIdList() const {
  // Places without an item stay 0, so the result has the same length for any choice.
  std::array<std::int64_t, SET_ITEM_MAX> ids{};
  for (std::size_t i = 0; i < ids.size(); ++i)
    if (setItemAry[i]) ids[i] = setItemAry[i]->uniq_id;
  return ids;
}

// Adds up the boosts of the condition kind alone: 3 and 5 give 8, while other effects and items
// without a boost add nothing.
int ItemPageView::CheckConditionUpItem() const {
  constexpr int kCondition = 2;
  int gain = 0;
  for (auto& item : setItemAry)
    if (auto boost = item ? boostOf(item) : nullptr; boost && boost->effect_type == kCondition)
      gain += boost->value;
  return gain;
}

void ItemPageView::LockSetItemBtn() {
  for (auto& slot : selectItemObj) slot->SetButtonEnabled(false);
}

// ---------------------------------------------------------------- the panel

void ItemSelect::SetUp(const platform::Ref<View>& view) {
  root = view;
  auto& deck = *root->DeckManager;
  // In a chapter the item parts are hidden, but the rest is still set up, because the begin button
  // is needed there too.
  if (deck.IsAdv)
    for (auto& part : {itemBaseObj, selectItemBaseObj, arrow}) part->setActive(false);
  // SetUp runs again at a restart, and the button from the first time is kept.
  if (!spBtnView)
    spBtnView = CreateSpButton(Kind::of(deck.CurrentGameType).begin, spBtnRoot, {this, [this] { begin(); }});
  itemPageView->OnInitialize(view);
  itemPageView->OnSetupItemList();
  // A single page gets no arrows, and update then finds fewer than two and leaves.
  if (itemPageView->PageScrollData->PageMax < 1) return;
  for (int way = 0; way < 2 && way < static_cast<int>(arrowBtnRoot.size()); ++way) {
    auto button = Maker::Create("Prefabs/UI/Common/ui_btn_arrow_01", {.root = arrowBtnRoot[way]});
    if (!button) return;
    button->componentBelow<platform::Button>(true)->onClick().add(
        {this, [this, way] {
           auto& pages = *itemPageView->PageScrollData;
           way == 0 ? pages.OnBackPage() : pages.OnNextPage();
         }});
    arrowBtn.push_back(button);
  }
}

void ItemSelect::update() {
  if (arrowBtn.size() < 2) return;
  auto& pages = *itemPageView->PageScrollData;
  // With PageMax 2, page 0 shows only the way on, page 1 both arrows and page 2 only the way back.
  arrowBtn[0]->setActive(pages.PrevPageIndex() > 0);
  arrowBtn[1]->setActive(pages.PrevPageIndex() < pages.PageMax);
}

void ItemSelect::begin() {
  // The animation must start once only, so a second press ends here.
  if (std::exchange(isClick, true)) return;
  Sound::PlayOk();
  itemPageView->LockSetItemBtn();
  if (root->CommonBtn) root->CommonBtn->node().setActive(false);
  int count = itemPageView->GetSetItemNum();
  for (int i = 0; i < count && i < static_cast<int>(particleObjAry.size()); ++i)
    particleObjAry[i]->setActive(true);
  // Picked by the number of items, 0 to 2, so a larger SET_ITEM_MAX needs another row here.
  constexpr eTriggerType kWays[] = {eTriggerType::Entry_UseItem_00, eTriggerType::Entry_UseItem_01,
                                    eTriggerType::Entry_UseItem_02};
  root->fire(kWays[count]);
}

void ItemSelect::OnChangeCondition() {
  // Without a gain the idols' tension isn't touched at all.
  if (int gain = itemPageView->CheckConditionUpItem(); gain > 0)
    root->DeckManager->middleView->CharFrameList()->OnUpTension(gain);
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI
