#pragma once

#include "platform/ui/controls/selectable.h"
#include "platform/ui/text.h"

namespace platform {

// Shows one of several texts, and a list of them all while it is open. The list is a copy of the hidden
// object `list`, made as its child "Dropdown List"; `item` in it, with a toggle, is copied for each text.
class Dropdown final : public Selectable, public PointerClickHandler, public SelectHandler {
 public:
  MEMBERS_AFTER(Selectable, options, value, caption, list, item, onValueChanged)

  int value() const { return value_; }
  void setValue(int value) { set(value, true); }
  void setValueSilently(int value) { set(value, false); }
  const std::vector<std::string>& options() const { return options_; }
  void setOptions(std::vector<std::string> options);
  ContentEvent<int>& onValueChanged() { return onValueChanged_; }

  void open();
  void close();
  bool isOpen() const { return static_cast<bool>(opened_) && !opened_->removed(); }

  void awake() override;
  void disable() override;
  void onPointerClick(PointerEvent& event) override;
  void onSelect() override {}
  void onDeselect() override { close(); }  // a tap elsewhere

 private:
  void set(int value, bool tells);

  std::vector<std::string> options_;
  int value_ = 0;
  Ref<Text> caption_;
  Ref<Node> list_, item_, opened_;
  ContentEvent<int> onValueChanged_;
};

}  // namespace platform
