#include "app/pace.h"

#include <thread>

#include "platform/core/clock.h"
#include "platform/core/outside.h"

double Pace::next() {
  using Seconds = std::chrono::duration<double>;
  auto after = [&](double seconds) {
    return last_ + std::chrono::duration_cast<Clock::duration>(Seconds(seconds));
  };
  constexpr double kLeast = 1 / 120.;
  constexpr int kSteps = 4;
  bool isEarly = early_ > 0 && early_--;
  auto planned = std::max(after(isEarly ? kLeast : 1.0 / platform::Clock::targetFrameRate()), Clock::now());
  std::this_thread::sleep_until(std::min(after(kLeast), planned));
  if (platform::Outside::workUnderWay() > 0)
    platform::Outside::waitForWork(Seconds(planned - Clock::now()).count());
  else
    std::this_thread::sleep_until(planned);
  if (Clock::now() < planned) early_ = kSteps;
  // It takes a moment to wake up. Counted from there, the frames would drift past those of the display.
  auto now = std::min(Clock::now(), planned);
  return Seconds(now - std::exchange(last_, now)).count();
}
