#pragma once

#include <functional>

namespace platform {

// Where other threads meet the main one. Everything that comes from outside the frame (replies,
// downloads, finished jobs, messages of services) is posted here and runs at the start of the next frame.
class Outside {
 public:
  // From any thread.
  static void post(std::function<void()> run);
  // Runs what has been posted. The frame loop calls it.
  static void deliver();

  // Held while a request, a download or a job is under way, so that a stepped clock can wait for it.
  // May be made and dropped on any thread.
  class Work {
   public:
    Work();
    Work(const Work&) : Work() {}
    Work& operator=(const Work&) { return *this; }
    ~Work();
  };
  static int workUnderWay();
  // Sleeps until something has been posted or no work is under way, for at most `seconds`.
  static void waitForWork(double seconds);
};

}  // namespace platform
