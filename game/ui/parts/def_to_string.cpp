/*
 * Turns the game's numbers into short texts. Weekdays, months and ranks come from tables that
 * count from 1, while idols take their code from the shared list.
 */
#include "game/ui/parts/def_to_string.h"

#include <array>

#include "game/data/idol_codes.h"

namespace {

// The entry of a table that counts from 1.
template <std::size_t N>
std::string entry(const std::array<const char*, N>& table, int number) {
  // Checks both ends before shifting to the array's index: day 1 gives "Sun", while 0 and 8 give
  // an empty text.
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
  std::string code = Vexa::IdolCodes::of(idol);
  // An unknown idol may have an empty code, which has no first letter to raise.
  if (!code.empty()) code[0] = static_cast<char>(std::toupper(code[0]));
  return code;
}
