#pragma once

#include "framework/core/singleton.h"
#include "framework/core/verbose.h"
#include "framework/debug/flag.h"
#include "framework/debug/log.h"

namespace QRVFW::DebugMenu {

struct Verbose : Common::Verbose<Verbose> {};

// The developers' menu over any screen: tabs with panels, to which all code may add its own. Where there is
// none, as in the product, it isn't shown and has no panels.
class Manager final : public Common::Singleton<Manager> {
 public:
  static constexpr const char* Name = "DebugMenuManager";
  bool _verticalSlider = false;  // panels scroll
  FIELDS(baseScreenWidth, baseScreenHeight, baseFontSize, baseFontSizeSmall, baseFontSizeLarge,
         _verticalSlider)

  static bool Show() { return Instance() && Instance()->enabled(); }
  static void Show(bool show);
  static inline platform::Callback<bool> onShow;  // before it changes
  static std::shared_ptr<Panel> RootPanel() { return Instance() ? Instance()->rootPanel_ : nullptr; }
  static bool verticalSlider() { return Instance() && Instance()->_verticalSlider; }

  DebugMenu::Flag& flag() { return flag_; }
  DebugMenu::Log& log() { return log_; }

  int TabIndex() const { return tabIndex_; }
  void TabIndex(int index);
  // Selects the tab whose own panel it is.
  void CurrentTabPanel(const std::shared_ptr<Panel>& panel);
  float ItemHeight() const;

  // The tab's own panel. One of that title that is there already keeps its own callback.
  std::shared_ptr<Panel> addTab(const std::string& title, platform::Callback<Panel&> draws = {});
  void removeTab(const std::string& title);
  std::shared_ptr<Tab> findTab(const std::string& title) const;
  const std::vector<std::shared_ptr<Tab>>& tabs() const { return tabs_; }

  void update() override;
  void lateUpdate() override;
  void disable() override;

 protected:
  void OnSingletonAwake() override;

 private:
  void drawTabs();

  int baseScreenWidth = 640, baseScreenHeight = 1136;
  int baseFontSize = 15, baseFontSizeSmall = 10, baseFontSizeLarge = 20;
  std::vector<std::shared_ptr<Tab>> tabs_;
  std::shared_ptr<Panel> rootPanel_;
  DebugMenu::Flag flag_;
  DebugMenu::Log log_;
  int tabIndex_ = 0;
};

// Places for what developers add to the menu's object.
class GUIHelper final : public Common::Singleton<GUIHelper> {};
class Performance final : public Common::Singleton<Performance> {};

}  // namespace QRVFW::DebugMenu
