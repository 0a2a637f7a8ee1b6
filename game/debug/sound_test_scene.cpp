/*
 * Sets up and clears away the screen that plays the game's sounds one by one, and makes the button
 * that opens it. Two sound sheets are asked for at the start; the second is added only when its
 * download has come, and the view is then refreshed.
 */
#include "game/debug/sound_test_scene.h"

#include "framework/sound/se_player.h"
#include "framework/sound/sheets.h"
#include "game/common/loader.h"
#include "game/debug/scene_change_button.h"

KNOWN(Vexa::Scenes::SoundTest::Scene)
KNOWN(Vexa::Scenes::ChapterSelect::DebugButton::DebugButton)

using QRVFW::Scene::Manager;

namespace Vexa::Scenes::SoundTest {

using Effects = QRVFW::CRI::Sound::SE::Player;

void Control::OnStart() {
  if (view_) return;
  // Must be asked before the download adds the sheet: one that was already loaded is in use
  // elsewhere and stays in place at the end.
  ownsDrama_ = !QRVFW::CRI::Sound::Sheets::loaded("se_drama");
  Effects::AddCueSheet("se_minigame");
  Util::Loader::Manager::Download("se_drama.acb", {this, [this](auto&) {
                                                     Effects::AddCueSheet("se_drama");
                                                     // The view is only made further down, so an answer
                                                     // that comes at once finds none yet.
                                                     if (view_) view_->Refresh();
                                                   }});
  view_ = View::Create();
  view_->setClose({this, [this] { leave(); }});
}

void Control::leave() {
  // A second close must not go back one more screen.
  if (std::exchange(leaves_, true)) return;
  if (Manager::IsBackScene())
    Manager::BackSceneResultNothing();
  else  // it was opened in place of another screen, or as the first one
    DebugSceneChangeBtn::Go("Home");
}

void Control::OnOverrideDestroy() {
  if (view_) view_->Close();
  if (ownsDrama_) Effects::RemoveCueSheet("se_drama");
  QRVFW::uGUI::Manager::ClearGroup(View::GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
  ControlBase::OnOverrideDestroy();
}

}  // namespace Vexa::Scenes::SoundTest

namespace Vexa::Scenes::ChapterSelect::DebugButton {

platform::Ref<DebugButton> DebugButton::Create() {
  // Later calls get the same button, without a second Setup.
  if (instance) return instance;
  instance =
      QRVFW::uGUI::Manager::Create<DebugButton>("Prefabs/Scenes/Training/DebugButton", {.group = "Category"});
  if (instance) instance->Setup();
  return instance;
}

void DebugButton::Setup() {
  btnDebug->Setup("sound test", {this, [] { Manager::AddScene("SoundTest"); }});
}

}  // namespace Vexa::Scenes::ChapterSelect::DebugButton
