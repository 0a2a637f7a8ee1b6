#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace platform {

// Threads that do what the frame doesn't wait for, in the order of asking. Jobs must not throw.
class Background {
 public:
  static Background& files();     // one thread, so one job after the other
  static Background& pictures();  // unpacks them; jobs run side by side
  void run(std::function<void()> job);
  // Returns once all has been done that was asked for before.
  void finish();

 private:
  explicit Background(int threads);
  ~Background();
  void work();

  std::mutex mutex_;  // guards all below
  std::condition_variable changed_;
  std::deque<std::function<void()>> jobs_;  // those that wait
  int running_ = 0;
  bool ends_ = false;
  std::vector<std::thread> threads_;
};

}  // namespace platform
