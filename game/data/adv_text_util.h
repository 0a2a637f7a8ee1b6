#pragma once

#include <string>

#include "game/data/ends_with_start.h"

// What the texts of the server and of the scripts are written with.
struct AdvTextUtil {
  // "\n" written as two characters, "<BR>", "<CR>", "<LF>" and their small forms become line ends.
  static std::string ReplaceLineBreak(std::string text);

  // Takes the player's names for the texts that follow. They are plain text: what looks like markup in them
  // is none.
  static void SetPlayerName();
  // "<PLAYER>", "<FAMI>", "<NAME>" and "<NICK>", or small, become whole name, family name, first name and
  // nickname.
  static std::string ReplacePlayerNames(std::string text);

  static inline std::string player, family, name, nickname;
  static inline const Vexa::EndsWithStart kEnds{player, family, name, nickname};
};
