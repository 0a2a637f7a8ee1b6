/*
 * Builds the window that turns the single abilities of AUTO on and off. Create makes it and Setup
 * adds the rows of MENU_LIST; start switches AUTO off and paints the rows. A tap goes to choose,
 * which stores the new value in ADVAutoPlayManager at once and repaints. The rows don't remember
 * whether they are on, so what they show comes from the manager, and SaveLocal waits for the close
 * button.
 */
#include "game/training/calendar/autoplay/settings_window.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::Training::Calendar::UI::AutoSettingWindow::AutoSettingCell)
KNOWN(Vexa::Scenes::Training::Calendar::UI::AutoSettingWindow::View)

namespace Vexa::Scenes::Training::Calendar::UI::AutoSettingWindow {

using Buttons = Vexa::Common::UI::CommonButton::ButtonManager;
using QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

namespace {

constexpr AutoPlayType MENU_LIST[] = {
    AutoPlayType::AUTO_SKIP_DRAMA,     AutoPlayType::AUTO_MG,
    AutoPlayType::SKIP_DAILY,          AutoPlayType::SKIP_UNREAD_DAILY,
    AutoPlayType::SKIP_MEMBER_PRODUCE, AutoPlayType::AUTO_CHOICE_TEXT,
    AutoPlayType::SKIP_LESSON,         AutoPlayType::AUTO_MG_SKILL,
    AutoPlayType::AUTO_MG_SP0,         AutoPlayType::AUTO_ROUTE,
};
// The headline follows this entry, so moving it within MENU_LIST moves the border between the two
// parts: four rows above, six below.
constexpr AutoPlayType kLastOfFirstPart = AutoPlayType::SKIP_UNREAD_DAILY;

ADVAutoPlayManager& settings() { return ADVAutoPlayManager::Instance(); }

}  // namespace

// ---------------------------------------------------------------- a row

AutoSettingCell::Button AutoSettingCell::makeButton(const char* label,
                                                    const platform::Ref<platform::Node>& parent) {
  auto button = Buttons::CreateButton(Buttons::Type::CollapseM, label, parent);
  button->node().rect()->stretch();
  return button.as<Vexa::Common::UI::CommonButton::CollapseButtonView>();
}

platform::Ref<AutoSettingCell> AutoSettingCell::Create(std::string_view path,
                                                       const platform::Ref<platform::Node>& parent) {
  auto cell = Manager::Create<AutoSettingCell>(path, {.root = parent});
  if (!cell) return {};
  // The prefab brings the two parents; the buttons exist once this has run, and Set and Show rely
  // on them.
  cell->onBtnView = makeButton("ON", cell->onBtnParent);
  cell->offBtnView = makeButton("OFF", cell->offBtnParent);
  return cell;
}

void AutoSettingCell::Set(AutoPlayType shown, const std::string& text, platform::Callback<> on,
                          platform::Callback<> off) {
  type = shown;
  settingText->setText(text);
  onBtnView->button()->onClick().add(std::move(on));
  offBtnView->button()->onClick().add(std::move(off));
}

void AutoSettingCell::Show(bool isOn, bool usable) {
  for (auto& button : {onBtnView, offBtnView}) button->setInteractable(usable);
  // When usable, one button is in and the other out: isOn = false presses OFF.
  onBtnView->SetPressButton(usable && isOn);
  offBtnView->SetPressButton(usable && !isOn);
}

// ---------------------------------------------------------------- the window

platform::Ref<View> View::Create() {
  auto window = CreateBase<View>("AUTO設定", "Prefabs/UI/Calendar/ui_auto_play_details_window", {});
  if (!window) return {};
  window->Setup();
  window->OpenWindow();
  return window;
}

void View::Setup() {
  open_window_se(static_cast<int>(Vexa::Sound::SE::SE_00_0002));
  SetButton(0, "閉じる", BUTTON_COLOR::White, platform::Callback<>::always([] {
              settings().SaveLocal();
              Sound::PlayCancel();
            }),
            true);
  for (auto type : MENU_LIST) {
    addRow(type);
    if (type == kLastOfFirstPart)
      Manager::Create("Prefabs/UI/Calendar/ui_cell_headline_base", {.root = scrollRect->content()});
  }
}

void View::addRow(AutoPlayType type) {
  auto row = AutoSettingCell::Create("Prefabs/UI/Calendar/ui_cell_auto_play_item", scrollRect->content());
  // A row that couldn't be made stays out of btnMap, so showRows needs no null test.
  if (!row) return;
  row->Set(type, ADVAutoPlayManager::GetAutoDetailText(type), {this, [this, type] { choose(type, true); }},
           {this, [this, type] { choose(type, false); }});
  btnMap[type] = row;
}

void View::start() {
  // Neither choose nor the close button switches it on again.
  settings().isAutoPlay = false;
  showRows();
}

void View::choose(AutoPlayType type, bool on) {
  settings().setAutoPlayType(type, on);
  Sound::Play(Vexa::Sound::SE::SE_00_0011);
  showRows();
}

// Unread days pass only where days pass at all.
void View::showRows() {
  bool skipsDays = settings().getAutoPlayTypeStatus(AutoPlayType::SKIP_DAILY);
  // Clears the stored value, not just the row. With both settings on, turning SKIP_DAILY off also
  // drops SKIP_UNREAD_DAILY; when SKIP_DAILY comes back, the unread row is usable again but shows
  // OFF. This runs on start too, so a stored mismatch doesn't last.
  if (!skipsDays) settings().setAutoPlayType(AutoPlayType::SKIP_UNREAD_DAILY, false);
  for (auto& [type, row] : btnMap)
    row->Show(settings().getAutoPlayTypeStatus(type), type != AutoPlayType::SKIP_UNREAD_DAILY || skipsDays);
}

}  // namespace Vexa::Scenes::Training::Calendar::UI::AutoSettingWindow
