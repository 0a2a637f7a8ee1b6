#pragma once

#include <array>

namespace Vexa::Scenes::MiniGame {

// The kinds of mini-game. A new one begins with its line in kind.cpp, its `MinigameType` in the master data,
// and a scene of its own.
struct Kind {
  // As the master data numbers them.
  enum : int { Live = 1, Drama, Variety };

  const char* name;                          // on titles
  const char* scene;                         // its stage
  const char *choose, *task, *about;         // the choice of a program: title, what to do, more about it
  const char *begin, *sign;                  // the deck's last button; the word over the result
  const char* key;                           // under which the device remembers the program
  int helpToChoose = -1, helpWithDeck = -1;  // pages; -1 for none

  // That of an unknown type is empty.
  static const Kind& of(int type);
  // Its three main parameters, in the order of MGCharcterParam::PARAM1 to PARAM3; zeros for an unknown type.
  static std::array<int, 3> parameters(int type);
};

}  // namespace Vexa::Scenes::MiniGame
