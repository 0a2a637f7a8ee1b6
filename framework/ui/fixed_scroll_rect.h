#pragma once

#include "platform/ui/controls/scroll_view.h"

namespace QRVFW::uGUI {

class ReuseScroll;

// The scroll view of a reusable list whose entries are pages: let go, it comes to rest on one of them.
class FixedScrollRect final : public platform::ScrollView {
 public:
  // Once for each drag: when it is clear which page it will be, and when the page has come to rest.
  platform::Callback<int> onPageIndexDecided, onScrollStopped;

  // Goes there at once.
  void SetPage(int index);
  bool IsDrag() const { return isDrag_; }
  void SetIsDrag(bool drag) { isDrag_ = drag; }
  // Along the axis; both fall towards later pages.
  float Velocity() const;
  float AnchoredPosition() const;
  void SetAnchoredPosition(float position);

  void update() override;
  void onBeginDrag(platform::PointerEvent& event) override;
  void onEndDrag(platform::PointerEvent& event) override;

 private:
  static constexpr float POWER = 10;  // of the way that is left, in a second

  float pageSize();
  platform::Ref<ReuseScroll> reuseScroll_;
  bool isDrag_ = false, stopNow_ = false, wasPageIndexDecided_ = false;
};

}  // namespace QRVFW::uGUI
