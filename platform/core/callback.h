#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "platform/core/log.h"
#include "platform/core/tracked.h"

namespace platform {

// Logs what was thrown, with the class of the owner.
void logFailedCall(const Ref<const Tracked>& owner);

// A call to be made later. It ends with its owner, and what it throws is logged: its caller goes on.
template <class... Args>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  // Runs while `owner` exists.
  template <class Owner, class F>
  Callback(Owner* owner, F run)
      : owned_(true), owner_(owner), run_(std::make_shared<Function>(std::move(run))) {}
  // Runs whoever has gone. For what must go on after its screen has left; captures values only.
  template <class F>
  static Callback always(F run) {
    Callback callback;
    callback.run_ = std::make_shared<Function>(std::move(run));
    return callback;
  }

  explicit operator bool() const { return run_ && (!owned_ || owner_); }
  void operator()(Args... args) const {
    if (!*this) return;
    auto run = run_;  // the call may replace or clear this very callback
    try {
      (*run)(args...);
    } catch (...) {
      logFailedCall(owner_);
    }
  }

 private:
  using Function = std::function<void(Args...)>;
  bool owned_ = false;
  Ref<const Tracked> owner_;
  std::shared_ptr<Function> run_;
};

// Listeners in the order of adding. They may add, remove and clear while they are called.
template <class... Args>
class Event {
 public:
  int add(Callback<Args...> listener) { return listeners_.emplace_back(++last_, std::move(listener)).first; }
  void remove(int id) {
    std::erase_if(listeners_, [id](auto& listener) { return listener.first == id; });
  }
  void clear() { listeners_.clear(); }
  bool empty() const { return listeners_.empty(); }
  void operator()(Args... args) const {
    if (listeners_.empty()) return;
    for (auto& [id, listener] : std::vector(listeners_)) listener(args...);
  }

 private:
  int last_ = 0;
  std::vector<std::pair<int, Callback<Args...>>> listeners_;
};

// Counts work that is under way. It travels with the callback or routine that ends the work, so the
// count falls in every case: done, failed, stopped, or nobody left to hear it.
class Pending {
 public:
  explicit Pending(int& count) : count_(&++count, [](int* count) { --*count; }) {}

 private:
  std::shared_ptr<int> count_;
};

}  // namespace platform
