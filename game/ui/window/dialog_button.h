#pragma once

#include <string>
#include <vector>

#include "platform/core/callback.h"

namespace Vexa::Common::UI::Dialog {

enum class Size : std::int32_t { None = -1, S, M, L };

// A button of a message dialog. The presets give new records at each call, so that callers can change them.
struct Button {
  enum class Color : std::int32_t { Blue, Red, White };
  Color color = Color::Blue;
  std::string text;
  bool isClose = true;  // pressing it closes the dialog
  int se = -1;          // a cue of Vexa::Sound::SE; below 0 it is silent
  platform::Callback<> onClick{};
  bool isBack = false;  // it only closes the dialog, so the device's back key presses it

  using List = std::vector<Button>;
  static List OK();
  static List Close();
  static List OkCancel();
  static List YesNo();
  static List StartTitle();
  static List StartCancel();
  static List Title();
  static List TitleCancel();
  static List RetryCancel();
  static List RetryTitle();
  static List Retry();
  static List Store();
  static List TwitterTitle();
  static List DeckEditCancel();
};

}  // namespace Vexa::Common::UI::Dialog
