/*
 * Turns a scroll view into pages by gliding its normalized position towards page_num, the page
 * that is wanted. Turning, the wheel and drags change that number through SetPage, and each
 * derived class wraps it in its own way; update then glides there with snapTo unless a drag is on.
 * The endless variant also reorders the children so that the page in view stays in the middle.
 * ScrollSlider stands apart and keeps a slider and a scroll bar at mirrored values.
 */
#include "game/ui/parts/page_scroll.h"

#include "platform/animation/ease.h"
#include "platform/core/clock.h"
#include "platform/core/rect.h"

KNOWN(SimplePageScroll)
KNOWN(SimplePageScrollLoop)
KNOWN(Vexa::Common::UI::ScrollSlider)

using platform::Node;

// ---------------------------------------------------------------- both

int PageScrollBase::PageNext() {
  // tgt_v is the speed that snapTo keeps between frames; a call during a fast glide returns the
  // old page.
  return std::abs(tgt_v) <= page_overwrite_speed ? SetPage(page_num + 1) : page_num;
}
int PageScrollBase::PagePrev() {
  return std::abs(tgt_v) <= page_overwrite_speed ? SetPage(page_num - 1) : page_num;
}
int PageScrollBase::SetPage(int page) { return page_num = wrapped(page); }

std::vector<Node*> PageScrollBase::pages() const {
  std::vector<Node*> found;
  if (_scroll && _scroll->content())
    for (Node* child : _scroll->content()->children())
      if (child->active()) found.push_back(child);
  return found;
}

float PageScrollBase::positionOf(int child) const {
  return page_num_max > 1 ? static_cast<float>(child) / static_cast<float>(page_num_max - 1) : 0;
}

// With four pages, a view at 1.6 is more than one page from page 0 and rounds to 2. Within one
// page the threshold decides instead: 0.35 counts as a turn, 0.25 doesn't.
int PageScrollBase::pagesFrom(int child) const {
  float at = static_cast<float>(page_num_max - 1) * position(), from = static_cast<float>(child);
  if (std::abs(at - from) >= 1) return static_cast<int>(std::nearbyint(at)) - child;
  return at < from - scroll_page_threshold ? -1 : at > from + scroll_page_threshold ? 1 : 0;
}

void PageScrollBase::onEndDrag(platform::PointerEvent&) {
  _is_drag = false;
  if (page_num_max < 1) return;
  platform::Vec2 velocity = _scroll->velocity();
  // The limit is the square of scroll_flick_speed, so 20 asks for a speed above 400.
  if (glm::length(velocity) > scroll_flick_speed * scroll_flick_speed) {
    if (velocity.x < 0 || velocity.y < 0)
      PageNext();
    else
      PagePrev();
  } else {
    SetPage(page_num + pagesFrom(reference()));
  }
}

// Upright pages are counted from the lowest.
void PageScrollBase::onWheel(int notches) { SetPage(page_num + (axis() ? -notches : notches)); }

void PageScrollBase::snapTo(float target) {
  setPosition(platform::smoothed(position(), target, tgt_v, scroll_time, platform::Clock::delta()));
}

// ---------------------------------------------------------------- one after the other

void SimplePageScroll::awake() {
  if (!_scroll) _scroll = component<platform::ScrollView>();
  Reset();
}

// The view isn't moved here: update glides it to the first page, while Jump would place it at
// once.
void SimplePageScroll::Reset() {
  page_num = 0;
  tgt_v = 0;
  page_num_max = static_cast<int>(pages().size());
}

void SimplePageScroll::Jump() {
  setPosition(positionOf(page_num));
  tgt_v = 0;
}

int SimplePageScroll::wrapped(int page) const {
  if (page >= page_num_max) page = loop ? 0 : page_num_max - 1;
  return page < 0 ? (loop ? std::max(page_num_max - 1, 0) : 0) : page;
}

void SimplePageScroll::update() {
  page_num_max = static_cast<int>(pages().size());
  if (page_num_max < 1) return;
  // Pages may have gone since the last frame, so the number is brought into range again.
  SetPage(page_num);
  if (!_is_drag) snapTo(positionOf(page_num));
}

// ---------------------------------------------------------------- the endless round

void SimplePageScrollLoop::Reset() {
  object_list.clear();
  // Pages are numbered by the child order of this moment, which reorder changes later.
  for (Node* page : pages()) object_list.push_back(page);
  page_num_max = static_cast<int>(object_list.size());
  page_num = 0;
  Jump();
}

void SimplePageScrollLoop::Clear() {
  object_list.clear();
  page_num_max = page_num = 0;
}

void SimplePageScrollLoop::Jump() {
  tgt_v = 0;
  now_page = page_num;
  if (page_num_max < 1) return;
  reorder();
  setPosition(positionOf(childOf(page_num)));
}

int SimplePageScrollLoop::wrapped(int page) const {
  // The sign survives the first %: for five pages -1 gives -1 + 5 = 4.
  return page_num_max < 1 ? page : (page % page_num_max + page_num_max) % page_num_max;
}

// The page seen stands in the middle, the others follow it round.
int SimplePageScrollLoop::childOf(int page) const { return wrapped(page_num_max / 2 + page - now_page); }

// With five pages and page 0 in view, the children become 3, 4, 0, 1, 2.
void SimplePageScrollLoop::reorder() {
  for (int child = 0; child < page_num_max; ++child)
    if (auto& page = object_list[wrapped(now_page + child - page_num_max / 2)]) page->setSiblingIndex(child);
}

void SimplePageScrollLoop::update() {
  if (page_num_max < 1 || _is_drag) return;
  if (int moved = pagesFrom(childOf(now_page)); moved != 0) {
    float before = position();
    now_page = wrapped(now_page + moved);
    reorder();
    // With five pages one page is 0.25: a view at 0.6 goes to 0.35, as its page has moved one
    // child to the left.
    setPosition(before - positionOf(moved));  // what is seen doesn't jump
  }
  snapTo(positionOf(childOf(page_num)));
}

// ---------------------------------------------------------------- the slider of a list

namespace Vexa::Common::UI {

void ScrollSlider::start() {
  if (!vscroll) vscroll = componentBelow<platform::ScrollBar>(true);
  if (!vslider) vslider = componentBelow<platform::Slider>(true);
  vslider->onValueChanged().add({this, [this](float value) { vscroll->setValue(1 - value); }});
}

void ScrollSlider::setUp(int count) {
  vslider->node().setActive(true);
  float view = reuseScroll->getHeight(), pitch = reuseScroll->Size();
  // For 100 rows with a pitch of 100, a view of 400 shows 0.04 of the list; the clamp below raises
  // that to 0.2, a handle of 80.
  float share = count > 0 && pitch > 0 ? view / (static_cast<float>(count) * pitch) : 1;
  float height = view * std::clamp(share, 0.2f, 1.f);
  handleRectTransform->setHeight(height);
  if (!sliderRectTransform) return;
  platform::Vec2 low = sliderRectTransform->offsetMin(), high = sliderRectTransform->offsetMax();
  sliderRectTransform->setOffsets({low.x, height / 2}, {high.x, -height / 2});
}

void ScrollSlider::update() {
  // A change that was told would be written back to the bar by the callback from start.
  vslider->setValueSilently(1 - vscroll->value());  // the list moves its bar without a word
  if (vslider->node().active() != vscroll->node().active())
    vslider->node().setActive(vscroll->node().active());
}

}  // namespace Vexa::Common::UI
