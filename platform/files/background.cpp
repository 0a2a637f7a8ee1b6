/*
 * Runs jobs on its own threads through one queue. run() appends a job, a worker takes the front
 * one and calls it without holding the lock, and finish() waits until none is queued or running.
 */
#include "platform/files/background.h"

namespace platform {

Background& Background::files() {
  static Background background(1);
  return background;
}

Background& Background::pictures() {
  static Background background(3);
  return background;
}

Background::Background(int threads) {
  for (int i = 0; i < threads; ++i) threads_.emplace_back([this] { work(); });
}

void Background::run(std::function<void()> job) {
  std::lock_guard lock(mutex_);
  jobs_.push_back(std::move(job));
  // Workers and callers of finish() wait on the same condition, so waking just one could miss the
  // worker.
  changed_.notify_all();
}

void Background::finish() {
  std::unique_lock lock(mutex_);
  changed_.wait(lock, [this] { return jobs_.empty() && running_ == 0; });
}

Background::~Background() {
  {
    std::lock_guard lock(mutex_);
    ends_ = true;
    changed_.notify_all();
  }
  for (auto& thread : threads_) thread.join();
}

void Background::work() {
  std::unique_lock lock(mutex_);
  for (;;) {
    changed_.wait(lock, [this] { return ends_ || !jobs_.empty(); });
    // When ends_ is set, jobs still queued run first; a worker leaves once the queue is empty.
    if (jobs_.empty()) return;
    auto job = std::move(jobs_.front());
    jobs_.pop_front();
    ++running_;
    lock.unlock();
    job();
    job = nullptr;  // what it holds goes before it counts as done
    lock.lock();
    --running_;
    changed_.notify_all();
  }
}

}  // namespace platform
