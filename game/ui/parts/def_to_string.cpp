#include "game/ui/parts/def_to_string.h"

#include <array>

namespace {

// The entry of a table that counts from 1.
template <std::size_t N>
std::string entry(const std::array<const char*, N>& table, int number) {
  return number >= 1 && number <= static_cast<int>(N) ? table[number - 1] : "";
}

}  // namespace

std::string Def2String::WeekId2ShortName(int day) {
  return entry(std::array{"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"}, day);
}
std::string Def2String::Month2Name(int month) {
  return entry(std::array{"JANUARY", "FEBRUARY", "MARCH", "APRIL", "MAY", "JUNE", "JULY", "AUGUST",
                          "SEPTEMBER", "OCTOBER", "NOVEMBER", "DECEMBER"},
               month);
}
std::string Def2String::ChapterClearRank2Txt(int rank) {
  return entry(std::array{"D", "C", "B", "A", "S"}, rank);
}
std::string Def2String::GetIdolId2String(int idol) {
  return entry(std::array{"A1", "A2", "A3", "A4", "A5", "B1", "B2", "B3", "B4", "C1", "C2", "C3", "C4", "D1",
                          "D2", "D3", "E1", "E2"},
               idol);
}
