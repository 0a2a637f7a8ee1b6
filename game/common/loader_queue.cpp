/*
 * Runs the queue of requests, one step a frame. While no error or pause holds it, update hands the
 * first waiting category to the asset manager once that is idle, measures progress for the views,
 * and when nothing is left empties the queue and calls the finish listeners. An error stops the
 * hand-over until the player's answer either marks the categories for another try or reboots. The
 * steps share one `state`; its actions are also held by the callbacks given to the asset manager,
 * so they can outlive the lists.
 */
#include "game/common/loader_state.h"
#include "game/data/hooks.h"

namespace Vexa::Util::Loader {

using platform::Log;

const bool Manager::kReset = (platform::Loop::atReset(reset), true);

void Manager::reset() {
  state = {};
  is_ab_manager_initialized = false;
  views().reset();
}

void Manager::Initialize() {
  UnLoadGroupAll();
  clearQueue();
  state.onAllLoadFinished.clear();
  state.dlPause = state.load_error = false;
  views().reset();
  // The listeners below are added once, however often this runs, while the clearing above happens
  // on each call. `reset` lowers the flag, so the next call adds them again.
  if (std::exchange(state.is_first_initialize, true)) return;

  using Error = QRVFW::Ab::Exception;
  Store::AddLoadErrorListener(Store::Failed::always([](auto& path, const Entry&, const Error& error) {
    hold("Load error : " + path, error, std::string("データダウンロードエラー\n") + error.what());
  }));
  Store::AddFailedWriteListener(Store::Failed::always([](auto& path, const Entry&, const Error& error) {
    hold("Write error : " + path, error, "ダウンロード書き込みエラー");
  }));
  Store::AddCachesErrorListener(platform::Callback<const Error&>::always(
      [](const Error& error) { hold("Cache error", error, "ダウンロードキャッシュエラー"); }));
}

void Manager::AddAllLoadFinishedListener(platform::Callback<> done) {
  state.onAllLoadFinished.push_back(std::move(done));
}
void Manager::DownloadPuase(bool pause) { state.dlPause = pause; }
bool Manager::isLoadError() { return state.load_error; }
void Manager::UnloadUnusedAsset(int delay) { state.undload_delay = delay; }

void Manager::Abort() {
  Store::Exit();
  state.abort_wait = true;
  state.onAllLoadFinished.clear();
  UnLoadGroupAll();
  clearQueue();
  state.dlPause = state.load_error = false;
}

// Nobody who still waits is called.
void Manager::clearQueue() {
  for (auto& [category, record] : state.LoadDataList) {
    // Callbacks given to the asset manager still hold these actions after the list is gone. With
    // `waiting` emptied, a late arrival finds nobody to call.
    for (auto* actions : {&record.LoadDataAction, &record.DownloadDataAction})
      for (auto& [name, action] : *actions) action->waiting.clear(), action->wanted = false;
    for (auto& [name, action] : record.LoadDataAction)
      if (!action->data->IsLoaded()) letGo(action->data);  // given up, but counted
  }
  state.LoadDataList.clear();
  state.pictures.clear();
  state.unpacking = std::make_shared<int>(0);
  state.nowTypeText.clear();
  state.nowRequestCategory.clear();
}

// ---------------------------------------------------------------- what goes wrong

// The queue rests until the player has answered. One question serves all that goes wrong meanwhile.
void Manager::hold(const std::string& what, const QRVFW::Ab::Exception& error, const std::string& message) {
  if (!is_ab_manager_initialized) return;
  Log::warning("[AB] " + what + "\n" + error.what());
  // Raised before the question goes out, because a view may answer inside askRetry, as the default
  // one does, and the answer must be able to lower it again.
  if (std::exchange(state.load_error, true)) return;
  views().askRetry(
      message, platform::Callback<bool>::always([](bool again) { again ? retry() : dataHooks().reboot(); }));
}

void Manager::retry() {
  // Marks finished categories too; issue passes over actions that are no longer `wanted`, so what
  // has arrived isn't handed over twice.
  for (auto& [category, record] : state.LoadDataList) record.RemainLoadRequest = true;
  state.nowTypeText.clear();
  state.nowRequestCategory.clear();
  state.load_error = false;
  state.abort_wait = true;
}

// ---------------------------------------------------------------- each frame

void Manager::update() {
  if (std::exchange(state.abort_wait, false)) return;
  // Read before issue, so it stays true in the frame of a hand-over and `finished` can't be set
  // for a request that was only just passed on.
  bool pending =
      std::ranges::any_of(state.LoadDataList, [](auto& entry) { return entry.second.RemainLoadRequest; });
  bool free = !state.load_error && !state.dlPause;
  if (free && pending && Store::IsDone()) issue();
  LoadFigures figures = measure();
  figures.finished = free && !pending && !figures.busy && *state.unpacking == 0;
  if (figures.finished) {
    figures.all = figures.category = 1;
    figures.part = figures.parts;
    drain();
  }
  views().show(figures);
}

void Manager::lateUpdate() {
  // With a delay of 1 the first frame counts down to 0 and the second to -1, which releases. Below
  // 0 the left side stops the countdown, so it happens once.
  if (state.undload_delay >= 0 && --state.undload_delay < 0) platform::UnusedAssets::release();
}

// Hands over the first category that waits.
void Manager::issue() {
  auto& [category, record] =
      *std::ranges::find_if(state.LoadDataList, [](auto& entry) { return entry.second.RemainLoadRequest; });
  record.RemainLoadRequest = false;
  state.nowRequestCategory = category;
  state.nowTypeText = record.TypeText;
  state.dlPartNum = state.dlPartNumMax = 0;

  std::vector<std::shared_ptr<DataAction>> here;  // it came in another way
  for (auto& [name, action] : record.LoadDataAction) {
    if (!action->wanted) continue;
    if (action->data->IsLoaded()) {
      take(action->data);
      here.push_back(action);
      continue;
    }
    // Gives back the count kept for the failed try before the new one is entered, since `taken`
    // stands for one unload per entry.
    letGo(action->data);  // a load that went wrong
    state.taken.emplace(action->data.get(), action->data);
    Store::Load(action->data, Completed::always([action](const Entry&) { loaded(*action); }));
    ++state.dlPartNumMax;
  }
  for (auto& [name, action] : record.DownloadDataAction) {
    if (!action->wanted) continue;
    if (!action->data->IsNeedDownload()) {
      here.push_back(action);
      continue;
    }
    Store::Download(action->data, Completed::always([action](const Entry&) { arrived(*action); }));
    ++state.dlPartNumMax;
  }
  // Called after both loops, because a callback may ask for more and so change the maps they walk
  // through.
  for (auto& action : here) arrived(*action);
}

void Manager::arrived(DataAction& action) {
  // Lowered before the calls, so that a callback can ask for the same entry again without its new
  // request being wiped.
  action.wanted = false;
  for (auto& waiting : std::exchange(action.waiting, {})) waiting.act(action.data);
}

void Manager::loaded(DataAction& action) {
  arrived(action);
  // Its last group may have been unloaded meanwhile.
  if (!isGrouped(action.data)) letGo(action.data);
}

LoadFigures Manager::measure() {
  LoadFigures figures{.busy = !Store::IsDone()};
  float seconds = platform::Clock::delta(), total = 0, sum = 0;
  int underWay = 0, waiting = 0;
  if (const LoadData* record = figures.busy ? state.LoadDataList.find(state.nowRequestCategory) : nullptr) {
    auto count = [&](const Entry& entry, bool onlyDownload) {
      figures.downloads |= entry->IsNeedDownload() || entry->IsDownloading();
      if (entry->IsNeedDownload()) {
        total += static_cast<float>(entry->size) * seconds;
        waiting += onlyDownload;
      }
      if (entry->IsDownloading() || (onlyDownload && entry->IsLoading())) sum += entry->progress, ++underWay;
    };
    for (auto& [name, action] : record->LoadDataAction) count(action->data, false);
    for (auto& [name, action] : record->DownloadDataAction) count(action->data, true);
    // Only downloads that still have to come are taken off: with 5 handed over and 2 of them not
    // on the device, this is 3.
    state.dlPartNum = state.dlPartNumMax - waiting;
  }

  constexpr float kSpeedMax = 15, kSpeedLerp = 0.02f;
  figures.all = std::min(Store::LoadProgress(), 1.f);
  float gained = std::max(figures.all - std::exchange(state.dlProgressOld, figures.all), 0.f);
  // Each frame moves 2% of the way to the new value: from 1, with 2 measured, to 1.02. While
  // nothing needs fetching the last speed stays.
  if (total > 0 && seconds > 0)
    state.dlSpeedPer += (gained * total / (kSpeedMax * seconds) - state.dlSpeedPer) * kSpeedLerp;

  figures.category = std::min(underWay > 0 && sum > 0 ? sum / static_cast<float>(underWay) : sum, 1.f);
  figures.part = state.dlPartNum;
  figures.parts = state.dlPartNumMax;
  figures.speed = state.dlSpeedPer;
  figures.name = state.nowTypeText;
  return figures;
}

void Manager::drain() {
  std::vector<DataAction::Waiting> left;  // the asset manager has given up without a word
  for (auto& [category, record] : state.LoadDataList)
    for (auto* actions : {&record.LoadDataAction, &record.DownloadDataAction})
      for (auto& [name, action] : *actions)
        if (std::exchange(action->wanted, false)) {
          Log::error("it never arrived: " + name);
          std::ranges::move(std::exchange(action->waiting, {}), std::back_inserter(left));
        }
  // The failures are called after this, so that what they ask for anew isn't cleared as well. In
  // the same way, a listener added by a listener lands in the fresh list and waits for a later
  // drain.
  clearQueue();
  for (auto& waiting : left) waiting.failed();
  for (auto& done : std::exchange(state.onAllLoadFinished, {})) done();
}

std::int64_t Manager::GetRemainDataSize() {
  std::int64_t sum = 0;
  for (auto& [category, record] : state.LoadDataList)
    if (record.RemainLoadRequest)
      for (auto* actions : {&record.LoadDataAction, &record.DownloadDataAction})
        for (auto& [name, action] : *actions)
          if (action->data->IsNeedDownload()) sum += action->data->size;
  return sum;
}

}  // namespace Vexa::Util::Loader
