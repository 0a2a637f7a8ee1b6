#pragma once

#include "game/api/records/util.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Training::Calendar {

// What the player's photos are worth in the event that the chapter belongs to.
class ScheduleSPeffect final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, txt_dsc01, txt_dsc02, txt_value)
  using Bonus = ::HttpRequest::Util::SvKV_IntInt;
  static platform::Ref<ScheduleSPeffect> Create(const std::string& title, const Bonus& bonus,
                                                platform::Callback<> closed = {});
  void Setup(const Bonus& bonus);

 private:
  platform::Ref<platform::Text> txt_dsc01, txt_dsc02, txt_value;
};

}  // namespace Vexa::Scenes::Training::Calendar
