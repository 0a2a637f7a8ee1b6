#pragma once

#include <set>

#include "framework/core/mode.h"
#include "framework/scene/base.h"
#include "game/common/loader_views.h"

namespace Vexa::Scenes::AssetDownload {

// Downloads files while the player looks at a download screen, and goes on when they are there. Say what is
// wanted, then change to the scene:
//
//   Scene::SetDownloadTag("first_load");
//   Scene::FirstDownload = true;
//   Scene::NextSceneName = "Home";
//   Manager::ChangeSceneNoReturn("AssetDownload");
class Scene final : public QRVFW::Scene::Base {
 public:
  STATES(State, None, Wait, Loading)
  static constexpr const char* GroupName = "AssetDownload";

  // All that the device lacks of these is downloaded.
  static void SetDownloadCategory(const std::string& name) { categories.insert(name); }
  static void SetDownloadTag(const std::string& name) { tags.insert(name); }
  static void SetDownloadData(const Util::Loader::Entries& entries) {
    DownloadDataList.insert(DownloadDataList.end(), entries.begin(), entries.end());
  }
  // These serve one download.
  static inline std::string NextSceneName;  // empty: ActNextScene changes the scene
  static inline platform::Callback<> ActNextScene;
  static inline bool FirstDownload = false;  // introduce the idols meanwhile
  static inline int loadingType = -1;        // of the tips; -1: any
  static inline std::string Question;        // in place of the usual one, with {0} for the size
  // This one stays as it is.
  static inline bool OpenCheckDialg = true;  // ask the player first

  void OnInitScene() override;
  void OnStartScene() override;
  void OnStartControl() override { hasControl_ = enableBack = true; }
  void OnStopControl() override { enableBack = false; }
  void OnDestroyScene() override;
  void OnBackScene() override {}
  void Update() override { mode_.proc(); }

  void Wait_Init();
  void Wait_Proc();
  void Loading_Init();
  void Loading_Proc();

 private:
  void want(const Util::Loader::Entries& entries);
  void download();
  void unpack(const Util::Loader::Entry& pack);
  void check();
  void goOn();
  void NextScene();
  void PlayOnMemoryBGM(const std::string& name);
  platform::Routine coPlayOnMemoryBGM(std::string name);

  static inline std::set<std::string> categories, tags;
  static inline Util::Loader::Entries DownloadDataList;

  QRVFW::Common::Mode<State> mode_{*this};
  Util::Loader::Entries _dl_list;
  Util::Loader::Entries packs_;  // that bring the most of it
  int unpacking_ = 0;
  bool isStarted_ = false, hasControl_ = false;
  bool musicIsLoading_ = false, screenWasAskedFor_ = false, screenIsReady_ = false, isDone_ = false;
  bool isHere_ = false;  // nothing is under way any more
};

}  // namespace Vexa::Scenes::AssetDownload
