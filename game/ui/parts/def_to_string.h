#pragma once

#include <string>

// The short texts behind the game's numbers; empty for an unknown one.
struct Def2String {
  static std::string WeekId2ShortName(int day);
  static std::string Month2Name(int month);
  static std::string ChapterClearRank2Txt(int rank);
  static std::string GetIdolId2String(int idol);
};
