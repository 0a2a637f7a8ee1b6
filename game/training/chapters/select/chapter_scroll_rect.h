#pragma once

#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::Training::ChapterSelect {

// The grid of chapters. It follows a finger along one axis and comes to rest on whole cells; four columns and
// two rows are in view.
//
// Its content hangs from the first row and begins at the last one: y 0 shows the last row on top. So the
// index of what stands in the upper left corner is 0 or negative on both axes.
class ChapterScrollRect final : public platform::ScrollView, public platform::WheelHandler {
 public:
  FIELDS_AFTER(platform::ScrollView, contentWidth, contentHeight)
  using Vec2 = platform::Vec2;

  // Shows the first cell.
  void setItemCount(int x, int y);
  void addNext() { itemCount.x += 1; }  // one more column
  Vec2 getMaxIndex() const { return itemCount; }
  int getIndexX(float pos) const { return index(pos, contentSize.x, itemCount.x); }
  int geIndexY(float pos) const { return index(pos, contentSize.y, itemCount.y); }
  // Whether a cell is out of view, and which index would bring it to the corner.
  bool isXover(int x) const { return x < index_X - 3 || x > index_X; }
  bool isYover(int y) const { return y > index_Y + 1 || y < index_Y; }
  Vec2 getScreenBias(int column, int row) const {
    return {static_cast<float>(-column), -(itemCount.y - 1 - static_cast<float>(row))};
  }
  // Brings a cell into view.
  void clipScreen(int column, int row);

  void awake() override;
  void update() override;
  void onDrag(platform::PointerEvent& event) override;
  void onBeginDrag(platform::PointerEvent& event) override;
  void onEndDrag(platform::PointerEvent& event) override;
  void onWheel(int notches) override;

 private:
  static int index(float pos, float length, float count);
  // Puts a cell into the corner; the last half of the way is seen.
  void bring(int axis, int place, int from);
  // Moves one axis towards its cell.
  void snap(int axis, bool isDrag, float cell);

  float contentWidth = 328, contentHeight = 196;  // of a cell
  Vec2 contentSize{328, 196}, itemCount{1, 1};
  Vec2 target{0}, time{0};  // where it comes to rest, and how long it has been on its way
  Vec2 pressed{0};
  bool isDragX = false, isDragY = false;  // the finger moves along this axis
  int index_X = 0, index_Y = 0;
};

}  // namespace Vexa::Scenes::Training::ChapterSelect
