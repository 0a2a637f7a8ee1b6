/*
 * Fills five lists with every sound the game can name and lets a developer play them. Setup counts
 * the rows, connects each toggle to its list and gives each list a callback that fills a cell when
 * a row is asked for. The row number is at once the sound's id, so no table lies between a list
 * and the enums. Pressing a row plays through the panel itself, and this view only stops what
 * sounds.
 */
#include "game/debug/sound_test_view.h"

#include "framework/assets/manager.h"
#include "framework/sound/se_player.h"
#include "game/common/cues.h"
#include "platform/audio/cue_sheet.h"

KNOWN(Vexa::DebugSoundPanel)
KNOWN(Vexa::Scenes::SoundTest::View)

namespace Vexa::Scenes::SoundTest {

using Vexa::Sound::SE, Vexa::Sound::SE_MINIGAME, Vexa::Sound::SE_DRAMA;
using Music = Util::Sound::BGM_List;

namespace {

// One for each id up to the last that has a name.
template <class Cue>
int rowsOf() {
  // Ids without a name below the last named one keep their row, so that row and id stay equal. The
  // loop has no lower bound: each family needs at least one named id.
  int last = Vexa::Sound::kHighestCue;
  while (Vexa::Sound::cueName(static_cast<Cue>(last)).empty()) --last;
  return last + 1;
}

}  // namespace

void View::Setup() {
  const int rows[kTabs] = {rowsOf<SE>(), rowsOf<SE_MINIGAME>(), rowsOf<SE_DRAMA>(), Music::getNum(),
                           Music::getNum()};
  const platform::Ref<platform::Toggle> tabs[kTabs] = {btnSE, btnSE_MINIGAME, btnSE_DRAMA, btnBGM, btnVO};
  for (int tab = 0; tab < kTabs; ++tab) {
    tabs[tab]->onValueChanged().add({this, [this, tab](bool on) {
                                       if (on) setTab(tab);
                                     }});
    // Set before the row count, so that it is in place when the list is set up and refreshed.
    root[tab]->onUpdateItem = {this, [tab](int row, auto item) { setCellItem(row, item, tab); }};
    setTotalScrollItem(tab, rows[tab]);
  }
  btnStop->Setup("停止", {this, [] { PlayStop(); }});
  // tabID starts at -1, so this call gets past the check in setTab and hides the other four lists.
  setTab(0);
}

void View::setTab(int tab) {
  if (std::exchange(tabID, tab) == tab) return;
  for (int i = 0; i < kTabs; ++i) root[i]->node().setActive(i == tab);
}

void View::setTotalScrollItem(int tab, int rows) {
  root[tab]->Setup(rows);
  root[tab]->Refresh();
}

void View::Refresh() {
  for (auto& list : root) list->Refresh();
}

platform::Ref<platform::Node> View::setCell(int tab, int id) {
  auto row = QRVFW::uGUI::Manager::Create("Prefabs/UI/SoundTest/row", {.root = root[tab]->ContentRoot()});
  setCellItem(id, row, tab);
  return row;
}

void View::setCellItem(int row, const platform::Ref<platform::Node>& item, int tab) {
  auto panel = item->component<DebugSoundPanel>();
  auto showEffect = [&](auto cue, const char* sheet) {
    panel->setID(cue);
    auto cues = platform::CueSheets::find(sheet);
    // Without the sheet, or without this cue in it, the row stays visible but can't be pressed.
    panel->setPlayable(cues && cues->find(row));
  };
  if (tab == 0) return showEffect(static_cast<SE>(row), "SE");
  if (tab == 1) return showEffect(static_cast<SE_MINIGAME>(row), "se_minigame");
  if (tab == 2) return showEffect(static_cast<SE_DRAMA>(row), "se_drama");
  auto music = static_cast<Util::Sound::BGM_ID>(row);
  std::string title = Music::getName(music);
  panel->setBGM(title);
  // That of the title is there before anything has been downloaded.
  panel->setPlayable(music == Util::Sound::BGM_ID::bgm_00_0001 || QRVFW::Ab::Manager::Exists(title + ".acb"));
}

void View::PlayStop() {
  QRVFW::CRI::Sound::SE::Player::Stop();
  Util::Sound::Player::BgmStop(false);
}

}  // namespace Vexa::Scenes::SoundTest
