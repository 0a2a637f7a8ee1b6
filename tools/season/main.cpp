/*
 * Plays one season per player for each habit and prints a table with a row per measure and a
 * column per shown day. `add` sums a measure over the players of one habit; once they have all
 * played, the means are joined to the table's cells. Each cell thus grows from left to right in
 * the order of `kHabits`, as the heading names them.
 */
#include <cstdio>
#include <cstdlib>

#include "server/season/season.h"

// Plays the game server's own rules for weeks, with three kinds of players, and prints what they reach:
// season [DAYS [PLAYERS]]. Whoever changes levels, borders or prices looks here first.

using server::Season;

namespace {

constexpr int kChapters[] = {100201, 100301, 100401, 200101, 300101};
constexpr const char* kRanked[] = {"chapter", "event", "training", "stars", "first try"};
constexpr const char* kNames[] = {"chapter 1", "chapter 2", "chapter 3", "event", "training"};
constexpr Season::Habit kHabits[] = {Season::Habit::Thoughtful, Season::Habit::Random, Season::Habit::Idle};

// What must neither pile up nor run dry.
constexpr std::pair<int, const char*> kStocks[] = {
    {1, "coins"}, {2, "points"}, {1001, "tickets"}, {7101, "thread"}, {2001, "medals"}};

// "–" when nobody has been there.
std::string rankName(double sum, int players) {
  constexpr const char* kRanks[] = {"–", "D", "C", "B", "A", "S"};
  return players ? kRanks[std::lround(sum / players)] : "–";
}

}  // namespace

int main(int count, char** words) {
  int days = count > 1 ? std::atoi(words[1]) : 30, players = count > 2 ? std::atoi(words[2]) : 10;
  std::vector<int> shown;
  for (int day : {1, 3, 7, 14, 30, 60})
    if (day <= days) shown.push_back(day);

  std::map<std::string, std::map<int, std::string>> table;  // the row, by day
  std::map<std::string, std::string> tries;
  // Keeps the rows in the order they first came up; the map would sort them by name.
  std::vector<std::string> rows;
  for (auto habit : kHabits) {
    std::map<std::pair<std::string, int>, std::pair<double, int>> sums;
    auto add = [&](const std::string& row, int day, double value) {
      if (std::ranges::find(rows, row) == rows.end()) rows.push_back(row);
      // The entry is made even for a value of 0, so the habit still gets its "–" or 0 in the cell.
      // Such a value stays out of the mean: 0, 10 and 20 give 15.
      auto& sum = sums[{row, day}];
      if (value > 0) sum.first += value, ++sum.second;
    };
    for (int player = 0; player < players; ++player) {
      // This is shared by all seasons, so it is set back before the next one is built.
      server::clockLead = 0;
      // Every habit plays with the same numbers, from 1 to `players`.
      Season season(habit, player + 1);
      for (int day = 1; day <= days; ++day) {
        season.playDay();
        if (std::ranges::find(shown, day) == shown.end()) continue;
        add("producer", day, season.player.user.lv);
        add("ability", day, season.ability());
        add("photos", day, static_cast<double>(season.player.cards.size()));
        add("with blooms, costumes", day, season.treasures());
        for (auto [item, name] : kStocks) {
          add(name, day, season.player.count(item));
          add(std::string(name) + " a day", day, static_cast<double>(season.income[item]) / day);
        }
        for (std::size_t i = 0; i < std::size(kChapters); ++i)
          add(kNames[i], day, season.chapterRank(kChapters[i]));
        for (int stars = 1; stars <= 5; ++stars)
          add("stars " + std::to_string(stars), day, season.stageRank(stars));
      }
      for (std::size_t i = 0; i < std::size(kChapters); ++i)
        if (season.firstTries.contains(kChapters[i]))
          add(std::string("first try, ") + kNames[i], days, season.firstTries[kChapters[i]]);
    }
    for (auto& [place, sum] : sums) {
      auto& [row, day] = place;
      // The beginning of a row's name decides how it is printed, so a new row of ranks needs its
      // beginning in `kRanked`, and a row of numbers must not start with one of those.
      bool isNumber = !std::ranges::any_of(kRanked, [&](auto* begin) { return row.starts_with(begin); });
      std::string value = isNumber ? std::to_string(std::lround(sum.first / std::max(sum.second, 1)))
                                   : rankName(sum.first, sum.second);
      auto& cell = table[row][day];
      cell += (cell.empty() ? "" : "/") + value;
    }
  }

  std::printf("%-24s", "thoughtful/random/idle");
  for (int day : shown) std::printf(" %20d", day);
  std::printf("\n");
  for (auto& row : rows) {
    std::printf("%-24s", row.c_str());
    for (int day : shown) {
      std::string cell = table[row][day];
      // `printf` pads by bytes, so the columns are counted here, leaving out the bytes that
      // continue a character. "–/D/–" has nine bytes but five columns and gets 15 spaces.
      int width = 0;  // a dash has three bytes
      for (char c : cell) width += (c & 0xC0) != 0x80;
      std::printf(" %*s%s", std::max(20 - width, 0), "", cell.c_str());
    }
    std::printf("\n");
  }
}
