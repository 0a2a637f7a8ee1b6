#pragma once

#include <exception>

#include "platform/core/core.h"

// Routines that give a result or fail, for whoever must know how one ended:
//
//   Task<int> count(platform::Ref<Node> list) { co_yield platform::Wait{1}; co_return 5; }
//   auto counting = CoroutineExtension::StartCoroutineEx(*this, count(list), {this, [](int found) { ... }});
//   co_yield platform::Wait{.routine = counting->coroutine};  // another routine may wait for it

namespace QRVFW::Common {

template <class T>
struct Outcome {
  using Finished = platform::Callback<const T&>;
  T result{};
  void return_value(T value) { result = std::move(value); }
  void tell(const Finished& finished) const { finished(result); }
};
template <>
struct Outcome<void> {
  using Finished = platform::Callback<>;
  void return_void() {}
  void tell(const Finished& finished) const { finished(); }
};

template <class T = void>
class Task {
 public:
  struct promise_type : Outcome<T> {
    platform::Wait wait;
    std::exception_ptr error;
    Task get_return_object() { return Task(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    std::suspend_always yield_value(platform::Wait next) { return wait = next, std::suspend_always{}; }
    void unhandled_exception() { error = std::current_exception(); }
  };
  explicit Task(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
  Task(Task&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  ~Task() {
    if (handle_) handle_.destroy();
  }
  // One step. False when it has ended.
  bool step() { return handle_.resume(), !handle_.done(); }
  const promise_type& state() const { return handle_.promise(); }

 private:
  std::coroutine_handle<promise_type> handle_;
};

// A running one, whatever it gives.
class CoroutineHandle {
 public:
  virtual ~CoroutineHandle() = default;
  bool keepWaiting() const { return !isDone && !error; }
  void Stop() { platform::Routines::stop(std::exchange(coroutine, {})); }
  // Goes on where it was stopped.
  virtual void Start() = 0;

  bool isDone = false;       // ended, with its result
  std::exception_ptr error;  // or failed
  bool autoDestroy = false;  // removes the component's whole object at the end
  platform::Ref<platform::Component> component;
  platform::Ref<platform::Running> coroutine;
};

template <class T>
class CoroutineEx final : public CoroutineHandle, public std::enable_shared_from_this<CoroutineEx<T>> {
 public:
  using Finished = typename Outcome<T>::Finished;
  using Failed = platform::Callback<std::exception_ptr>;
  CoroutineEx(Task<T> routine, Finished finished, Failed failed)
      : routine_(std::move(routine)), onFinish_(std::move(finished)), onError_(std::move(failed)) {}

  // The default value until it is done.
  const auto& result() const { return routine_.state().result; }
  void Start() override {
    if (keepWaiting() && !(coroutine && !coroutine->ended))
      coroutine = component->startRoutine(run(this->shared_from_this()));
  }

 private:
  static platform::Routine run(std::shared_ptr<CoroutineEx> self) {
    while (self->routine_.step()) co_yield self->routine_.state().wait;
    self->end();
  }
  void end() {
    error = routine_.state().error;
    isDone = !error;
    if (isDone) {
      routine_.state().tell(onFinish_);
    } else {
      try {
        std::rethrow_exception(error);
      } catch (...) {
        platform::Log::exception("a routine");
      }
      onError_(error);
    }
    if (autoDestroy && component) component->node().remove();
  }

  Task<T> routine_;
  Finished onFinish_;
  Failed onError_;
};

struct CoroutineExtension {
  // Takes the first step inside the call.
  template <class T>
  static std::shared_ptr<CoroutineEx<T>> StartCoroutineEx(platform::Component& component, Task<T> routine,
                                                          typename CoroutineEx<T>::Finished finished = {},
                                                          typename CoroutineEx<T>::Failed failed = {},
                                                          bool autoDestroy = false) {
    auto handle =
        std::make_shared<CoroutineEx<T>>(std::move(routine), std::move(finished), std::move(failed));
    handle->component = &component;
    handle->autoDestroy = autoDestroy;
    handle->Start();
    return handle;
  }
  // A component on a new object below another one, for a routine that takes its object along at its end.
  template <class T>
  static platform::Ref<T> CreateChildComponent(platform::Component& parent) {
    std::string name = platform::className(typeid(T));
    return platform::Node::create(name.substr(name.rfind('.') + 1), &parent.node())->template add<T>();
  }
};

// Several at once.
class CoroutineCollection {
 public:
  void Add(std::shared_ptr<CoroutineHandle> handle) { coroutines_->push_back(std::move(handle)); }
  void Remove(const std::shared_ptr<CoroutineHandle>& handle) { std::erase(*coroutines_, handle); }
  void Clear() { coroutines_->clear(); }
  void StopAll() {
    for (auto& handle : Handles(*coroutines_)) handle->Stop();
  }
  void StarAll() {
    for (auto& handle : Handles(*coroutines_)) handle->Start();
  }
  // Ends when none of them still runs, those that were added meanwhile included.
  platform::Routine WaitForDone() const { return wait(coroutines_); }

 private:
  using Handles = std::vector<std::shared_ptr<CoroutineHandle>>;
  static platform::Routine wait(std::shared_ptr<const Handles> handles) {
    while (std::ranges::any_of(*handles, &CoroutineHandle::keepWaiting)) co_yield platform::Wait{};
  }
  std::shared_ptr<Handles> coroutines_ = std::make_shared<Handles>();  // a wait may outlive the collection
};

// Lets routines do something one after another, in the order of asking:
//   co_yield platform::Wait{.routine = startRoutine(lock.Lock())};  ...  lock.Unlock();
class CoroutineLock;
class CoroutineMutex {
 private:
  friend class CoroutineLock;
  std::vector<const CoroutineLock*> locks_;  // the first one holds it
};

class CoroutineLock final : public platform::Tracked {
 public:
  explicit CoroutineLock(std::shared_ptr<CoroutineMutex> mutex) : mutex_(std::move(mutex)) {}
  CoroutineLock(const CoroutineLock&) = delete;
  ~CoroutineLock() override { Unlock(); }

  // Ends once it holds the mutex.
  platform::Routine Lock() {
    platform::Ref<CoroutineLock> self = this;
    if (std::ranges::find(mutex_->locks_, this) == mutex_->locks_.end()) mutex_->locks_.push_back(this);
    while (self && !IsActive()) co_yield platform::Wait{};
  }
  // False, without waiting, when another one holds it.
  bool TryLock() {
    if (mutex_->locks_.empty()) mutex_->locks_.push_back(this);
    return IsActive();
  }
  void Unlock() { std::erase(mutex_->locks_, this); }
  bool IsActive() const { return !mutex_->locks_.empty() && mutex_->locks_.front() == this; }

 private:
  std::shared_ptr<CoroutineMutex> mutex_;
};

}  // namespace QRVFW::Common
