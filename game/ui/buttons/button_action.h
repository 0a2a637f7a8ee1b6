#pragma once

#include "platform/core/callback.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Common::UI {

// A button, and what it does.
struct ButtonAction {
  FIELDS(btn)
  platform::Ref<platform::Button> btn;
  platform::Callback<> act;

  void OnClickAction() const { act(); }
  // `this` must live as long as `owner`.
  void listen(const platform::Tracked* owner) {
    if (btn) btn->onClick().add({owner, [this] { OnClickAction(); }});
  }
};

}  // namespace Vexa::Common::UI
