/*
 * Runs the unit ranking screen from opening to leaving. The static start values may be set before
 * the scene opens, and the first setter called wins. OnStartScene enters Initialize, which builds
 * the view and header and sends the ranking request; the answer fills the view's data and moves on
 * to List, where the pages are drawn. ChangeStage repeats the request and ends in List again.
 */
#include "game/rewards/ranking/table/table_scene.h"

#include "framework/http/define_game.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/guide/free_guide.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::Ranking::Table::Scene)

namespace Vexa::Scenes::Ranking::Table {

using Common::UI::Header::Manager;
using Title = Common::UI::HeadTitle::Manager;

// ---------------------------------------------------------------- what it is opened for

void Scene::SetStageTypeSilver(int minigameId) {
  if (std::exchange(isSetStart, true)) return;
  startStageType = View::StageType::Silver;
  startMinigameId = minigameId;
}

void Scene::SetStageTypeGold(int minigameId) {
  using Type = View::MinigameType;
  // Indexed by the record's type: 1 gives Live and 2 gives Drama, while the enum has Drama before
  // Live, so a plain cast would swap them.
  constexpr Type kTypes[] = {Type::None, Type::Live, Type::Drama, Type::Variety};  // as the mini-games count
  if (std::exchange(isSetStart, true)) return;
  startStageType = View::StageType::Gold;
  startMinigameId = minigameId;
  auto game = Context::data().basedata()->GetMinigameBase(minigameId);
  // A missing record, type 0 and a type past the table all end as None, so the index stays within
  // 1 to 3.
  bool isKnown = game && game->type > 0 && game->type < static_cast<int>(std::size(kTypes));
  startMinigameType = isKnown ? kTypes[game->type] : Type::None;
}

void Scene::ReceiveArgument(const std::string& prevSceneId, int gameId) {
  rcvPrevSceneId = prevSceneId;
  rcvPrevMgId = gameId;
  if (!IsPrevMGSelect()) return;
  // Coming from the mini-game selection, both start types are dropped, while startMinigameId stays
  // as it was.
  startStageType = View::StageType::None;
  startMinigameType = View::MinigameType::None;
}

// ---------------------------------------------------------------- its course

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] {
    Common::UI::SystemBG::View::CreateRanking(GroupName);
    mode_.set(SceneState::Initialize);
  });
}

void Scene::createView() {
  ui_view = QRVFW::uGUI::Manager::Create<View>("Prefabs/Scenes/Ranking/Table/UI/ui_idol_ranking",
                                               {.group = GroupName});
  // Only silver data is requested here, so the stage becomes Silver whatever was set before.
  startStageType = View::StageType::Silver;
  ui_view->SetInitRankingTable(startMinigameId);
  ui_view->SetViewTab();
  ui_view->onChangeStageRequest = {this, [this] { mode_.set(SceneState::ChangeStage); }};
}

void Scene::Initialize_Init() {
  constexpr int kHelp = 23;
  if (!ui_view) createView();
  Manager::Create(Common::UI::Header::TYPE::SIMPLE);
  Manager::Start();
  Manager::HidePlayer();
  Title::Create({.title = ui_view->titleTextKey.header,
                 .info = ui_view->titleTextKey.description,
                 .back = {this,
                          [this] {
                            Util::Sound::Player::PlayCancel();
                            QRVFW::Scene::Manager::BackScene(rcvPrevMgId);
                          }},
                 .help_id = kHelp});
  Title::Start();
  Util::Sound::Player::PlayBGM(Util::Sound::BGM_ID::bgm_03_0049);
  RequestSilver();
}

void Scene::RequestSilver() {
  Connection::Http::Request(
      ::HttpRequest::Rank::RankingBronzeInfoRequest::Create(int{QRVFW::Server::GameDef::RANKING_TYPE_UNIT}),
      {this, [this](auto& reply, int, auto&) {
         if (reply) {
           // The rewards page reads reward_list from this response later, so it is kept beside the
           // unit list.
           ui_view->viewData.silver.response = reply;
           ui_view->viewData.silver.CreateUnitList(*reply);
         }
         // List follows a failed request too: it then shows the data already held, or the missing
         // text when there are no units.
         mode_.set(SceneState::List);
         constexpr int kTableGuide = 11300;
         if (reply) Training::ShowFreeGuide(kTableGuide, {});  // it comes only once
       }});
}

void Scene::OnDestroyScene() {
  startStageType = View::StageType::None;
  startMinigameId = 0;
  isSetStart = false;
  Common::UI::Bars::End(GroupName);
}

}  // namespace Vexa::Scenes::Ranking::Table
