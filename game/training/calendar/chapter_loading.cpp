/*
 * Prepares a chapter for play, one state at a time: load the stored scripts, ask the server for
 * newer ones, gather the assets and voices they name, ask the player about downloads, fetch, and
 * move on. The _Init methods begin a state's work and the _Proc methods wait for it, driven by
 * Update. Server replies and dialog answers arrive through callbacks, which set the next state
 * themselves. The lists gathered in the check states are what the loading state downloads.
 */
#include "game/training/calendar/chapter_loading.h"

#include <algorithm>

#include "framework/scene/manager.h"
#include "game/api/play/chapter_end.h"
#include "game/common/loader.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/handover.h"
#include "game/data/tutorial.h"
#include "game/story/engine/drama_asset_manager.h"
#include "game/story/script/script_manager.h"
#include "game/training/calendar/calendar_scene.h"
#include "game/ui/screen/system_bg.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::Training::ChapterLoading::Scene)

namespace Vexa::Scenes::Training::ChapterLoading {

using Drama::DramaAssetManager;
using Drama::ScriptManager;
using Loader = Util::Loader::Manager;
using platform::Callback;
using Scenes = QRVFW::Scene::Manager;

namespace {

// May be null when no chapter is chosen, so ScriptCheck_Init tests it before any other state uses
// its id.
const auto& currentChapter() { return Context::data().userdata().chapter_base_current; }

}  // namespace

void Scene::OnStartScene() {
  // The exchange lets the state machine begin only once, even if the scene is started again.
  if (std::exchange(isStarted, true)) return;
  Vexa::Common::UI::SystemBG::View::Create(GroupName);
  mode_.set(State::ScriptCheck);
}

// Wait_Proc holds the loading screen back until ready is set here.
void Scene::OnStartControl() { ready = enableBack = true; }

void Scene::Update() {
  if (state != Base::State::Destroy) mode_.proc();
}

void Scene::OnDestroyScene() {
  // Leaves the shared state ready for the next scene: the calendar is told that a chapter begins,
  // and an earlier event's end reply is dropped. The unload comes after the group is cleared, when
  // its views no longer hold their assets.
  Calendar::Scene::isChapterStart = true;
  Event::HandOver::eventEndResponse = nullptr;
  Loader::EndDownloadScene();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Loader::UnloadUnusedAsset(1);
}

// ---------------------------------------------------------------- the scripts

void Scene::ScriptCheck_Init() {
  if (currentChapter())
    ScriptManager::Get()->load(currentChapter()->id);
  else
    mode_.set(State::Loading);
}

void Scene::ScriptCheck_Proc() {
  if (!ScriptManager::Get()->isRunning()) mode_.set(State::DownloadScript);
}

void Scene::DownloadScript_Init() {
  auto scripts = ScriptManager::Get();
  Connection::Http::Request(
      ::HttpRequest::Adv::ChapterScriptContainerRequest::Create(scripts->hash().value_or("")),
      {this, [this, scripts](auto& reply, int, auto&) {
         if (reply) scripts->save(currentChapter()->id, reply->script_container);
         mode_.set(State::LoadScript);
       }});
}

void Scene::LoadScript_Proc() {
  auto scripts = ScriptManager::Get();
  if (scripts->isRunning()) return;
  if (scripts->status() == ScriptManager::STATUS::HAS_DATA) return mode_.set(State::DownloadCheck);
  // Leaves the state before the dialog opens; otherwise the next update would open another one.
  mode_.set(State::None);
  giveUp();
}

void Scene::giveUp() {
  Dialog::Open({.msg = "ストーリーを読み込めませんでした。\nホームに戻ります。",
                .size = Dialog::Size::S,
                .closed = Callback<int>::always([](int) { Scenes::ChangeSceneNoReturn("Home"); }),
                .buttons = Dialog::Button::OK()});
}

// ---------------------------------------------------------------- what they show and say

void Scene::DownloadCheck_Init() {
  // Several scripts may show the same asset, so each entry is kept once. Nothing is fetched here:
  // the player is asked first, and Loading does the work.
  for (auto& script : ScriptManager::Get()->scripts())
    for (auto& entry : DramaAssetManager::DownloadDramaAsset(script))
      if (std::ranges::find(loadDataList, entry) == loadDataList.end()) loadDataList.push_back(entry);
  auto missing = Loader::CheckDownloadAsset(loadDataList);
  if (missing.empty()) return mode_.set(State::VoiceCheck);
  // Who refuses goes back to the title.
  Loader::OpenDownloadConfirmDialog(missing, Callback<bool>{this, [this](bool agreed) {
                                                              if (agreed) mode_.set(State::VoiceCheck);
                                                            }});
}

void Scene::collectVoices() {
  auto add = [this](const std::string& sheet) {
    std::string wave = sheet + ".awb";
    // The two files of a sheet are added together, so looking for one is enough. A sheet "v1" adds
    // "v1.awb" and "v1.acb", and the next "v1" adds nothing.
    if (std::ranges::find(voiceDlList, wave) != voiceDlList.end()) return;
    voiceDlList.push_back(wave);
    voiceDlList.push_back(sheet + ".acb");
  };
  auto scripts = ScriptManager::Get();
  if (!scripts->voiceFile().empty()) add(scripts->voiceFile());
  for (auto& script : scripts->scripts())
    for (auto& sheet :
         DramaAssetManager::GetVoiceCueSheetList(Drama::ScriptParser::ParseTSV(script).sceneData))
      add(sheet);
}

void Scene::VoiceCheck_Init() {
  collectVoices();
  // Only the missing files are kept, and the question is about those.
  voiceDataList = Loader::CheckDownloadAsset(voiceDlList);
  if (voiceDataList.empty()) return mode_.set(State::Loading);
  DramaAssetManager::AskForVoices("チャプター", voiceDataList, {this, [this](bool agreed) {
                                                                  // Both answers lead on. After a refusal the chapter
                                                                  // starts without fetching the voices.
                                                                  isNeedVoiceDL = agreed;
                                                                  mode_.set(State::Wait);
                                                                }});
}

// The question has to go before the loading screen comes.
void Scene::Wait_Init() { cnt = 30; }

void Scene::Wait_Proc() {
  // From 30, the counter reaches 0 after thirty calls, and the next one moves on if the scene has
  // control by then. If not, it keeps counting below 0 and leaves as soon as ready is set.
  if (cnt < 1 && ready) return mode_.set(State::Loading);
  --cnt;
}

// ---------------------------------------------------------------- fetching it all

// With everything on the device there is no screen to flash by. The one that comes shows a tip, which takes
// its time to be read.
void Scene::Loading_Init() {
  constexpr float kReading = 4;
  // Voices the player agreed to fetch call for the screen even when every other asset is there.
  if (!isNeedVoiceDL && Loader::CheckDownloadAsset(loadDataList).empty()) return goOn();
  load_finish = false;
  timer = kReading;
  Loader::StartDownloadScene({this, [this] { startLoading(); }}, false);
}

void Scene::startLoading() {
  // The queue is held while it is filled. Otherwise the first list could finish before the voices
  // are added, and the listener would report the end too early.
  Loader::DownloadPuase(true);
  Loader::AddAllLoadFinishedListener({this, [this] { load_finish = true; }});
  Loader::Download(loadDataList);
  if (isNeedVoiceDL) Loader::Download(voiceDataList);
  Loader::DownloadPuase(false);
}

void Scene::Loading_Proc() {
  // Both have to be met: a fast download still waits for the tip's time, and a slow one keeps the
  // screen after that time is up.
  if (timer > 0 || !load_finish) {
    timer -= platform::Clock::delta();
    return;
  }
  Loader::EndDownloadScene();
  goOn();
}

void Scene::goOn() {
  // Stops the state machine first, so that Loading_Proc can't ask for the scene change again.
  mode_.set(State::None);
  // Until the prologue step is done there is no calendar to show, and the story event comes
  // directly.
  bool hasCalendar =
      Tutorial::Manager::CheckTutorialStatus(QRVFW::Server::TutorialFlagDef::STEP_ADV_PROLOGUE) != 0;
  Scenes::ChangeSceneNoReturn(hasCalendar ? "Training.Calendar" : "Training.Event");
}

}  // namespace Vexa::Scenes::Training::ChapterLoading
