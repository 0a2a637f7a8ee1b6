#pragma once

#include "framework/ui/reuse_scroll.h"
#include "game/ui/screen/tab_list.h"

namespace Vexa::Scenes::EventRanking::UI {

// A tab with a long list.
class RowList final : public Ranking::Table::UI::Tab::TabList {
 public:
  using Tabs = Ranking::Table::UI::Tab::TabVertical::Content;
  struct Setting {
    FIELDS(listBaseObj, tabTextKey, scroll, aggreViewObj)
    platform::Ref<platform::Node> listBaseObj;
    std::string tabTextKey;
    platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;
    platform::Ref<platform::Node> aggreViewObj;  // lies over it while places are counted
  };
  RowList(const Tabs& tabs, const Setting& setting, platform::Callback<> changed);

  // `fill` puts an entry into its row.
  using Fill = platform::Callback<int, platform::Node&>;
  void Show(std::size_t count, Fill fill, int first = 0);
  void Cover() { aggreViewObj->setActive(true); }
  bool isOn() const { return tab->isOn(); }

 private:
  void OnChangeToggle() override;

  platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;
  platform::Ref<platform::Node> aggreViewObj;
  platform::Callback<> changed;
};

}  // namespace Vexa::Scenes::EventRanking::UI
