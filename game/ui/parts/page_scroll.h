#pragma once

#include <vector>

#include "framework/ui/reuse_scroll.h"
#include "platform/ui/controls/scroll_view.h"

// Snap a scroll view to whole pages: the active children of its content.
class PageScrollBase : public platform::Component,
                       public platform::BeginDragHandler,
                       public platform::DragHandler,
                       public platform::EndDragHandler,
                       public platform::WheelHandler {
 public:
  // Refused, and the page stays, while the view still moves quickly.
  int PageNext();
  int PagePrev();
  int SetPage(int page);
  int PageNum() const { return page_num; }
  int PageMax() const { return page_num_max; }
  bool IsMove() const { return _is_drag; }

  void onBeginDrag(platform::PointerEvent&) override { _is_drag = true; }
  void onDrag(platform::PointerEvent&) override {}
  void onEndDrag(platform::PointerEvent& event) override;
  void onWheel(int notches) override;

 protected:
  virtual int wrapped(int page) const = 0;
  // The page that a release is measured from, as a position among the children.
  virtual int reference() const = 0;

  float position() const { return _scroll->normalizedPosition()[axis()]; }
  void setPosition(float position) { _scroll->setNormalizedPosition(axis(), position); }
  // Of a child among all pages; 0 with a single one.
  float positionOf(int child) const;
  // How many pages the view has moved on from one.
  int pagesFrom(int child) const;
  void snapTo(float target);
  std::vector<platform::Node*> pages() const;

  platform::Ref<platform::ScrollView> _scroll;
  int direction_type = 0;
  float page_overwrite_speed = 0.02f, scroll_time = 0.3f, scroll_page_threshold = 0.3f,
        scroll_flick_speed = 20;
  int page_num = 0, page_num_max = 0;
  float tgt_v = 0;
  bool _is_drag = false;

 private:
  int axis() const { return direction_type != 0; }
};

// Optionally goes on from the last page to the first.
class SimplePageScroll final : public PageScrollBase {
 public:
  FIELDS(_scroll, loop, direction_type, page_overwrite_speed, scroll_time, scroll_page_threshold,
         scroll_flick_speed)
  void Reset();
  void Jump();
  void awake() override;
  void update() override;

 private:
  int wrapped(int page) const override;
  int reference() const override { return page_num; }
  bool loop = false;
};

// An endless round: the page that is seen always stands in the middle of the content. Call Reset after the
// pages have changed.
class SimplePageScrollLoop final : public PageScrollBase {
 public:
  FIELDS(_scroll, direction_type, page_overwrite_speed, scroll_time, scroll_page_threshold,
         scroll_flick_speed)
  void Reset();
  void Clear();
  void Jump();
  void update() override;

 private:
  int wrapped(int page) const override;
  int reference() const override { return childOf(now_page); }
  int childOf(int page) const;
  void reorder();
  int now_page = 0;
  std::vector<platform::Ref<platform::Node>> object_list;
};

namespace Vexa::Common::UI {

// A second control beside the scroll bar of a recycling list, with a handle as long as the part that is seen.
class ScrollSlider final : public platform::Component {
 public:
  FIELDS(vscroll, vslider, sliderRectTransform, handleRectTransform, reuseScroll)
  void setUp(int count);
  void start() override;
  void update() override;

 private:
  platform::Ref<platform::ScrollBar> vscroll;
  platform::Ref<platform::Slider> vslider;
  platform::Ref<platform::Rect> sliderRectTransform, handleRectTransform;
  platform::Ref<QRVFW::uGUI::ReuseScroll> reuseScroll;
};

}  // namespace Vexa::Common::UI
