/*
 * Switches a toggle on and off, and lets it turn off the others of its group. It stands in the
 * group's list only while active, which enabling and disabling see to; the others go off and
 * report before it shows itself and reports.
 */
#include "platform/ui/controls/toggle.h"

KNOWN(platform::Toggle)
KNOWN(platform::ToggleGroup)

namespace platform {

void Toggle::awake() {
  Selectable::awake();
  show();
}

void Toggle::enable() {
  Selectable::enable();
  setGroup(group_);
}

void Toggle::disable() {
  Selectable::disable();
  if (group_) std::erase(group_->toggles_, Ref<Toggle>(this));
}

void Toggle::setGroup(const Ref<ToggleGroup>& group) {
  // Taken out first, it isn't listed twice when enabling passes the same group again.
  if (group_) std::erase(group_->toggles_, Ref<Toggle>(this));
  group_ = group;
  if (!group_ || !isActive()) return;
  if (isOn_ && group_->current()) set(false, true);  // it comes second
  group_->toggles_.push_back(this);
}

void Toggle::tap() {
  if (!isActive() || !isInteractable()) return;
  if (isOn_ && group_ && !group_->allowsOff()) return;
  setOn(!isOn_);
}

void Toggle::set(bool on, bool tells) {
  if (on == isOn_) return;
  isOn_ = on;
  // Walks a copy, since listeners called on the way may change the group's list.
  if (on && group_)
    for (auto& other : std::vector(group_->toggles_))
      if (other && other != Ref<Toggle>(this)) other->set(false, tells);
  show();
  if (tells) onValueChanged_(on);
}

void Toggle::show() {
  Selectable::show();
  if (mark_) mark_->setActive(isOn_);
  if (offMark_) offMark_->setActive(!isOn_);
  if (label_) label_->setColor(isOn_ ? onColor_ : offColor_);
}

Ref<Toggle> ToggleGroup::current() const {
  for (auto& toggle : toggles_)
    if (toggle && toggle->isOn()) return toggle;
  return {};
}

void ToggleGroup::setAllOff() {
  for (auto& toggle : std::vector(toggles_))
    if (toggle) toggle->setOn(false);
}

}  // namespace platform
