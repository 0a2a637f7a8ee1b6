/*
 * Picks the words with which an idol asks for something, and the number of the voice with which
 * she answers.
 */
#include "game/minigame/live/request_lines.h"

#include "game/data/idol_ways.h"

namespace Vexa::Scenes::MiniGame::MG00 {

const std::string& Requests::line(int charaNo, int line) {
  static const std::string kPolite[kLines] = {"ライトをお願いします！", "風船があると、うれしいです！",
                                              "サイリウムをふってください！", "だいじょうぶです！"};
  constexpr const char* kOccasions[kLines] = {"ask_light", "ask_balloons", "ask_light_sticks", "ask_nothing"};
  // Both arrays are read with this number, so one out of range is drawn to the nearest end: 7
  // becomes 3.
  line = std::clamp(line, 0, kLines - 1);
  auto& own = IdolWays::of(charaNo + 1).when(kOccasions[line]).text;
  return own.empty() ? kPolite[line] : own;
}

int Requests::voice(int charaNo, int reaction) {
  bool known = charaNo >= 0 && charaNo < IdolCodes::kCount;
  // Each idol has four cues in a row: number 2 with reaction 1 gets 2 * 4 + 1 = 9.
  return known && reaction >= 0 && reaction < Requests::kLines ? charaNo * Requests::kLines + reaction : -1;
}

}  // namespace Vexa::Scenes::MiniGame::MG00
