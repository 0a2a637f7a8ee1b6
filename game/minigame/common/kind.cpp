/*
 * Looks up the fixed texts of a game type and, from the master data, the parameters it uses.
 */
#include "game/minigame/common/kind.h"

#include "game/data/context.h"

namespace Vexa::Scenes::MiniGame {

const Kind& Kind::of(int type) {
  static constexpr Kind kKinds[] = {
      {"", "", "", "", "", "", "", ""},
      {"ライブ", "MiniGame.MG00", "ライブ選択", "出演させるライブを選択", "ライブ情報", "ライブ開始", "LIVE",
       "Live", 26, 27},
      {"ドラマ撮影", "MiniGame.MG01", "ドラマ作品選択", "出演させるドラマ作品を選択", "作品情報", "撮影開始",
       "DRAMA", "Drama", 28, 29},
      {"バラエティ", "MiniGame.MG02", "番組選択", "出演させる番組を選択", "番組情報", "撮影開始", "VARIETY",
       "Variety"}};
  // An unknown type gets row 0 with its blank texts, so callers always have a valid reference.
  return kKinds[type > 0 && type < static_cast<int>(std::size(kKinds)) ? type : 0];
}

std::array<int, 3> Kind::parameters(int type) {
  std::array<int, 3> row{};
  auto base = Context::data().basedata()->GetMinigameTypeBase(type);
  std::size_t column = 0;
  // Flags at 1, 2 and 5 give {1, 2, 5}; entry 0 is skipped, a fourth is dropped and free columns
  // stay 0.
  for (int id = 1; base && id < static_cast<int>(base->para.size()) && column < row.size(); ++id)
    if (base->para[id]) row[column++] = id;
  return row;
}

}  // namespace Vexa::Scenes::MiniGame
