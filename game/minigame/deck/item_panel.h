#pragma once

#include "game/ui/buttons/button_view.h"
#include "game/ui/items/item_icon.h"
#include "game/ui/parts/page_scroll_rect.h"

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

class View;

// The player's support items, five to a page, and the two that are taken along.
class ItemPageView final : public platform::Component {
 public:
  FIELDS(dontHaveItemText, content, itemName, itemEff, limitText, PageScrollData, selectItemObjRoot)
  static constexpr int PAGE_ICON_NUM = 5, SET_ITEM_MAX = 2;
  using Icon = platform::Ref<Vexa::Common::UI::Item::ItemIconView>;
  using Slot = platform::Ref<Vexa::Common::UI::Item::InactiveItemIconView>;

  void OnInitialize(const platform::Ref<View>& view);
  void OnSetupItemList();
  int GetSetItemNum() const;
  std::array<std::int64_t, SET_ITEM_MAX> GetSetItemUniqIdList() const;
  int CheckConditionUpItem() const;
  void LockSetItemBtn();
  void UpdateIconNumBatch();
  void UpdateIconGray();

  std::array<ItemData::Ref, SET_ITEM_MAX> setItemAry;  // the second only when there is a first
  platform::Ref<PageScrollRect> PageScrollData;
  std::vector<Icon> iconViewList;

 private:
  void tap(int index);
  void choose(int index);
  void release(std::int64_t uniqId);
  void showSlots();
  void DuplicationIcon();
  void describe(const ItemData::Ref& item);

  platform::Ref<platform::Node> dontHaveItemText, content;
  platform::Ref<platform::Text> itemName, itemEff, limitText;
  std::vector<platform::Ref<platform::Node>> selectItemObjRoot;
  std::vector<Slot> selectItemObj;
  int paid_ = 0;  // so many of the first were paid for before the play was interrupted, and stay
  ItemData::List mgItemList;
  ItemData::Ref currentItem;
  platform::Ref<View> root;
};

// The last stop before the stage: items, and the button that starts the play.
class ItemSelect final : public platform::Component {
 public:
  FIELDS(spBtnRoot, itemPageView, itemBaseObj, selectItemBaseObj, arrow, arrowBtnRoot, particleObjAry)
  void SetUp(const platform::Ref<View>& view);
  void OnChangeCondition();
  const auto& GetUseItemAry() const { return itemPageView->setItemAry; }
  auto GetItemSelect() const { return itemPageView->GetSetItemUniqIdList(); }
  void update() override;

  platform::Ref<Vexa::Common::UI::CommonButton::SpButtonView> spBtnView;
  platform::Ref<ItemPageView> itemPageView;

 private:
  void begin();

  platform::Ref<platform::Node> spBtnRoot, itemBaseObj, selectItemBaseObj, arrow;
  std::vector<platform::Ref<platform::Node>> arrowBtnRoot, particleObjAry;
  std::vector<platform::Ref<platform::Node>> arrowBtn;  // back and on; none for a single page
  bool isClick = false;
  platform::Ref<View> root;
};

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI
