#pragma once

#include "platform/ui/controls/selectable.h"

namespace platform {

// Calls its listeners, in the order of adding, when it is tapped.
class Button final : public Selectable, public PointerClickHandler, public SubmitHandler {
 public:
  MEMBERS_AFTER(Selectable, onClick)

  ContentEvent<>& onClick() { return onClick_; }
  // As if it had been tapped. Nothing happens while it can't be used.
  void click();

  void onPointerClick(PointerEvent&) override { click(); }
  void onSubmit() override { click(); }

 private:
  ContentEvent<> onClick_;
};

}  // namespace platform
