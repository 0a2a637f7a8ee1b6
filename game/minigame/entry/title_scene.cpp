/*
 * Asks the server for the title data of the current mini-game and builds the screen from the
 * reply. OnStartScene sends the request and stores the answer in resData before the mode goes to
 * Load, because Load_Init reads it unchecked. OnDestroyScene takes down what Load_Init and the
 * view have set up.
 */
#include "game/minigame/entry/title_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/handover.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/mg_context.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/system_bg.h"
#include "game/ui/training/auto_overlay.h"
#include "game/ui/window/dialog_scene.h"

KNOWN(Vexa::Scenes::MiniGame::MGAdvToMg::Scene)

namespace Vexa::Scenes::MiniGame::MGAdvToMg {

using Maker = QRVFW::uGUI::Manager;
using Title = Vexa::Common::UI::HeadTitle::Manager;
using platform::Callback;

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] {
    auto answered = [this](const std::shared_ptr<Reply>& reply, int, auto& message) {
      resData = reply;
      if (reply) return mode_.set(State::Load);
      // Without a reply there is nothing to build, so closing the dialog leads back to the title
      // scene. The fallback text serves when the answer brings no message.
      auto leave = [](int) { QRVFW::Scene::Manager::ChangeSceneNoReturn("Title"); };
      Dialog::Open({.msg = message.empty() ? "ステージの情報を受け取れませんでした。" : message,
                    .size = Dialog::Size::S,
                    .closed = Callback<int>::always(leave)});
    };
    Connection::Http::Request(
        ::HttpRequest::Adv::ChapterMinigameTitleRequest::Create(MGContext::data().GetGameId()),
        {this, answered});
  });
}

void Scene::Load_Init() {
  Vexa::Common::UI::SystemBG::View::Create(GroupName);
  view_ = Maker::Create<View>("Prefabs/Scenes/MiniGame/MGAdvToMg/MGAdvToMg", {.group = GroupName});
  panel_ = Maker::Create<MinigameUseData>("Prefabs/Scenes/MiniGame/MGAdvToMg/ui_to_mini_game");
  if (!view_ || !panel_) return;
  panel_->OnSetNextBtn();
  // The day or its calendar may be null; the heading is then empty.
  auto& day = Training::Event::HandOver::resChapHome;
  constexpr float kWidth = 1302;
  Title::Create({.title = day && day->calendar ? day->calendar->name : "",
                 .info = Kind::of(MGContext::data().GetGameType()).name,
                 .help_id = -1,
                 .width = kWidth});
  Title::Start();
  view_->OnSetData(*resData, panel_);  // the sign of AUTO lies on the title
  Util::Sound::Player::PlayBGM(Util::Sound::BGM_ID::bgm_02_0039);
}

void Scene::OnDestroyScene() {
  Maker::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
  Title::Dispose();
  // The panel was created without the group, so ClearGroup above is not relied on to remove it.
  if (panel_) panel_->node().remove();
  Training::Calendar::AutoPlayOverlay::DestroyAutoPlayOverlayUI();
}

}  // namespace Vexa::Scenes::MiniGame::MGAdvToMg
