#pragma once

#include "game/ui/training/condition_info.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo {

// The goals of a chapter, and its mini-game.
class View final : public ::Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  using Border = platform::Shared<::HttpRequest::Adv::SvAdvMinigameBorder>;
  // None when there is no such template; callers go on without it.
  static platform::Ref<View> Create([[maybe_unused]] const AdvConditionInfo::List& missionInfo,
                                    [[maybe_unused]] const Border& miniGameBorder,
                                    [[maybe_unused]] platform::Callback<> closed, [[maybe_unused]] int chapterID) {
    return {};
  }
};

}  // namespace Vexa::Scenes::Training::DeckSelect::Menu::CapterInfo
