/*
 * Breaks a long text into two lines by rating each possible place by its distance from the middle
 * and taking the lowest rating.
 */
#include "game/training/calendar/two_lines.h"

#include "platform/text/utf16.h"

namespace Vexa::Scenes::Training::Calendar {

std::string InTwoLines(const std::string& text, int oneLine) {
  constexpr int kCommaCounts = 3;  // it may be so much further from the middle
  std::u16string units = platform::toUtf16(text);
  const int length = static_cast<int>(units.size());
  if (length <= oneLine || units.find(u'\n') != units.npos) return text;
  auto isHiragana = [&](int at) { return units[at] >= u'ぁ' && units[at] <= u'ん'; };
  auto isSign = [&](int at) {
    return std::u16string_view(u"、。！？」ー").find(units[at]) != std::u16string_view::npos;
  };
  int best = 0, bestWay = length;
  // These bounds leave at least two units on either side of the break.
  for (int at = 2; at < length - 1; ++at) {
    bool isComma = units[at - 1] == u'、';
    bool isWord = isHiragana(at - 1) && !isHiragana(at) && !isSign(at);
    if (!isComma && !isWord) continue;
    // In a text of 20 units a comma with the break at 13 rates 3 - 3 = 0 and wins over a word at
    // 12, which rates 2. On a tie the earlier place stays.
    int way = std::abs(2 * at - length) / 2 - (isComma ? kCommaCounts : 0);
    if (way < bestWay) bestWay = way, best = at;
  }
  // Without a suitable place `best` is still 0, and the text stays in one line.
  if (best > 0) units.insert(static_cast<std::size_t>(best), 1, u'\n');
  return platform::toUtf8(units);
}

}  // namespace Vexa::Scenes::Training::Calendar
