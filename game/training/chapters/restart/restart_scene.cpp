/*
 * Runs the scene for an interrupted chapter as a short chain of states. OnStart enters Connect,
 * which goes Home if there is no chapter to go on with; otherwise RestartSelect makes the view and
 * connects its buttons. From there the player leaves for the loading scene or, after a question,
 * for the result. The later steps use isRestart() directly and rely on the check in Connect_Init.
 */
#include "game/training/chapters/restart/restart_scene.h"

#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "game/data/context.h"
#include "game/ui/window/dialog_scene.h"

KNOWN(Vexa::Scenes::Training::Restart::Control)
KNOWN(Vexa::Scenes::Training::Restart::Scene)

namespace Vexa::Scenes::Training::Restart {

using platform::Callback;
using QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;

namespace {
enum { kStay, kDiscard };  // buttons of the question, in the list; the first one stands last in the row
}

void Control::OnStart() {
  // The background is made at the first start only, while the states begin anew each time.
  if (!std::exchange(isStarted, true)) ::Vexa::Common::UI::SystemBG::View::Create(GroupName);
  mode_.set(State::Connect);
}

void Control::OnOverrideDestroy() {
  // The view and its group go first, so that what they used can count as unused when the assets
  // are unloaded.
  if (view_) view_->node().remove();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset();
  ControlBase::OnOverrideDestroy();
}

void Control::Connect_Init() {
  chapterListRes = model_->chapterListRes;
  // Entered without one there is nothing to go on with.
  if (!chapterListRes || !chapterListRes->isRestart()) return Manager::ChangeSceneNoReturn("Home");
  mode_.set(State::RestartSelect);
}

void Control::RestartSelect_Init() {
  // Has to be read before Create sets view_. On a second pass the view is already filled, and
  // nothing is connected again.
  bool isNew = !view_;
  view_ = View::Create();
  if (!isNew || !view_) return;
  arm();
  view_->setItemAbout({this, [this] { OnClickItemAbout(); }}, {});
  view_->setDispParam(*chapterListRes->isRestart());
}

void Control::arm() {
  view_->initBtn({this, [this] { OnClickOK(); }}, {this, [this] { OnClickCancel(); }});
}

void Control::OnClickOK() {
  // Both buttons lose their actions first, so that a second tap can't ask for another scene
  // change.
  view_->initBtn({}, {});
  Context::data().userdata().SetCurrentChapter(chapterListRes->isRestart()->id);
  ADVAutoPlayManager::Instance().isAutoPlay = false;
  Manager::ChangeSceneNoReturn("Training.ChapterLoading");
  Sound::PlayOk();
}

void Control::OnClickCancel() {
  view_->initBtn({}, {});
  // Once the chapter is given up, a quick second tap must not go on with it.
  openResultDialog({this, [this](int button) {
                      // After 破棄 the buttons stay without actions while the scene changes.
                      if (button == kStay) arm();
                    }});
  Sound::Play(Vexa::Sound::SE::SE_00_0002);
}

void Control::openResultDialog(Callback<int> closed) {
  constexpr int kCloseSlot = 1;
  using Cue = Vexa::Sound::SE;
  using Color = Dialog::Button::Color;
  const Dialog::Button::List buttons{{Color::White, "閉じる", true, static_cast<int>(Cue::SE_00_0010)},
                                     {Color::Red, "破棄", true, static_cast<int>(Cue::SE_00_0002)}};
  auto window = Dialog::UI::View::Create(
      {.title = "確認",
       .msg =
           "プレイ中のデータを破棄します。\n本当によろしいですか？\n<color=#ff0000>※復元はできません</color>",
       .size = Dialog::Size::S,
       .buttons = buttons,
       .layer = QRVFW::uGUI::Layer::System},
      Callback<int>::always([closed](int index) {
        // The scene change is asked for before closed hears of the button; closed gets the index
        // for either one.
        if (index == kDiscard) Manager::ChangeSceneNoReturn("Training.ChapterResult");
        closed(index);
      }));
  // What can't be taken back needs a finger.
  if (window) window->SetBackKey(kCloseSlot);
}

void Control::OnClickItemAbout() { view_->setItemAobutDialog(chapterListRes->isRestart()->id); }

}  // namespace Vexa::Scenes::Training::Restart
