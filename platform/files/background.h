#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace platform {

// One thread that does the file work nobody waits for, in the order of asking. Jobs must not throw.
class Background {
 public:
  static Background& files();
  void run(std::function<void()> job);
  // Returns once all has been done that was asked for before.
  void finish();

 private:
  Background() : thread_([this] { work(); }) {}
  ~Background();
  void work();

  std::mutex mutex_;  // guards all below
  std::condition_variable changed_;
  std::deque<std::function<void()>> jobs_;  // the first one runs
  bool ends_ = false;
  std::thread thread_;
};

}  // namespace platform
