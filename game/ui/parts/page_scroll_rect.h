#pragma once

#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::MiniGame::MGDeck {

// Always comes to rest on a whole page. A page is a cell of the grid that its content has.
class PageScrollRect final : public platform::ScrollView, public platform::WheelHandler {
 public:
  int PrevPageIndex() const { return -prevPageIndex; }  // the page, from 0
  int PageMax = 0;                                      // the last one
  platform::Callback<> onBackedAct, onNextAct;          // after a drag

  // The callers hide their arrows where there is no further page.
  void OnNextPage() { turn(prevPageIndex - 1); }
  void OnBackPage() { turn(prevPageIndex + 1); }
  void JumpPage(int page);

  void awake() override;
  void onBeginDrag(platform::PointerEvent& event) override;
  void onDrag(platform::PointerEvent& event) override;
  void onEndDrag(platform::PointerEvent& event) override;
  void onWheel(int notches) override;

 private:
  void turn(int index);
  void moveTo(int index);
  void OnUpdatePos(float x);
  float x() const;

  int prevPageIndex = 0;  // the content goes to the left: 0, -1, -2...
  float pageWidth = 0, flick_ = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MGDeck
