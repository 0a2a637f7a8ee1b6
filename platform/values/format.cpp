/*
 * Writes numbers by a format letter or a pattern, and fills the numbered items of a text. Except
 * for hexadecimal, a finite number first becomes a Decimal, its digits and the place of the point,
 * so that rounding works on decimal digits and not on binary fractions. write() rounds that
 * Decimal and lays it out by a Shape, into which letters and patterns are translated. Format walks
 * the text and hands what stands in braces to item(), which calls formatNumber() and pads the
 * result.
 */
#include "platform/values/format.h"

#include <charconv>
#include <cmath>
#include <optional>

namespace platform {
namespace {

// 0.DIGITS × 10^point
struct Decimal {
  // 42.5 is "425" with point 2, and 0.05 is "5" with point -1.
  std::string digits;
  int point = 0;
  bool negative = false;
};

Decimal decimalOf(std::int64_t value) {
  Decimal decimal{std::to_string(value), 0, value < 0};
  if (decimal.negative) decimal.digits.erase(0, 1);
  decimal.point = static_cast<int>(decimal.digits.size());
  return decimal;
}

// The shortest digits that stand for this very value: 0.15 is 15, not 1499999999999999944.
template <std::floating_point T>
Decimal decimalOf(T value) {
  char text[64];
  auto end = std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific).ptr;
  std::string_view written(text, end - text);
  std::size_t exponent = written.find('e');
  Decimal decimal{std::string(written.substr(0, exponent)), 0, std::signbit(value)};
  if (decimal.digits.size() > 1) decimal.digits.erase(1, 1);
  // from_chars() takes a minus but no plus, so a plus is skipped together with the "e". For 0.15,
  // written 1.5e-01, the exponent -1 becomes point 0.
  exponent += written[exponent + 1] == '+' ? 2 : 1;
  std::from_chars(text + exponent, end, decimal.point);
  ++decimal.point;
  return decimal;
}

void roundTo(Decimal& decimal, int decimals) {
  int kept = decimal.point + decimals;
  std::string& digits = decimal.digits;
  if (kept >= static_cast<int>(digits.size())) return;
  bool up = kept >= 0 && digits[kept] >= '5';
  digits.resize(std::max(kept, 0));
  if (!up) return;
  while (!digits.empty() && digits.back() == '9') digits.pop_back();
  if (!digits.empty()) {
    ++digits.back();
  } else {
    // All kept digits were nines: 9.96 to one decimal loses its "99" and becomes "1" with point 2,
    // which is 10.0.
    digits = "1";
    ++decimal.point;
  }
}

struct Shape {
  int whole = 1;            // digits before the point, at least
  int least = 0, most = 0;  // decimals
  bool commas = false;
};

std::string write(Decimal decimal, const Shape& shape) {
  roundTo(decimal, shape.most);
  auto digit = [&](int place) {  // place 0 is the first one behind the point
    int index = decimal.point + place;
    return index >= 0 && index < static_cast<int>(decimal.digits.size()) ? decimal.digits[index] : '0';
  };
  int end = static_cast<int>(decimal.digits.find_last_not_of('0') + 1);
  int whole = std::max(end > 0 ? decimal.point : 0, shape.whole);
  int decimals = std::max(end - decimal.point, shape.least);
  // What rounds to zero gets no minus: -0.04 with "F1" is 0.0.
  std::string text(decimal.negative && end > 0 ? "-" : "");
  for (int place = -whole; place < 0; ++place) {
    text += digit(place);
    if (shape.commas && place < -1 && (place + 1) % 3 == 0) text += ',';
  }
  // For zero the point says nothing about decimals: 0.004 by "0.##" leaves point -2, which would
  // ask for two of them.
  if (end == 0) decimals = shape.least;
  if (decimals > 0) text += '.';
  for (int place = 0; place < decimals; ++place) text += digit(place);
  return text;
}

std::string hexadecimal(std::uint64_t value, int width, bool capitals) {
  std::string text;
  for (; value > 0 || width > 0 || text.empty(); value >>= 4, --width)
    text.insert(text.begin(), (capitals ? "0123456789ABCDEF" : "0123456789abcdef")[value & 15]);
  return text;
}

std::optional<int> number(std::string_view text) {
  int value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return value;
}

template <class T>
std::string writeNumber(T value, std::string_view how) {
  constexpr int kAll = 1000;
  // Infinity and NaN have no exponent for decimalOf() to find, so they must leave here.
  if constexpr (std::floating_point<T>)
    if (!std::isfinite(value)) return std::isnan(value) ? "NaN" : value < 0 ? "-∞" : "∞";
  if (how.empty()) return write(decimalOf(value), {1, 0, kAll});

  // A letter and the number of digits.
  auto count = how.size() == 1 ? std::optional(-1) : number(how.substr(1));
  // A missing count is -1, which means two decimals for F and N and the fewest digits for D and X.
  // A pattern such as "00" also passes as having a count, matches no case and goes on below.
  if (count && *count < 100) switch (how[0]) {
      case 'D':
      case 'd': return write(decimalOf(value), {std::max(*count, 1)});
      case 'F':
      case 'f':
      case 'N':
      case 'n': {
        int decimals = *count < 0 ? 2 : *count;
        return write(decimalOf(value), {1, decimals, decimals, (how[0] | 32) == 'n'});
      }
      case 'X':
      case 'x':
        // Made unsigned at its own width, -1 in 32 bits gives ffffffff and not sixteen digits.
        if constexpr (std::integral<T>)
          return hexadecimal(static_cast<std::make_unsigned_t<T>>(value), *count, how[0] == 'X');
    }

  // A pattern.
  std::size_t begin = how.find_first_of("0#"), end = how.find_last_of("0#") + 1;
  if (begin == how.npos) return std::string(how);
  // A point right before the first place belongs to the mask: 0.5 by ".00" is .50.
  if (begin > 0 && how[begin - 1] == '.') --begin;
  std::string_view mask = how.substr(begin, end - begin);
  std::string_view whole = mask.substr(0, mask.find('.')),
                   decimals = mask.substr(std::min(whole.size() + 1, mask.size()));
  Shape shape{0, static_cast<int>(decimals.rfind('0') + 1), static_cast<int>(decimals.size()),
              whole.find(',') != whole.npos};
  // A "#" counts only behind a "0": "#,##0" asks for one digit, "0,###" for four.
  for (char c : whole) shape.whole += c == '0' || (c == '#' && shape.whole > 0);
  return std::string(how.substr(0, begin)) + write(decimalOf(value), shape) + std::string(how.substr(end));
}

// As many as the game counts: UTF-16 units.
int lengthOf(std::string_view text) {
  int length = 0;
  // Continuation bytes add nothing; a lead byte from 0xF0 on starts a character that takes two
  // units.
  for (unsigned char byte : text) length += (byte & 0xC0) != 0x80 ? byte >= 0xF0 ? 2 : 1 : 0;
  return length;
}

// What stands between the braces: "0", "0,2", "0:00". None when it names no value.
std::optional<std::string> item(std::string_view text, std::span<const FormatValue> values) {
  std::size_t colon = std::min(text.find(':'), text.size());
  // A comma behind the colon belongs to the number's format, as in "0:#,0".
  std::size_t comma = std::min(text.find(','), colon);
  auto index = number(text.substr(0, comma));
  auto width = comma < colon ? number(text.substr(comma + 1, colon - comma - 1)) : 0;
  if (!index || !width || *index < 0 || *index >= static_cast<int>(values.size()) || std::abs(*width) > 1000)
    return {};
  std::string written = formatNumber(values[*index], text.substr(std::min(colon + 1, text.size())));
  std::string blanks(std::max(std::abs(*width) - lengthOf(written), 0), ' ');
  return *width < 0 ? written + blanks : blanks + written;
}

}  // namespace

std::string formatNumber(const FormatValue& number, std::string_view how) {
  return std::visit(
      [how](auto value) {
        if constexpr (std::is_same_v<decltype(value), std::string_view>)
          return std::string(value);
        else
          return writeNumber(value, how);
      },
      number.get());
}

std::string Format::operator()(std::string_view pattern, std::span<const FormatValue> values) const {
  std::string text;
  for (std::size_t at = 0; at < pattern.size(); ++at) {
    char c = pattern[at];
    if ((c == '{' || c == '}') && pattern.substr(at + 1).starts_with(c)) {
      ++at;
    } else if (std::size_t end = c == '{' ? pattern.find('}', at) : pattern.npos; end != pattern.npos) {
      // Without a value only the brace is written and the walk goes on right behind it, so in
      // "{a{0}" the inner item still gets its turn.
      if (auto written = item(pattern.substr(at + 1, end - at - 1), values)) {
        text += *written;
        at = end;
        continue;
      }
    }
    text += c;
  }
  return text;
}

}  // namespace platform
