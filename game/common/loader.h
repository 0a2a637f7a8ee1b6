#pragma once

#include <list>
#include <map>

#include "framework/assets/manager.h"
#include "framework/core/singleton.h"
#include "game/common/loader_views.h"
#include "platform/render/texture.h"
#include "platform/ui/image.h"
#include "platform/values/ordered_map.h"

namespace Vexa::Util::Loader {

using QRVFW::Ab::Completed;

// One entry that is wanted, and everyone who waits for it.
struct DataAction {
  struct Waiting {
    Completed act;
    platform::Callback<> failed;
  };
  Entry data;
  std::vector<Waiting> waiting;
  bool wanted = false;  // it hasn't arrived since it was asked for last
};

// What is wanted of one category of the catalogue.
struct LoadData {
  using Actions = platform::OrderedMap<std::string, std::shared_ptr<DataAction>>;
  std::string TypeText;
  bool RemainLoadRequest = false;  // not all of it has been handed to the asset manager
  Actions LoadDataAction, DownloadDataAction;
};

// Through it the screens load their pictures, sounds and data, under the name of a group that they let go
// of as a whole:
//
//   Manager::LoadTexture(card->icon_m + ".png", "CardImage", image);
//   Manager::UnLoadGroup("CardImage");
//
// Requests are queued by category and handed over one category at a time. Each ends in one call, `act` when
// it is there or `failed` when it can't be had; in none after a cancel or an abort. A load that goes wrong
// holds the queue until the player has chosen to try again, or to go back to the title.
class Manager final : public QRVFW::Common::Singleton<Manager> {
 public:
  using Store = QRVFW::Ab::Manager;
  using Picture = std::shared_ptr<platform::Texture>;
  using Failed = platform::Callback<>;

  // ---- asking; by name they return none, with an error in the log, for what the catalogue doesn't list

  static Entry Load(const std::string& name, const std::string& group = {}, Completed act = {},
                    Failed failed = {});
  static void Load(const Entry& entry, const std::string& group = {}, Completed act = {}, Failed failed = {});
  static void Load(const Entries& entries, const std::string& group = {}, const Completed& act = {});
  // Shows the picture in `image`, unless that has been given another one meanwhile.
  static Entry LoadTexture(const std::string& name, const std::string& group,
                           const platform::Ref<platform::RawImage>& image,
                           platform::Callback<Picture> act = {}, Failed failed = {});
  // To the device only.
  static void Download(const std::string& name, Completed act = {}, Failed failed = {});
  static void Download(const Entry& entry, Completed act = {}, Failed failed = {});
  static void Download(const Entries& entries, const Completed& act = {});
  // The cue sheet, then its wave bank.
  static void DownloadSound(const std::string& name, platform::Callback<> act = {}, Failed failed = {});
  // Nobody is called any more; the entry still comes.
  static void CancelLoad(const std::string& name) { cancel(find(name), &LoadData::LoadDataAction); }
  static void CancelLoad(const Entry& entry) { cancel(entry, &LoadData::LoadDataAction); }
  static void CancelLoad(const Entries& entries) {
    for (auto& entry : entries) CancelLoad(entry);
  }
  static void CancelDownload(const std::string& name) { cancel(find(name), &LoadData::DownloadDataAction); }
  static void CancelDownload(const Entry& entry) { cancel(entry, &LoadData::DownloadDataAction); }
  static void CancelDownload(const Entries& entries) {
    for (auto& entry : entries) CancelDownload(entry);
  }

  // ---- the queue

  // Called once, when everything that has been asked for is there.
  static void AddAllLoadFinishedListener(platform::Callback<> done);
  // What is asked for meanwhile comes together afterwards.
  static void DownloadPuase(bool pause);
  static std::int64_t GetRemainDataSize();
  static bool isLoadError();
  // Gives up all that is under way and lets go of all groups.
  static void Abort();
  static void Initialize();
  // Errors are told only while the catalogue is there. The scenes that fetch it say so.
  static inline bool is_ab_manager_initialized = false;

  // ---- groups

  // Stays valid and shows what the group holds at any time.
  static const Entries& GetGroupData(const std::string& group);
  static bool IsLoadingGroup(const std::string& group);
  // What no other group holds is unloaded, with all that was taken from it.
  static void UnLoadGroup(const std::string& group);
  static void UnLoadGroupAll();
  // Lets go of textures that nobody uses any more, after `delay` + 1 frames.
  static void UnloadUnusedAsset(int delay = 1);

  // ---- the catalogue

  // Those that are not on the device. Without a category and a tag, of all.
  static Entries CheckDownloadAsset(const std::string& category, const std::string& tag);
  static Entries CheckDownloadAsset(const std::vector<std::string>& names);
  static Entries CheckDownloadAsset(Entries entries);
  // Whether it is on the device.
  static bool CheckDownloadAsset(const std::string& name, Entry& entry);
  static std::string GetCategoryName(const std::string& category);
  static LoadData& GetLoadData(const std::string& category);
  // "1.5GB"
  static std::string ByteToString(std::uint64_t size);

  // ---- what the player sees; the views decide

  static void SetupDownloadView() { views().SetupDownloadView(); }
  // The panel with figures, and the mark in the corner, for a screen that would rather have neither.
  static void EnableDownloadView(bool enable) { views().EnableDownloadView(enable); }
  static void EnableLoadingView(bool enable) { views().EnableLoadingView(enable); }
  static void StartDownloadScene(platform::Callback<> start, bool close = true, int loadingType = -1) {
    views().StartDownloadScene(std::move(start), close, loadingType);
  }
  static void StartFirstDownloadScene(platform::Callback<> start, bool close = true) {
    views().StartFirstDownloadScene(std::move(start), close);
  }
  // Without `release` the screen stays for the next download, until it is released.
  static void EndDownloadScene(bool release = true) {
    views().EndDownloadScene(release);
    DownloadPuase(false);
  }
  static void RelaeaseDownloadScene() { views().RelaeaseDownloadScene(); }
  // `format` may hold {0} for the size. Refused with `reboot`, the game goes back to the title.
  static void OpenDownloadConfirmDialog(const Entries& entries, platform::Callback<bool> answer,
                                        bool reboot = true, const std::string& format = {});
  static void OpenDownloadConfirmDialog(const Entry& entry, platform::Callback<bool> answer,
                                        bool reboot = true, const std::string& format = {}) {
    OpenDownloadConfirmDialog(Entries{entry}, std::move(answer), reboot, format);
  }

  void update() override;
  void lateUpdate() override;

 private:
  using Actions = LoadData::Actions;
  void OnSingletonAwake() override { Initialize(); }

  static Entry find(const std::string& name);
  static void cancel(const Entry& entry, Actions LoadData::* kind);
  static DataAction& queue(const Entry& entry, Actions LoadData::* kind);
  static void arrived(DataAction& action);
  static void loaded(DataAction& action);

  static void issue();
  static LoadFigures measure();
  static void drain();
  static void clearQueue();
  static void hold(const std::string& what, const QRVFW::Ab::Exception& error, const std::string& message);
  static void retry();

  static void take(const Entry& entry);
  static void letGo(const Entry& entry);
  static bool isGrouped(const Entry& entry);
  static void reset();
  static const bool kReset;
};

}  // namespace Vexa::Util::Loader
