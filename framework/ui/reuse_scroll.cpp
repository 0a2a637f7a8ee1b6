/*
 * Keeps a few item objects under the scroll view's content and moves them along as it scrolls.
 * `Setup()` places them and sizes the content, and `update()` calls `follow()` in each frame to
 * bring those left behind to the other end. `items_[i]` stands for entry `currentItem_ + i`, which
 * `follow()` and `Refresh()` both build on. `Setup()` itself fills no entries; that takes a
 * `Refresh()`.
 */
#include "framework/ui/reuse_scroll.h"

#include "framework/ui/manager.h"
#include "platform/core/rect.h"
#include "platform/ui/controls/scroll_view.h"

KNOWN(QRVFW::uGUI::ReuseScroll)

namespace QRVFW::uGUI {

using platform::Node;
using platform::Rect;
using platform::Ref;
using platform::ScrollView;
using platform::Vec2;
using platform::Vec3;

const Ref<ScrollView>& ReuseScroll::scroll() const {
  if (scrollRect_) return scrollRect_;
  scrollRect_ = component<ScrollView>();
  if (!scrollRect_) throw std::runtime_error("a reusable list needs a scroll view: " + node().path());
  // Done once, when the scroll view is found; a later call returns early with it.
  scrollRect_->setScrolls(direction_ == Direction::Horizontal, direction_ == Direction::Vertical);
  scrollRect_->setMovement(loop_ ? ScrollView::Movement::Unrestricted : ScrollView::Movement::Elastic);
  return scrollRect_;
}

Ref<Node> ReuseScroll::ContentRoot() const { return scroll()->content(); }
float ReuseScroll::getHeight() const { return scroll()->viewport()->rect()->height(); }

void ReuseScroll::Setup(int itemNum, const Ref<Node>& item, int focusIndex) {
  std::vector<Ref<Node>> items;
  for (int i = 0; i < reuseItemNum_; ++i)
    if (auto made = Manager::Create(item, {.root = ContentRoot()})) items.push_back(made);
  Setup(itemNum, items, focusIndex);
}

void ReuseScroll::Setup(int itemNum, const std::vector<Ref<Node>>& items, int focusIndex) {
  if (items.empty()) return;
  items_ = items;
  itemNum_ = itemNum;
  reuseItemNum_ = static_cast<std::int32_t>(items.size());
  currentItem_ = 0;
  for (int i = 0; i < reuseItemNum_; ++i) {
    items_[i]->setName(std::to_string(i));
    items_[i]->setParent(ContentRoot(), false);
    place(*items_[i], i);
    onStartItem(i, items_[i]);
  }
  // The length must be set before `focus()`, whose position is a part of it.
  layOut();
  focus(focusIndex);
}

void ReuseScroll::Resize(int itemNum, int focusIndex) {
  itemNum_ = itemNum;
  layOut();
  focus(focusIndex);
  Refresh();
}

void ReuseScroll::Refresh() {
  // Comes first, so that the objects already stand for the right entries. One that it moves hears
  // of its entry twice.
  follow();
  for (std::size_t i = 0; i < items_.size(); ++i) show(currentItem_ + static_cast<int>(i), items_[i]);
}

void ReuseScroll::Clear() {
  for (auto& item : std::exchange(items_, {}))
    if (item) item->remove();
  currentItem_ = 0;
  ContentRoot()->rect()->setSizeDelta({0, 0});
  ContentRoot()->setLocalPosition({0, 0, 0});
}

// Hangs the content on its beginning, as long as all entries, where it stands.
void ReuseScroll::layOut() {
  auto content = ContentRoot();
  Rect& rect = *content->rect();
  // New anchors and a new size can shift the content, so its place is kept and put back at the
  // end.
  Vec3 position = content->localPosition();
  int axis = direction_ == Direction::Vertical;
  Vec2 low = rect.lowerAnchor(), high = rect.upperAnchor(), size = rect.sizeDelta();
  // 1 is the top for a vertical list, 0 the left for a horizontal one.
  low[axis] = high[axis] = static_cast<float>(axis);
  size[axis] = size_ * static_cast<float>(itemNum_) + padding_.total();
  rect.setAnchors(low, high);
  rect.setSizeDelta(size);
  content->setLocalPosition(position);
}

void ReuseScroll::focus(int index) {
  // A share of the scrollable way, not the entry's own place: in a view of 500, entry 10 of 20 at
  // size 100 gives 1500 * 10 / 19, about 789, not 1000. A single entry would divide by zero.
  float part = itemNum_ > 1 ? static_cast<float>(index) / static_cast<float>(itemNum_ - 1) : 0;
  if (direction_ == Direction::Vertical)
    scroll()->setNormalizedPosition(1, 1 - part);
  else
    scroll()->setNormalizedPosition(0, part);
}

// Moves item objects that are out of sight to the other end. One or two stay behind the edge, so that small
// movements there and back move none.
void ReuseScroll::follow() {
  if (items_.empty() || size_ <= 0) return;
  Vec2 position = ContentRoot()->rect()->anchoredPosition();
  float passed = (direction_ == Direction::Vertical ? position.y : -position.x) / size_;
  int first = currentItem_, count = static_cast<int>(items_.size());
  // At size 100 and first entry 0, position 200 changes nothing; 201 gives 3 - 2 = 1.
  if (passed > static_cast<float>(first + 2))
    first = static_cast<int>(std::ceil(passed)) - 2;
  else if (passed < static_cast<float>(first))
    first = static_cast<int>(std::floor(passed));
  int by = first - std::exchange(currentItem_, first);
  if (by == 0) return;

  // Brings the order back in line with the entries. The remainder is made positive: with 8
  // objects, -1 becomes 7, and the last object comes to the front.
  std::ranges::rotate(items_, items_.begin() + ((by % count) + count) % count);
  auto take = [&](int i) {
    place(*items_[i], first + i);
    show(first + i, items_[i]);
  };
  // Only objects with a new entry are placed and shown. A jump of 49 with 8 objects takes each of
  // them once, not 49 steps.
  if (by > 0)
    for (int i = std::max(0, count - by); i < count; ++i) take(i);
  else
    for (int i = std::min(count, -by); i-- > 0;) take(i);
}

void ReuseScroll::place(Node& item, int entry) const {
  float at = size_ * static_cast<float>(entry) + padding_.start;
  item.rect()->setAnchoredPosition(direction_ == Direction::Vertical ? Vec2(0, -at) : Vec2(at, 0));
}

void ReuseScroll::show(int entry, const Ref<Node>& item) const {
  // Hidden objects past either end get no `onUpdateItem`.
  if (!loop_) item->setActive(entry >= 0 && entry < itemNum_);
  if (loop_ || item->active()) onUpdateItem(entry, item);
}

}  // namespace QRVFW::uGUI
