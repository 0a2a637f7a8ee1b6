#pragma once

#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::Training::Calendar {

// Scrolls the calendar and always comes to rest on a day.
class ScheduleScrollRect final : public platform::ScrollView, public platform::WheelHandler {
 public:
  MEMBERS_AFTER(ScrollView, contentWidth)

  // The first of them stands where the content begins, and so can the last.
  void SetDays(int count);
  void MoveScrollBlockPos(int day);
  // A finger on the calendar ends it at once. `done` is called in any case.
  void MoveScrollBlockPosAnimation(int day, platform::Callback<> done);
  // The one at rest, or the nearest.
  int Day() const;

  void update() override;
  void onBeginDrag(platform::PointerEvent& event) override;
  void onEndDrag(platform::PointerEvent& event) override;
  void onWheel(int notches) override;

 private:
  void snap(float seconds);
  void animate(float seconds);
  void moveTowards(float x);

  float contentWidth_ = 232;  // of a day
  int days_ = 0;
  float targetX = 0, animationTgtX = 0;
  float time = 0;  // how far it is on its way, 0 to 1
  bool isDrag = false, isAnimation = false;
  platform::Callback<> onFinishedScrollAnimation;
};

}  // namespace Vexa::Scenes::Training::Calendar
