#pragma once

#include <iterator>
#include <string>
#include <string_view>

// The idols' codes, by number from 1: the aliases of the master data. Models, pictures, voices, scripts and
// what they say (idol_ways.h) are named after them.
namespace Vexa::IdolCodes {

inline constexpr std::string_view kAll[] = {"a1", "a2", "a3", "a4", "a5", "b1", "b2", "b3", "b4",
                                            "c1", "c2", "c3", "c4", "d1", "d2", "d3", "e1", "e2"};
inline constexpr int kCount = std::size(kAll);

// Empty for an unknown number.
inline std::string of(int number) {
  return std::string(number >= 1 && number <= kCount ? kAll[number - 1] : "");
}

}  // namespace Vexa::IdolCodes
