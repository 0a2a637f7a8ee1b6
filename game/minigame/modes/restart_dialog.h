#pragma once

#include "game/ui/window/base_window.h"

// A game that was interrupted goes on, or is given up.
namespace Vexa::Scenes::MiniGame::Restart {

namespace Confirmation {

class View final : public ::Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  // It stays open after a yes.
  static platform::Ref<View> Create(platform::Callback<> yes, platform::Callback<> no);
};

}  // namespace Confirmation

class View final : public ::Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  // `resume` leads to the deck; `closed` runs once the dialog has gone after the game was given up.
  static platform::Ref<View> Create(platform::Callback<> resume, platform::Callback<> closed);

 private:
  void goOn();
  void giveUp();
  void confirm();

  platform::Ref<Confirmation::View> confirmation_;
  platform::Callback<> resume_, closed_;
  bool isAsking_ = false;  // the server
};

}  // namespace Vexa::Scenes::MiniGame::Restart
