#pragma once

#include <string>

#include "platform/core/callback.h"
#include "platform/ui/controls/toggle.h"
#include "platform/ui/text.h"

// A column of tabs beside a content area; each shows a list of its own while it is selected. Screens derive
// their lists from TabList, and the rows in them from TabListItem.

namespace Vexa::Scenes::Ranking::Table::UI::Tab {

using NodeRef = platform::Ref<platform::Node>;

// One tab button.
class TabVertical final : public platform::Tracked {
 public:
  struct Content {
    FIELDS(tabOrigin, tabBase)
    NodeRef tabOrigin;  // a tab is a copy of it
    NodeRef tabBase;    // holds the tabs, and their toggle group
  };
  TabVertical(const Content& content, platform::Callback<> onTabChange);

  void text(const std::string& label);
  bool isOn() const { return tabToggle && tabToggle->isOn(); }
  void isOn(bool on) {
    if (tabToggle) tabToggle->setOn(on);
  }
  // Instead of being selected it runs the action.
  void SetLockOn(platform::Callback<> act);
  void SetBadge(bool shown);
  void SetTabToggle(const platform::Ref<platform::ToggleGroup>& group);
  void Cleanup();

  bool isPlaySe = true;  // for the next change

 private:
  void OnChangeToggle(bool on);

  NodeRef tabObj, tabLockObj, tabOffObj, badgeBase, badge;
  platform::Ref<platform::Text> tabLockText, tabOffText;
  platform::Ref<platform::Toggle> tabToggle;
  platform::Callback<> onTabChange;
};

// A tab and the area that it shows.
class TabList : public platform::Tracked {
 public:
  struct Content {
    FIELDS(listBaseObj, tabTextKey)
    NodeRef listBaseObj;
    std::string tabTextKey = "タブ";
  };
  virtual void Create(const TabVertical::Content& tabContent, const Content& content);
  virtual void Cleanup();
  // Silently.
  void SetTabSelect();

 protected:
  virtual void OnChangeToggle();

  NodeRef listBaseObj;
  std::unique_ptr<TabVertical> tab;
};

// One row of a list.
class TabListItem : public platform::Tracked {
 public:
  struct Content {
    FIELDS(itemOrigin, listItemBase)
    NodeRef itemOrigin;  // a row is a copy of it
    NodeRef listItemBase;
  };
  explicit TabListItem(const Content& content);
  virtual void Cleanup();

  NodeRef instance;
};

}  // namespace Vexa::Scenes::Ranking::Table::UI::Tab
