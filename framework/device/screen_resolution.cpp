/*
 * Keeps the drawn size of the start as the base for scaling and for turning device rectangles into
 * drawn pixels. setResolution waits until recordSize has stored that base, so a scale may be asked
 * for at any time. Apart from this, update compares sizes frame by frame.
 */
#include "framework/device/screen_resolution.h"

#include "framework/device/native_plugin.h"
#include "platform/render/window.h"

KNOWN(QRVFW::Common::ScreenResolution::Manager)

namespace QRVFW::Common::ScreenResolution {

using platform::Box;
using platform::Vec2;
using platform::Wait;
using platform::Window;

void Manager::OnSingletonAwake() {
  Window::setFullScreen(isFullScreen);
  startRoutine(recordSize());
}

platform::Routine Manager::recordSize() {
  co_yield Wait{UPDATE_SIZE_WAIT_TIME};
  Vec2 size = Window::drawnSize();
  originalLengthShort_ = static_cast<int>(std::min(size.x, size.y));
  originalLengthLong_ = static_cast<int>(std::max(size.x, size.y));
}

platform::Routine Manager::setResolution(float width, float height) {
  while (originalLengthLong_ == 0) co_yield Wait{};
  // Scales the first size and not the present one, so asking for 0.5 twice gives 667 from 1334
  // both times.
  Window::setDrawnSize(glm::trunc(Vec2(OriginalWidth() * width, OriginalHeight() * height)));
}

void Manager::update() {
  Vec2 size = Window::drawnSize();
  if (std::exchange(previous_, size) != size)
    onScreenResolutionChanged(static_cast<int>(size.x), static_cast<int>(size.y));
}

bool Manager::IsPortraitNow() const {
  Vec2 display = NativePlugin::ScreenInfo::GetNativeSize();
  return display.x < display.y;
}
float Manager::CurrentWidthScale() const {
  return originalLengthLong_ ? Window::drawnSize().x / static_cast<float>(OriginalWidth()) : 0;
}
float Manager::CurrentHeightScale() const {
  return originalLengthLong_ ? Window::drawnSize().y / static_cast<float>(OriginalHeight()) : 0;
}

Box Manager::RenderingArea() const {
  Box area = NativePlugin::ScreenInfo::GetNativeSafeArea();
  float x = CurrentWidthScale(), y = CurrentHeightScale();
  // Turns the vertical axis over, hence the subtraction from the drawn height. Before the base is
  // known both scales are 0 and the box is empty.
  return {area.x * x, Window::drawnSize().y - area.top() * y, area.width * x, area.height * y};
}

Box Manager::SafeArea() const {
  Box area = RenderingArea();
  if (!iPhoneXEmulation) return area;
  // The notch and the bar at the lower edge, on a screen of 1125 x 2436.
  float width = area.width, height = area.height;
  if (IsPortraitNow()) return {0, height / 2436 * 102, width, height - height / 2436 * 234};
  // At 2436 x 1125 this gives {132, 63, 2172, 1062}.
  return {width / 2436 * 132, height / 1125 * 63, width - width / 2436 * 264, height - height / 1125 * 63};
}

}  // namespace QRVFW::Common::ScreenResolution
