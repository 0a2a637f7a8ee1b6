/*
 * Spreads a batch of entries over several routines that share one list. Requests enter through the
 * first routine, update() starts the idle ones while the list holds entries, and the last to
 * finish empties it and reports the end, so that a new batch can follow. Setup has to come first:
 * without routines, requests are ignored.
 */
#include "framework/assets/loader.h"

#include "framework/assets/manager.h"

namespace QRVFW::Ab {

platform::Ref<Loader> Loader::Create(const platform::Ref<platform::Node>& root, float timeout, int retryNum,
                                     int parallelNum) {
  auto loader = platform::Node::create("ab_loader", root)->add<Loader>();
  loader->Setup(timeout, retryNum, parallelNum);
  return loader;
}

void Loader::Setup(float timeout, int retryNum, int parallelNum) {
  loadData_ = std::make_shared<LoadData>();
  while (parallelNum-- > 0) {
    auto routine = routine_.emplace_back(LoadRoutine::Create(node(), loadData_, timeout, retryNum));
    routine->onFinished.add({this, [this] { routineFinished(); }});
    routine->onFailedWrite.add(
        {this, [this](auto& path, auto& entry, auto& error) { onFailedWrite(path, entry, error); }});
    routine->onFailedRead.add({this, [this](auto& url, auto& entry, auto& error) {
                                 // All routines pause before onError goes out, so a listener that
                                 // calls Retry from within it isn't overruled afterwards.
                                 for (auto& one : routine_) one->pause = true;
                                 onError(url, entry, error);
                               }});
  }
}

void Loader::Request(const Entry& entry, Completed callback, bool downloadOnly, bool async) {
  Entries group = Manager::GetDependencyData(entry);
  if (group.empty()) return _Request(entry, std::move(callback), downloadOnly, true, async);
  group.push_back(entry);
  // The copies of `done` share this list. With dependencies A and B of an entry E it starts as A,
  // B, E; whichever finishes last empties it and triggers `callback` with E.
  auto left = std::make_shared<Entries>(group);
  auto done = Completed::always([left, entry, callback](const Entry& member) {
    std::erase(*left, member);
    if (left->empty()) callback(entry);
  });
  _Request(group, done, downloadOnly, true, async);
}

void Loader::Request(const Entries& entries, const Completed& callback, bool downloadOnly, bool async) {
  for (auto& entry : entries) Request(entry, callback, downloadOnly, async);
}

void Loader::_Request(const Entry& entry, Completed callback, bool downloadOnly, bool retry, bool async) {
  if (!entry || routine_.empty()) return;
  state = State::Running;
  routine_.front()->Request(entry, std::move(callback), downloadOnly, retry, async);
}

void Loader::_Request(const Entries& entries, const Completed& callback, bool downloadOnly, bool retry,
                      bool async) {
  for (auto& entry : entries) _Request(entry, callback, downloadOnly, retry, async);
}

void Loader::update() {
  for (auto& routine : routine_)
    if (loadData_->Count() > 0 && !routine->IsBusy() && !routine->pause)
      routine->startRoutine(routine->Run());
}

void Loader::routineFinished() {
  // Each routine reports here, but the batch is over only when none is busy. The list is emptied
  // before onFinished, because Manager::IsDone takes a loader that still holds entries as not
  // done.
  if (IsBusy()) return;
  for (auto& routine : routine_) routine->Clear();
  loadData_->Clear();
  state = State::None;
  onFinished();
}

void Loader::Abort() {
  if (loadData_->Count() == 0) return;  // or the next batch would be given up
  loadData_->DropRequests();
  for (auto& routine : routine_) routine->Abort();
}

void Loader::Retry() {
  for (auto& routine : routine_)
    if (!routine->IsAbort()) routine->Retry();
}

float Loader::Progress() const {
  if (loadData_->Count() == 0) return 1;
  float sum = 0;
  for (auto& routine : routine_) sum += routine->TotalProgress();
  // Two routines with one entry done each, one of them halfway through another, give 2.5; of 4
  // entries that is 0.625.
  return sum / static_cast<float>(loadData_->Count());
}

int Loader::LoadedNum() const {
  int sum = 0;
  for (auto& routine : routine_) sum += routine->LoadedCounter();
  return sum;
}

}  // namespace QRVFW::Ab
