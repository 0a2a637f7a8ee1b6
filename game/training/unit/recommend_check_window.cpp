/*
 * Lets the player choose by which parameters photos are recommended, and hands the choice back
 * through static members. Create resets these, wires the toggles, restores the last saved choice
 * and opens the window. The toggles report to changed(), which keeps toggleList current, and the
 * two buttons set checkResult before closing.
 */
#include "game/training/unit/recommend_check_window.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "platform/files/save_data.h"

KNOWN(Vexa::Scenes::Training::DeckSelect::RecommendCheck::View)

namespace Vexa::Scenes::Training::DeckSelect::RecommendCheck {

using Sound = Util::Sound::Player;
using Stored = std::map<int, bool>;

platform::Ref<View> View::Create(platform::Callback<> closed) {
  // Both outlive a window, so the answer of the previous one has to be wiped here.
  checkResult = false;
  toggleList = {};
  auto window = CreateBase<View>("おすすめ選択", "Prefabs/UI/Adv/ui_recommend_check_window", {});
  if (!window) return {};
  // Runs before the open delegate sets isPlaySE, so restoring the toggles makes no click sound.
  window->setUp();
  window->SetCloseWindowDelegate(std::move(closed));
  window->SetOpenWindowDelegate({window.get(), [window] { window->isPlaySE = true; }});
  window->open_window_se(0);
  window->OpenWindow();
  return window;
}

void View::setUp() {
  auto master = Context::data().basedata();
  for (int i = 0; i <= ALL; ++i) {
    // Toggle 0 stands for parameter 1, and UnitEdit::recommend() uses the same shift.
    std::string name = i == ALL ? "すべて" : IdolParameters::name(i + 1);
    toggles[i]->componentBelow<platform::Text>(true)->setText(name);
    toggles[i]->onValueChanged().add({this, [this, i](bool on) { changed(i, on); }});
  }
  info->setText("選択したパラメータの合計が高いフォトが自動で編成されます。");
  auto close = [this](bool agreed) {
    checkResult = agreed;
    CloseWindow();
  };
  SetButton(0, "キャンセル", BUTTON_COLOR::Red,
            {this,
             [close] {
               Sound::PlayCancel();
               close(false);
             }},
            false);
  SetButton(1, "OK", BUTTON_COLOR::Blue,
            {this,
             [this, close] {
               save();
               Sound::PlayOk();
               close(true);
             }},
            false);
  // The default when nothing is saved. Loading a single parameter afterwards switches it off again
  // through changed().
  toggles[ALL]->setOn(true);
  load();
}

// All of them is a choice of its own.
void View::changed(int toggle, bool on) {
  toggleList[toggle] = on;
  // Single parameters can be combined, but not with ALL: turning on 0 clears ALL, and turning on
  // ALL clears the others. The calls with false skip this loop, so it doesn't go round in circles.
  if (on)
    for (int i = 0; i <= ALL; ++i)
      if (i != toggle && (i == ALL || toggle == ALL)) toggles[i]->setOn(false);
  playClick = isPlaySE;
  // With nothing picked there is nothing to rank by, so OK is disabled.
  bool any = std::ranges::any_of(toggles, [](auto& one) { return one->isOn(); });
  BaseWindowView()->GetButton(1)->setInteractable(any);
}

void View::update() {
  // One click may flip several toggles; the flag merges them into one sound per frame.
  if (std::exchange(playClick, false)) Sound::Play(Vexa::Sound::SE::SE_00_0011);
}

void View::load() {
  // Saved keys outside the present range of toggles are skipped.
  for (auto& [toggle, on] : platform::SaveData::load<Stored>(DECK_RECOMMEND_IDENTIFIER).value_or(Stored()))
    if (toggle >= 0 && toggle <= ALL) toggles[toggle]->setOn(on);
}

void View::save() const {
  Stored states;
  for (int i = 0; i <= ALL; ++i) states[i] = toggles[i]->isOn();
  platform::SaveData::save(DECK_RECOMMEND_IDENTIFIER, states);
}

}  // namespace Vexa::Scenes::Training::DeckSelect::RecommendCheck
