/*
 * Keeps a chosen index within the options, shows its text in the caption, and builds the list of
 * choices when tapped. open() copies the hidden list, fills the copy with a row per option and
 * selects the dropdown, so that losing the selection closes the list. A chosen row goes through
 * set(), which is also where listeners are told.
 */
#include "platform/ui/controls/dropdown.h"

#include "platform/core/rect.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/controls/toggle.h"
#include "platform/ui/layout.h"

KNOWN(platform::Dropdown)

namespace platform {
namespace {

constexpr int kListOrder = 30000;  // above whatever else the screen shows

// A list that would leave the screen below opens upwards.
void keepOnScreen(Node& list) {
  auto screen = Canvas::outermost(*list.parent());
  if (!screen || !list.rect()) return;
  // The rows have just been added; without this the box would not have their height yet.
  rebuildLayout(list);
  Box box = list.rect()->box();
  if (screen->node().toLocal(list.toWorld({box.x, box.y, 0})).y >= screen->node().rect()->box().y) return;
  Rect& rect = *list.rect();
  // Mirrors the list about its parent's middle. One hanging from the bottom edge (anchors 0, pivot
  // 1, y -2) then stands on the top edge (anchors 1, pivot 0, y 2).
  Vec2 low = rect.lowerAnchor(), high = rect.upperAnchor(), place = rect.anchoredPosition();
  rect.setAnchors({low.x, 1 - high.y}, {high.x, 1 - low.y});
  rect.setPivot({rect.pivotPoint().x, 1 - rect.pivotPoint().y});
  rect.setAnchoredPosition({place.x, -place.y});
}

}  // namespace

void Dropdown::awake() {
  Selectable::awake();
  if (list_) list_->setActive(false);
  setOptions(std::move(options_));
}

void Dropdown::disable() {
  close();
  Selectable::disable();
}

void Dropdown::setOptions(std::vector<std::string> options) {
  options_ = std::move(options);
  // A value of 5 becomes 2 when three options are left, and 0 when none are. Listeners are not
  // told.
  value_ = std::clamp(value_, 0, std::max(static_cast<int>(options_.size()) - 1, 0));
  if (caption_) caption_->setText(options_.empty() ? "" : options_[value_]);
}

void Dropdown::set(int value, bool tells) {
  if (options_.empty()) return;
  value = std::clamp(value, 0, static_cast<int>(options_.size()) - 1);
  if (value == std::exchange(value_, value)) return;
  if (caption_) caption_->setText(options_[value_]);
  if (tells) onValueChanged_(value_);
}

void Dropdown::onPointerClick(PointerEvent&) {
  if (!isInteractable()) return;
  if (isOpen())
    close();
  else
    open();
}

void Dropdown::open() {
  if (!list_ || !item_ || isOpen()) return;
  opened_ = Node::copy(list_, &node());
  opened_->setName("Dropdown List");
  opened_->setActive(true);
  auto canvas = opened_->component<Canvas>();
  if (!canvas) canvas = opened_->add<Canvas>();
  canvas->setOverridesOrder(true);
  canvas->setSortingOrder(kListOrder);

  // item_ belongs to the hidden original, so its counterpart in the copy is looked up by name.
  Ref<Node> pattern = opened_->descendant(item_->name());
  if (!pattern) return;
  for (int i = 0; i < static_cast<int>(options_.size()); ++i) {
    Ref<Node> row = Node::copy(pattern, pattern->parent());
    row->setName("Item " + std::to_string(i));
    row->setActive(true);
    if (auto text = row->componentBelow<Text>(true)) text->setText(options_[i]);
    // Closes first, so the list is gone by the time listeners hear of the value.
    Callback<> choose(this, [this, i] { close(), setValue(i); });
    if (auto toggle = row->componentBelow<Toggle>(true)) {
      // Silent, so that marking the current row does not count as choosing it.
      toggle->setOnSilently(i == value_);
      toggle->onValueChanged().add({this, [choose](bool) { choose(); }});
    } else if (auto button = row->componentBelow<Button>(true)) {
      button->onClick().add(choose);
    }
  }
  pattern->remove();
  keepOnScreen(*opened_);
  EventSystem::select(&node());
}

void Dropdown::close() {
  if (isOpen()) opened_->remove();
  // Deselecting leads back here through onDeselect(), so the list is removed before.
  if (EventSystem::selected() == Ref<Node>(&node())) EventSystem::select({});
}

}  // namespace platform
