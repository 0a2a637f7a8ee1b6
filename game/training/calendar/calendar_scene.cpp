/*
 * Runs the chapter's calendar as a chain of states: fetch the chapter, load its scripts, build the
 * view, then open routes, guides, talk and cut-in until Main, where the day is chosen. Callbacks
 * set the next state in many steps, while the loading of scripts and Main are polled in Proc
 * methods. The AUTO driver jumps in through changeStateAction; Reset fetches the next day and
 * rejoins at RouteOpen, keeping view and scripts. chapHomeRes, the view's `response` and
 * HandOver::resChapHome have to hold the same reply.
 */
#include "game/training/calendar/calendar_scene.h"

#include "framework/scene/manager.h"
#include "game/api/play/chapter_end.h"
#include "game/common/loader.h"
#include "game/data/connection.h"
#include "game/data/handover.h"
#include "game/data/tutorial.h"
#include "game/story/script/script_manager.h"
#include "game/training/calendar/autoplay/auto_driver.h"

KNOWN(Vexa::Scenes::Training::Calendar::Scene)

namespace Vexa::Scenes::Training::Calendar {

using Driver = ADVAutoPlayUIManager;
using Drama::ScriptManager;
using Scenes = QRVFW::Scene::Manager;

void Scene::OnStartScene() {
  // A second start leaves the running state alone.
  if (!std::exchange(isStarted, true)) mode_.set(State::Connect);
}

void Scene::OnDestroyScene() {
  isChapterStart = false;
  Driver::DestroyAutoPlayOverlayUI();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Vexa::Common::UI::HeadTitle::Manager::Dispose();
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

// ---------------------------------------------------------------- the chapter

// `take` gets none when the server refuses; the player has been told why.
void Scene::askHome(platform::Callback<const Home&> take) {
  Connection::Http::Request(::HttpRequest::Adv::ChapterHomeRequest::Create(),
                            {this, [take = std::move(take)](auto& reply, int, auto&) {
                               // A reply with neither calendar nor end counts as a refusal.
                               // Callers test for none and then for is_end, so past those tests
                               // `calendar` is there, and ScriptLoad_Init may use it unchecked.
                               take(reply && (reply->calendar || reply->is_end) ? reply : nullptr);
                             }});
}

void Scene::Connect_Init() {
  askHome({this, [this](const Home& reply) {
             // There is no view yet to fall back on, unlike in Reset_Init, so the player goes
             // Home.
             if (!reply) return Scenes::ChangeSceneNoReturn("Home");
             chapHomeRes = reply;
             if (reply->is_end) return Scenes::ChangeSceneNoReturn("Training.ChapterResult");
             mode_.set(State::ScriptLoad);
           }});
}

void Scene::ScriptLoad_Init() { ScriptManager::Get()->load(chapHomeRes->calendar->id); }

void Scene::ScriptLoad_Proc() {
  auto scripts = ScriptManager::Get();
  if (scripts->isRunning()) return;
  // In a tutorial the scripts are requested even if they are already here.
  bool isThere = scripts->status() == ScriptManager::STATUS::HAS_DATA && !Tutorial::Manager::IsTutorial();
  mode_.set(isThere ? State::Init : State::ScriptCheckDL);
}

void Scene::ScriptCheckDL_Init() {
  auto scripts = ScriptManager::Get();
  Connection::Http::Request(
      ::HttpRequest::Adv::ChapterScriptContainerRequest::Create(scripts->hash().value_or("")),
      {this, [this, scripts](auto& reply, int, auto&) {
         // Without a reply nothing is saved, and the chapter still goes on.
         if (reply) scripts->save(chapHomeRes->calendar->id, reply->script_container);
         mode_.set(State::ScriptCheck);
       }});
}

void Scene::ScriptCheck_Proc() {
  if (!ScriptManager::Get()->isRunning()) mode_.set(State::Init);
}

void Scene::Init_Init() {
  if (isChapterStart) ADVAutoPlayManager::Instance().isAutoPlay = false;
  Event::HandOver::resChapHome = chapHomeRes;
  Driver::Instance()->changeStateAction = {this, [this](int next) { mode_.set(static_cast<State>(next)); }};
  view_ = View2::Create();
  if (!view_) return;
  // Set after Create, so View2 can't use these values while it is being made.
  view_->response = chapHomeRes;
  view_->isChapterStart = isChapterStart;
  view_->onFinishEntryAnime = goesTo(State::RouteOpen);
}

// ---------------------------------------------------------------- the day

void Scene::RouteOpen_Init() { view_->StartOpenRoute(goesTo(State::Tutorial)); }
void Scene::Tutorial_Init() { view_->CheckTutorial(goesTo(State::ScheduleTalk)); }

// It stays until the player taps.
void Scene::ScheduleTalk_Init() {
  view_->StartCalendarTalk({});
  // Doesn't wait for the talk: the callback above is empty, so the cut-in may begin while the talk
  // is up.
  mode_.set(State::BonusCutin);
}

void Scene::BonusCutin_Init() { view_->StartBonusCutin(goesTo(State::Main)); }

void Scene::Main_Proc() {
  if (Driver::Instance()->UpdateAutoNextDay()) view_->StartAutoPlayEvent();
}

// A day passes by AUTO's choice, or by the player's where AUTO has let them choose. Taps stop AUTO again.
void Scene::AutoSchedule_Init() {
  if (ADVAutoPlayManager::Instance().isAutoPlay) UI::ScheduleButtonHeader::ShowAutoOverlay();
}

void Scene::Reset_Init() {
  askHome({this, [this](const Home& reply) {
             if (!reply) {
               // Stopped first, since Main lets AUTO pick the next day.
               Driver::Stop();
               view_->ResetUI();  // the day that was tapped can be tapped again
               return mode_.set(State::Main);
             }
             if (reply->is_end) return Scenes::ChangeSceneNoReturn("Training.ChapterResult");
             // The three change together and before ResetUI, so that the calls below find the new
             // day.
             chapHomeRes = view_->response = Event::HandOver::resChapHome = reply;
             view_->ResetUI();
             view_->StartAutoScroll(goesTo(State::RouteOpen));
           }});
}

}  // namespace Vexa::Scenes::Training::Calendar
