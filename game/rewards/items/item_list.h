#pragma once

#include "game/data/item_data.h"
#include "game/ui/parts/page_scroll.h"
#include "game/ui/screen/tab_list.h"

// The pages of the item box, each with its tab.

namespace Vexa::Scenes::ItemBox::UI {

class ItemList final : public Ranking::Table::UI::Tab::TabList {
 public:
  using Content = Ranking::Table::UI::Tab::TabVertical::Content;
  struct TextKey {
    FIELDS(listHeader, tabBtn, unowned)
    std::string listHeader, tabBtn, unowned;
  };
  struct Page {
    FIELDS(listRootObj, titleText, unownedObj, unownedText, scroll, slider, textKey)
    platform::Ref<platform::Node> listRootObj, unownedObj;
    platform::Ref<platform::Text> titleText, unownedText;
    platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;
    platform::Ref<Common::UI::ScrollSlider> slider;
    TextKey textKey;
  };
  enum Sort { ById, ByLimit };

  // `itemTab` is the tab that the master data gives an item.
  void Create(const Content& tabs, const Page& page, int itemTab, int sort);
  // At once when the page is open, else when it next opens.
  void SetSortList(int sort);

 private:
  void OnChangeToggle() override;
  void OnSortList();

  platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;
  platform::Ref<Common::UI::ScrollSlider> slider;
  ItemData::List itemList;
  bool hasRows = false;  // made when the page opens first
  int sortIndex = ById, lastSortIndex = ById;
};

}  // namespace Vexa::Scenes::ItemBox::UI
