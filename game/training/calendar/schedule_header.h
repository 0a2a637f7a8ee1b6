#pragma once

#include "framework/ui/layer.h"
#include "game/api/records/chapter.h"
#include "game/ui/buttons/button_view.h"

namespace Vexa::Scenes::Training::Calendar::UI {

// The buttons in the calendar's upper edge: AUTO and what it may do, and the bonuses of the chapter.
class ScheduleButtonHeader final : public platform::Component {
 public:
  FIELDS(autoActiveButtonRoot, autoSettingButtonRoot, skillActiveButtonRoot)
  using Boost = platform::Shared<::HttpRequest::Adv::SvAdvBoostInfo>;

  static platform::Ref<ScheduleButtonHeader> Create(const std::string& group, QRVFW::uGUI::Layer layer);
  // The first run has none of the buttons.
  void InitUI(bool enableAuto);
  void InitActiveSkillBtn(const Boost& boost);

  // The sign that AUTO runs; a tap anywhere stops it.
  static void ShowAutoOverlay();

  void update() override;

 private:
  void toggleAuto(bool on);

  platform::Ref<platform::Node> autoActiveButtonRoot, autoSettingButtonRoot, skillActiveButtonRoot;
  platform::Ref<Vexa::Common::UI::CommonButton::CheckboxButtonView> checkboxView;
};

}  // namespace Vexa::Scenes::Training::Calendar::UI
