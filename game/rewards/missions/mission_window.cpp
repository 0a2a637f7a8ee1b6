/*
 * Builds the window with a mission's condition, prize and progress, and the window that lists a
 * bonus pack. The mission window keeps on itself whether it was left by its second button and
 * where that button leads, and its getters tell both. Each window is filled before it is opened.
 */
#include "game/rewards/missions/mission_window.h"

#include "game/common/sound.h"

KNOWN(Vexa::Scenes::Mission::MissionDialog::UI::View)
KNOWN(Vexa::Scenes::Mission::MissionDialog::UI::PrizeView)

namespace Vexa::Scenes::Mission::MissionDialog::UI {

using platform::Callback;
using platform::Ref;
using Sounds = Util::Sound::Player;

Ref<View> View::CreateMissionWindow(const Mission& mission, Callback<> closed) {
  auto window = CreateBase<View>("達成条件", "Prefabs/Scenes/Mission/UI/ui_mission_window",
                                 {.layer = QRVFW::uGUI::Layer::UI});
  // Without a window closed runs at once, so that whoever waits for it goes on, and null is
  // returned.
  if (!window) return closed(), nullptr;
  window->Setup(mission);
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

void View::Setup(const Mission& mission) {
  using Icon = Common::UI::Item::ItemIconView;
  if (mission->prize) {
    auto icon = QRVFW::uGUI::Manager::Create<Icon>(Icon::TAPPABLE_PATH, {.root = setItemIcon});
    icon->SetPrize(mission->prize, true);
    icon->AddItemDetailed(mission->prize, true);
  }
  txtDesc->SetText(mission->cond);
  Rewards::ShowProgress(*mission, statusBar, statusText);

  // An action with an empty target counts as none: act stays null, and the window gets the
  // one-button frame and no second button.
  if (mission->act && !mission->act->target.empty()) act = mission->act;
  BaseWindowView()->SetButtonType(act ? Common::UI::BaseWindow::Frame::BUTTON_TYPE::Type2
                                      : Common::UI::BaseWindow::Frame::BUTTON_TYPE::Type1);
  SetButton(0, "閉じる", BUTTON_COLOR::White, {this, [] { Sounds::PlayCancel(); }}, true);
  if (!act) return;
  auto go = [this] {
    Sounds::PlayOk();
    isChallenge = true;
  };
  SetButton(1, "挑戦する", BUTTON_COLOR::Blue, {this, go}, true);
}

Ref<PrizeView> PrizeView::CreateBonusPriseWindow(const Pack& pack, Callback<> closed) {
  auto window = Make<PrizeView>("Prefabs/Scenes/Mission/UI/ui_mission_bonus_window", pack, std::move(closed));
  // Make has already added the rows, the buttons and the close delegate, so opening comes last.
  if (window) window->OpenWindow();
  return window;
}

}  // namespace Vexa::Scenes::Mission::MissionDialog::UI
