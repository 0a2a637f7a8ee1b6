/*
 * Works through a queue of entries, one at a time, downloading or loading each as its state and
 * requests demand. Request puts entries into the LoadData, which several routines may share; Run()
 * takes them out and starts Run(entry), which picks Load, DownloadAndSave or DownloadAndLoad.
 * These only note an error in failure_; once they have ended, Run() has reportFailure repeat the
 * entry or tell the listeners. On success, succeed counts the entry and complete calls everyone
 * who asked. After each wait abort_ is looked at again.
 */
#include "framework/assets/load_routine.h"

#include "framework/assets/crc32.h"
#include "framework/assets/download_handler.h"
#include "framework/assets/manager.h"
#include "platform/files/files.h"

namespace QRVFW::Ab {

using Code = Exception::Code;
using platform::Bundle;
using platform::Routine;
using platform::Wait;

namespace {

// An entry is being downloaded or loaded. Unless that comes to its end, the entry is as it was, also when the
// loader goes in the middle of it.
class Working {
 public:
  Working(Entry entry, Data::State state) : entry_(std::move(entry)), before_(entry_->state), state_(state) {
    entry_->state = state;
  }
  Working(const Working&) = delete;
  ~Working() {
    // A state set in the meantime, such as Exists or Loaded, is left alone; an unfinished download
    // goes from Downloading back to, say, NotExists.
    if (entry_->state == state_) entry_->state = before_;
  }

 private:
  // Must stay declared before before_, which is initialised through it.
  Entry entry_;
  Data::State before_, state_;
};

struct Reading {
  bool done = false;
  std::optional<std::string> bytes;
};

// The callback shares the Reading, so the result still has a place to go if the waiting routine
// has ended.
std::shared_ptr<Reading> readLater(std::filesystem::path file) {
  auto reading = std::make_shared<Reading>();
  platform::Files::readLater(std::move(file),
                             platform::Callback<std::optional<std::string>&>::always([reading](auto& bytes) {
                               reading->done = true;
                               reading->bytes = std::move(bytes);
                             }));
  return reading;
}

std::optional<std::uint32_t> expected(const Data& entry) {
  return entry.isHashCheck ? std::optional(entry.hash) : std::nullopt;
}
bool fits(const Data& entry, const std::string& bytes) {
  return !entry.isHashCheck || CRC32::GetHashUint(bytes) == entry.hash;
}

}  // namespace

platform::Ref<LoadRoutine> LoadRoutine::Create(platform::Node& object, std::shared_ptr<LoadData> loadData,
                                               float timeout, int retryNum) {
  auto routine = object.add<LoadRoutine>();
  routine->Setup(std::move(loadData), timeout, retryNum);
  return routine;
}

// Must come before Request and Run, which use loadData_ without a check.
void LoadRoutine::Setup(std::shared_ptr<LoadData> loadData, float timeout, int retryNum) {
  loadData_ = std::move(loadData);
  downloadTimeout_ = timeout;
  downloadRetryNum_ = retryNum;
}

void LoadRoutine::Clear() {
  loadedCounter_ = 0;
  Progress = 0;
  error_ = pause = busy_ = abort_ = false;
}

// Lifting the pause lets Run() leave its waiting loop and finish. abort_ stays set until Clear.
void LoadRoutine::Abort() {
  abort_ = true;
  pause = false;
}

void LoadRoutine::Retry() {
  retryCounter_ = 0;
  error_ = pause = false;
}

void LoadRoutine::Request(const Entry& entry, Completed callback, bool downloadOnly, bool retry, bool async) {
  if (!entry) return;
  Manager::CheckState(entry);
  entry->retry = retry;
  entry->async = async;
  // Must come before the push_back: Contains looks for a request of this queue, so afterwards the
  // entry would seem queued already and never be added. An entry that still waits isn't added
  // twice; one pass serves all its requests.
  if (!loadData_->Contains(entry)) loadData_->Add(entry);
  entry->requests.push_back({loadData_.get(), std::move(callback), downloadOnly});
  if (!downloadOnly) ++entry->refcount;
}

// ---------------------------------------------------------------- one entry after the other

Routine LoadRoutine::Run() {
  if (busy_) co_return;
  busy_ = true;
  retryCounter_ = 0;
  // The header doesn't advance, so `continue` repeats the same entry; the next one is taken at the
  // end of the body.
  for (Entry entry = loadData_->Get(); entry && !abort_;) {
    retry_ = false;
    auto running = startRoutine(Run(entry));
    co_yield Wait{.routine = running};
    state = State::None;
    if (!abort_) reportFailure(entry);
    while (pause) co_yield Wait{};
    if (retry_) continue;
    retryCounter_ = 0;
    entry = loadData_->Get();
  }
  // An aborted entry may have left a failure unreported, which mustn't reach the next run.
  failure_.reset();
  // Cleared before onFinished, so that a listener can start Run again at once.
  busy_ = false;
  onFinished();
}

Routine LoadRoutine::Run(Entry entry) {
  state = State::Running;
  Progress = entry->progress = 0;
  timer_ = downloadTimeout_;
  // Another loader may be at it, and serves the requests made here as well if it succeeds.
  while (entry->IsDownloading() || entry->IsLoading()) {
    co_yield Wait{};
    if (abort_) co_return;
  }
  // The other loader's complete has emptied the requests, so the work is done and is only counted.
  if (!loadData_->Contains(entry)) {
    ++loadedCounter_;
    co_return;
  }
  // The state may have changed since the entry was requested.
  Manager::CheckState(entry);

  entry->downloadProgress = 0;
  // A request for the download alone goes to DownloadAndSave even if the file exists; that routine
  // then succeeds without a transfer.
  bool onlyDownload = entry->IsDownloadOnly(), fetches = entry->IsNeedDownload() || onlyDownload;
  platform::Ref<platform::Running> running;
  if (entry->IsLoaded() && !onlyDownload)
    running = startRoutine(Load(entry));
  else if (entry->save && fetches && !entry->isBuiltIn)
    running = startRoutine(DownloadAndSave(entry));
  else if (!entry->save && !onlyDownload && !entry->isBuiltIn)
    running = startRoutine(DownloadAndLoad(entry));
  else if (!fetches)
    running = startRoutine(Load(entry));
  else
    co_yield Wait{};  // nothing to store: such a request never calls back
  co_yield Wait{.routine = running};
}

// Only notes the failure. By the time Run() reports it, the routine has ended and Working has put
// the entry's state back.
void LoadRoutine::fail(Code code, std::string message, std::string place, decltype(Failure::kind) kind) {
  failure_.emplace(Failure{Exception(code, message), std::move(place), kind});
}

void LoadRoutine::reportFailure(const Entry& entry) {
  if (!failure_) return;
  Failure failure = *std::exchange(failure_, std::nullopt);
  // Failures of the kinds Write and ReadForGood are reported at once, even if the entry wants
  // retries.
  if (failure.kind == Failure::Read && entry->retry) {
    ++retryCounter_;
    // With downloadRetryNum_ at 3, the first and second failures lead to another try and the third
    // is reported, so three tries in all. Below 1 there is no limit.
    retry_ = downloadRetryNum_ < 1 || retryCounter_ < downloadRetryNum_;
    if (retry_) return;
  }
  error_ = true;
  // Done before the listeners are called, so that one of them can request the entry again and have
  // it queued anew.
  loadData_->DropRequests(*entry);
  (failure.kind == Failure::Write ? onFailedWrite : onFailedRead)(failure.place, entry, failure.error);
}

void LoadRoutine::succeed(const Entry& entry) {
  ++loadedCounter_;
  Progress = entry->downloadProgress = 0;
  entry->progress = 1;
  onSuccess(entry);
}

void LoadRoutine::complete(const Entry& entry) {
  // The list is taken out first, so a callback may request the entry again without changing the
  // list being walked. Requests from other queues are served here, too.
  for (auto& request : std::exchange(entry->requests, {})) request.completed(entry);
}

// ---------------------------------------------------------------- downloads

bool LoadRoutine::watch(Data& entry, float progress) {
  // The time limit is for standstill, not for the whole download: with a timeout of 10 seconds,
  // any gain after 9 idle ones starts the 10 again. The comparison needs the old Progress, so it
  // comes before the assignment.
  timer_ = progress > Progress ? downloadTimeout_ : timer_ - platform::Clock::unscaledDelta();
  Progress = entry.progress = entry.downloadProgress = progress;
  return timer_ > 0;
}

Routine LoadRoutine::DownloadAndSave(Entry entry) {
  if (entry->IsExists() || entry->IsLoaded()) {
    succeed(entry);
    if (!abort_) complete(entry);
    co_return;
  }
  std::string url = Manager::DownloadUrl(*entry) + entry->DownloadPath();
  std::string path = Manager::AssetPath() + entry->FullPath();
  {
    // The block ends the download and its handler before the file is loaded.
    Working working(entry, Data::State::Downloading);
    // The noted CRC belongs to the old file; a new one is set only once Keep has succeeded.
    Manager::RemoveHash(entry);
    auto handler = std::make_shared<DownloadHandler>(path);
    platform::Downloader download(url, handler);
    while (!download.isDone()) {
      if (!watch(*entry, download.progress())) {
        fail(Code::Timeout, "timeout", url);
        co_return;
      }
      co_yield Wait{};
      if (abort_) co_return;
    }
    bool whole = download.error().empty(), right = !entry->isHashCheck || handler->Hash() == entry->hash;
    // Keep comes last in the condition, so an incomplete or wrong download doesn't replace the
    // file.
    if (whole && right && handler->Keep()) {
      Manager::SetHash(entry);
      entry->state = Data::State::Exists;
    } else if (!handler->WriteError().empty()) {
      // Checked before the other causes, so a full disk counts as a failed write and not as a bad
      // download. A failed Keep ends here as well.
      fail(Code::FileIO, handler->WriteError(), path, Failure::Write);
      co_return;
    } else {
      if (whole)
        fail(Code::Hash, "", url);
      else
        fail(Code::Unknown, download.error(), url);
      co_return;
    }
  }
  succeed(entry);
  // succeed has called listeners, and one of them may have aborted.
  if (abort_) co_return;
  // Asked again here, because a request for the loaded asset may have arrived during the download.
  if (entry->IsDownloadOnly()) {
    complete(entry);
    co_return;
  }
  // Load calls succeed a second time. A bundle thus adds 2 to the counter, a raw file 1 - 1 + 1 =
  // 1.
  if (!entry->IsAsset()) --loadedCounter_;  // only a bundle counts for both, its download and its loading
  auto running = startRoutine(Load(entry));
  co_yield Wait{.routine = running};
}

Routine LoadRoutine::DownloadAndLoad(Entry entry) {
  std::string url = Manager::DownloadUrl(*entry) + entry->DownloadPath();
  Working working(entry, Data::State::Downloading);
  platform::Downloader download(url);
  while (!download.isDone()) {
    if (!watch(*entry, download.progress())) {
      fail(Code::Timeout, "timeout", url);
      co_return;
    }
    co_yield Wait{};
    if (abort_) co_return;
  }
  if (!download.error().empty()) {
    fail(Code::Unknown, download.error(), url);
    co_return;
  }
  // Must precede the moves below, which take the bytes out of the download.
  if (!fits(*entry, download.bytes())) {
    fail(Code::Hash, "", url);
    co_return;
  }
  if (entry->IsAsset()) {
    entry->asset = Bundle::read(std::move(download.bytes()), entry->name);
    if (!entry->asset) {
      fail(Code::Parse, "", url);
      co_return;
    }
  } else {
    entry->bytes = std::make_shared<const std::string>(std::move(download.bytes()));
  }
  // Set before Working goes, which would otherwise restore the earlier state.
  entry->state = Data::State::Loaded;
  succeed(entry);
  if (!abort_) complete(entry);
}

// ---------------------------------------------------------------- files on the device

Routine LoadRoutine::Load(Entry entry) {
  // An entry that is already loaded skips the reading and goes straight to its callbacks.
  if (entry->IsExists()) {
    Working working(entry, Data::State::Loading);
    std::string file = entry->StorageFullPath();
    if (!entry->IsAsset()) {
      auto reading = readLater(file);
      while (!reading->done) {
        co_yield Wait{};
        if (abort_) co_return;
      }
      // Bytes with the wrong CRC are dropped, so they end in the same failure as an unreadable
      // file.
      if (reading->bytes && fits(*entry, *reading->bytes))
        entry->bytes = std::make_shared<const std::string>(std::move(*reading->bytes));
    } else if (entry->async) {
      auto opening = Bundle::openLater(file, expected(*entry));
      while (!opening->done) {
        co_yield Wait{};
        if (abort_) co_return;
      }
      entry->asset = opening->bundle;
    } else {
      entry->asset = Bundle::open(file, expected(*entry));
    }
    if (!entry->asset && !entry->bytes) {
      // A damaged copy is fetched anew when it is asked for again.
      if (!entry->isBuiltIn) Manager::RemoveCacheFile(entry);
      fail(Code::FileIO, "ファイルを読み込めません", file, Failure::ReadForGood);
      co_return;
    }
    entry->state = Data::State::Loaded;
  }
  if (!entry->IsLoaded()) co_return;
  succeed(entry);
  if (!abort_) complete(entry);
}

}  // namespace QRVFW::Ab
