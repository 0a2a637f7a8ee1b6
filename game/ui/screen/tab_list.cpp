/*
 * Builds tab buttons from a template and ties each to the area that it shows. A TabVertical puts
 * its copy below tabBase, joins the toggle group there and passes changes of its toggle to a
 * callback; TabList gives it one that shows or hides the area by the toggle's state. Create has to
 * come before the other calls on a list, except Cleanup.
 */
#include "game/ui/screen/tab_list.h"

#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/ui/buttons/button_view.h"

namespace Vexa::Scenes::Ranking::Table::UI::Tab {

using platform::Callback;
using platform::Text;
using Maker = QRVFW::uGUI::Manager;

// ---------------------------------------------------------------- the tab

TabVertical::TabVertical(const Content& content, Callback<> onTabChange)
    : onTabChange(std::move(onTabChange)) {
  tabObj = Maker::Create(content.tabOrigin, {.root = content.tabBase});
  tabLockObj = tabObj->find("anim_root/btn_tab_lock");
  tabLockText = tabLockObj->find("txt_desc")->component<Text>();
  tabOffObj = tabObj->find("anim_root/btn_tab_off");
  tabOffText = tabOffObj->find("txt_desc")->component<Text>();
  badgeBase = tabObj->find("anim_root/null_ui_icon_mark");
  tabToggle = tabObj->component<platform::Toggle>();
  tabToggle->setGroup(content.tabBase->component<platform::ToggleGroup>());
  tabToggle->onValueChanged().add({this, [this](bool on) { OnChangeToggle(on); }});
  tabLockObj->setActive(false);
  tabOffObj->setActive(true);
  badgeBase->setActive(true);
}

void TabVertical::text(const std::string& label) {
  tabLockText->setText(label);
  tabOffText->setText(label);
}

void TabVertical::SetLockOn(Callback<> act) {
  tabLockObj->setActive(true);
  tabOffObj->setActive(false);
  // The action joins those that the button already has; it doesn't replace them.
  tabLockObj->component<platform::Button>()->onClick().add(std::move(act));
}

void TabVertical::SetBadge(bool shown) {
  // The badge is made when it is first shown and then only switched, so hiding one that never was
  // makes nothing.
  if (shown && !badge) badge = Common::UI::Badge::View::CreateUpdate(badgeBase);
  if (badge) badge->setActive(shown);
}

void TabVertical::SetTabToggle(const platform::Ref<platform::ToggleGroup>& group) {
  tabToggle->setGroup(group);
}

void TabVertical::Cleanup() {
  if (tabObj) tabObj->remove();
}

void TabVertical::OnChangeToggle(bool on) {
  // The exchange stands first so that it runs for a change to off as well: the silence lasts for
  // one change. Going from one tab to another plays one sound, for the tab that turns on.
  if (std::exchange(isPlaySe, true) && on) Util::Sound::Player::Play(Sound::SE::SE_00_0001);
  onTabChange();
}

// ---------------------------------------------------------------- its list

void TabList::Create(const TabVertical::Content& tabContent, const Content& content) {
  listBaseObj = content.listBaseObj;
  tab = std::make_unique<TabVertical>(tabContent, Callback<>(this, [this] { OnChangeToggle(); }));
  tab->text(content.tabTextKey);
  listBaseObj->setActive(false);
}

void TabList::OnChangeToggle() { listBaseObj->setActive(tab->isOn()); }

void TabList::SetTabSelect() {
  // Has to be set before the toggle, whose change reads it at once.
  tab->isPlaySe = false;
  tab->isOn(true);
}

void TabList::Cleanup() {
  // Without a tab Create hasn't run, and listBaseObj isn't set either.
  if (!tab) return;
  listBaseObj->setActive(false);
  tab->Cleanup();
}

TabListItem::TabListItem(const Content& content)
    : instance(Maker::Create(content.itemOrigin, {.root = content.listItemBase})) {}

void TabListItem::Cleanup() {
  if (instance) instance->remove();
}

}  // namespace Vexa::Scenes::Ranking::Table::UI::Tab
