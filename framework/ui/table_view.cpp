/*
 * Fills a scroll view with a short run of cells and uses them again as the view moves. Scrolling
 * leads to showView, which moves cells that left the view to spare_, starts a new run if none is
 * left and lengthens it at both ends through put. UpdateContents is the way in after a change of
 * rows: it sets the content's length, then empties the run so that each cell is filled anew.
 */
#include "framework/ui/table_view.h"

#include "framework/ui/manager.h"
#include "platform/ui/controls/scroll_view.h"

namespace QRVFW::uGUI {

using platform::Node;
using platform::Ref;
using platform::ScrollView;
using platform::Vec2;

// ---------------------------------------------------------------- cells

float TableCellBase::begin(int axis) const {
  platform::Box box = node().rect()->box();
  Vec2 place = node().rect()->anchoredPosition();
  return axis ? -(place.y + box.top()) : place.x + box.x;
}

void TableCellBase::setBegin(int axis, float place) {
  Vec2 position = node().rect()->anchoredPosition();
  // Moves by the difference, so the pivot does not matter; y grows upwards, so going from 30 to 50
  // lowers it by 20.
  position[axis] += (place - begin(axis)) * (axis ? -1.f : 1.f);
  node().rect()->setAnchoredPosition(position);
}

void TableCellBase::setLength(int axis, float length) {
  Vec2 size = node().rect()->sizeDelta();
  size[axis] = length;
  node().rect()->setSizeDelta(size);
}

// ---------------------------------------------------------------- the table

void TableBase::start() {
  // UpdateContents may have come first; a second run would add the listener twice.
  if (scroll_) return;
  scroll_ = component<ScrollView>();
  if (!scroll_) return platform::Log::error("a table needs a scroll view: " + node().path());
  axis_ = scroll_->scrolls(1);
  scroll_->setScrolls(axis_ == 0, axis_ == 1);
  contentLength_ = scroll_->content()->rect()->box().size()[axis_];
  scroll_->onValueChanged().add({this, [this](Vec2) { showView(); }});
}

void TableBase::Clear() {
  if (scroll_)
    for (Node* child : std::vector(scroll_->content()->children())) child->remove();
  cells_.clear();
  spare_.clear();
}

void TableBase::UpdateContentSize() {
  float length = static_cast<float>(axis_ ? padding_.top + padding_.bottom : padding_.left + padding_.right);
  for (int i = 0; i < rowCount(); ++i) length += CellSizeAtIndex(i) + (i > 0 ? spacing_ : 0);
  platform::Rect& rect = *scroll_->content()->rect();
  // With stretched anchors sizeDelta is only what comes on top of their span, so the template's
  // length is taken off.
  if (rect.lowerAnchor()[axis_] != rect.upperAnchor()[axis_]) length -= contentLength_;
  Vec2 size = rect.sizeDelta();
  size[axis_] = length;
  rect.setSizeDelta(size);
}

void TableBase::UpdateContents() {
  if (!scroll_) start();
  UpdateContentSize();
  spare_.insert(spare_.end(), cells_.begin(), cells_.end());
  cells_.clear();
  showView();
}

void TableBase::showView() {
  Vec2 content = scroll_->content()->rect()->anchoredPosition();
  float from = axis_ ? content.y : -content.x, to = from + node().rect()->box().size()[axis_];
  auto spare = [this](Ref<TableCellBase> cell) { spare_.push_back(cell); };
  while (!cells_.empty() && cells_.front()->end(axis_) < from) spare(cells_.front()), cells_.pop_front();
  while (!cells_.empty() && cells_.back()->begin(axis_) > to) spare(cells_.back()), cells_.pop_back();

  if (cells_.empty()) {
    // With rows of 50, spacing 10, padding 5 and a view from 120, rows 0 and 1 end at 55 and 115
    // and are passed; row 2 begins the run at 125.
    float place = firstPlace();
    int row = 0;
    for (; row < rowCount() && place + CellSizeAtIndex(row) < from; ++row)
      place += CellSizeAtIndex(row) + spacing_;
    if (row < rowCount() && place <= to) put(row, place, false);
  }
  while (!cells_.empty() && cells_.front()->DataIndex > 0 &&
         cells_.front()->begin(axis_) - spacing_ >= from) {
    int row = cells_.front()->DataIndex - 1;
    put(row, cells_.front()->begin(axis_) - spacing_ - CellSizeAtIndex(row), true);
  }
  while (!cells_.empty() && cells_.back()->DataIndex + 1 < rowCount() &&
         cells_.back()->end(axis_) + spacing_ <= to)
    put(cells_.back()->DataIndex + 1, cells_.back()->end(axis_) + spacing_, false);
  // Hidden only now, so that a cell used again in this pass is not switched off and on.
  for (auto& cell : spare_) cell->node().setActive(false);
}

void TableBase::put(int index, float place, bool inFront) {
  Ref<TableCellBase> cell;
  if (spare_.empty()) {
    cell = Manager::Create<TableCellBase>(cellBase_, {.root = scroll_->content()});
    if (!cell) throw std::runtime_error("a table without cells: " + node().path());
    onCreate(cell, index);
  } else {
    cell = spare_.back();
    spare_.pop_back();
    cell->node().setActive(true);
  }
  if (inFront)
    cells_.push_front(cell);
  else
    cells_.push_back(cell);
  cell->DataIndex = index;
  fill(*cell, index);
  // The length goes first: a new size moves the beginning unless the pivot lies there, and
  // setBegin puts that right.
  cell->setLength(axis_, CellSizeAtIndex(index));
  cell->setBegin(axis_, place);
}

}  // namespace QRVFW::uGUI
