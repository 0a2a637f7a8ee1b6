/*
 * Keeps the catalogue of assets in static members and loads, counts and releases its entries.
 * Look-ups take entries from packData; Download and Load hand them to a free loader, which also
 * fetches their dependencies. What the loaders report goes on to the static listeners, and a
 * failure gives up the rest of that loader's batch. Unload counts an entry and its dependencies
 * down and lets go of content at zero. New loaders need the component itself, since they hang
 * below its node and take their settings from it.
 */
#include "framework/assets/manager.h"

#include "framework/assets/initializer.h"
#include "framework/scene/manager.h"

KNOWN(QRVFW::Ab::Manager)

namespace QRVFW::Ab {

using platform::Ref;

// ---------------------------------------------------------------- life

const bool Manager::kReset = (platform::Loop::atReset(reset), true);

void Manager::reset() {
  packData = {};
  loaderList.clear();
  RemoveAllLoadFinishedListener();
  RemoveAllLoadErrorListener();
  RemoveAllFailedWriteListener();
  RemoveAllCachesErrorListener();
  initialized = false;
}

void Manager::OnSingletonAwake() {
  Scene::Manager::assetRelease = {platform::UnusedAssets::release, platform::UnusedAssets::isReleased};
}

void Manager::OnSingletonDestroy() {
  SaveHashFile();
  UnloadAll(true);
}

void Manager::pause(bool paused) {
  // The system may end a paused app without a further call, so the hashes are written now.
  if (paused) SaveHashFile();
}

void Manager::LoadInitializeData(bool redownload, bool isBuiltIn, platform::Callback<> completed,
                                 platform::Callback<const std::string&, const Exception&> error) {
  auto initializer = std::make_shared<Initializer>();
  initializer->onCompleted = std::move(completed);
  initializer->onError = std::move(error);
  initializer->Load(CurrentLanguage(), redownload, isBuiltIn);
  readHashFile();
  // Set even when an error was reported: Initialized() tells that this has run, not that it
  // succeeded.
  initialized = true;
}

void Manager::Clear() {
  // The hashes lie in packData too, so they have to be saved before it is emptied.
  SaveHashFile();
  packData = {};
  initialized = false;
}

// ---------------------------------------------------------------- look-ups

Entries Manager::StorageSaveDataList() {
  Entries found;
  std::ranges::copy_if(DataList(), std::back_inserter(found), &Data::save);
  return found;
}

Entries Manager::GetData(const std::vector<std::string>& paths) {
  Entries found;
  for (auto& path : paths)
    if (auto entry = GetData(path)) found.push_back(entry);
  return found;
}

// An entry that stands under two of the names comes twice: lists X, Y and Y give X, Y, Y.
static Entries allOf(const Pack::ByName<Entries>& lists, const std::vector<std::string>& names) {
  Entries found;
  for (auto& name : names)
    if (auto list = lists.find(name); list != lists.end())
      found.insert(found.end(), list->second.begin(), list->second.end());
  return found;
}

Entries Manager::GetDataCategory(const std::vector<std::string>& categories) {
  return allOf(packData.categoryDic, categories);
}

Entries Manager::GetDataTag(const std::vector<std::string>& tags) { return allOf(packData.tagDic, tags); }

Entries Manager::GetDataCategoryTag(const std::string& category, const std::string& tag) {
  Entries found = GetDataTag({tag});
  std::erase_if(found, [&](auto& entry) { return entry->category != category; });
  return found;
}

// Dependencies are positions in DataList, and only the entry's own are followed, not those of its
// dependencies. Positions past the end are skipped: with 3 entries, 0 and 5 give just the first.
Entries Manager::GetDependencyData(const Entry& entry) {
  Entries found;
  if (entry)
    for (std::int32_t index : entry->dependencies)
      if (index < DataMax()) found.push_back(DataList()[index]);
  return found;
}

// ---------------------------------------------------------------- loading

Ref<Loader> Manager::GetLoader() {
  std::erase_if(loaderList, [](auto& loader) { return !loader; });
  // One that was aborted before it began still has to give up its batch, and all that would join it.
  for (auto& loader : loaderList)
    if (loader->IsDone() && (loader->DataNum() == 0 || loader->IsReady())) return loader;
  auto self = Instance();
  if (!self)
    return platform::Log::error("no assets can be loaded before the asset manager is there"), nullptr;
  auto loader =
      Loader::Create(&self->node(), self->downloadTimeout, self->downloadRetryNum, self->downloadParallelNum);
  loaderList.push_back(loader);
  // With two loaders at work, the first to end finds the other unfinished and stays silent; the
  // second one's end calls the listeners.
  loader->onFinished.add({loader.get(), [] {
                            if (IsDone()) onLoadFinished();
                          }});
  // The batch is given up before the listeners hear of the failure, so Exit can't drop what they
  // request in turn.
  loader->onError.add({loader.get(), [loader](auto& url, auto& entry, auto& error) {
                         loader->Exit();
                         onLoadError(url, entry, error);
                       }});
  loader->onFailedWrite.add({loader.get(), [loader](auto& path, auto& entry, auto& error) {
                               loader->Exit();
                               onFailedWrite(path, entry, error);
                             }});
  return loader;
}

void Manager::_Load(const Entry& entry, Completed callback, bool downloadOnly, const Ref<Loader>& loader,
                    bool async) {
  if (loader && entry) loader->Request(entry, std::move(callback), downloadOnly, async);
}

Ref<Loader> Manager::Download(const Entry& entry, Completed callback) {
  return Download(Entries{entry}, callback);
}

// `callback` goes with each entry, so it is called per entry and not once for the list.
Ref<Loader> Manager::Download(const Entries& entries, const Completed& callback) {
  auto loader = GetLoader();
  for (auto& entry : entries) _Load(entry, callback, true, loader, false);
  return loader;
}

Ref<Loader> Manager::Load(const Entry& entry, Completed callback, bool async) {
  return Load(Entries{entry}, callback, async);
}

Ref<Loader> Manager::Load(const Entries& entries, const Completed& callback, bool async) {
  auto loader = GetLoader();
  for (auto& entry : entries) _Load(entry, callback, false, loader, async);
  return loader;
}

void Manager::Abort() {
  for (auto& loader : loaderList)
    if (loader) loader->Abort();
}

void Manager::Retry() {
  for (auto& loader : loaderList)
    if (loader) loader->Retry();
}

// Being busy isn't enough to ask for: fresh requests wait in a loader's list until its next
// update() starts a routine.
bool Manager::IsDone() {
  return std::ranges::none_of(
      loaderList, [](auto& loader) { return loader && (loader->IsBusy() || loader->DataNum() > 0); });
}

// The plain mean of the busy loaders, whatever the size of their batches: 0.2 of ten entries and
// 0.8 of two give 0.5. With none busy it is 0, although an empty loader by itself reports 1.
float Manager::LoadProgress() {
  float sum = 0;
  int running = 0;
  for (auto& loader : loaderList)
    if (loader && loader->IsBusy()) sum += loader->Progress(), ++running;
  return running > 0 ? sum / static_cast<float>(running) : 0;
}

int Manager::LoadDataNum() {
  int sum = 0;
  for (auto& loader : loaderList)
    if (loader) sum += loader->DataNum();
  return sum;
}

// ---------------------------------------------------------------- what is loaded

Manager::Asset Manager::LoadAsset(const Entry& entry, std::string_view name) {
  return entry && entry->asset ? entry->asset->find(name.empty() ? entry->name : name) : nullptr;
}

std::shared_ptr<AssetBundleRequest> Manager::LoadAssetAsync(const Entry& entry, std::string_view name) {
  if (!entry) return {};
  if (!entry->asset) return std::make_shared<AssetBundleRequestMock>();
  return std::make_shared<AssetBundleRequestEngine>(std::vector{LoadAsset(entry, name)});
}

std::shared_ptr<AssetBundleRequest> Manager::LoadAllAssetsAsync(const Entry& entry) {
  if (!entry) return {};
  if (!entry->asset) return std::make_shared<AssetBundleRequestMock>();
  return std::make_shared<AssetBundleRequestEngine>(entry->asset->all());
}

// Turns "quay.prefab" into "quay". The result points into `name` or the entry's own name, so it
// mustn't outlive them.
static std::string_view sceneName(const Entry& entry, std::string_view name) {
  if (name.empty()) name = entry->name;
  return name.ends_with(".prefab") ? name.substr(0, name.size() - 7) : name;
}

Ref<platform::Node> Manager::LoadScene(const Entry& entry, std::string_view name, SceneMode mode) {
  auto original = entry ? LoadAsset<platform::Node>(entry, sceneName(entry, name)) : nullptr;
  if (!original) return {};
  // Reached only once the new scene has been found, so a failed call leaves the old ones standing.
  // The list is swapped out first, so that removing a scene can't disturb the loop.
  if (mode == SceneMode::Single)
    for (auto& scene : std::exchange(scenes, {}))
      if (scene) scene->remove();
  auto scene = scenes.emplace_back(platform::Node::copy(original));
  scene->setName(std::string(sceneName(entry, name)));
  return scene;
}

Ref<platform::Running> Manager::LoadSceneAsync(const Entry& entry, const std::string& name, SceneMode mode) {
  if (!entry || !entry->asset) return {};
  return Instance()->startRoutine(loadSceneLater(entry, name, mode));
}

// The parameters are taken by value because the routine goes on after its caller has returned.
platform::Routine Manager::loadSceneLater(Entry entry, std::string name, SceneMode mode) {
  auto request = LoadAllAssetsAsync(entry);
  while (request->keepWaiting()) co_yield platform::Wait{};
  LoadScene(entry, name, mode);
}

void Manager::UnloadSceneAsync(const Entry& entry, std::string_view name) {
  for (auto& scene : scenes)
    if (entry && scene && scene->name() == sceneName(entry, name)) scene->remove();
}

// ---------------------------------------------------------------- release

void Manager::release(Data& entry, bool unloadAllLoadedObjects) {
  if (entry.asset) entry.asset->close(unloadAllLoadedObjects);
  entry.asset = nullptr;
  entry.bytes = nullptr;
}

void Manager::_Unload(const Entry& entry, bool unloadAllLoadedObjects) {
  // From a count of 2, the first call leaves 1 and returns, the second reaches 0 and releases, and
  // a third stops at the first test, so the count never falls below zero here.
  if (!entry || entry->refcount < 1 || --entry->refcount > 0) return;
  release(*entry, unloadAllLoadedObjects);
  if (!entry->IsLoaded()) return;
  // CheckState looks into entries of which nothing is known, so the state has to go back before
  // the call.
  entry->state = Data::State::Unknown;
  CheckState(entry);  // a newer catalogue may want another file
}

void Manager::_Unload(const Entries& entries, bool unloadAllLoadedObjects) {
  for (auto& entry : entries) _Unload(entry, unloadAllLoadedObjects);
}

// To be called once per load or Retain: the dependencies are counted down without regard to the
// entry's own count.
void Manager::Unload(const Entry& entry, bool unloadAllLoadedObjects) {
  _Unload(GetDependencyData(entry), unloadAllLoadedObjects);
  _Unload(entry, unloadAllLoadedObjects);
}

void Manager::Unload(const Entries& entries, bool unloadAllLoadedObjects) {
  // Walks a copy, so the caller's list may change while entries are released.
  for (auto& entry : Entries(entries)) Unload(entry, unloadAllLoadedObjects);
}

void Manager::Retain(const Entry& entry) {
  if (!entry || !entry->IsLoaded()) return;
  for (auto& part : GetDependencyData(entry)) ++part->refcount;
  ++entry->refcount;
}

void Manager::UnloadAll(bool unloadAllLoadedObjects) {
  for (auto& entry : DataList()) {
    // Whether the count was 0 or 3, setting it to 1 makes the next call reach zero and release.
    // Dependencies need no extra call, as they stand in DataList themselves.
    entry->refcount = 1;
    _Unload(entry, unloadAllLoadedObjects);
  }
}

}  // namespace QRVFW::Ab
