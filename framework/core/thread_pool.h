#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <variant>

#include "framework/core/singleton.h"
#include "platform/core/outside.h"

namespace QRVFW::Thread {

// What a job gives. The main thread asks it once a frame, from a routine:
//   auto parsed = ThreadPool::Invoke([text] { return parse(text); });
//   while (!parsed->isCompleted()) co_yield Wait{};
// Every job completes. One that threw or was dropped has failed, and its result is empty.
template <class T = void>
class AsyncResult {
 public:
  using Value = std::conditional_t<std::is_void_v<T>, std::monostate, T>;
  bool isCompleted() const { return state_ != State::Running; }
  bool isFailed() const { return state_ == State::Failed; }
  const Value& result() const {
    static const Value kEmpty{};
    return state_ == State::Done ? result_ : kEmpty;
  }

 private:
  friend class ThreadPool;
  enum class State { Running, Done, Failed };
  std::atomic<State> state_ = State::Running;
  Value result_{};
};

// The one pool of worker threads. Jobs run in the order of asking, up to four at a time, and capture values
// only: nothing of the object tree.
class ThreadPool : public Common::Singleton<ThreadPool> {
 public:
  static constexpr int THREADPOOL_DEFAULT_THREADS_MAX = 4;

  template <class Job>
  static auto Invoke(Job job) {
    using Result = AsyncResult<std::invoke_result_t<Job>>;
    auto result = std::make_shared<Result>();
    // Travels with the job; whatever way that ends, the result is completed.
    std::shared_ptr<Result> end(result.get(), [result](Result*) {
      auto running = Result::State::Running;
      result->state_.compare_exchange_strong(running, Result::State::Failed);
    });
    queue([work = platform::Outside::Work(), end = std::move(end), job = std::move(job)]() mutable {
      if constexpr (std::is_void_v<std::invoke_result_t<Job>>)
        job();
      else
        end->result_ = job();
      end->state_ = Result::State::Done;
    });
    return result;
  }

  // Waits for the jobs that run, drops those that wait, and goes on with so many workers.
  void SetThreadsMax(int count);
  void Restart() { SetThreadsMax(threadsMax_); }
  void Stop();
  bool IsStop() const { return stopped_; }
  std::int64_t GetWaitProcessNum();
  std::int64_t GetExecuteProcessNum() const { return execProcessNum_; }
  bool IsProcessDone() { return GetWaitProcessNum() < 1 && GetExecuteProcessNum() < 1; }

  ~ThreadPool() override { Stop(); }
  void start() override { SetThreadsMax(THREADPOOL_DEFAULT_THREADS_MAX); }
  void quit() override { Stop(); }

 private:
  static void queue(std::function<void()> job);
  void threadWork();

  std::mutex mutex_;  // guards methods_ and threadStopFlag_
  std::condition_variable changed_;
  std::deque<std::function<void()>> methods_;
  bool threadStopFlag_ = false;
  std::atomic<std::int64_t> execProcessNum_ = 0;
  std::vector<std::thread> thread_;
  int threadsMax_ = 0;
  bool stopped_ = true;
};

}  // namespace QRVFW::Thread
