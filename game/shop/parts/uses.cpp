/*
 * Works out how many uses of a recovery option make sense and what one use gives. Uses::of first
 * computes the numbers from the gauge and then bounds them by what the player holds. Options
 * outside the two categories below stay at one use.
 */
#include "game/shop/parts/uses.h"

#include <algorithm>

#include "framework/http/define_game.h"
#include "game/data/context.h"

namespace Vexa::Common::UI::Shop {

namespace {

constexpr int kPercent = 2, kPoints = 3;  // the categories of options that can be used more than once

// Rounds up, since a last use that is partly wasted still fills the gap: 8 points of room at 5
// each take 2 uses. `points` must be above 0.
int timesInto(int room, int points) { return (std::max(room, 0) + points - 1) / points; }

// By the share of the gauge that each use adds.
int timesToFull(const Uses::Gauge& gauge, int percent) {
  // Bounds the loop. From 30 of 100 at 25 percent the steps are 55, 80 and 105, so 3 uses.
  constexpr int kMost = 101;
  float filled = static_cast<float>(gauge.now) / static_cast<float>(gauge.max) * 100;
  int uses = 1;
  while (uses < kMost && filled + static_cast<float>(uses * percent) < 100) ++uses;
  return uses;
}

}  // namespace

Uses Uses::of(const Option& option, const Gauge& gauge, Stamina mode) {
  Uses uses;
  int points = option.recovery_point, most = mode == Stamina::SP ? kMostSp : 0;
  if (option.category == kPoints && points > 0) {
    uses.toMax = timesInto(std::min(gauge.max - gauge.now, gauge.max), points);
    uses.overMax = timesInto(std::min(most - gauge.now, most), points);
  } else if (option.category == kPercent && points > 0 && gauge.max > 0) {
    uses.toMax = timesToFull(gauge, points);
  }
  // Diamonds aren't checked against the balance here; taking the larger number makes the bound
  // below harmless.
  int held = isForDiamonds(option) ? std::max(uses.toMax, uses.overMax) : option.user_item_num;
  // With 12 of 20 SP and 5 points a use, the numbers are 2 and 8; holding 6 items lowers the
  // second to 6. Neither falls below 1, even with a full gauge.
  for (int* count : {&uses.toMax, &uses.overMax}) *count = std::max(std::min(*count, held), 1);
  return uses;
}

int recoveredPoints(const Uses::Option& option, const Uses::Gauge& gauge) {
  // Whole-number division drops the rest: 30 percent of 25 gives 7.
  return option.category == kPercent ? gauge.max * option.recovery_point / 100 : option.recovery_point;
}

bool isForDiamonds(const Uses::Option& option) {
  return option.use_type == QRVFW::Server::GameDef::USE_TYPE_CP;
}

std::string nameOf(const Uses::Option& option) {
  if (isForDiamonds(option)) return option.name;
  auto item = Context::data().basedata()->GetItemData(option.use_item_id);
  return item ? item->name : option.name;
}

std::string wordFor(const Uses::Option& option) { return isForDiamonds(option) ? "ダイヤ" : nameOf(option); }

}  // namespace Vexa::Common::UI::Shop
