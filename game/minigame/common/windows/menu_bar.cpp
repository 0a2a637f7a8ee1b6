/*
 * Keeps the one bar of a mini-game and ties its toggles to the clock, the auto flag and the pause.
 * Create wires the listeners first and restores the saved state afterwards, so a restored toggle
 * runs the same code as a tapped one. Speed-up pulls auto on, and auto going off ends the
 * speed-up. The pause toggle stops the game and opens a window whose buttons lead back here:
 * resuming releases the toggle, hiding leaves it on, and giving up goes through Dispose before the
 * caller's action runs.
 */
#include "game/minigame/common/windows/menu_bar.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/mg_context.h"
#include "game/ui/parts/touch_parts.h"
#include "platform/audio/sound_category.h"
#include "platform/core/clock.h"
#include "platform/files/preferences.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGMenuButton)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Clock;
using platform::Node;
using platform::Ref;
using platform::Toggle;
using QRVFW::uGUI::Layer;
using QRVFW::uGUI::Manager;
using Sounds = Util::Sound::Player;
using Type = MGMenuButton::eButtonType;

namespace {

// Effects that come ten times as fast would drown the music.
void hush(bool on) { platform::SoundCategory::press("SE", on ? 0.35f : 1); }

}  // namespace

// ---------------------------------------------------------------- coming and going

Ref<MGMenuButton> MGMenuButton::Create(const Ref<MGGameMain>& gamemain) {
  // While a bar exists, a second call hands it back as it is and leaves the new gamemain unused.
  if (menu) return menu;
  menu = Manager::Create<MGMenuButton>("Prefabs/Scenes/MiniGame/Common/MenuButton",
                                       {.group = GroupName, .layer = Layer::System});
  if (menu) menu->OnInitialize(gamemain);
  return menu;
}

void MGMenuButton::Dispose() {
  // Comes before the check for a bar, so the debug window goes even where no bar was made.
  auto game = MGGameMain::sMGGameMain;
  if (game && game->DebugWindow) game->DebugWindow->remove();
  if (!menu) return;  // variety shows have none
  // Emptying menu first makes a second Dispose stop at the check above and lets the next Create
  // build a new bar.
  auto bar = std::exchange(menu, nullptr);
  if (bar->pauseView) bar->pauseView->Dispose();
  Clock::setScale(1);
  hush(false);
  // Has to be read before ClearGroup, since the toggles were created in that group.
  platform::Preferences::write(SpeedKey, bar->IsOn(Type::Skip) ? 1 : 0);
  Manager::ClearGroup(GroupName);
  platform::Preferences::flush();
}

void MGMenuButton::makeButtons() {
  constexpr const char* kTemplates[] = {"Prefabs/UI/Common/ui_btn_auto", "Prefabs/UI/Common/ui_btn_pause",
                                        "Prefabs/UI/Common/ui_btn_mg_speedup"};
  // The index is the eButtonType as well: 0 Auto, 1 Pause, 2 Skip. btn_null needs a place for each
  // of the three; slots 3 and 4 of toggleAry stay empty.
  for (std::size_t i = 0; i < std::size(kTemplates); ++i)
    toggleAry[i] = Manager::Create<Toggle>(kTemplates[i], {.root = btn_null[i], .group = GroupName});
  auto& pause = GetToggle(Type::Pause)->node();
  pause.add<UIEscClicker>()->setTgtObject(&pause);
}

void MGMenuButton::OnInitialize(const Ref<MGGameMain>& gamemain) {
  makeButtons();
  // First the game stops, then the window opens.
  if (gamemain) SetToggleAction(Type::Pause, {gamemain.get(), [gamemain](bool) { gamemain->Pause(); }});
  // Acts only on the way in. On the way out the listener above lets the game go on, and resume()
  // has closed the window by then.
  SetToggleAction(Type::Pause, {this, [this](bool on) {
                                  if (on) InitPauseWindow();
                                }});
  if (hideFillBtn) hideFillBtn->onClick().add({this, [this] { showDisplay(); }});

  // Set before the saved speed-up is restored, because onSpeedUp takes its factor from SPEED.
  MGGameMain::SPEED = MGGameMain::PASSION_IN_SPEED_UP;
  SetToggleAction(Type::Skip, {this, [this](bool on) { onSpeedUp(on); }});
  SetToggleAction(Type::Auto, {this, [this](bool on) { onAuto(on); }});
  if (platform::Preferences::read(SpeedKey, 0) == 1) IsOn(Type::Skip, true);
  using AutoPlay = Training::ADVAutoPlayManager;
  if (MGContext::data().GetAdvFlg() && AutoPlay::Instance().isAutoPlayType(AutoPlay::AutoPlayType::AUTO_MG))
    IsOn(Type::Auto, true);
}

// ---------------------------------------------------------------- the buttons

// A sped-up game plays by itself: nobody could follow it.
void MGMenuButton::onSpeedUp(bool on) {
  // Set before auto is touched, so both toggles agree once the chain ends. Ending the speed-up
  // leaves auto on.
  MGGameMain::IsSpeedUp = on;
  Clock::setScale(on ? MGGameMain::SPEED : 1);
  hush(on);
  if (on && !IsOn(Type::Auto)) IsOn(Type::Auto, true);
}

void MGMenuButton::onAuto(bool on) {
  if (auto game = MGGameMain::sMGGameMain) game->IsAuto = on;
  // Leads to onSpeedUp(false), which clears IsSpeedUp and puts the clock back to 1.
  if (!on && MGGameMain::IsSpeedUp) IsOn(Type::Skip, false);
}

bool MGMenuButton::IsOn(eButtonType type) const {
  auto toggle = GetToggle(type);
  return toggle && toggle->isOn();
}
void MGMenuButton::IsOn(eButtonType type, bool flag) {
  if (auto toggle = GetToggle(type)) toggle->setOn(flag);
}
void MGMenuButton::SetToggleAction(eButtonType type, platform::Callback<bool> act) {
  if (auto toggle = GetToggle(type)) toggle->onValueChanged().add(std::move(act));
}
void MGMenuButton::ClearToggleAction(eButtonType type) {
  // Drops the bar's own listeners from OnInitialize too: a cleared Pause no longer stops the game
  // or opens the window.
  if (auto toggle = GetToggle(type)) toggle->onValueChanged().clear();
}
void MGMenuButton::SetEnable(eButtonType type, bool shown) {
  if (auto toggle = GetToggle(type)) toggle->node().setActive(shown);
}
void MGMenuButton::SetInteractable(eButtonType type, bool flag) {
  if (auto toggle = GetToggle(type)) toggle->setInteractable(flag);
}

// ---------------------------------------------------------------- the pause window

void MGMenuButton::AddPauseBtnAction(PauseButton type, platform::Callback<> act) {
  pauseAct[static_cast<int>(type)].add(std::move(act));
}

void MGMenuButton::InitPauseWindow() {
  pauseView = Pause::View::Create("ポーズメニュー", {});
  // Without a window nothing could resume the game, so the toggle goes back and its listener
  // releases the pause.
  if (!pauseView) return IsOn(Type::Pause, false);
  // The window is new each time and needs its clicks again. The lambda looks up pauseAct[i] when
  // pressed, so an action added while the window is open still runs.
  for (std::size_t i = 0; i < pauseAct.size(); ++i)
    pauseView->SetClick(static_cast<PauseButton>(i), {this, [this, i] { pauseAct[i](); }});
  pauseView->SetClick(PauseButton::Resumption, {this, [this] { resume(); }});
  pauseView->SetClick(PauseButton::HideUI, {this, [this] { hideDisplay(); }});
  pauseView->SetClick(PauseButton::Retire, {this, [this] { askRetire(); }});
  onPauseInit();
}

void MGMenuButton::resume() {
  Sounds::PlayOk();
  pauseView->CloseWindow();
  // The toggle's listener is what sets the game going again.
  IsOn(Type::Pause, false);
}

void MGMenuButton::hideDisplay() {
  Sounds::PlayOk();
  pauseView->CloseWindow();
  if (hideFillBtn) hideFillBtn->node().setActive(true);
  hideUiList.clear();
  // Notes only the buttons that were showing. With Skip turned off by SetEnable the list holds
  // Auto and Pause, and Skip stays hidden afterwards. The pause toggle remains on, so the game
  // keeps standing still.
  for (auto& toggle : toggleAry)
    if (toggle && toggle->node().active()) {
      toggle->node().setActive(false);
      hideUiList.push_back(&toggle->node());
    }
}

void MGMenuButton::showDisplay() {
  onHideFillClick();
  hideFillBtn->node().setActive(false);
  // Called directly, since the pause toggle never went off and would not report a change.
  InitPauseWindow();
  for (auto& button : hideUiList) button->setActive(true);
}

void MGMenuButton::askRetire() {
  if (retireView) return;
  retireView = RetireConfirmation::View::Create("リタイア",
                                                {this,
                                                 [this] {
                                                   Sounds::Play(Vexa::Sound::SE::SE_00_0009);
                                                   // Emptied before closing, so that the next tap on
                                                   // retire can ask again.
                                                   std::exchange(retireView, nullptr)->CloseWindow();
                                                 }},
                                                {this, [this] { retire(); }});
}

void MGMenuButton::retire() {
  Sounds::PlayOk();
  // The window and the action are taken out of the bar first, because Dispose clears the group the
  // bar itself belongs to. After it only these locals are used, and act runs last, at normal
  // speed.
  auto window = std::exchange(retireView, nullptr);
  auto act = onRetireAct;
  Dispose();
  window->CloseWindow();
  act();
}

}  // namespace Vexa::Scenes::MiniGame::Common
