/*
 * Finds out which files a story lacks, asks the player, downloads them and changes to the story.
 * The mode goes from DownloadCheck to VoiceCheck and, after the voice question, through Wait to
 * Loading; goOn ends it. The story's arguments must have come through ReceiveArgument before
 * OnStartScene, since each check reads the script from them.
 */
#include "game/story/player/loading_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/story/engine/drama_asset_manager.h"
#include "game/ui/screen/system_bg.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::DramaLoading::Scene)

namespace Vexa::Scenes::DramaLoading {

using Drama::DramaAssetManager;
using Scenes = QRVFW::Scene::Manager;

void Scene::ReceiveArgument(const std::string&, std::shared_ptr<EpisodeChapterEvent::Args> given) {
  args = std::move(given);
}

void Scene::OnStartScene() {
  // A repeated start must not begin the checks again.
  if (std::exchange(isStarted, true)) return;
  if (!args) return Scenes::BackSceneResultNothing();
  Common::UI::SystemBG::View::Create(GroupName);
  mode_.set(State::DownloadCheck);
}

void Scene::OnStartControl() {
  ready = enableBack = true;
  Loader::DownloadPuase(false);
}

void Scene::OnStopControl() { enableBack = false; }

void Scene::OnDestroyScene() {
  Loader::EndDownloadScene(true);
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Loader::UnloadUnusedAsset(1);
}

// ---------------------------------------------------------------- what is missing

void Scene::DownloadCheck_Init() {
  loadDataList = Loader::CheckDownloadAsset(DramaAssetManager::DownloadDramaAsset(args->script()));
  if (loadDataList.empty()) return mode_.set(State::VoiceCheck);
  Loader::OpenDownloadConfirmDialog(loadDataList, {this, [this](bool agreed) {
                                                     if (agreed) mode_.set(State::VoiceCheck);
                                                   }});
}

void Scene::VoiceCheck_Init() {
  std::vector<std::string> files;
  for (auto& sheet :
       DramaAssetManager::GetVoiceCueSheetList(Drama::ScriptParser::ParseTSV(args->script()).sceneData))
    files.insert(files.end(), {sheet + ".awb", sheet + ".acb"});
  voiceDataList = Loader::CheckDownloadAsset(files);
  // No voices missing means no voice dialog to wait for, so Wait is passed over.
  if (voiceDataList.empty()) return mode_.set(State::Loading);
  DramaAssetManager::AskForVoices("ストーリー", voiceDataList, {this, [this](bool agreed) {
                                                                  // A refusal goes on too, only without fetching the
                                                                  // voices.
                                                                  isNeedVoiceDL = agreed;
                                                                  mode_.set(State::Wait);
                                                                }});
}

void Scene::Wait_Proc() {
  // Both the frames and OnStartControl are needed. Until control comes, cnt simply runs below
  // zero.
  if (cnt < 1 && ready)
    mode_.set(State::Loading);
  else
    --cnt;
}

// ---------------------------------------------------------------- fetching it

void Scene::Loading_Init() {
  constexpr float kReading = 4;  // its screen shows a tip
  if (loadDataList.empty() && !isNeedVoiceDL) return goOn();
  load_finish = false;
  timer = kReading;
  Loader::StartDownloadScene({this, [this] {
                                // Held back until the listener is in place and both lists are
                                // queued; otherwise a short first list could be reported as
                                // finished before the voices are added.
                                Loader::DownloadPuase(true);
                                Loader::AddAllLoadFinishedListener({this, [this] { load_finish = true; }});
                                Loader::Download(loadDataList);
                                if (isNeedVoiceDL) Loader::Download(voiceDataList);
                                Loader::DownloadPuase(false);
                              }});
}

void Scene::Loading_Proc() {
  timer -= platform::Clock::delta();
  // Even a quick download keeps the screen for the full four seconds, and a slow one for as long
  // as it takes.
  if (timer > 0 || !load_finish) return;
  Loader::EndDownloadScene(true);
  goOn();
}

void Scene::goOn() {
  // Stops Loading_Proc first, which would otherwise change the scene again on the next frame.
  mode_.set(State::None);
  Scenes::ChangeSceneNoReturn("EpisodeChapterEvent", args);
}

}  // namespace Vexa::Scenes::DramaLoading
