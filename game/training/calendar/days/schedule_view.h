#pragma once

#include <deque>

#include "game/api/play/calendar.h"
#include "game/training/calendar/days/schedule_cell.h"
#include "game/training/calendar/days/schedule_scroll.h"

namespace Vexa::Scenes::Training::Calendar {

// The days of a chapter, side by side. It knows from the server's reply what comes next, what the AUTO mode
// may choose from, and which ways have just opened.
class ScheduleView final : public platform::Component {
 public:
  FIELDS(scrollRect)
  using Calendar = ::HttpRequest::Adv::SvAdvCalendar;
  using Block = ScheduleItem::Block;
  using Item = platform::Ref<ScheduleItem>;

  void Create(const Calendar& calendar, const std::string& group) { CreateCommon(calendar, group, false); }
  void UpdateBlockStatus(const Calendar& calendar) { CreateCommon(calendar, {}, true); }
  // `isUpdate` keeps the columns.
  void CreateCommon(const Calendar& calendar, const std::string& group, bool isUpdate);

  // None when there is nothing to do next.
  const Block& autoNextBlockData() const { return autoNextBlockData_; }
  Item autoNextBlockItem() const { return itemOf(autoNextBlockData_); }
  // All that can be chosen now.
  const std::vector<Block>& autoPlayBlockDataList() const { return autoPlayBlockDataList_; }
  std::vector<Item> autoPlayBlockItemList() const;
  bool isFirstBlock() const { return autoNextBlockData_ && autoNextBlockData_->x == 0; }
  // None where nothing stands.
  Item GetBlockItem(int day, int row) const;
  platform::Ref<ScheduleScrollRect> scroll() const { return scrollRect; }

  // The days come in, one by one, or with `isSkip` all at once.
  void StartEntry(bool isSkip, platform::Callback<> done);
  // Shows one after the other what has opened, and then the next day.
  void StartRouteOpenAnimation(platform::Callback<> done);
  void AutoScrollNextDay(platform::Callback<> done);

  void destroy() override;

 private:
  void fillDays(const Calendar& calendar, const std::string& group);
  void SetAutoNextBlock(const Calendar& calendar);
  void SetOpenBlock(const Calendar& calendar);
  platform::Routine enterDays(bool isSkip, platform::Callback<> done);
  int nextDay() const { return autoNextBlockData_ ? autoNextBlockData_->x : lastDay_; }
  Item itemOf(const Block& block) const { return block ? GetBlockItem(block->x, block->y) : nullptr; }

  platform::Ref<ScheduleScrollRect> scrollRect;
  platform::Ref<UI::MaskView> mask;                     // while ways open
  std::map<int, platform::Ref<ScheduleCell>> blockMap;  // by day
  int lastDay_ = 0;
  Block autoNextBlockData_;
  std::vector<Block> autoPlayBlockDataList_;
  std::deque<Block> nowOpenBlockList;
};

}  // namespace Vexa::Scenes::Training::Calendar
