/*
 * Carries calls from other threads to the one that calls `deliver`, and counts the work still
 * under way. One mutex guards both the list and the count; `post` and the end of a `Work` wake
 * whoever sleeps in `waitForWork`.
 */
#include "platform/core/outside.h"

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <utility>
#include <vector>

#include "platform/core/log.h"

namespace platform {
namespace {

struct Shared {
  std::mutex mutex;
  std::condition_variable changed;
  std::vector<std::function<void()>> posted;
  int work = 0;
};
// Never destroyed: threads may still report while the program ends.
Shared& shared() {
  static Shared& instance = *new Shared;
  return instance;
}

}  // namespace

void Outside::post(std::function<void()> run) {
  std::lock_guard lock(shared().mutex);
  shared().posted.push_back(std::move(run));
  shared().changed.notify_all();
}

void Outside::deliver() {
  std::vector<std::function<void()>> posted;
  {
    // Only the swap happens under the lock. A run may therefore call `post` itself, and what it
    // adds waits for the next `deliver`.
    std::lock_guard lock(shared().mutex);
    posted.swap(shared().posted);
  }
  for (auto& run : posted) {
    try {
      run();
    } catch (...) {
      Log::exception("a report from outside");
    }
  }
}

Outside::Work::Work() {
  std::lock_guard lock(shared().mutex);
  ++shared().work;
}

Outside::Work::~Work() {
  std::lock_guard lock(shared().mutex);
  --shared().work;
  shared().changed.notify_all();
}

int Outside::workUnderWay() {
  std::lock_guard lock(shared().mutex);
  return shared().work;
}

void Outside::waitForWork(double seconds) {
  std::unique_lock lock(shared().mutex);
  // The condition is checked before sleeping, so a report posted earlier ends the wait at once.
  shared().changed.wait_for(lock, std::chrono::duration<double>(seconds),
                            [] { return !shared().posted.empty() || shared().work == 0; });
}

}  // namespace platform
