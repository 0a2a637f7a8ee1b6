#pragma once

#include <map>
#include <vector>

#include "game/training/calendar/days/schedule_item.h"

namespace Vexa::Scenes::Training::Calendar {

// The way from the day that was lived through to the next one.
class ScheduleLine final : public platform::Component {
 public:
  FIELDS(lineObjs)
  static platform::Ref<ScheduleLine> Create(const platform::Ref<platform::Node>& parent);
  // `size` is how many rows it crosses, from the upper one down; `rises` turns it round. Hidden when it is
  // too far.
  void SetLineSize(int size, bool rises);
  void ResetLine();

 private:
  std::vector<platform::Ref<platform::Node>> lineObjs;  // by the rows that each crosses
};

// A day: a column with all that could be done then.
class ScheduleCell final : public platform::Component {
 public:
  struct CellBase {
    FIELDS(baseObj, dayText)
    platform::Ref<platform::Node> baseObj;
    platform::Ref<platform::Text> dayText;
  };
  FIELDS(cellAnimator, cellBaseON, cellBaseOFF, nullBlockPosTrans, nullLinePosTrans)
  using Block = ScheduleItem::Block;
  using Blocks = std::vector<Block>;

  static platform::Ref<ScheduleCell> Create(const platform::Ref<platform::Node>& parent,
                                            const std::string& group);
  // `nextBlock` is what was done on the next day, or none.
  void SetData(const Blocks& blocks, const Block& nextBlock);
  static bool isToday(const Blocks& blocks);
  // The last of those that were lived through; none when the day hasn't come.
  static Block passedOf(const Blocks& blocks);
  void Entry() { cellAnimator->setTrigger("entry"); }
  // None for a row without a block.
  platform::Ref<ScheduleItem> GetBlockItem(int row) const;
  void setChapterID(int id);

 private:
  void addBlock(const Block& block, const Block& nextBlock);
  void drawLine(const Block& from, const Block& to);

  std::string groupName;
  std::map<int, platform::Ref<ScheduleItem>> scheduleBlockMap;  // by row
  platform::Ref<ScheduleLine> line_;
  platform::Ref<platform::Animator> cellAnimator;
  CellBase cellBaseON, cellBaseOFF;  // today's look, and the other days'
  std::vector<platform::Ref<platform::Node>> nullBlockPosTrans, nullLinePosTrans;  // by row
};

}  // namespace Vexa::Scenes::Training::Calendar
