#pragma once

#include <functional>

#include "game/data/card_data.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::CardDetail {

// What the window that tells all about a photo is opened with.
struct Options {
  platform::Callback<> closed;
  bool jump_story = false;          // its stories can be read from there
  platform::Callback<> read_story;  // it leaves for one
  // The player has chosen another of its pictures; without it none can be chosen.
  platform::Callback<CardData::Ref> change_disp;
};

// Set by the screen that has the window. Until then the photo alone is shown, as large as the screen.
struct Hooks {
  using Window = platform::Ref<Common::UI::BaseWindow::ContentViewBase>;
  static Window showPhoto(const CardData::Ref& card, const Options& options);  // that is no window
  std::function<Window(const CardData::Ref&, const Options&)> open = showPhoto;
};
Hooks& hooks();

}  // namespace Vexa::Scenes::CardDetail
