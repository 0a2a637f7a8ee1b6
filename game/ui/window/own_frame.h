#pragma once

#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Tutorial {

// Gives a window another frame than the common one: a template that has the same component on it.
struct OwnFrame : Common::UI::BaseWindow::Frame {
  static platform::Ref<Frame> create(const char* path, const char* title, QRVFW::uGUI::Layer layer,
                                     bool blur) {
    return make<Common::UI::BaseWindow::View>(path, title, layer, blur);
  }
};

}  // namespace Vexa::Scenes::Tutorial
