#pragma once

#include <string>

#include "platform/core/math.h"

namespace Vexa::Scenes::MiniGame::MG00 {

// What the idols say during a song, by their number, the id - 1. The words stand in content/idols.
struct Requests {
  static constexpr int kLines = 4;
  // 0 asks for the spotlight, 1 for balloons, 2 for light sticks; with 3 she needs nothing. Whoever isn't
  // known speaks politely.
  static const std::string& line(int charaNo, int line);
  // The cue of the mini-games' voices with which she takes what she was given; -1 for none.
  static int voice(int charaNo, int reaction);
};

}  // namespace Vexa::Scenes::MiniGame::MG00
