/*
 * Brings up the free play screen and takes it down again. OnInitScene sends the request, and the
 * answer leaves either resData or a refusal; begin() then builds the doors, or shows a dialog that
 * leads home. A progress entry marks each phase as unfinished until its wait method sees the
 * answer, or later the pictures. The game to come back to lives in MGContext, where arguments and
 * results are written and MGModeSelect reads it.
 */
#include "game/minigame/modes/mode_select_scene.h"

#include "framework/scene/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/minigame/common/mg_context.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/files/preferences.h"

KNOWN(Vexa::Scenes::MiniGame::MGModeSelect::Scene)

namespace Vexa::Scenes::MiniGame::MGModeSelect {

using namespace Vexa::Common::UI;
using platform::Callback;
using Maker = QRVFW::uGUI::Manager;
using Scenes = QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;

// ---------------------------------------------------------------- on the way in

void Scene::ReceiveArgument(const std::string&, int gameId) {
  // 0 keeps the game already remembered. Coming without an argument clears it, and a result is
  // taken over even if it is 0.
  if (gameId != 0) MGContext::data().SetGameId(gameId);
}
void Scene::ReceiveArgumentNothing(const std::string&) { MGContext::data().SetGameId(0); }
void Scene::ReceiveResult(const std::string&, const std::string&, int gameId) {
  MGContext::data().SetGameId(gameId);
}

void Scene::OnInitScene() {
  addProgress(kProgress);
  resData = nullptr;
  auto answered = [this](const std::shared_ptr<MinigameSelectResponse>& reply, int,
                         const std::string& message) {
    if (!reply) {
      isRefused_ = true;
      refusal_ = message;
      return;
    }
    resData = reply;
    Footer::Manager::SetFootStatus(reply->foot);
    Header::Manager::SetHeadStatusSP(reply->mgm_stm);
    mode_.set(State::Load);
  };
  Connection::Http::Request(::HttpRequest::Minigame::MinigameSelectRequest::Create(), {this, answered});
}

void Scene::OnInitSceneWait() {
  // A refusal must release the progress too, or the wait for resData would not end.
  if (resData || isRefused_) removeProgress(kProgress);
}

void Scene::OnStartScene() {
  once.exec([this] { begin(); });
}

void Scene::begin() {
  bg = SystemBG::View::Create(GroupName);
  // Leaves before the second addProgress, so there is none to take back.
  if (!resData) return leaveWithoutReply();
  addProgress(kProgress);
  MGContext::data().SetAdvFlg(false, {}, false);
  view_ = Maker::Create<View>("Prefabs/Scenes/MiniGame/MGModeSelect/UI/MGModeSelect", {.group = GroupName});
  // mMGModeSelect stays null here, so OnStartSceneWait would not release the progress.
  if (!view_) return removeProgress(kProgress);
  mMGModeSelect = view_->component<MGModeSelect>();
  createStrips();
  // Non opens no door of its own; only a remembered game can.
  mMGModeSelect->SetResData(resData, eMinigameMode::Non);
  mMGModeSelect->onClickAction = {this, [] {
                                    platform::Preferences::flush();
                                    Scenes::ChangeSceneNoReturn("MiniGame.MGDeck");
                                  }};
  ViewIngameNavi(QRVFW::Server::TutorialFlagDef::FREE_WINDOW_MG_HOME);
  mode_.set(State::DataInit);
}

void Scene::createStrips() {
  Footer::Manager::Create(Footer::Manager::NowTab::Activity);
  Footer::Manager::Start();
  // Set before the title bar is created, whose back button calls it. After ToModeSelect the title
  // bar uses the same action.
  mMGModeSelect->onBackAction = {this, [this] { leave(); }};
  HeadTitle::Manager::Create({.title = "アイドル活動選択",
                              .info = "出演させる活動を選択",
                              .back = {this, [this] { mMGModeSelect->onBackAction(); }},
                              .help_id = 25});
  HeadTitle::Manager::Start();
  Header::Manager::ResetHeadStatus();
  Header::Manager::Create(Header::TYPE::NORMAL);
  Header::Manager::Start();
}

void Scene::OnStartSceneWait() {
  if (mMGModeSelect && mMGModeSelect->IsLoadEnd()) removeProgress(kProgress);
}

void Scene::leaveWithoutReply() {
  Dialog::Open({.msg = refusal_.empty() ? "アイドル活動の情報を受け取れませんでした。" : refusal_,
                .size = Dialog::Size::S,
                .closed = Callback<int>::always([](int) { Scenes::ChangeSceneNoReturn("Home"); })});
}

void Scene::ViewIngameNavi(int id) {
  using Guides = Tutorial::Manager;
  using Guide = Tutorial::GuideSystem::Manager;
  // Create comes last, so no guide is made for an id that isn't positive or has a status other
  // than 0.
  if (id <= 0 || Guides::CheckTutorialStatus(id) != 0 || !Guide::Create(id)) return;
  Guide::SetEndFunc(Callback<>::always([id] { Guides::RequestTutorialClear(id, {}); }));
  Guide::Start();
}

// ---------------------------------------------------------------- while it is there

void Scene::DataInit_Init() { Sound::PlayBGM(Util::Sound::BGM_ID::bgm_02_0039); }

void Scene::leave() {
  // The first call finds false and goes on, a second one finds true and stops, so the scene is
  // left once.
  if (std::exchange(isLeaving_, true)) return;
  Sound::PlayCancel();
  if (Scenes::IsBackScene())
    Scenes::BackSceneResultNothing();
  else
    Scenes::ChangeSceneNoReturn("Home");
  platform::Preferences::flush();
}

void Scene::OnDestroyScene() {
  // bg and view_ were both created in this group.
  Maker::ClearGroup(GroupName);
  Footer::Manager::Dispose();
  HeadTitle::Manager::Dispose();
  Header::Manager::Dispose();
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::MiniGame::MGModeSelect
