/*
 * Runs the achievement screen: it asks the server for the records, shows them, and collects their
 * prizes one at a time or all together. The state in mode_ selects which of the Init methods runs,
 * and these take their input from members, so a callback fills the members before it sets the
 * state. A successful collection goes through take to the prize window. Closing a window or a
 * refusal leads back to GetRecordListFromHttp, so the list is replaced by the server's own.
 */
#include "game/rewards/achievements/achievement_scene.h"

#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/guide/free_guide.h"
#include "game/menu/profile/profile_scene.h"
#include "game/rewards/parts/collecting.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"
#include "platform/files/preferences.h"

KNOWN(Vexa::Scenes::Achievement::Scene)

namespace Vexa::Scenes::Achievement {

using namespace ::HttpRequest::Home;
using Connection::Http;
using QRVFW::Server::GameDef;

void Scene::OnInitScene() { GetRecordListFromHttp(); }

void Scene::OnStartScene() {
  constexpr int kHelp = 30;
  // Runs a single time, so a repeated start does not build a second view.
  onStartSceneOnce.exec([this] {
    Common::UI::SystemBG::View::Create(GroupName);
    createView();
    Common::UI::Bars::Show(Common::UI::Footer::Manager::NowTab::None,
                           {.title = ACHIEVE_NAME, .info = ACHIEVE_DESCRIPTION, .help_id = kHelp});
    Common::UI::Header::Manager::HidePlayer();
  });
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

// ---------------------------------------------------------------- the list

// Without an answer the screen keeps what it has.
void Scene::GetRecordListFromHttp() {
  // Leaving the state before the request makes the later return to Achievement a real change, even
  // when the list was already on show.
  mode_.set(State::None);
  Http::Request(RecodeListRequest::Create(),
                {this,
                 [this](auto& reply, int, auto&) {
                   if (reply) resRecordList = reply;
                   // Only a failed first request gets here without a list. An empty one lets the
                   // other methods use resRecordList without a null check.
                   if (!resRecordList) resRecordList = std::make_shared<RecodeListResponse>();
                   mode_.set(State::Achievement);
                 }},
                false);
}

void Scene::Achievement_Init() {
  view_->SetBadges(*resRecordList);
  // Hands over the ids collected last and clears them in the same step, so the next list does not
  // treat them as new again.
  view_->SetRecordList(Rewards::InOrder(resRecordList->list), std::exchange(received_, {}));
  Util::Sound::Player::PlayHomeBGM();
  constexpr int kGuide = QRVFW::Server::TutorialFlagDef::FREE_WINDOW_PERFORMANCE;
  // The guide waits for a list with at least one record.
  if (!resRecordList->list.empty()) Training::ShowFreeGuide(kGuide, {});
}

void Scene::createView() {
  view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/Achievement/UI/ui_achievement",
                                                 {.group = GroupName});
  view_->onClickDitail = {this, [this](auto& record) {
                            // The record is stored first because AchieveDitail_Init reads it once
                            // the state changes.
                            selectRecord = record;
                            mode_.set(State::AchieveDitail);
                          }};
  view_->onClickRecieve = {this, [this](auto& record) { AchieveClearHttp(record); }};
  view_->onClickAllRecieve = {this, [this] {
                                Util::Sound::Player::PlayOk();
                                AchieveAllClearHttp();
                              }};
  view_->onClickProfile = {this, [] {
                             Util::Sound::Player::PlayOk();
                             QRVFW::Scene::Manager::ChangeScene(
                                 "UserProf", std::make_shared<UserProf::Argument>(UserProf::View::kTransfer));
                           }};
  // Without an argument the screen starts afresh: the stored choice goes back to idol 1 and unit
  // 101, and both scroll positions to 1. With an argument the stored values stay. This comes
  // before SetOpeningTab, so the tab opens with the values already written.
  if (!sceneArg) {
    constexpr int kFirstIdol = 1, kFirstUnit = 101;
    platform::Preferences::write(kSelectChara, kFirstIdol);
    platform::Preferences::write(kSelectUnit, kFirstUnit);
    for (const char* top : {kCharaScroll, kUnitScroll}) platform::Preferences::write(top, 1.f);
  }
  view_->SetOpeningTab(sceneArg ? sceneArg->openTab : Argument::Idol);
}

// ---------------------------------------------------------------- what is to be done for one

void Scene::AchieveDitail_Init() {
  AchievementDialog::UI::View::CreateRecordWindow(selectRecord, {this, [this] { GetRecordListFromHttp(); }});
}

// ---------------------------------------------------------------- collecting

void Scene::AchieveClearHttp(const Record& record) {
  Http::Request(RecodeResultRequest::Create(record->id, record->time_idx),
                {this,
                 [this, id = record->id](auto& reply, int code, auto& message) {
                   if (!reply) return refused(code, message);
                   take(reply->reward, {id}, {id});
                 }},
                false);
}

void Scene::AchieveAllClearHttp() {
  Http::Request(RecodeResultAllRequest::Create(view_->GetTabNo(), view_->GetCharaNo()),
                {this,
                 [this](auto& reply, int code, auto& message) {
                   if (!reply) return refused(code, message);
                   // Hidden records are told by their titles, while the full list also holds the
                   // cleared ones: hidden 5 with clear 7 and 8 gives titles 5 and all 5, 7, 8.
                   Ids titles(reply->hidden.begin(), reply->hidden.end()), all = titles;
                   all.insert(all.end(), reply->clear.begin(), reply->clear.end());
                   take(reply->reward, all, titles);
                 }},
                false);
}

void Scene::refused(int code, const std::string& message) {
  // The list is loaded again after a refusal, as the one on screen may no longer match the server.
  Rewards::TellRefusal(code, message, {this, [this] { GetRecordListFromHttp(); }});
}

void Scene::take(const Pack& reward, const Ids& received, const Ids& titles) {
  // Without a reward or any ids there is nothing to show in a prize window, so only the list is
  // renewed.
  if (!reward || received.empty()) return GetRecordListFromHttp();
  // Marks the records here because the prize window is built from this list, before the server
  // sends a new one.
  for (auto& record : resRecordList->list)
    if (record && std::ranges::find(received, record->id) != received.end())
      record->state = GameDef::MISSION_STATE_COMPLETE;
  // All three have to be in place before the state changes, as AchieveRecieve_Init reads the
  // reward and the titles. received_ is kept until Achievement_Init uses it up.
  reward_ = reward;
  received_ = received;
  clearId = titles;
  Common::UI::Footer::Manager::Refresh();
  mode_.set(State::AchieveRecieve);
}

void Scene::AchieveRecieve_Init() {
  // The new list is requested only when the window closes, so the one behind it stays unchanged
  // until then.
  AchievementDialog::UI::PrizeView::CreateRecordPriseWindow(
      reward_, Rewards::InOrder(resRecordList->list), clearId, {this, [this] { GetRecordListFromHttp(); }});
}

}  // namespace Vexa::Scenes::Achievement
