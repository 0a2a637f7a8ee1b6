/*
 * Keeps two lists, the items that can be chosen (itemList) and those chosen so far (useItemList),
 * and draws both rows from them. A tap changes useItemList, after which SelectUseItem and
 * SelectItemDeck redraw the rows, as one choice can cover other icons. SetItemList must have run
 * before the panel opens, and item_page says which part of the list is seen. The panel's own
 * button doesn't close it but calls onClickNextScene, which the scene's control sets to start the
 * sending.
 */
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/tutorial.h"
#include "game/guide/free_guide.h"
#include "game/training/unit/deck_saves.h"
#include "game/training/unit/member_produce_view.h"

// The panel with the items that can be taken along, the last step of the day.

namespace Vexa::Scenes::Training::MemberProduce {

using Common::UI::Item::ItemIconView;
using Sound = Util::Sound::Player;

void View::SetItemList() {
  constexpr int kForChapters = 4;
  itemList.clear();
  for (auto& item : ItemData::getList())
    if (item->num() > 0 && item->base_data->type == kForChapters) itemList.push_back(item);
  frontUIView->isNoItem(itemList.empty());
}

void View::SetItemDeck() {
  auto& panel = frontUIView->gifts;
  useItemList.clear();
  // The actions hold the slot and not the item, so turning the page needs no new ones.
  for (int slot = 0; slot < static_cast<int>(panel.selectItemView.size()); ++slot)
    panel.selectItemView[slot]->OnSetButtonAction({this, [this, slot] { OnClickSelectItem(slot); }});
  for (int slot = 0; slot < static_cast<int>(panel.useItemView.size()); ++slot)
    panel.useItemView[slot]->OnSetButtonAction({this, [this, slot] { OnClickUseItem(slot); }});
  panel.itemArrowL->onClick().add({this, [this] { OnClickItemChange(false); }});
  panel.itemArrowR->onClick().add({this, [this] { OnClickItemChange(true); }});
  panel.buttonItemClose->Setup("決定", {this, [this] { onClickNextScene(); }});
}

void View::OnClickItemOpen() {
  if (isNextScene) return;
  Sound::PlayOk();
  if (!isComplete()) return Tell("アイドルが選択されていないスロットがあります。");
  frontUIView->open(FrontUIView::Panel::Item);
  enableAutoSelect(false);
  isInfoDispA(false);
  SelectItemDeck();
  SelectUseItem();
  // closeItems gives these buttons back and closePanel alone doesn't, so this panel has to be
  // closed through closeItems.
  enableIdolCelButton(false);
  animCharaCursorOff();
  selectMode = selectType::_Item;
  if (!itemList.empty()) ShowFreeGuide(QRVFW::Server::TutorialFlagDef::FREE_WINDOW_ADVITEM, {});
}

void View::closeItems() {
  if (isNextScene) return;
  enableIdolCelButton(true);
  closePanel(FrontUIView::Panel::Item, true);
}

// ---------------------------------------------------------------- a page of items

const std::string* View::isIgnoreItem(int itemId) const {
  // The result points into deck_edit and is good while that record is held; null means that the
  // item isn't listed there.
  if (deck_edit)
    for (auto& ignored : deck_edit->ignore_item)
      if (ignored && ignored->k == itemId) return &ignored->v;
  return nullptr;
}

// Covers what can't be taken, or can't be taken twice. Returns for how many reasons.
int View::coverItem(ItemIconView& icon, const Item& item) {
  // The icons are used again for other pages, so the marks of the former item go first.
  icon.SetNonEpisode(false);
  icon.SetDuplication(false);
  icon.SetCursol(false);
  icon.OnSetActiveHaveNum(true, item->num());
  if (auto* reason = isIgnoreItem(item->base_data->id)) {
    icon.OnSetActiveFill(true);
    icon.SetNonEpisode(true, *reason);
    return 1;
  }
  int reasons = 0, left = item->num();
  for (auto& used : useItemList) {
    // Group 0 counts as no group; without this check all such items would exclude one another.
    bool isSameKind = item->base_data->group != 0 && item->base_data->group == used->base_data->group;
    if (used->uniq_id == item->uniq_id) {
      icon.SetCursol(true);
      // The chosen item itself is no reason to cover it, so a second tap can give it back. Of 3
      // held, 2 are then shown as left; of 1, the number is hidden.
      --left;
    } else if (isSameKind || used->base_data->id == item->base_data->id) {
      ++reasons;
    }
  }
  icon.OnSetActiveFill(reasons > 0);
  if (reasons > 0) icon.SetDuplication(true, "重複不可");
  icon.OnSetActiveHaveNum(left > 0, left);
  return reasons;
}

void View::SelectItemDeck() {
  auto& panel = frontUIView->gifts;
  int count = static_cast<int>(itemList.size()), covered = 0;
  for (int slot = 0; slot < static_cast<int>(panel.selectItemView.size()); ++slot) {
    auto& icon = *panel.selectItemView[slot];
    int place = item_page * SELECT_ITEM_NUM + slot;
    bool isThere = place < count && itemList[place]->uniq_id > 0;
    icon.node().setActive(isThere);
    if (!isThere) continue;
    auto& item = itemList[place];
    if (std::exchange(icon.ItemId, item->base_data->id) != item->base_data->id)
      icon.OnSetLoadAssetTexture(item->base_data->icon_s);
    covered += coverItem(icon, item);
    icon.SetLimit(item->IsLimit());
  }
  panel.itemArrowL->node().setActive(item_page > 0);
  // With 8 to a page and 16 items, the last page is 15 / 8 = 1. An empty list gives -1 / 8, which
  // C++ rounds to 0, so the arrow is hidden there, too.
  panel.itemArrowR->node().setActive(item_page < (count - 1) / SELECT_ITEM_NUM);
  // Nothing is left to think about.
  panel.itemDecideButtonEffect->setActive(!useItemList.empty() || covered == count);
}

void View::OnClickItemChange(bool next) {
  if (isNextScene) return;
  Sound::Play(Vexa::Sound::SE::SE_00_0007);
  // No range is checked here: SelectItemDeck hides the arrow that would lead out of the list.
  item_page += next ? 1 : -1;
  SelectItemDeck();
}

// ---------------------------------------------------------------- those that are taken along

void View::SelectUseItem() {
  auto& slots = frontUIView->gifts.useItemView;
  for (int slot = 0; slot < static_cast<int>(slots.size()); ++slot) {
    bool isFilled = slot < static_cast<int>(useItemList.size());
    slots[slot]->OnSeticonBaseObj(isFilled);
    slots[slot]->OnSetNoSetIcon(!isFilled);
    frontUIView->setItemIconEffect(slot, false);
    if (isFilled) slots[slot]->OnSetLoadAssetTexture(useItemList[slot]->base_data->icon_s);
  }
}

void View::OnClickSelectItem(int slot) {
  std::size_t place = item_page * SELECT_ITEM_NUM + slot;
  if (isNextScene || place >= itemList.size() || frontUIView->gifts.selectItemView[slot]->isActiveFill())
    return;
  auto& item = itemList[place];
  auto chosen = std::ranges::find(useItemList, item->uniq_id, [](auto& used) { return used->uniq_id; });
  // A tap on a chosen item takes it back. This comes before the check of the number, so it also
  // works when all places are full.
  if (chosen != useItemList.end()) return OnClickUseItem(static_cast<int>(chosen - useItemList.begin()));
  if (static_cast<int>(useItemList.size()) >= USE_ITEM_NUM) return;
  Sound::PlayOk();
  useItemList.push_back(item);
  frontUIView->setItemParam(item->base_data->name, item->base_data->text);
  frontUIView->setItemDate(item->limit());
  SelectUseItem();
  SelectItemDeck();
}

void View::OnClickUseItem(int slot) {
  if (isNextScene || slot >= static_cast<int>(useItemList.size())) return;
  Sound::PlayCancel();
  useItemList.erase(useItemList.begin() + slot);
  frontUIView->clearItem();
  SelectUseItem();
  SelectItemDeck();
}

void View::dropExpiredItems() {
  // Where no chosen item shows a count below 1, it isn't known which one the server missed, so the
  // whole choice goes. Otherwise the same list could be sent and refused again.
  if (!std::erase_if(useItemList, [](auto& item) { return item->num() < 1; })) useItemList.clear();
  SetItemList();
  // The new list may be too short for the page seen last.
  item_page = 0;
  SelectUseItem();
  SelectItemDeck();
}

}  // namespace Vexa::Scenes::Training::MemberProduce
