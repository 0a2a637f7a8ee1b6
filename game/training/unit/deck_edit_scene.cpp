/*
 * Runs the deck editing screen as a chain of modes in Control: Load waits for the logos,
 * MemberProduce shows the page, SendBackScene sends the changed decks, and ConfirmDialog reports
 * the save and leaves for the card menu. A refused save leads back to MemberProduce. The back
 * button enters the second half through ConfirmExit, which records in isSaveDeck whether there is
 * anything to send.
 */
#include "game/training/unit/deck_edit_scene.h"

#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::DeckEdit::Scene)
KNOWN(Vexa::Scenes::DeckEdit::View)

namespace Vexa::Scenes::DeckEdit {

using Training::MemberProduce::Leaving;
using HeadTitle = Common::UI::HeadTitle::Manager;
using Loader = Util::Loader::Manager;

// ---------------------------------------------------------------- the scene

void Scene::OnInitScene() {
  mode_.enabledChangeStateLog = true;
  SceneOf::OnInitScene();
}

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] { mode_.set(State::DeckSelect); });
  SceneOf::OnStartScene();
}

void Scene::Update() {
  if (state != Base::State::Destroy) mode_.proc();
}

void Scene::OnDestroyScene() {
  SceneOf::OnDestroyScene();
  Common::UI::Header::Manager::Dispose();
  HeadTitle::Dispose();
  Common::UI::Footer::Manager::Dispose();
  Loader::UnloadUnusedAsset(1);
}

// ---------------------------------------------------------------- the view

platform::Ref<View> View::Create() {
  return CreateOnce<View>("Prefabs/Scenes/DeckEdit/UI/ui_deckedit", Control::GroupName);
}

void View::SetupInfo(const Page::Logos& logos, const Page::Groups& groups) {
  infoView->SetupDeckEdit({this, [this] { memberProduce->setUpValueAndArray(infoView); }}, logos, groups);
}

// ---------------------------------------------------------------- coming in

void Control::OnStart() {
  // A repeated OnStart must not put the mode back to Load while the player is editing.
  if (std::exchange(isStarted, true)) return;
  Common::UI::SystemBG::View::Create(GroupName);
  mode_.set(State::Load);
}

void Control::OnOverrideDestroy() {
  // The view is created only after loading, so it can still be empty when the screen is destroyed
  // early.
  if (view_) view_->node().remove();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  ControlBase::OnOverrideDestroy();
}

void Control::Load_Init() { logos_.load(GroupName); }

void Control::Load_Proc() {
  if (!logos_.isLoading()) mode_.set(State::MemberProduce);
}

void Control::MemberProduce_Init() {
  // This state is entered again after a refused save. The page with its edits is kept, and
  // clearing isNextScene lets the back button work again.
  if (view_) {
    view_->decks()->isNextScene = false;  // the player has to stay
    return;
  }
  view_ = View::Create();
  view_->SetupInfo(logos_.list(), IdolInfo::getGroupList());
  constexpr int kHelp = 38;
  HeadTitle::Create({.title = "フォト編成",
                     .info = "アイドルのフォトを編成しよう",
                     .back = {this,
                              [this] {
                                // A tap is ignored once leaving has begun, and one that closes an
                                // open panel does only that. The question comes with the next tap.
                                if (view_->decks()->isNextScene || view_->decks()->closeOpenPanel()) return;
                                Util::Sound::Player::PlayCancel();
                                ConfirmExit({this, [this] { mode_.set(State::SendBackScene); }});
                              }},
                     .help_id = kHelp,
                     .width = 1302});
  HeadTitle::Start();
}

// ---------------------------------------------------------------- leaving

void Control::ConfirmExit(platform::Callback<> onDecide) {
  // Reset on each attempt, as the callback below doesn't run when the player chooses to stay.
  isSaveDeck = false;
  AskToLeave(*view_->decks(), {this, [this, onDecide](Leaving leaving) {
                                 isSaveDeck = leaving == Leaving::Save;
                                 // Blocks the back button before onDecide moves the mode on.
                                 // Discarded edits are undone after that; isSaveDeck is false by
                                 // then, so none of them is sent.
                                 view_->decks()->isNextScene = true;
                                 onDecide();
                                 if (leaving == Leaving::Discard) view_->decks()->restoreDeck();
                               }});
}

void Control::SendBackScene_Init() {
  // A fresh DeckSaves forgets an earlier refusal. When nothing is sent it counts as done and not
  // refused, so SendBackScene_Proc goes straight on to ConfirmDialog.
  saves_ = {};
  if (isSaveDeck) saves_.send(this, *view_->decks());
}

void Control::SendBackScene_Proc() {
  if (saves_.isDone()) mode_.set(saves_.isRefused() ? State::MemberProduce : State::ConfirmDialog);
}

void Control::ConfirmDialog_Init() {
  // With nothing saved there is nothing to report, so the scene changes at once; otherwise it
  // waits until the message is read.
  if (!isSaveDeck) return leave();
  Training::MemberProduce::Tell("保存しました", {this, [] { leave(); }});
}

void Control::leave() { QRVFW::Scene::Manager::ChangeSceneNoReturn("CardMenu"); }

}  // namespace Vexa::Scenes::DeckEdit
