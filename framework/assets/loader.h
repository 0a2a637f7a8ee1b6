#pragma once

#include "framework/assets/load_routine.h"

namespace QRVFW::Ab {

// Brings a batch of entries to where their requests want them: onto the device, or into memory. It works on a
// few at once, and can be used again when it has finished.
class Loader : public platform::Component {
 public:
  enum class State : std::int32_t { None, Running };

  // As an object "ab_loader" below `root`.
  static platform::Ref<Loader> Create(const platform::Ref<platform::Node>& root, float timeout, int retryNum,
                                      int parallelNum);
  void Setup(float timeout, int retryNum, int parallelNum);

  platform::Event<> onFinished;  // also after a failure or an abort
  LoadRoutine::Failed onError;   // its routines pause until Retry or Exit
  LoadRoutine::Failed onFailedWrite;

  // Wants an entry with all that it depends on. `callback` is called once, when all of them are there; never
  // after a failure or an abort.
  void Request(const Entry& entry, Completed callback, bool downloadOnly, bool async);
  void Request(const Entries& entries, const Completed& callback, bool downloadOnly, bool async);
  // That entry alone.
  void _Request(const Entry& entry, Completed callback, bool downloadOnly, bool retry, bool async);
  void _Request(const Entries& entries, const Completed& callback, bool downloadOnly, bool retry, bool async);

  // Gives up all that is left, without a further call for it.
  void Abort();
  void Exit() { Abort(); }
  // Goes on with the next entries after a failure.
  void Retry();

  float Progress() const;
  int DataNum() const { return loadData_->Count(); }
  int LoadedNum() const;
  const Entries& DataList() const { return loadData_->DataList(); }
  bool IsBusy() const {
    return std::ranges::any_of(routine_, [](auto& routine) { return routine->IsBusy(); });
  }
  bool IsDone() const { return !IsBusy(); }
  bool IsReady() const {
    return std::ranges::any_of(routine_, [](auto& routine) { return routine->IsReady(); });
  }
  bool IsError() const {
    return std::ranges::any_of(routine_, [](auto& routine) { return routine->IsError(); });
  }

  State state = State::None;

  void update() override;

 private:
  void routineFinished();

  std::vector<platform::Ref<LoadRoutine>> routine_;
  std::shared_ptr<LoadData> loadData_ = std::make_shared<LoadData>();
};

}  // namespace QRVFW::Ab
