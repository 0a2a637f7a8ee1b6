#pragma once

#include <deque>

#include "platform/core/callback.h"
#include "platform/core/component.h"
#include "platform/core/rect.h"

namespace platform {
class ScrollView;
}

namespace QRVFW::uGUI {

// What a cell is to its table, whatever it shows. Places are those of its rectangle in the content.
class TableCellBase : public platform::Component {
 public:
  int DataIndex = 0;  // the row it shows

  // Where it begins and ends along an axis, counted from the content's beginning: downwards, or to the right.
  float begin(int axis) const;
  float end(int axis) const { return begin(axis) + length(axis); }
  float length(int axis) const { return node().rect()->sizeDelta()[axis]; }
  void setBegin(int axis, float place);
  void setLength(int axis, float length);
};

// The table without its rows: it has just enough cells to fill the view, and those that scroll out come back
// at the other end.
class TableBase : public platform::Component {
 public:
  template <class T>
  using Ref = platform::Ref<T>;
  struct Padding {
    FIELDS(left, right, top, bottom)
    std::int32_t left = 0, right = 0, top = 0, bottom = 0;
  };
  enum class Direction : std::int32_t { Vertical, Horizontal };
  MEMBERS(padding, spacing, cellBase)

  // That of its scroll view; a table scrolls one way only.
  Direction ScrollDirection() const { return axis_ ? Direction::Vertical : Direction::Horizontal; }
  // A cell was made, for this row.
  platform::Callback<Ref<TableCellBase>, int> onCreate;
  // Removes all cells; the rows stay.
  void Clear();

  void start() override;

 protected:
  // How long a row is along the way of scrolling.
  virtual float CellSizeAtIndex(int index) const = 0;
  virtual int rowCount() const = 0;
  virtual void fill(TableCellBase& cell, int index) = 0;

  void UpdateContentSize();
  // Call it when the rows have changed.
  void UpdateContents();

  Padding padding_;
  float spacing_ = 0;
  Ref<platform::Node> cellBase_;

 private:
  void showView();
  void put(int index, float place, bool inFront);
  float firstPlace() const { return static_cast<float>(axis_ ? padding_.top : padding_.left); }

  Ref<platform::ScrollView> scroll_;
  int axis_ = 1;
  float contentLength_ = 0;                // as the template has it
  std::deque<Ref<TableCellBase>> cells_;   // in the order of their rows, without a gap
  std::vector<Ref<TableCellBase>> spare_;  // hidden
};

// Shows one row. A class of its own for each kind of row fills it.
template <class Row>
class TableViewCell : public TableCellBase {
 public:
  virtual void UpdateContent([[maybe_unused]] const Row& row, [[maybe_unused]] int index) {}
};

// A scrolling table whose rows may differ in length. A class of its own says how long they are, fills
// `tableData` and calls UpdateContents.
template <class Row>
class TableViewController : public TableBase {
 protected:
  std::vector<Row> tableData;

 private:
  int rowCount() const final { return static_cast<int>(tableData.size()); }
  void fill(TableCellBase& cell, int index) final {
    if (auto* typed = dynamic_cast<TableViewCell<Row>*>(&cell)) typed->UpdateContent(tableData[index], index);
  }
};

}  // namespace QRVFW::uGUI
