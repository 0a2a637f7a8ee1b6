/*
 * Runs the page with an event's rankings. It makes the view and the bars, asks the server for the
 * event named in sceneArgs, and goes on to Main once the view has the answer. SetData has to come
 * before the change of mode, because Main_Init calls Setup, which reads that data. Without ranking
 * info the mode stays at Initialize and the view is told to show that something is missing.
 */
#include "game/rewards/event/ranking_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::EventRanking::Scene)

namespace Vexa::Scenes::EventRanking {

// The steps up to the lighthouse, on a night with lanterns.
constexpr const char* kBackground = "0044_2_nn";

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] {
    Common::UI::SystemBG::View::Create(GroupName, kBackground);
    mode_.set(SubState::Initialize);
  });
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

void Scene::Initialize_Init() {
  ui_view = QRVFW::uGUI::Manager::Create<UI::EventRankingView>(
      "Prefabs/Scenes/Event/Ranking/UI/ui_event_ranking", {.group = GroupName});
  auto back = [] {
    Util::Sound::Player::PlayCancel();
    QRVFW::Scene::Manager::BackSceneResultNothing();
  };
  Common::UI::Header::Manager::Create(Common::UI::Header::TYPE::NORMAL);
  Common::UI::Header::Manager::Start();
  Common::UI::HeadTitle::Manager::Create(
      {.title = "イベントランキング", .info = "順位表示", .back = {this, back}, .help_id = -1});
  Common::UI::HeadTitle::Manager::Start();
  Connection::Http::Request(::HttpRequest::Event::EventRankingRequest::Create(sceneArgs.eventId),
                            {this, [this](auto& reply, int, auto&) {
                               // SetData and Setup dereference event_ranking_info without a check
                               // of their own, so a reply without it has to stop here.
                               if (!reply || !reply->event_ranking_info) return ui_view->ShowMissing();
                               ui_view->SetData(reply);
                               mode_.set(SubState::Main);
                             }});
}

void Scene::Main_Init() { ui_view->Setup(sceneArgs.tab); }

}  // namespace Vexa::Scenes::EventRanking
