#pragma once

#include <map>

#include "framework/account/login_manager.h"
#include "framework/core/mode.h"
#include "framework/core/thread_pool.h"
#include "framework/scene/base.h"
#include "game/boot/title_view.h"
#include "game/ui/window/text_window.h"

namespace Vexa::Scenes::Title {

// The way on from the title: the catalogue of the assets, fetched while the player's data comes in, then the
// downloads that the first screens need, then the first of them.
class WayOn {
 public:
  static std::shared_ptr<WayOn> Prepare();
  // From here on it may change the scene.
  void Go();

 private:
  void fetchCatalogue();
  void then(std::function<void()> step);  // when it may
  void askAgain(const std::string& path, const std::string& error);

  std::weak_ptr<WayOn> self_;
  std::function<void()> step_;
  bool mayGo_ = false;
};

// The title. A tap logs in, and then everything is loaded that the game needs, one state after the other
// while the master data comes in beside them; at last the player goes on to where they were.
class Scene final : public QRVFW::Scene::Base {
 public:
  STATES(State, None, GetBaseData, YelkInit, IapInit, GetBaseDataWait, LoadUserData, ChangeNextScene)
  static constexpr const char* GroupName = "Title";

  Scene();
  void OnInitScene() override;
  void OnStartScene() override;
  void OnStartControl() override;
  void OnStopControl() override;
  void Update() override;
  void OnDestroyScene() override;
  void OnBackScene() override {}  // the picture has a button for it, which rests during the login

  void GetBaseData_Init();
  void YelkInit_Init();
  void IapInit_Init();
  void IapInit_Proc();
  void GetBaseDataWait_Proc();
  void LoadUserData_Init();
  void LoadUserData_Proc();
  void ChangeNextScene_Init();
  void ChangeNextScene_Proc();

 private:
  using BaseDataVersion = QRVFW::Login::Manager::BaseDataVersion;

  // ---- what the player sees, title_screen.cpp
  void Init();
  void askFirstRun();
  void askRefusedAccount();
  void OpenTerms();
  void OpenTitleMenu();
  void OpenTransferMenu();
  void askCacheClear();
  void askExit();
  platform::Routine TransferAccountTwitter();
  void OnFinishedAccountTransferTwitter(int code, const std::string& message);
  platform::Routine StartVoice();
  void StopStartVoice();

  // ---- from the login on
  void StartLogin();
  void OnCompleteLogin(bool isNewUser, int code, const std::string& message);
  void deserializeBaseDataJsonToObject(const std::string& type, std::string json);
  platform::Routine waitForMerge(std::string type, std::shared_ptr<QRVFW::Thread::AsyncResult<>> merge);
  void askAgain(const std::string& message, std::function<void()> retry);
  template <class Request, class Take>
  void load(Take take);
  bool hasPlayer();  // else it asks

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<UI::View> ui_view_;
  platform::Ref<View> title_view_;
  platform::Ref<Common::UI::MenuWindow::View> menu_view_, tr_menu_view_;
  bool isStarted = false;
  std::string startVoice_cueSheet;
  std::map<std::string, bool> baseDataDone_;  // by type
  float basedata_start_time_ = 0;             // in seconds since the launch
  bool isMissing_ = false;                    // something didn't come, or can't be read
  int loadsLeft_ = 0;
  std::shared_ptr<WayOn> wayOn_;
  const int start_;  // the number of the game's start
};

}  // namespace Vexa::Scenes::Title
