#pragma once

#include <cstdint>

namespace Vexa::Scenes::MiniGame::MG01 {

// The halves of a drama.
enum class eModeType : std::int32_t { First, WaitingRoom, PhotoGraphing, Climax };

// How an idol feels before the shooting. 1 to 7 ail her, and the support card of the same number helps; Fever
// is what a present makes of her.
enum class eAbnormalState : std::int32_t {
  Normal,
  Voice,
  Sneeze,
  Tension,
  Forget,
  Dull,
  Hungry,
  Sleepy,
  Fever,
  Num
};

}  // namespace Vexa::Scenes::MiniGame::MG01
