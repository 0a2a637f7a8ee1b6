#pragma once

#include "platform/ui/controls/selectable.h"

namespace platform {

class ToggleGroup;

// On or off. Its event comes inside the setter, and only when the value changes.
class Toggle final : public Selectable, public PointerClickHandler, public SubmitHandler {
 public:
  MEMBERS_AFTER(Selectable, isOn, mark, offMark, label, onColor, offColor, group, onValueChanged)

  bool isOn() const { return isOn_; }
  void setOn(bool on) { set(on, true); }
  void setOnSilently(bool on) { set(on, false); }
  Ref<ToggleGroup> group() const { return group_; }
  void setGroup(const Ref<ToggleGroup>& group);
  ContentEvent<bool>& onValueChanged() { return onValueChanged_; }

  void awake() override;
  void enable() override;
  void disable() override;
  void onPointerClick(PointerEvent&) override { tap(); }
  void onSubmit() override { tap(); }

 protected:
  void show() override;

 private:
  void tap();
  void set(bool on, bool tells);

  bool isOn_ = false;
  Ref<Node> mark_, offMark_;  // shown while it is on, and while it is off
  Ref<Graphic> label_;        // has a colour for each
  Color onColor_, offColor_;
  Ref<ToggleGroup> group_;
  ContentEvent<bool> onValueChanged_;
};

// Of its toggles at most one is on. The one that goes off reports before the one that goes on.
class ToggleGroup final : public Component {
 public:
  MEMBERS(allowOff)

  // Whether a tap may turn off the one that is on. Code always may.
  bool allowsOff() const { return allowOff_; }
  void setAllowsOff(bool allows) { allowOff_ = allows; }
  Ref<Toggle> current() const;
  void setAllOff();

 private:
  friend class Toggle;
  bool allowOff_ = false;
  std::vector<Ref<Toggle>> toggles_;
};

}  // namespace platform
