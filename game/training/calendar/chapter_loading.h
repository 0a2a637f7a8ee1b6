#pragma once

#include <string>
#include <vector>

#include "framework/assets/catalogue.h"
#include "framework/core/mode.h"
#include "framework/scene/base.h"

namespace Vexa::Scenes::Training::ChapterLoading {

// Between the choice of a chapter and its calendar: fetches its scripts, all that they show, and its voices,
// if the player wants them. The chapter is the current one of the player's data.
class Scene final : public QRVFW::Scene::Base {
 public:
  STATES(State, None, ScriptCheck, DownloadScript, LoadScript, DownloadCheck, VoiceCheck, Wait, Loading)
  static constexpr const char* GroupName = "ChapterLoading";

  void OnInitScene() override { mode_.enabledChangeStateLog = true; }
  void OnStartScene() override;
  void OnStartControl() override;
  void OnStopControl() override { enableBack = false; }
  void Update() override;
  void OnBackScene() override {}
  void OnDestroyScene() override;

  void ScriptCheck_Init();
  void ScriptCheck_Proc();
  void DownloadScript_Init();
  void LoadScript_Proc();
  void DownloadCheck_Init();
  void VoiceCheck_Init();
  void Wait_Init();
  void Wait_Proc();
  void Loading_Init();
  void Loading_Proc();

 private:
  void collectVoices();
  void startLoading();
  void goOn();
  void giveUp();

  QRVFW::Common::Mode<State> mode_{*this};
  bool isStarted = false, ready = false;
  QRVFW::Ab::Entries loadDataList;       // what the scripts show
  std::vector<std::string> voiceDlList;  // the files of all voices
  QRVFW::Ab::Entries voiceDataList;      // those that aren't on the device
  bool isNeedVoiceDL = false, load_finish = false;
  int cnt = 0;
  float timer = 0;
};

}  // namespace Vexa::Scenes::Training::ChapterLoading
