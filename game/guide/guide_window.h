#pragma once

#include "game/api/records/player_master.h"
#include "game/ui/parts/page_scroll.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Tutorial::GuideWindow::UI {

// Explains something in pictures, a page for each step of the guide. It can be closed once the last page has
// been seen.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  using GuideFormat = HttpRequest::Tutorial::SvTutorialGuideBase;
  using GuideList = std::vector<std::shared_ptr<const GuideFormat>>;
  FIELDS_AFTER(ContentViewBase, scroll, page_scroll, cell_tex, page_text, content_text, left_arrow,
               right_arrow)

  static platform::Ref<View> Create(const GuideList& list, platform::Callback<> closed);

  void LeftScroll() { turnTo(page_scroll->PagePrev()); }
  void RightScroll() { turnTo(page_scroll->PageNext()); }
  void destroy() override { releaseImages(); }

 private:
  void setUp(const GuideList& list);
  void turnTo(int page);
  void showPage();
  void releaseImages();

  platform::Ref<platform::ScrollView> scroll;
  platform::Ref<SimplePageScroll> page_scroll;
  platform::Ref<platform::Node> cell_tex;
  platform::Ref<platform::Text> page_text, content_text;
  platform::Ref<platform::Button> left_arrow, right_arrow;
  std::vector<std::string> text_list, img_list;  // by page
  int page_ = 0;
  bool holdsImages_ = false;
};

}  // namespace Vexa::Scenes::Tutorial::GuideWindow::UI
