/*
 * Fills the calendar's header with an AUTO checkbox, a button for the AUTO settings and, when
 * there are bonuses, a button that lists them. The state they share is isAutoPlay in the
 * ADVAutoPlayManager singleton: toggleAuto sets it and shows the overlay, and update copies it
 * back into the checkbox. Stopping goes through Driver::Stop, whether the checkbox or the overlay
 * asks for it. InitUI and InitActiveSkillBtn are called separately, and neither creates a button
 * during the tutorial.
 */
#include "game/training/calendar/schedule_header.h"

#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/tutorial.h"
#include "game/lesson/bonus_view.h"
#include "game/training/calendar/autoplay/auto_driver.h"
#include "game/training/calendar/autoplay/settings_window.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::Training::Calendar::UI::ScheduleButtonHeader)

namespace Vexa::Scenes::Training::Calendar::UI {

using Driver = ADVAutoPlayUIManager;
using platform::Callback;
using Vexa::Common::UI::CommonButton::ButtonManager;
using Vexa::Common::UI::CommonButton::ButtonView;

namespace {

ADVAutoPlayManager& settings() { return ADVAutoPlayManager::Instance(); }

// They are made for wider places.
template <class Button>
Button fitted(Button button) {
  // An empty reference passes through unchanged, so InitActiveSkillBtn can still test the result.
  if (button) button->node().rect()->stretch();
  return button;
}

// Dark words on a pale button would look as if it could be used.
void switchOff(ButtonView& view, platform::Selectable& control) {
  control.setInteractable(false);
  for (auto& text : view.node().componentsBelow<platform::Text>())
    text->setColor(text->color().withAlpha(0.5f));
}

}  // namespace

platform::Ref<ScheduleButtonHeader> ScheduleButtonHeader::Create(const std::string& group,
                                                                 QRVFW::uGUI::Layer layer) {
  return QRVFW::uGUI::Manager::Create<ScheduleButtonHeader>("Prefabs/UI/Calendar/ui_auto_play_button_set",
                                                            {.group = group, .layer = layer});
}

// In the tutorial this returns before checkboxView is set, and update relies on its being empty
// then.
void ScheduleButtonHeader::InitUI(bool enableAuto) {
  if (Tutorial::Manager::IsTutorial()) return;
  checkboxView =
      fitted(ButtonManager::CreateButton(ButtonManager::Type::CheckBox, "AUTO", autoActiveButtonRoot))
          .as<Vexa::Common::UI::CommonButton::CheckboxButtonView>();
  // With enableAuto false both buttons are still made, but they get no action and are dimmed.
  if (enableAuto)
    checkboxView->SetAct(Callback<bool>{this, [this](bool on) { toggleAuto(on); }});
  else
    switchOff(*checkboxView, *checkboxView->toggle());

  auto options =
      fitted(ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "AUTO設定", autoSettingButtonRoot));
  if (enableAuto)
    options->SetAct(Callback<>{this, [] { AutoSettingWindow::View::Create(); }});
  else
    switchOff(*options, *options->button());
}

void ScheduleButtonHeader::toggleAuto(bool on) {
  // The flag still holds the state from before the tap, so the sound is heard when AUTO was not
  // running, and switching off a running AUTO stays silent.
  if (!settings().isAutoPlay) Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0001);
  if (!on) return Driver::Stop();
  // This has to be set before the next update, which would otherwise turn the checkbox off again.
  settings().isAutoPlay = true;
  ShowAutoOverlay();
}

void ScheduleButtonHeader::ShowAutoOverlay() {
  // The action needs no header to work on, so it is bound to no owner, unlike those that pass
  // `this`.
  Driver::CreateAutoPlayOverlayUI(platform::Callback<>::always([] { Driver::Stop(); }),
                                  Driver::DispType::_type02);
}

// AUTO also stops by itself.
void ScheduleButtonHeader::update() {
  if (checkboxView && checkboxView->toggle()->isOn() != settings().isAutoPlay)
    checkboxView->toggle()->setOn(settings().isAutoPlay);
}

// Without bonuses there is nothing to list, and no button.
void ScheduleButtonHeader::InitActiveSkillBtn(const Boost& boost) {
  // Two card skills and one item give 3, which the label shows as ×3. An empty boost counts as 0.
  std::size_t count = boost ? boost->card_skill.size() + boost->item.size() : 0;
  if (Tutorial::Manager::IsTutorial() || count == 0) return;
  auto button = fitted(QRVFW::uGUI::Manager::Create<ButtonView>("Prefabs/UI/Lesson/ui_btn_lesson_bonus",
                                                                {.root = skillActiveButtonRoot}));
  if (!button) return;
  // The boost is captured by copy, because the reference parameter is gone by the time of the tap.
  button->SetAct(Callback<>{
      this, [boost] { Drama::Lesson::Top::BonusView::Create({}, boost, Vexa::Sound::SE::SE_00_0008); }});
  button->SetMultiTwoLineLabel("ボーナス効果", "×" + std::to_string(count));
}

}  // namespace Vexa::Scenes::Training::Calendar::UI
