#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/core/log.h"
#include "platform/core/tracked.h"

namespace platform {

// Procedures that go on over several frames. After a wait anything may have gone, so other objects are
// held as Ref. A condition is a loop,
//   while (!ready()) co_yield Wait{};
// and no lambda stands in a co_yield expression: g++ 12 destroys what it captures twice.

struct Running;
struct Wait {
  float seconds = -1;      // none given: until the next frame
  Ref<Running> routine{};  // until that one has ended; goes on at once when it has already
  bool frameEnd = false;   // until this frame has been drawn
};
static_assert(std::is_trivially_copyable_v<Wait>, "g++ 12 destroys the members of a yielded aggregate twice");

class Routine {
 public:
  struct promise_type {
    Wait wait;
    std::exception_ptr failure;
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    std::suspend_always yield_value(Wait w) { return wait = w, std::suspend_always{}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }
  };
  explicit Routine(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  Routine& operator=(Routine&& other) noexcept { return std::swap(handle_, other.handle_), *this; }
  ~Routine() {
    if (handle_) handle_.destroy();
  }
  // One step. Null when the routine has ended; what it threw has been logged, with its owner's class.
  const Wait* step(const Tracked* owner = nullptr) {
    handle_.resume();
    if (!handle_.done()) return &handle_.promise().wait;
    if (auto failure = std::exchange(handle_.promise().failure, {})) report(failure, owner);
    return nullptr;
  }

 private:
  static void report(const std::exception_ptr& failure, const Tracked* owner);
  std::coroutine_handle<promise_type> handle_;
};

// What a routine is given must live as long as the routine: values, or objects of the tree.
template <class T>
concept Kept = (!std::is_reference_v<T> && !std::same_as<std::remove_cv_t<T>, std::string_view>) ||
               std::convertible_to<std::remove_reference_t<T>*, const Tracked*>;

struct Running : Tracked {
  Running(const Tracked* owner, Routine routine) : owner(owner), routine(std::move(routine)) {}
  Ref<const Tracked> owner;
  Routine routine;
  Wait wait{};
  std::int64_t frame = 0;
  bool ended = false;
};

// All routines of the tree. One may start others, stop itself, or hide and destroy its own object while
// it runs: it goes on to its next wait and is dropped only then.
class Routines {
 public:
  // Takes the first step inside the call. An empty owner stands for none: the routine ends by itself.
  Ref<Running> start(const Tracked* owner, Routine routine);
  static void stop(const Ref<Running>& routine) {
    if (routine) routine->ended = true;
  }
  void stopAll(const Tracked* owner);

  void beginFrame() { ++frame_; }
  void run(float seconds);
  void runFrameEnd();
  // Ends those whose owner goes now, and drops them with all that they hold.
  void dropResting();
  std::size_t size() const { return running_.size(); }
  // Whether an owner's routines take no step now. The tree sets it.
  bool (*rests)(const Tracked& owner) = [](const Tracked&) { return false; };
  void clear() { running_.clear(); }

 private:
  static bool waits(const Running& running) { return running.wait.routine && !running.wait.routine->ended; }
  void step(Running& running);
  void dropEnded();

  std::vector<std::unique_ptr<Running>> running_;
  std::int64_t frame_ = 0;
};

}  // namespace platform

template <class... Args>
struct std::coroutine_traits<platform::Routine, Args...> {
  static_assert((platform::Kept<Args> && ...),
                "a routine takes values: no reference, no string_view, and it is no lambda");
  using promise_type = platform::Routine::promise_type;
};
