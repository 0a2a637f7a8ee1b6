/*
 * Builds the debug menu and keeps its tabs, the chosen index and the flags. OnSingletonAwake makes
 * the root tab with its toggles, then the log tabs, and hides the menu. After that update answers
 * the back key, and lateUpdate draws the row of tabs and the chosen tab in one pass of the Gui.
 * Tabs are chosen by position, so the code that looks up the chosen one relies on TabIndex having
 * clamped the number and checks for an empty list first.
 */
#include "framework/debug/menu.h"

#include "framework/debug/fit_gui.h"
#include "platform/input/input.h"

KNOWN(QRVFW::DebugMenu::Manager)
KNOWN(QRVFW::DebugMenu::GUIHelper)
KNOWN(QRVFW::DebugMenu::Performance)

namespace QRVFW::DebugMenu {

using Common::FitGUI;
using Common::Gui;

// ---------------------------------------------------------------- flags

namespace {

const char* titleOf(FlagType flag) {
  switch (flag) {
    case FlagType::DisableLogAutoDisp: return "エラー時のログ強制表示を無効化";
    case FlagType::DisableLogFile: return "ログのファイル保存を無効化";
    case FlagType::PerformanceMeter: return "パフォーマンス表示無効化";
    default: return "-----------------";
  }
}

}  // namespace

// The toggle itself holds the value; a flag without one reads as false, and SetFlag on it does
// nothing.
bool Flag::GetFlag(FlagType flag) const {
  auto found = flagInfos_.find(flag);
  return found != flagInfos_.end() && found->second->Value();
}

void Flag::SetFlag(FlagType flag, bool value) {
  auto found = flagInfos_.find(flag);
  if (found != flagInfos_.end()) found->second->Value(value);
}

void Flag::AddToggle(Panel& panel, FlagType flag) {
  auto switched =
      platform::Callback<Toggle&, bool>::always([this, flag](auto&, bool on) { cbOnSwitchFlag_(flag, on); });
  flagInfos_[flag] = panel.addToggle(titleOf(flag), switched, false);
}

// ---------------------------------------------------------------- the menu

void Manager::OnSingletonAwake() {
  FitGUI::Initialize(baseScreenWidth, baseScreenHeight, baseFontSize, baseFontSizeSmall, baseFontSizeLarge, 0,
                     0);
  rootPanel_ = addTab("Root");
  auto system = rootPanel_->addPanel("System");
  auto logs = system->addPanel("デバッグログ");
  flag_.AddToggle(*logs, FlagType::DisableLogAutoDisp);
  flag_.AddToggle(*logs, FlagType::DisableLogFile);
  flag_.AddToggle(*system->addPanel("パフォーマンス"), FlagType::PerformanceMeter);
  log_.initialize_();
  Show(false);
}

void Manager::Show(bool show) {
  auto menu = Instance();
  if (!menu || menu->enabled() == show) return;
  // Listeners are called first and so still read the old state from Show(); asking for the state
  // that already holds calls nobody.
  onShow(show);
  menu->setEnabled(show);
}

void Manager::TabIndex(int index) {
  // With three tabs 5 becomes 2 and -1 becomes 0. Without tabs the inner max keeps the upper bound
  // at 0, as std::clamp needs one not below the lower.
  tabIndex_ = std::clamp(index, 0, std::max(static_cast<int>(tabs_.size()) - 1, 0));
}

void Manager::CurrentTabPanel(const std::shared_ptr<Panel>& panel) {
  auto found = std::ranges::find(tabs_, panel, [](auto& tab) { return tab->panel(); });
  if (found != tabs_.end()) TabIndex(static_cast<int>(found - tabs_.begin()));
}

float Manager::ItemHeight() const { return 0.08f * FitGUI::orgHeight; }

std::shared_ptr<Panel> Manager::addTab(const std::string& title, platform::Callback<Panel&> draws) {
  if (auto tab = findTab(title)) return tab->panel();
  auto& tab = tabs_.emplace_back(Tab::make(title));
  if (draws) tab->panel()->add(std::move(draws));
  return tab->panel();
}

void Manager::removeTab(const std::string& title) {
  auto found = std::ranges::find(tabs_, title, [](auto& tab) { return tab->Title(); });
  if (found == tabs_.end()) return;
  tabs_.erase(found);
  // Clamps again after the erasure: had the last of three been chosen, 2 becomes 1.
  TabIndex(tabIndex_);
}

std::shared_ptr<Tab> Manager::findTab(const std::string& title) const {
  auto found = std::ranges::find(tabs_, title, [](auto& tab) { return tab->Title(); });
  return found == tabs_.end() ? nullptr : *found;
}

// ---------------------------------------------------------------- on the screen

// The device's back key leaves the panel, from a tab's own panel the menu.
void Manager::update() {
  if (!platform::Input::escapeDown()) return;
  platform::Input::answerEscape();
  if (tabs_.empty() || tabs_[tabIndex_]->top() == tabs_[tabIndex_]->panel())
    Show(false);
  else
    tabs_[tabIndex_]->pop();
}

void Manager::lateUpdate() {
  Gui::current().pass([this] {
    drawTabs();
    // Asked after the row is drawn, since its buttons may have changed the index or hidden the
    // menu.
    if (tabs_.empty() || !Show()) return;
    auto tab = tabs_[tabIndex_];  // a button may remove it
    tab->draw();
  });
}

void Manager::disable() { Gui::current().leave(); }

void Manager::drawTabs() {
  Gui& gui = Gui::current();
  gui.page = this;
  gui.begin(Gui::Group::Row);
  // A width of 690 with 90 for the close button leaves three tabs 200 each. Without tabs the
  // division gives no usable number, but the loop that reads it doesn't run.
  float close = ItemHeight(), width = (FitGUI::width() - close) / static_cast<float>(tabs_.size());
  for (int i = 0; i < static_cast<int>(tabs_.size()); ++i) {
    auto style = FitGUI::SelectionGridStyle();
    if (i == tabIndex_) style.background = FitGUI::bgTexBlue;
    if (FitGUI::Button(tabs_[i]->Title(), width, ItemHeight(), style)) TabIndex(i);
  }
  if (FitGUI::Button("×", close, ItemHeight())) Show(false);
  gui.end();
}

}  // namespace QRVFW::DebugMenu
