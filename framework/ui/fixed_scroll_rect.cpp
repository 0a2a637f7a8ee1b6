/*
 * Draws a released scroll view towards the nearest page and reports that page. Positions fall
 * towards later pages on either axis: page 2 of size 300 lies at -600. A drag clears both report
 * flags, and update sets them again as it reports.
 */
#include "framework/ui/fixed_scroll_rect.h"

#include "framework/ui/reuse_scroll.h"
#include "platform/core/clock.h"

KNOWN(QRVFW::uGUI::FixedScrollRect)

namespace QRVFW::uGUI {

using platform::PointerEvent;

float FixedScrollRect::pageSize() {
  // Looked up until found; without it the size is 0 and update does nothing.
  if (!reuseScroll_) reuseScroll_ = component<ReuseScroll>();
  return reuseScroll_ ? reuseScroll_->Size() : 0;
}

void FixedScrollRect::SetPage(int index) { SetAnchoredPosition(-static_cast<float>(index) * pageSize()); }

float FixedScrollRect::Velocity() const { return scrolls(1) ? -velocity().y : velocity().x; }
float FixedScrollRect::AnchoredPosition() const {
  return scrolls(1) ? -contentPosition().y : contentPosition().x;
}
void FixedScrollRect::SetAnchoredPosition(float position) {
  setContentPosition(scrolls(1) ? platform::Vec2(0, -position) : platform::Vec2(position, 0));
}

void FixedScrollRect::update() {
  constexpr float kSlow = 200;  // units a second
  float size = pageSize();
  if (isDrag_ || !content() || size <= 0 || std::abs(Velocity()) > kSlow) return;
  float position = AnchoredPosition(), beyond = std::fmod(position, size), away = std::abs(beyond);
  // With size 300 and position -500, beyond is -200; being more than half a page, it rounds to
  // -600, page 2. A step of 0.02 seconds then goes a fifth of the way, to -520.
  float page = position - beyond + (away > size / 2 ? std::copysign(size, position) : 0);
  float next = position + (page - position) * std::min(platform::Clock::delta() * POWER, 1.f);
  if (next != position) SetAnchoredPosition(next);

  int index = -static_cast<int>(std::lround(page / size));
  if (!std::exchange(wasPageIndexDecided_, true)) onPageIndexDecided(index);
  if ((away < 1 || away > size - 1) && !std::exchange(stopNow_, true)) onScrollStopped(index);
}

void FixedScrollRect::onBeginDrag(PointerEvent& event) {
  ScrollView::onBeginDrag(event);
  stopNow_ = wasPageIndexDecided_ = false;
  isDrag_ = true;
}

void FixedScrollRect::onEndDrag(PointerEvent& event) {
  ScrollView::onEndDrag(event);
  isDrag_ = false;
}

}  // namespace QRVFW::uGUI
