/*
 * Turns cells of a script line into places, colours and numbers. The place and colour readers try
 * the known names first, then numbers, and move `cell` on by as many cells as they used, so calls
 * can follow one another along a line. readNumber() takes `cell` by value and leaves the moving to
 * its caller.
 */
#include "game/story/engine/positions.h"

namespace Vexa::Scenes::Drama {

using platform::Color;

std::optional<platform::Vec3> readPlace(const ScriptLine& line, std::size_t& cell, float side) {
  constexpr struct {
    const char* name;
    float sides;
  } kPlaces[] = {{"L", -1}, {"Lout", -4}, {"R", 1}, {"Rout", 4}, {"C", 0}};
  // With a side of 300, `Lout` gives x = -4 * 300 = -1200.
  for (auto& place : kPlaces)
    if (line.is(cell, place.name)) return ++cell, platform::Vec3(place.sides * side, 0, 0);
  auto x = line.number(cell), y = line.number(cell + 1), z = line.number(cell + 2);
  // Without three numbers `cell` stays put, so the caller can still read the same cell as
  // something else.
  if (!x || !y || !z) return {};
  cell += 3;
  return platform::Vec3(*x, *y, *z);
}

Color readColour(const ScriptLine& line, std::size_t& cell) {
  static const std::pair<const char*, Color> kColours[] = {
      {"black", {0, 0, 0, 1}},         {"blue", {0, 0, 1, 1}},
      {"red", {1, 0, 0, 1}},           {"yellow", {1, 235 / 255.0f, 4 / 255.0f, 1}},
      {"green", {0, 1, 0, 1}},         {"grey", {0.5f, 0.5f, 0.5f, 1}},
      {"gray", {0.5f, 0.5f, 0.5f, 1}}, {"magenta", {1, 0, 1, 1}},
      {"cyan", {0, 1, 1, 1}},          {"white", {1, 1, 1, 1}},
      {"clear", {0, 0, 0, 0}},
  };
  const Color kWhite{1, 1, 1, 1};
  if (line[cell].empty()) return kWhite;
  for (auto& [name, colour] : kColours)
    if (line.is(cell, name)) return ++cell, colour;
  // A number in the fourth cell is taken as alpha; without it alpha is 1 and three cells are used.
  auto r = line.number(cell), g = line.number(cell + 1), b = line.number(cell + 2), a = line.number(cell + 3);
  if (!r || !g || !b) {
    platform::Log::error("Script Error:[*.color] " + line[cell]);
    return kWhite;
  }
  cell += a ? 4 : 3;
  return {*r, *g, *b, a.value_or(1)};
}

float readNumber(const ScriptLine& line, std::size_t cell) {
  auto number = line.number(cell);
  if (!number) platform::Log::error("Script Error:[" + line[0] + "] no number: " + line[cell]);
  return number.value_or(0);
}

}  // namespace Vexa::Scenes::Drama
