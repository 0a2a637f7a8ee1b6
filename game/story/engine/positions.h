#pragma once

#include "game/story/script/script_parser.h"
#include "platform/core/math.h"

// Places and colours as scripts write them. `cell` is where to begin; it is moved on past what was read.
namespace Vexa::Scenes::Drama {

// How far from the middle `L` and `R` are. The stage is 10 units high, windows are measured in UI units.
inline constexpr float kStagePlaces = 5.7f, kWindowPlaces = 300;

// `L`, `Lout`, `R`, `Rout`, `C`, or three numbers. None when there is neither.
std::optional<platform::Vec3> readPlace(const ScriptLine& line, std::size_t& cell, float side);
// A name, or three or four numbers from 0 to 1. White when there is neither.
platform::Color readColour(const ScriptLine& line, std::size_t& cell);
// Logs a cell that holds something else than a number, and takes 0.
float readNumber(const ScriptLine& line, std::size_t cell);

}  // namespace Vexa::Scenes::Drama
