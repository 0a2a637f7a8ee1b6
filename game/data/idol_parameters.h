#pragma once

#include <array>
#include <string>

#include "game/api/records/parameters.h"
#include "platform/values/format.h"

// What an idol can do, by number from 1, as the server, photos and skills count it.
namespace Vexa::IdolParameters {

inline constexpr std::array kNames{"歌唱力", "身体能力", "トーク力", "演技力", "アピール力", "教養"};
inline constexpr int kCount = HttpRequest::Chara::kParameters;
static_assert(kNames.size() == kCount);

// Empty for an unknown number.
inline std::string name(int number) { return number >= 1 && number <= kCount ? kNames[number - 1] : ""; }

// A sprite of the atlas "parameter". Templates take all of them with all="parameters".
inline std::string icon(int number) { return platform::format("ui_icon_parameter{0:00}", number); }

}  // namespace Vexa::IdolParameters
