/*
 * Builds a day's column in the calendar and the line that leads from it to the next day. SetData
 * chooses between today's look and the other one, makes an item for each block in its row, and
 * draws a line when the day was lived through and the next one is known. It can be called again
 * with new data, as it first clears away the former items and line. Rows count from the top and
 * index the lists of places from the template.
 */
#include "game/training/calendar/days/schedule_cell.h"

#include <algorithm>

#include "game/api/play/calendar.h"

KNOWN(Vexa::Scenes::Training::Calendar::ScheduleLine)
KNOWN(Vexa::Scenes::Training::Calendar::ScheduleCell)

namespace Vexa::Scenes::Training::Calendar {

using platform::Node;
using platform::Ref;
using QRVFW::uGUI::Manager;

// ---------------------------------------------------------------- the line to the next day

Ref<ScheduleLine> ScheduleLine::Create(const Ref<Node>& parent) {
  return Manager::Create<ScheduleLine>("Prefabs/UI/Calendar/line_item", {.root = parent});
}

void ScheduleLine::ResetLine() {
  for (auto& piece : lineObjs) piece->setActive(false);
}

void ScheduleLine::SetLineSize(int size, bool rises) {
  // The pieces are hidden first, so that at most one shows and a size outside the list shows none.
  ResetLine();
  if (size < 0 || size >= static_cast<int>(lineObjs.size())) return;
  lineObjs[size]->setActive(true);
  // The piece is drawn for a way down, and a negative height mirrors it for a way up.
  lineObjs[size]->setLocalScale({1, rises ? -1 : 1, 1});
}

// ---------------------------------------------------------------- the day

Ref<ScheduleCell> ScheduleCell::Create(const Ref<Node>& parent, const std::string& group) {
  auto cell = Manager::Create<ScheduleCell>("Prefabs/UI/Calendar/cell_schedule_item",
                                            {.root = parent, .group = group});
  if (cell) cell->groupName = group;
  return cell;
}

bool ScheduleCell::isToday(const Blocks& blocks) {
  return std::ranges::any_of(blocks, [](auto& block) { return ScheduleItem::IsSelectable(*block); });
}

ScheduleCell::Block ScheduleCell::passedOf(const Blocks& blocks) {
  Block passed;
  for (auto& block : blocks)
    if (ScheduleItem::IsPassed(*block)) passed = block;
  return passed;
}

void ScheduleCell::SetData(const Blocks& blocks, const Block& nextBlock) {
  cellBaseON.baseObj->setActive(isToday(blocks));
  cellBaseOFF.baseObj->setActive(!isToday(blocks));
  // Needs at least one block, as the day is read from the first. Days count from 0, so x = 0 is
  // shown as DAY 1.
  for (auto* base : {&cellBaseON, &cellBaseOFF})
    base->dayText->setText("DAY " + std::to_string(blocks.front()->x + 1));

  for (auto& [row, item] : scheduleBlockMap) item->node().remove();
  scheduleBlockMap.clear();
  for (auto& block : blocks) addBlock(block, nextBlock);

  if (line_) line_->node().remove();
  if (auto passed = passedOf(blocks); passed && nextBlock) drawLine(passed, nextBlock);
}

void ScheduleCell::addBlock(const Block& block, const Block& nextBlock) {
  // A negative row is left out quietly, while one beyond the template's places is logged. In both
  // cases the other blocks are still added.
  if (block->y < 0) return;
  if (block->y >= static_cast<int>(nullBlockPosTrans.size()))
    return platform::Log::error("the calendar has no row " + std::to_string(block->y));
  auto item = ScheduleItem::Create(nullBlockPosTrans[block->y], groupName);
  if (!item) return;
  item->SetData(block, nextBlock);
  scheduleBlockMap[block->y] = item;
}

void ScheduleCell::drawLine(const Block& from, const Block& to) {
  // The line hangs from the upper of the two rows. From row 2 to row 0 it is placed at row 0 with
  // size 2 and turned round; from 0 to 2 it has the same place and size but isn't turned.
  int row = std::min(from->y, to->y);
  if (row < 0 || row >= static_cast<int>(nullLinePosTrans.size())) return;
  line_ = ScheduleLine::Create(nullLinePosTrans[row]);
  if (line_) line_->SetLineSize(std::abs(from->y - to->y), to->y < from->y);
}

Ref<ScheduleItem> ScheduleCell::GetBlockItem(int row) const {
  auto found = scheduleBlockMap.find(row);
  return found == scheduleBlockMap.end() ? nullptr : found->second;
}

// Reaches only the items that exist now. SetData makes new ones whose chapter is -1 again, so this
// has to be called after it.
void ScheduleCell::setChapterID(int id) {
  for (auto& [row, item] : scheduleBlockMap) item->setChapterID(id);
}

}  // namespace Vexa::Scenes::Training::Calendar
