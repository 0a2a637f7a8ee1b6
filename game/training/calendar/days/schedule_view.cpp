/*
 * Turns the server's calendar into columns of blocks, one per day, and moves the view through
 * them. CreateCommon() groups the blocks by day, picks the next block, and then queues the blocks
 * whose way has just opened. StartEntry() brings the columns in. StartRouteOpenAnimation() works
 * through the queue before it scrolls to the next day. Items are looked up through blockMap, so
 * the columns have to be filled before anything else is asked for.
 */
#include "game/training/calendar/days/schedule_view.h"

#include <algorithm>

#include "game/common/cues.h"
#include "game/common/sound.h"

KNOWN(Vexa::Scenes::Training::Calendar::ScheduleView)

namespace Vexa::Scenes::Training::Calendar {

using platform::Callback;
using platform::Wait;

// ---------------------------------------------------------------- the days

void ScheduleView::CreateCommon(const Calendar& calendar, const std::string& group, bool isUpdate) {
  if (!isUpdate) blockMap.clear();
  fillDays(calendar, group);
  // SetOpenBlock() needs both calls before it: it finds its items in the columns, and it falls
  // back on a sudden event where no next block was chosen.
  SetAutoNextBlock(calendar);
  SetOpenBlock(calendar);
}

void ScheduleView::fillDays(const Calendar& calendar, const std::string& group) {
  std::map<int, ScheduleCell::Blocks> days;
  for (auto& block : calendar.block_list)
    if (block) days[block->x].push_back(block);
  // Days count from 0, and gaps count too: blocks on days 0, 1 and 4 make a strip of 5 days.
  lastDay_ = days.empty() ? 0 : days.rbegin()->first;
  scrollRect->SetDays(lastDay_ + 1);
  for (auto& [day, blocks] : days) {
    auto& cell = blockMap[day];
    if (!cell) cell = ScheduleCell::Create(scrollRect->content(), group);
    // A column that could not be made stays in blockMap as an empty entry, which is why its
    // readers test the cell as well as the key.
    if (!cell) continue;
    auto tomorrow = days.find(day + 1);
    cell->SetData(blocks, tomorrow == days.end() ? nullptr : ScheduleCell::passedOf(tomorrow->second));
    cell->setChapterID(calendar.id);
  }
}

ScheduleView::Item ScheduleView::GetBlockItem(int day, int row) const {
  auto found = blockMap.find(day);
  return found == blockMap.end() || !found->second ? nullptr : found->second->GetBlockItem(row);
}

// ---------------------------------------------------------------- what comes next

// The uppermost of what can be chosen.
void ScheduleView::SetAutoNextBlock(const Calendar& calendar) {
  autoNextBlockData_ = nullptr;
  autoPlayBlockDataList_.clear();
  for (auto& block : calendar.block_list) {
    if (!block || !ScheduleItem::IsSelectable(*block)) continue;
    autoPlayBlockDataList_.push_back(block);
    // Strictly smaller, so of two blocks in the same row the one earlier in the list stays.
    if (!autoNextBlockData_ || block->y < autoNextBlockData_->y) autoNextBlockData_ = block;
  }
}

std::vector<ScheduleView::Item> ScheduleView::autoPlayBlockItemList() const {
  std::vector<Item> items;
  // Blocks without an item are left out, so indexes need not match those of
  // autoPlayBlockDataList_.
  for (auto& block : autoPlayBlockDataList_)
    if (auto item = itemOf(block)) items.push_back(item);
  return items;
}

// A sudden event comes on the day that has just passed.
void ScheduleView::SetOpenBlock(const Calendar& calendar) {
  nowOpenBlockList.clear();
  for (auto& line : calendar.line_list) {
    if (!line || !line->open_now) continue;
    auto opened = std::ranges::find_if(calendar.block_list,
                                       [&](auto& block) { return block && block->id == line->end_id; });
    // Blocks without an item do not enter the queue; StartRouteOpenAnimation() relies on this and
    // uses the item untested.
    if (opened == calendar.block_list.end() || !itemOf(*opened)) continue;
    itemOf(*opened)->enableLockIcon(true);
    nowOpenBlockList.push_back(*opened);
  }
  // With nothing to choose, the passed block of the latest day stands in: of passed blocks on days
  // 0, 1 and 2, the one on day 2.
  if (autoNextBlockData_ || !calendar.sudden_info) return;
  for (auto& block : calendar.block_list)
    if (block && ScheduleItem::IsPassed(*block) && (!autoNextBlockData_ || block->x > autoNextBlockData_->x))
      autoNextBlockData_ = block;
}

// ---------------------------------------------------------------- how it moves

void ScheduleView::StartEntry(bool isSkip, Callback<> done) {
  scrollRect->MoveScrollBlockPos(nextDay());
  startRoutine(enterDays(isSkip, std::move(done)));
}

platform::Routine ScheduleView::enterDays(bool isSkip, Callback<> done) {
  constexpr int kOneByOne = 5;
  constexpr float kStep = 0.1f, kAllAtOnce = 1;
  int count = 0;
  // A copy, since the routine pauses between columns and CreateCommon() may clear or extend the
  // map meanwhile.
  auto days = blockMap;
  for (auto& [day, cell] : days) {
    if (cell) cell->Entry();
    // Of 8 columns the first five start 0.1 s apart, each with a sound; the other three follow in
    // one go, and done() runs straight after.
    if (isSkip || ++count > kOneByOne) continue;
    Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0049);
    co_yield Wait{kStep};
  }
  if (isSkip) co_yield Wait{kAllAtOnce};
  done();
}

void ScheduleView::AutoScrollNextDay(Callback<> done) {
  scrollRect->MoveScrollBlockPosAnimation(nextDay(), std::move(done));
}

void ScheduleView::StartRouteOpenAnimation(Callback<> done) {
  if (nowOpenBlockList.empty())
    return AutoScrollNextDay({this, [this, done] {
                                if (mask) mask->Destroy();
                                done();
                              }});
  // One mask serves the whole chain. Each finished opening calls this method again with the same
  // done, until the queue is empty and the last scroll removes the mask. If nothing has opened,
  // none is made.
  if (!mask) mask = UI::MaskView::Create();
  Block opened = nowOpenBlockList.front();
  nowOpenBlockList.pop_front();
  scrollRect->MoveScrollBlockPosAnimation(
      opened->x,
      {this, [this, opened, done] {
         itemOf(opened)->StartRouteOpenAnimation({this, [this, done] { StartRouteOpenAnimation(done); }});
       }});
}

void ScheduleView::destroy() {
  if (mask) mask->Destroy();
}

}  // namespace Vexa::Scenes::Training::Calendar
