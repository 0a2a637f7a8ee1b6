/*
 * Runs queued jobs on worker threads. Under the mutex, queue puts a job at the back of the deque
 * and wakes one worker, which takes from the front and runs the job with the lock released. Stop
 * raises the flag, drops what waits and joins the threads; SetThreadsMax goes through Stop before
 * it starts new ones.
 */
#include "framework/core/thread_pool.h"

KNOWN(QRVFW::Thread::ThreadPool)

namespace QRVFW::Thread {

void ThreadPool::queue(std::function<void()> job) {
  auto pool = Instance();
  if (!pool) return platform::Log::error("[ThreadPool] : a job was dropped, since there is no pool");
  std::lock_guard lock(pool->mutex_);
  pool->methods_.push_back(std::move(job));
  pool->changed_.notify_one();
}

void ThreadPool::threadWork() {
  std::unique_lock lock(mutex_);
  while (true) {
    changed_.wait(lock, [this] { return threadStopFlag_ || !methods_.empty(); });
    if (threadStopFlag_) return;
    // Counted before the lock is let go, so a job that has left the deque already shows as
    // running.
    ++execProcessNum_;
    auto job = std::move(methods_.front());
    methods_.pop_front();
    lock.unlock();
    auto report = [](const std::string& source, const char* message) {
      platform::Log::error("[ThreadPool] : \nSource :" + source + "\nMessage :" + message + "\n");
    };
    try {
      job();
    } catch (const std::exception& error) {
      report(platform::className(typeid(error)), error.what());
    } catch (...) {
      report("", "unknown exception");
    }
    job = nullptr;  // completes a result that the job left open
    --execProcessNum_;
    lock.lock();
  }
}

void ThreadPool::SetThreadsMax(int count) {
  if (!IsProcessDone()) platform::Log::error("[ThreadPool] : 実行中の処理があります。実行を強制停止します。");
  Stop();
  threadsMax_ = count;
  stopped_ = false;
  for (int i = 0; i < count; ++i) thread_.emplace_back([this] { threadWork(); });
}

void ThreadPool::Stop() {
  // Emptied after the lock is released, because destroying a job runs code of its captures, such
  // as the deleter that marks its result as failed.
  std::deque<std::function<void()>> dropped;
  {
    std::lock_guard lock(mutex_);
    threadStopFlag_ = true;
    dropped.swap(methods_);
    changed_.notify_all();
  }
  dropped.clear();
  for (auto& thread : thread_) thread.join();
  thread_.clear();
  threadsMax_ = 0;
  // Lowered after the joins, or a worker that was still busy would miss it and wait on.
  threadStopFlag_ = false;
  stopped_ = true;
}

std::int64_t ThreadPool::GetWaitProcessNum() {
  std::lock_guard lock(mutex_);
  return static_cast<std::int64_t>(methods_.size());
}

}  // namespace QRVFW::Thread
