/*
 * Keeps a strip of days aligned: day n rests at content x = -232 * n. Each frame update() calls
 * snap() and then animate(), and isAnimation decides which of the two acts, so they can share
 * time, the blend factor of moveTowards(). A drag or a new scroll sets time back to 0.
 */
#include "game/training/calendar/days/schedule_scroll.h"

#include "platform/core/clock.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::Training::Calendar::ScheduleScrollRect)

namespace Vexa::Scenes::Training::Calendar {

void ScheduleScrollRect::SetDays(int count) {
  days_ = count;
  content()->rect()->setWidth(viewport()->rect()->width() +
                              static_cast<float>(std::max(count - 1, 0)) * contentWidth_);
}

int ScheduleScrollRect::Day() const {
  // The content moves left, so x is negative: at -500, 500 / 232 is about 2.16, which gives day 2.
  int nearest = static_cast<int>(std::lround(-contentPosition().x / contentWidth_));
  return std::clamp(nearest, 0, std::max(days_ - 1, 0));
}

void ScheduleScrollRect::MoveScrollBlockPos(int day) {
  stopMovement();
  targetX = static_cast<float>(-day) * contentWidth_;
  setContentPosition({targetX, contentPosition().y});
}

void ScheduleScrollRect::MoveScrollBlockPosAnimation(int day, platform::Callback<> done) {
  stopMovement();
  onFinishedScrollAnimation = std::move(done);
  isAnimation = true;
  animationTgtX = static_cast<float>(-day) * contentWidth_;
  time = 0;
}

void ScheduleScrollRect::update() {
  float seconds = platform::Clock::delta();
  snap(seconds);
  animate(seconds);
}

void ScheduleScrollRect::snap(float seconds) {
  constexpr float kSlow = 300;
  // After a flick the content coasts until it is slower than kSlow. time stands still meanwhile,
  // so the blend starts from the 0 that onEndDrag() set.
  if (isDrag || isAnimation || std::abs(velocity().x) >= kSlow) return;
  stopMovement();
  targetX = static_cast<float>(-Day()) * contentWidth_;
  time += seconds;
  moveTowards(targetX);
}

void ScheduleScrollRect::animate(float seconds) {
  constexpr float kThere = 0.01f;
  if (!isAnimation) return;
  time += 2 * seconds;
  moveTowards(animationTgtX);
  // A drag counts as arrival, wherever the content is.
  if (!isDrag && std::abs(contentPosition().x - animationTgtX) > kThere) return;
  isAnimation = false;
  // Emptied before the call, because the callback may start the next scroll and store its own
  // callback here.
  std::exchange(onFinishedScrollAnimation, nullptr)();
}

void ScheduleScrollRect::moveTowards(float x) {
  platform::Vec2 now = contentPosition();
  // Blends from the present position, not the starting one, and lands exactly on x once time
  // reaches 1: after a second in snap(), half a second in animate().
  if (now.x != x) setContentPosition({glm::mix(now.x, x, std::min(time, 1.f)), now.y});
}

void ScheduleScrollRect::onBeginDrag(platform::PointerEvent& event) {
  ScrollView::onBeginDrag(event);
  isDrag = true;
}

void ScheduleScrollRect::onEndDrag(platform::PointerEvent& event) {
  isDrag = false;
  time = 0;
  ScrollView::onEndDrag(event);
}

void ScheduleScrollRect::onWheel(int notches) {
  if (onFinishedScrollAnimation) return;  // the calendar moves by itself, and somebody waits for it
  // Counting from the goal of a running scroll lets quick notches add up: from day 3, two of them
  // lead to 5 even while Day() still says 3.
  int day = isAnimation ? static_cast<int>(std::lround(-animationTgtX / contentWidth_)) : Day();
  MoveScrollBlockPosAnimation(std::clamp(day + notches, 0, std::max(days_ - 1, 0)), {});
}

}  // namespace Vexa::Scenes::Training::Calendar
