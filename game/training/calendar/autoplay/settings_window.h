#pragma once

#include <map>

#include "game/data/auto_play.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::Training::Calendar::UI::AutoSettingWindow {

using AutoPlayType = ADVAutoPlayManager::AutoPlayType;

// One switch, with a button for each of its states.
class AutoSettingCell final : public platform::Component {
 public:
  FIELDS(onBtnParent, offBtnParent, settingText)
  static platform::Ref<AutoSettingCell> Create(std::string_view path,
                                               const platform::Ref<platform::Node>& parent);
  void Set(AutoPlayType type, const std::string& text, platform::Callback<> on, platform::Callback<> off);
  // Without `usable` neither button is pressed in.
  void Show(bool isOn, bool usable);

 private:
  using Button = platform::Ref<Vexa::Common::UI::CommonButton::CollapseButtonView>;
  static Button makeButton(const char* label, const platform::Ref<platform::Node>& parent);

  Button onBtnView, offBtnView;
  platform::Ref<platform::Node> onBtnParent, offBtnParent;
  platform::Ref<platform::Text> settingText;
  AutoPlayType type{};
};

// What the AUTO mode may do. It stops while the player thinks about it.
class View final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, scrollRect)
  static platform::Ref<View> Create();
  void start() override;

 private:
  void Setup();
  void addRow(AutoPlayType type);
  void choose(AutoPlayType type, bool on);
  void showRows();

  platform::Ref<platform::ScrollView> scrollRect;
  std::map<AutoPlayType, platform::Ref<AutoSettingCell>> btnMap;
};

}  // namespace Vexa::Scenes::Training::Calendar::UI::AutoSettingWindow
