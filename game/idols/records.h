#pragma once

#include <cstdint>

// What the screens with the achievements and the awards are opened with.

namespace Vexa::Scenes::Achievement {

struct Argument {
  enum Tab { Idol = 3, Unit = 4, Producer = 5 };
  int openTab = Idol;
};

// Where its lists stand when they open: preferences, written by whoever leads there.
inline constexpr const char *kSelectUnit = "Achieve_selectUnitNo", *kUnitScroll = "Achieve_UnitScroll",
                            *kSelectChara = "Achieve_selectCharaNo", *kCharaScroll = "Achieve_CharaScroll";
// With that unit selected.
void OpenUnit(int unit);

}  // namespace Vexa::Scenes::Achievement

namespace Vexa::Scenes::AwardsReceived {

struct Argument {
  enum class Type : std::int32_t { Idol, Unit, Producer };
  Type type = Type::Producer;
  int id = 0;  // of the idol or the unit
};

}  // namespace Vexa::Scenes::AwardsReceived
