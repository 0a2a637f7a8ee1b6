/*
 * Runs the awards screen as a chain of states: create the view, fetch the records, fetch the
 * awards, then open the window. Each reply is stored in the view before the next state is set. A
 * failed request leads straight to the last state, where the view finds a list missing and says
 * so.
 */
#include "game/rewards/awards/awards_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/api/player/home.h"
#include "game/api/player/idol_info.h"
#include "game/api/player/user.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"

KNOWN(Vexa::Scenes::AwardsReceived::Scene)

namespace Vexa::Scenes::AwardsReceived {

using Connection::Http;

void Scene::OnInitScene() {
  // The later states dereference sceneArg, so a scene entered without one gets a default argument.
  if (!sceneArg) sceneArg = std::make_shared<Argument>();
  mode_.set(State::Init);
}

void Scene::Init_Init() {
  // The view must exist before the requests start, as their replies are written into it. The group
  // name lets OnDestroyScene clear it.
  view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/AwardsReceived/UI/_sim_achievement",
                                                 {.group = GroupName});
  Util::Sound::Player::PlayHomeBGM();
  mode_.set(State::RecodeListConnect);
}

// Without one of the lists the window says so.
void Scene::RecodeListConnect_Init() {
  Http::Request(::HttpRequest::Home::RecodeListRequest::Create(),
                {this,
                 [this](auto& reply, int, auto&) {
                   // Awards cannot be shown without their records, so the second request is
                   // skipped.
                   if (!reply) return mode_.set(State::Awards);
                   view_->RecordArray(reply->list);
                   mode_.set(State::AwardListConnect);
                 }},
                false);
}

void Scene::AwardListConnect_Init() {
  switch (sceneArg->type) {
    case Argument::Type::Idol: return CharaAwardRequest();
    case Argument::Type::Unit: return UnitAwardRequest();
    default: return ProducerAwardRequest();
  }
}

void Scene::CharaAwardRequest() {
  request(::HttpRequest::Chara::CharaAwardListRequest::Create(sceneArg->id));
}
void Scene::UnitAwardRequest() { request(::HttpRequest::Chara::UnitAwardListRequest::Create(sceneArg->id)); }
void Scene::ProducerAwardRequest() { request(::HttpRequest::User::ProducerAwardListRequest::Create()); }

// Shared by the three award requests, whose replies all carry a list. Success and failure both go
// on to Awards; after a failure the view simply has no award list.
template <class Request>
void Scene::request(std::shared_ptr<Request> asked) {
  Http::Request(std::move(asked), {this, [this](auto& reply, int, auto&) {
                                     if (reply) view_->AwardArray(reply->list);
                                     mode_.set(State::Awards);
                                   }});
}

void Scene::Awards_Init() {
  view_->StartEntryAnim({this, [] { QRVFW::Scene::Manager::BackSceneResultNothing(); }}, *sceneArg);
}

void Scene::OnDestroyScene() {
  // The view is missing if the scene ends before Init has run. If the player has already closed
  // the window, Dispose does nothing more.
  if (view_) view_->Dispose();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::AwardsReceived
