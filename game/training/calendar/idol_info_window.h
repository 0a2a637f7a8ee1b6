#pragma once

#include "game/api/play/calendar.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo {

// How the idols of the chapter are doing.
class View final : public ::Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  // None when there is no such template; callers go on without it.
  static platform::Ref<View> Create([[maybe_unused]] const platform::Shared<::HttpRequest::Adv::ChapterHomeResponse>& home,
                                    [[maybe_unused]] platform::Callback<> closed, [[maybe_unused]] bool jumpStory) {
    return {};
  }
};

}  // namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo
