#pragma once

#include "framework/core/mode.h"
#include "framework/scene/base.h"
#include "game/common/loader.h"
#include "game/story/player/replay_args.h"

namespace Vexa::Scenes::DramaLoading {

// Fetches what a story of the album needs, its voices if the player wants them, and goes on to the story.
class Scene final : public QRVFW::Scene::Base {
 public:
  STATES(State, None, DownloadCheck, VoiceCheck, Wait, Loading)
  ARGUMENTS(std::shared_ptr<EpisodeChapterEvent::Args>)
  static constexpr const char* GroupName = "DramaLoading";

  void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<EpisodeChapterEvent::Args> given);
  void OnInitScene() override { mode_.enabledChangeStateLog = true; }
  void OnStartScene() override;
  void OnStartControl() override;
  void OnStopControl() override;
  void Update() override { mode_.proc(); }
  void OnDestroyScene() override;
  void OnBackScene() override {}

  void DownloadCheck_Init();
  void VoiceCheck_Init();
  void Wait_Init() { cnt = kWaitFrames; }
  void Wait_Proc();
  void Loading_Init();
  void Loading_Proc();

 private:
  static constexpr int kWaitFrames = 30;  // the dialog leaves first
  using Loader = Util::Loader::Manager;
  void goOn();

  QRVFW::Common::Mode<State> mode_{*this};
  std::shared_ptr<EpisodeChapterEvent::Args> args;
  QRVFW::Ab::Entries loadDataList, voiceDataList;  // what the device doesn't have
  bool isStarted = false, ready = false, isNeedVoiceDL = false, load_finish = false;
  int cnt = 0;
  float timer = 0;
};

}  // namespace Vexa::Scenes::DramaLoading
