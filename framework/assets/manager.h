#pragma once

#include "framework/assets/asset_bundle_request.h"
#include "framework/assets/catalogue.h"
#include "framework/assets/loader.h"
#include "framework/core/singleton.h"
#include "framework/core/verbose.h"

namespace QRVFW::Ab {

struct Verbose : Common::Verbose<Verbose> {};

// All assets that the server offers: what there is, what is on the device, what is loaded. A component of the
// boot scene; its operations are static, and names are those of the catalogue:
//   if (auto entry = Manager::GetData("img_bg_quay.png"))
//     Manager::Load(entry, {this, [this](const Entry& entry) { show(Manager::LoadAsset<Texture>(entry)); }});
// Who loads an entry also unloads it.
class Manager final : public Common::Singleton<Manager>, public Location {
 public:
  using Failed = platform::Callback<const std::string&, const Entry&, const Exception&>;  // URL or path
  using Asset = std::shared_ptr<platform::Asset>;
  using Location::BuiltInAssetsPath;
  using Location::DownloadUrl;
  static std::string DownloadUrl(const Data& entry) { return DownloadUrl(entry.language); }
  static std::string BuiltInAssetsPath(const Data& entry) { return BuiltInAssetsPath(entry.language); }

  // ---- the catalogue

  // Reads it, from the server when `redownload` is set or the stored one is outdated. `completed` follows an
  // error, too.
  static void LoadInitializeData(bool redownload, bool isBuiltIn, platform::Callback<> completed,
                                 platform::Callback<const std::string&, const Exception&> error);
  static bool Initialized() { return initialized; }
  // Forgets all entries.
  static void Clear();

  static const Entries& DataList() { return packData.dataList; }
  static int DataMax() { return static_cast<int>(DataList().size()); }
  static Entries StorageSaveDataList();
  // None, or left out, when there is none of that name.
  static Entry GetData(const std::string& path) { return packData.find(path); }
  static Entries GetData(const std::vector<std::string>& paths);
  static Entries GetDataCategory(const std::vector<std::string>& categories);
  static Entries GetDataTag(const std::vector<std::string>& tags);
  static Entries GetDataCategoryTag(const std::string& category, const std::string& tag);
  static Entries GetDependencyData(const Entry& entry);

  // ---- files on the device

  // Finds out about an entry of which nothing is known yet. A file with a wrong CRC-32 is deleted.
  static void CheckState(const Entry& entry);
  static void CheckState(const Entries& entries);
  static bool Exists(const std::string& path) { return Exists(GetData(path)); }
  static bool Exists(const Entry& entry);
  static void SetHash(const Entry& entry) { packData.hashDic[entry->name] = entry->hash; }
  static void RemoveHash(const Entry& entry) { packData.hashDic.erase(entry->name); }
  // Remembers which files have been checked, so that the next start needn't read them.
  static void SaveHashFile();
  static void RemoveCacheFile(const Entry& entry);
  static void RemoveCacheFile(const std::string& path) { RemoveCacheFile(GetData(path)); }
  static void RemoveCacheFile(const Entries& entries);
  static void RemoveCaches();
  // None when it was written.
  static std::optional<Exception> Save(const Entry& entry, std::string_view bytes);

  // ---- loading; a callback is called once, when the entry and what it needs are there; never after a
  // failure

  static platform::Ref<Loader> Download(const Entry& entry, Completed callback = {});
  static platform::Ref<Loader> Download(const Entries& entries, const Completed& callback = {});
  static platform::Ref<Loader> Load(const Entry& entry, Completed callback = {}, bool async = false);
  static platform::Ref<Loader> Load(const Entries& entries, const Completed& callback = {},
                                    bool async = false);
  static void _Load(const Entry& entry, Completed callback, bool downloadOnly,
                    const platform::Ref<Loader>& loader, bool async);
  // One that is free.
  static platform::Ref<Loader> GetLoader();
  static void Abort();
  static void Abort(const platform::Ref<Loader>& loader) { loader->Abort(); }
  static void Retry();
  static void Retry(const platform::Ref<Loader>& loader) { loader->Retry(); }
  static void Exit() { Abort(); }
  static void Exit(const platform::Ref<Loader>& loader) { loader->Exit(); }
  // Nothing is being loaded or waits for it.
  static bool IsDone();
  static float LoadProgress();
  static int LoadDataNum();

  // ---- what is loaded, or none; without a name the asset that is named like the entry

  static Asset LoadAsset(const std::string& path) { return LoadAsset(GetData(path)); }
  static Asset LoadAsset(const Entry& entry, std::string_view name = {});
  template <class T>
  static platform::Asset::Pointer<T> LoadAsset(const Entry& entry, std::string_view name = {}) {
    if (!entry || !entry->asset) return {};
    return entry->asset->template load<T>(name.empty() ? entry->name : name);
  }
  template <class T>
  static platform::Asset::Pointer<T> LoadAsset(const std::string& path) {
    return LoadAsset<T>(GetData(path));
  }
  template <class T>
  static std::vector<platform::Asset::Pointer<T>> LoadAllAssets(const Entry& entry) {
    if (!entry || !entry->asset) return {};
    return entry->asset->template loadAll<T>();
  }
  template <class T>
  static std::vector<platform::Asset::Pointer<T>> LoadAllAssets(const std::string& path) {
    return LoadAllAssets<T>(GetData(path));
  }
  static std::shared_ptr<AssetBundleRequest> LoadAssetAsync(const Entry& entry, std::string_view name = {});
  static std::shared_ptr<AssetBundleRequest> LoadAssetAsync(const std::string& path) {
    return LoadAssetAsync(GetData(path));
  }
  static std::shared_ptr<AssetBundleRequest> LoadAllAssetsAsync(const Entry& entry);
  static std::shared_ptr<AssetBundleRequest> LoadAllAssetsAsync(const std::string& path) {
    return LoadAllAssetsAsync(GetData(path));
  }
  static std::shared_ptr<const std::string> LoadBinary(const Entry& entry) {
    return entry ? entry->bytes : nullptr;
  }
  static std::shared_ptr<const std::string> LoadBinary(const std::string& path) {
    return LoadBinary(GetData(path));
  }

  // A bundle can hold whole scenes: templates that stand at the top of the tree.
  enum class SceneMode { Single, Additive };  // alone, or beside those loaded before
  static platform::Ref<platform::Node> LoadScene(const Entry& entry, std::string_view name, SceneMode mode);
  // Once its pictures are there.
  static platform::Ref<platform::Running> LoadSceneAsync(const Entry& entry, const std::string& name,
                                                         SceneMode mode);
  static void UnloadSceneAsync(const Entry& entry, std::string_view name);
  // The one that is named like its bundle.
  static platform::Ref<platform::Node> LoadScene(const std::string& path, SceneMode mode) {
    return LoadScene(GetData(path), {}, mode);
  }
  static platform::Ref<platform::Running> LoadSceneAsync(const std::string& path, SceneMode mode) {
    return LoadSceneAsync(GetData(path), {}, mode);
  }
  static void UnloadSceneAsync(const std::string& path) { UnloadSceneAsync(GetData(path), {}); }

  // ---- release

  // Ends one load of the entry and of what it needs. The last one lets go of the content, and, when
  // `unloadAllLoadedObjects` is set, of the templates taken from it.
  static void Unload(const Entry& entry, bool unloadAllLoadedObjects);
  static void Unload(const std::string& path, bool unloadAllLoadedObjects) {
    Unload(GetData(path), unloadAllLoadedObjects);
  }
  static void Unload(const Entries& entries, bool unloadAllLoadedObjects);
  static void _Unload(const Entry& entry, bool unloadAllLoadedObjects);
  static void _Unload(const Entries& entries, bool unloadAllLoadedObjects);
  // Counts as one more load of an entry that is loaded already: it takes one more `Unload` until it goes.
  static void Retain(const Entry& entry);
  // However often they were loaded.
  static void UnloadAll(bool unloadAllLoadedObjects);

  // ---- listeners

  static int AddLoadFinishedListener(platform::Callback<> call) {
    return onLoadFinished.add(std::move(call));
  }
  static void RemoveLoadFinishedListener(int id) { onLoadFinished.remove(id); }
  static void RemoveAllLoadFinishedListener() { onLoadFinished.clear(); }
  static int AddLoadErrorListener(Failed call) { return onLoadError.add(std::move(call)); }
  static void RemoveLoadErrorListener(int id) { onLoadError.remove(id); }
  static void RemoveAllLoadErrorListener() { onLoadError.clear(); }
  static int AddFailedWriteListener(Failed call) { return onFailedWrite.add(std::move(call)); }
  static void RemoveFailedWriteListener(int id) { onFailedWrite.remove(id); }
  static void RemoveAllFailedWriteListener() { onFailedWrite.clear(); }
  static int AddCachesErrorListener(platform::Callback<const Exception&> call) {
    return onCachesError.add(std::move(call));
  }
  static void RemoveCachesErrorListener(int id) { onCachesError.remove(id); }
  static void RemoveAllCachesErrorListener() { onCachesError.clear(); }

  // For every new loader.
  FIELDS(downloadTimeout, downloadRetryNum, downloadParallelNum)
  float downloadTimeout = 4;    // seconds in which a download must get on
  int downloadRetryNum = 5;     // attempts; below 1: no limit
  int downloadParallelNum = 5;  // entries at once

  void pause(bool paused) override;
  void quit() override { OnSingletonDestroy(); }

 private:
  friend class Initializer;
  void OnSingletonAwake() override;
  void OnSingletonDestroy() override;
  static void readHashFile();
  static void release(Data& entry, bool unloadAllLoadedObjects);
  static void reset();
  static platform::Routine loadSceneLater(Entry entry, std::string name, SceneMode mode);

  static inline Pack packData;
  static inline std::vector<platform::Ref<Loader>> loaderList;
  static inline platform::Event<> onLoadFinished;
  static inline platform::Event<const std::string&, const Entry&, const Exception&> onLoadError,
      onFailedWrite;
  static inline platform::Event<const Exception&> onCachesError;
  static inline std::vector<platform::Ref<platform::Node>> scenes;
  static inline bool initialized = false;
  static const bool kReset;
};

}  // namespace QRVFW::Ab
