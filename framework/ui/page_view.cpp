/*
 * Shows any number of pages with two objects: one is in view while the other waits, hidden, to be
 * placed beside it. `Play()` and `onEndDrag()` both lead to `turn()`, which picks the new page and
 * sets the targets; `update()` then slides both objects and swaps their roles. While `move_` is
 * set, further turns and drags are ignored.
 */
#include "framework/ui/page_view.h"

#include "framework/ui/manager.h"
#include "platform/core/clock.h"
#include "platform/core/rect.h"

KNOWN(QRVFW::uGUI::PageView)

namespace QRVFW::uGUI {

using platform::Clock;
using platform::PointerEvent;
using platform::Vec2;

void PageView::Setup(int count, const Ref<Node>& page) {
  std::array<Ref<Node>, 2> pages;
  for (int i = 0; i < 2; ++i)
    pages[i] = Manager::Create(page, {.root = orOwn(contentRoot_), .name = std::to_string(i)});
  if (pages[0]) Setup(count, pages);
}

void PageView::Setup(int count, const std::array<Ref<Node>, 2>& pages) {
  contents_ = pages;
  count_ = count;
  active_ = current_ = 0;
  move_ = Move::None;
  down_ = false;
  for (int i = 0; i < 2; ++i) {
    auto* rect = pages[i]->rect();
    rect->setAnchoredPosition(rect->anchoredPosition() + step() * static_cast<float>(i));
    pages[i]->setActive(i == 0);
    onStart(i, pages[i]);
  }
  onChange(0, pages[0]);
}

Vec2 PageView::step() const {
  Vec2 size = orOwn(viewport_)->rect()->box().size();
  return axis() ? Vec2(0, -size.y) : Vec2(size.x, 0);
}

void PageView::Play(bool forward) {
  Move move = forward ? Move::Next : Move::Back;
  if (move_ == Move::None && hasPage(move)) turn(move);
}

void PageView::turn(Move move) {
  move_ = move;
  // `count_` must be above 0 here, which both callers see to. With 3 pages, Next from page 2 gives
  // (2 + 1 + 3) % 3 = 0.
  int by = move == Move::Next ? 1 : -1, other = active_ ^ 1;
  current_ = (current_ + by + count_) % count_;
  contents_[other]->setActive(true);
  Vec2 way = step() * static_cast<float>(by), place = contents_[other]->rect()->anchoredPosition();
  place[axis()] = way[axis()];
  contents_[other]->rect()->setAnchoredPosition(place);
  // At a width of 300, Next takes the new page from 300 to 0 and the old one from 0 to -300.
  for (int i = 0; i < 2; ++i) moveTo_[i] = contents_[i]->rect()->anchoredPosition() - way;
  onChange(current_, contents_[other]);
}

void PageView::update() {
  if (move_ == Move::None) return;
  // The power keeps the speed independent of the frame rate: at 0.3, 0.7 of the way is left after
  // 1/60 s and 0.49 after 1/30 s.
  float left = std::pow(1 - std::clamp(scrollSpeed_, 0.f, 1.f), Clock::delta() * 60);
  for (int i = 0; i < 2; ++i) {
    auto* rect = contents_[i]->rect();
    rect->setAnchoredPosition(glm::mix(moveTo_[i], rect->anchoredPosition(), left));
  }
  // Both objects have the same distance left, so one stands for both.
  if (std::abs(contents_[0]->rect()->anchoredPosition()[axis()] - moveTo_[0][axis()]) >= 0.5f) return;
  move_ = Move::None;
  contents_[active_]->setActive(false);
  for (int i = 0; i < 2; ++i) contents_[i]->rect()->setAnchoredPosition(moveTo_[i]);
  active_ ^= 1;
}

void PageView::onBeginDrag(PointerEvent& event) {
  if (move_ != Move::None) return;
  downPos_ = event.position;
  time_ = Clock::real();
  down_ = true;
}

void PageView::onEndDrag(PointerEvent& event) {
  // `down_` is cleared even when the drag turns nothing. It is still false for a drag that began
  // during a turn.
  if (!std::exchange(down_, false) || move_ != Move::None || count_ < 1 || Clock::real() - time_ >= 1) return;
  Vec2 way = event.position - downPos_;
  int along = axis();
  if (std::abs(way[along]) <= std::abs(way[1 - along]) || std::abs(way[along]) <= scrollDistance_) return;
  Move move = (along ? way.y > 0 : way.x < 0) ? Move::Next : Move::Back;
  // Only a vertical one goes round from the last page to the first.
  if (along || hasPage(move)) turn(move);
}

}  // namespace QRVFW::uGUI
