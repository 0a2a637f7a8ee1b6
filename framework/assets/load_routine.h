#pragma once

#include "framework/assets/exception.h"
#include "framework/assets/load_data.h"

namespace QRVFW::Ab {

// Works off a loader's queue, one entry after the other: downloads it, checks it, loads it. What fails is
// tried again before it is reported.
class LoadRoutine : public platform::Component {
 public:
  enum class State : std::int32_t { None, Running };
  using Failed = platform::Event<const std::string&, const Entry&, const Exception&>;  // URL or path

  static platform::Ref<LoadRoutine> Create(platform::Node& object, std::shared_ptr<LoadData> loadData,
                                           float timeout, int retryNum);
  void Setup(std::shared_ptr<LoadData> loadData, float timeout, int retryNum);

  Failed onFailedRead, onFailedWrite;
  platform::Event<const Entry&> onSuccess;
  platform::Event<> onFinished;  // out of work, or aborted

  State state = State::None;
  // Of the entry under way.
  float Progress = 0;
  float TotalProgress() const { return static_cast<float>(loadedCounter_) + Progress; }
  int LoadedCounter() const { return loadedCounter_; }
  bool IsBusy() const { return busy_; }
  bool IsAbort() const { return abort_; }
  bool IsError() const { return error_; }
  bool IsReady() const { return !abort_ && loadedCounter_ < loadData_->Count(); }
  bool pause = false;  // holds before the next entry

  // Queues one entry.
  void Request(const Entry& entry, Completed callback, bool downloadOnly, bool retry, bool async);
  // For the loader to start while the routine isn't busy.
  platform::Routine Run();
  void Clear();
  // Stops at the next step, without a further call.
  void Abort();
  // Counts attempts anew and goes on after a pause.
  void Retry();

 private:
  struct Failure {
    Exception error;
    std::string place;
    enum { Read, ReadForGood, Write } kind = Read;
  };

  platform::Routine Run(Entry entry);
  platform::Routine DownloadAndSave(Entry entry);
  platform::Routine DownloadAndLoad(Entry entry);
  platform::Routine Load(Entry entry);
  // False once the download has stood still for too long.
  bool watch(Data& entry, float progress);
  void fail(Exception::Code code, std::string message, std::string place,
            decltype(Failure::kind) kind = Failure::Read);
  void reportFailure(const Entry& entry);
  void succeed(const Entry& entry);
  static void complete(const Entry& entry);

  std::shared_ptr<LoadData> loadData_ = std::make_shared<LoadData>();
  std::optional<Failure> failure_;
  int loadedCounter_ = 0, retryCounter_ = 0;
  float timer_ = 0, downloadTimeout_ = 0;
  int downloadRetryNum_ = 0;  // attempts for each entry; below 1: no limit
  bool busy_ = false, abort_ = false, retry_ = false, error_ = false;
};

}  // namespace QRVFW::Ab
