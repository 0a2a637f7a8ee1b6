/*
 * Runs the ranking start screen in two states: Initialize makes the view and starts the requests,
 * and List fills the tabs from the replies. The replies come one after another and are kept in the
 * view's `viewData`, so the view has to exist before the first request goes out. Going to a table
 * hands the stage to the table scene, while the static `startStageType` carries the chosen tab
 * over to the next set-up.
 */
#include "game/rewards/ranking/ranking_scene.h"

#include "framework/http/define_game.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/rewards/ranking/table/table_scene.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::Ranking::Scene)
KNOWN(Vexa::Scenes::Ranking::UI::View)

namespace Vexa::Scenes::Ranking {

using namespace ::HttpRequest::Rank;
using Connection::Http;
using Footer = Common::UI::Footer::Manager;
using QRVFW::Server::GameDef;
using SceneManager = QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;

// ---------------------------------------------------------------- the screen

void UI::View::awake() {
  auto heading = [this](const Btn& place) {
    auto made = std::make_unique<RankingButton>(content.blueButton, place.objBase, place.textKey,
                                                RankingButton::TextType::Single);
    made->onClickCallback = {this, [] { Sound::PlayOk(); }};
    // A heading comes from the same template as the real buttons, so it is made unclickable and
    // only shows its text.
    made->button->setInteractable(false);
    return made;
  };
  icon_ = heading(content.iconButton);
  situation_ = heading(content.situationButton);
  missingText->setActive(false);
}

void UI::View::CreateViewTab() {
  tabSilverList.CreateTab(content.tabContent, content.blueButton, content.silverContent);
  tabGoldList.CreateTab(content.tabContent, content.blueButton, content.goldContent);
}

void UI::View::SetupList() {
  tabSilverList.Setup(viewData.info, viewData.silver, {this, [this] { OnGoSilverRanking(); }});
  // This call also writes the periods into `viewData.gold`, so the data can't be passed as const.
  tabGoldList.Setup(viewData.info, viewData.gold, {this, [this](int game) { OnGoGoldRanking(game); }});
  // Only the top reply counts here. A missing silver or gold reply doesn't bring up this text.
  missingText->setActive(!viewData.info.response);
  // Read and reset in one step, so a remembered tab serves a single set-up.
  StageType start = std::exchange(Scene::startStageType, StageType::None);
  // A remembered gold tab is opened only if the new reply still allows gold; otherwise the screen
  // falls back to silver.
  if (start == StageType::Gold && viewData.info.isGold())
    tabGoldList.SetTabSelect();
  else
    tabSilverList.SetTabSelect();
}

void UI::View::OnGoSilverRanking() {
  Sound::PlayOk();
  // The button that leads here is made visible only when isSilver() holds, which needs a reply.
  // The current period may still be null, and then the id is 0.
  auto& now = viewData.info.response->now_data;
  Table::Scene::SetStageTypeSilver(now ? now->minigame_id : 0);
  SceneManager::ChangeScene("Ranking.Table");
  Scene::startStageType = StageType::Silver;
}

void UI::View::OnGoGoldRanking(int minigameId) {
  // No sound here: the gold row has played it before calling, whereas the silver list passes its
  // callback straight to the button.
  Table::Scene::SetStageTypeGold(minigameId);
  SceneManager::ChangeScene("Ranking.Table");
  Scene::startStageType = StageType::Gold;
}

// ---------------------------------------------------------------- the scene

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] {
    Common::UI::SystemBG::View::Create(GroupName);
    mode_.set(SceneState::Initialize);
  });
}

void Scene::Initialize_Init() {
  constexpr int kHelp = 23;
  if (!view_) {
    view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/Ranking/UI/ui_ranking_select",
                                                   {.group = GroupName});
    // Has to come before SetupList, because the silver set-up assigns its callback through the
    // button that is made here.
    view_->CreateViewTab();
  }
  Common::UI::Bars::Show(
      Footer::NowTab::Activity,
      {.title = view_->titleTextKey.header, .info = view_->titleTextKey.description, .help_id = kHelp});
  RequestTop();
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

// ---------------------------------------------------------------- what the server tells
//
// The stages in which there are units, one after the other. Without an answer the rest isn't asked for.

void Scene::RequestTop() {
  Http::Request(RankingTopRequest::Create(), {this, [this](auto& reply, int, auto&) {
                                                // Stored even when null, because isSilver(),
                                                // isGold() and the missing text all judge by it.
                                                view_->viewData.info.response = reply;
                                                // Each branch either starts the next request or
                                                // finishes. With both stages open the order is top,
                                                // silver, gold, then List; with gold alone, silver
                                                // is skipped.
                                                if (reply && reply->is_silver) return RequestSilver();
                                                if (reply && reply->is_gold) return RequestGold();
                                                SetFinishRequest();
                                              }});
}

void Scene::RequestSilver() {
  // The request named Bronze supplies the data of the silver tab.
  Http::Request(RankingBronzeInfoRequest::Create(int{GameDef::RANKING_TYPE_UNIT}),
                {this, [this](auto& reply, int, auto&) {
                   view_->viewData.silver.response = reply;
                   // If this reply is null, gold isn't asked for either. The gold tab can still
                   // show its periods, since those come from the top reply.
                   if (reply && view_->viewData.info.isGold()) return RequestGold();
                   SetFinishRequest();
                 }});
}

void Scene::RequestGold() {
  Http::Request(RankingGoldInfoRequest::Create(int{GameDef::RANKING_TYPE_UNIT}),
                {this, [this](auto& reply, int, auto&) {
                   view_->viewData.gold.response = reply;
                   SetFinishRequest();
                 }});
}

}  // namespace Vexa::Scenes::Ranking
