/*
 * Turns the device's display area into a box measured from the lower edge, and keeps a rectangle's
 * anchors inside it as fractions of the display.
 */
#include "game/common/safe_area.h"

#include "platform/services/device.h"

KNOWN(SafeAreaAnchor)

namespace Vexa::Util::SafeArea {

using platform::DeviceService;
using platform::Vec2;

platform::Box Manager::GetSafeArea() {
  platform::Box area = DeviceService::get().displayArea();
  // On a display 1000 high, an area from 100 to 950 gets y = 50; its height stays 850.
  area.y = DeviceService::get().displaySize().y - area.top();  // it counts from the upper corner
  return area;
}

void Manager::SetSafeAreaAnchor(const platform::Ref<platform::Rect>& target) {
  Vec2 display = DeviceService::get().displaySize();
  platform::Box area = GetSafeArea();
  // Without a target or a display size the anchors stay as they are, which also keeps the
  // divisions below from dividing by 0.
  if (!target || display.x <= 0 || display.y <= 0) return;
  Vec2 min = Vec2(area.x, area.y) / display, max = Vec2(area.right(), area.top()) / display;
  target->setAnchors(glm::clamp(target->lowerAnchor(), min, max),
                     glm::clamp(target->upperAnchor(), min, max));
}

}  // namespace Vexa::Util::SafeArea

void SafeAreaAnchor::awake() {
  if (!target) target = node().rect();
  SetAnchor();
}
