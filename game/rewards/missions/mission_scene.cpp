/*
 * Runs the mission screen as a small state machine: a request fetches the list, MissionTop hands
 * it to the view, and clicks there lead to the details of a mission or to a collection.
 * missionList is the working list, which replies change and MissionTop gives to the view. A
 * collection goes through take(), which updates that list, keeps the prizes in reward_ and moves
 * to MissionRecieve, whose window leads back to MissionTop. Where a reply doesn't allow such an
 * update, GetMissionListFromHttp starts over.
 */
#include "game/rewards/missions/mission_scene.h"

#include "framework/http/define_game.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/guide/free_guide.h"
#include "game/idols/release_condition.h"
#include "game/rewards/parts/collecting.h"
#include "game/training/chapters/select/chapter_select_res.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::Mission::Scene)

namespace Vexa::Scenes::Mission {

using namespace ::HttpRequest::Home;
using Connection::Http;
using QRVFW::Server::GameDef;
using SceneManager = QRVFW::Scene::Manager;

void Scene::OnInitScene() { GetMissionListFromHttp(); }

void Scene::OnStartScene() {
  constexpr int kHelp = 22;
  // The view and the bars are made once, even if the scene is started again.
  onStartSceneOnce.exec([this] {
    Common::UI::SystemBG::View::Create(GroupName);
    createView();
    Common::UI::Bars::Show(Common::UI::Footer::Manager::NowTab::None,
                           {.title = MISSION_NAME, .info = MISSION_DESCRIPTION, .help_id = kHelp});
    Common::UI::Header::Manager::HidePlayer();
  });
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

// ---------------------------------------------------------------- the list

void Scene::GetMissionListFromHttp() {
  mode_.set(State::None);
  Http::Request(MissionListRequest::Create(),
                {this,
                 [this](auto& reply, int, auto&) {
                   if (!reply && resMissionList) return;  // what is there can still be used
                   // If the very first request fails, an empty response stands in, so that
                   // showFirstTab can still read the picture names and the view gets a list
                   // without missions.
                   resMissionList = reply ? reply : std::make_shared<MissionListResponse>();
                   missionList = Rewards::InOrder(resMissionList->list);
                   mode_.set(State::MissionTop);
                 }},
                false);
}

void Scene::MissionTop_Init() {
  // The tab must be chosen before SetMissionList, which builds the rows of whichever tab is
  // selected.
  onFirstListOnce.exec([this] { showFirstTab(); });
  // received_ is emptied as it is handed over, so the stamps fall once and not again at the next
  // return to this state.
  view_->SetMissionList(missionList, std::exchange(received_, {}));
  Util::Sound::Player::PlayHomeBGM();
}

void Scene::createView() {
  view_ =
      QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/Mission/UI/ui_mission", {.group = GroupName});
  view_->onClickDitail = {this, [this](auto& mission) {
                            // Kept in a member because MissionDitail_Init takes no arguments.
                            selectMission = mission;
                            mode_.set(State::MissionDitail);
                          }};
  view_->onClickRecieve = {this, [this](auto& mission) { MissionClearHttp(mission); }};
  view_->onClickAllRecieve = {this, [this](int tab) {
                                Util::Sound::Player::PlayOk();
                                MissionAllClearHttp(tab);
                              }};
  view_->onClickAchievement = {this, [] {
                                 Util::Sound::Player::PlayOk();
                                 SceneManager::ChangeScene("Achievement");
                               }};
}

void Scene::showFirstTab() {
  constexpr int kGuide = 11050;
  view_->SetPictures(resMissionList->image1, resMissionList->image2);
  // The mission of a banner wins over the tab number. If no mission has that id, as with the
  // default of -1, _first_tab is used.
  auto named =
      std::ranges::find_if(missionList, [this](auto& mission) { return mission->id == _first_tab_id; });
  view_->SetActiveTab(named == missionList.end() ? _first_tab : (*named)->tab);
  if (!missionList.empty()) Training::ShowFreeGuide(kGuide, {});
}

// ---------------------------------------------------------------- collecting

void Scene::MissionClearHttp(const Mission& mission) {
  // The id is copied into the callback, since `mission` is a reference that may be gone when the
  // reply comes.
  Http::Request(MissionResultRequest::Create(mission->id, mission->time_idx),
                {this,
                 [this, id = mission->id](auto& reply, int code, auto& message) {
                   if (!reply) return refused(code, message);
                   // A hidden id counts only if it isn't 0 and is in our list. That mission is
                   // then hidden and none is completed; otherwise the one that was asked for is
                   // completed.
                   bool isHidden = std::ranges::any_of(missionList, [&](auto& mission) {
                     return reply->hidden && mission->id == reply->hidden;
                   });
                   using Ids = std::vector<int>;
                   take(reply->reward, reply->new_mission, isHidden ? Ids{reply->hidden} : Ids(),
                        isHidden ? Ids() : Ids{id});
                 }},
                false);
}

void Scene::MissionAllClearHttp(int tab) {
  Http::Request(MissionResultAllRequest::Create(tab),
                {this,
                 [this](auto& reply, int code, auto& message) {
                   if (!reply) return refused(code, message);
                   // Here the reply brings both lists itself, so it can hide some missions and
                   // complete others at once.
                   take(reply->reward, reply->new_mission, {reply->hidden.begin(), reply->hidden.end()},
                        {reply->clear.begin(), reply->clear.end()});
                 }},
                false);
}

// The day may have changed meanwhile.
void Scene::refused(int code, const std::string& message) {
  Rewards::TellRefusal(code, message, {this, [this] { GetMissionListFromHttp(); }});
}

void Scene::take(const Pack& reward, const Missions& changed, const std::vector<int>& hidden,
                 const std::vector<int>& clear) {
  // Without a prize, or without any mission that it was for, there is nothing to update the local
  // list with, so the server is asked again.
  if (!reward || (hidden.empty() && clear.empty())) return GetMissionListFromHttp();
  auto has = [](const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); };
  Missions all(0);
  for (auto& mission : missionList) {
    if (has(hidden, mission->id)) mission->state = GameDef::MISSION_STATE_HIDDEN;
    if (has(clear, mission->id)) mission->state = GameDef::MISSION_STATE_COMPLETE;
    // A mission that comes back in `changed` gives way to its new record: if 5 is completed and
    // `changed` has a 5 as well, the old one is left out here and the new one added below.
    bool isReplaced =
        std::ranges::any_of(changed, [&](auto& other) { return other && other->id == mission->id; });
    if (!isReplaced) all.push_back(mission);
  }
  for (auto& mission : changed) all.push_back(mission);
  // The new records were added at the end, so the order has to be made again.
  missionList = Rewards::InOrder(all);
  reward_ = reward;
  // Completed missions get a stamp; hidden ones aren't passed on.
  received_ = clear;
  Common::UI::Footer::Manager::Refresh();
  // This comes last, because the states that follow read reward_, missionList and received_.
  mode_.set(State::MissionRecieve);
}

void Scene::MissionRecieve_Init() {
  MissionDialog::UI::PrizeView::CreateBonusPriseWindow(reward_,
                                                       {this, [this] { mode_.set(State::MissionTop); }});
}

// ---------------------------------------------------------------- what is to be done for one

void Scene::MissionDitail_Init() {
  auto closed = [this] {
    // Without a challenge to go to, closing the window fetches the list anew.
    if (!missionDialog || !missionDialog->GetBtnChallenge()) return GetMissionListFromHttp();
    mode_.set(State::MissionTop);
    go(*missionDialog->GetChallengeScene());
  };
  missionDialog = MissionDialog::UI::View::CreateMissionWindow(selectMission, {this, closed});
}

// To the chapters of a group; one that was left in the middle goes first.
void Scene::go(const ::HttpRequest::Util::SvJumpAction& act) {
  // The chapter choice needs a check first and an argument; any other target is reached by its
  // name alone.
  if (act.target != "Training.ChapterSelect") return SceneManager::ChangeSceneNoReturn(act.target);
  IdolInfo::GoEpisodeBeforReStartCheck(
      {this, [group = act.para_a] {
         // The group was copied because `act` may be gone by the time the check calls back; the
         // tab is found from it.
         int tab = Context::data().basedata()->getTabID(group);
         SceneManager::ChangeSceneNoReturn(
             "Training.ChapterSelect",
             std::make_shared<Training::ChapterSelect::Argument>(tab, group, nullptr, false, 0));
       }});
}

}  // namespace Vexa::Scenes::Mission
