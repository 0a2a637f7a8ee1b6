/*
 * Cuts a JSON text into tokens by moving one cursor, at_, over the reader's own copy of the text.
 * GetToken looks at a single character and hands over to the function for that kind of token,
 * which on success leaves at_ just behind what it read. Strings are unescaped inside the copy.
 * Failures go through invalid(), and passed_ then tells endsAt whether the cursor has got beyond
 * the bad token.
 */
#include "framework/json/reader.h"

#include <bit>
#include <charconv>
#include <cstring>

namespace QRVFW::Common::Json {
namespace {

enum CharacterClass : std::uint8_t { kOther, kBlank, kNumber };
constexpr auto kClasses = [] {
  std::array<CharacterClass, 256> table{};
  for (char c : std::string_view(" \t\n\r")) table[static_cast<unsigned char>(c)] = kBlank;
  for (char c : std::string_view("0123456789+-.eE")) table[static_cast<unsigned char>(c)] = kNumber;
  return table;
}();
// The cast matters where char is signed: bytes from 0x80 on would otherwise give a negative index.
CharacterClass classOf(char c) { return kClasses[static_cast<unsigned char>(c)]; }

// The next quote or backslash, eight characters at a time.
char* findSpecial(char* at, const char* end, char quote) {
  constexpr std::uint64_t kOnes = 0x0101010101010101, kHigh = 0x8080808080808080;
  // The multiplication repeats the character in all eight bytes of the word.
  const std::uint64_t quotes = kOnes * static_cast<unsigned char>(quote), slashes = kOnes * '\\';
  for (; end - at >= 8; at += 8) {
    std::uint64_t word;
    std::memcpy(&word, at, 8);
    std::uint64_t q = word ^ quotes, s = word ^ slashes;
    // The exclusive or turns a matching byte into zero, and subtracting one from zero sets its
    // high bit. A borrow can set false marks only above a true one, so the lowest mark is right.
    std::uint64_t found = (((q - kOnes) & ~q) | ((s - kOnes) & ~s)) & kHigh;
    // With the first character in the lowest byte, a mark at bit 23 means index 23 / 8 = 2.
    if (found) return at + std::countr_zero(found) / 8;
  }
  while (at < end && *at != quote && *at != '\\') ++at;
  return at;
}

Token structural(Token::Type type) {
  Token token;
  token.type = type;
  return token;
}

}  // namespace

int readHex4(std::string_view text) {
  int value = 0;
  if (text.size() < 4) return -1;
  auto [end, error] = std::from_chars(text.data(), text.data() + 4, value, 16);
  // from_chars takes a minus sign and stops early at a bad digit, so "-123" and "12G4" both need
  // these checks to give -1.
  return error == std::errc() && end == text.data() + 4 && text[0] != '-' ? value : -1;
}

void appendUtf8(std::string& text, std::uint32_t c) {
  if (c >= 0xD800 && c < 0xE000) c = 0xFFFD;
  if (c < 0x80) {
    text += static_cast<char>(c);
  } else if (c < 0x800) {
    // U+00E9 becomes 0xC3 0xA9: the upper bits are 3, the lower six 0x29.
    text += static_cast<char>(0xC0 | c >> 6);
    text += static_cast<char>(0x80 | (c & 0x3F));
  } else if (c < 0x10000) {
    text += static_cast<char>(0xE0 | c >> 12);
    text += static_cast<char>(0x80 | (c >> 6 & 0x3F));
    text += static_cast<char>(0x80 | (c & 0x3F));
  } else {
    text += static_cast<char>(0xF0 | c >> 18);
    text += static_cast<char>(0x80 | (c >> 12 & 0x3F));
    text += static_cast<char>(0x80 | (c >> 6 & 0x3F));
    text += static_cast<char>(0x80 | (c & 0x3F));
  }
}

// Both pointers point into text_, which therefore has to stay declared before them, and must not
// be reallocated later.
Reader::Reader(std::string text) : text_(std::move(text)), at_(text_.data()), end_(at_ + text_.size()) {
  if (text_.starts_with("\xEF\xBB\xBF")) at_ += 3;
}

Token Reader::invalid(bool passed) {
  isError_ = true;
  passed_ = passed;
  return {};
}

void Reader::passComment() {
  if (at_[1] == '/') {
    auto* newline = static_cast<char*>(std::memchr(at_, '\n', end_ - at_));
    // The newline itself stays, so that trimWhiteSpace counts it in line_.
    at_ = newline ? newline : end_;
  } else if (at_[1] == '*') {
    at_ += 2;
    while (end_ - at_ >= 2 && !(at_[0] == '*' && at_[1] == '/')) line_ += *at_++ == '\n';
    if (end_ - at_ >= 2) at_ += 2;
  }
}

// False when nothing is left. A comment is known only here: before a token, or after blanks.
bool Reader::trimWhiteSpace() {
  for (;;) {
    if (end_ - at_ >= 2 && *at_ == '/') passComment();
    if (at_ == end_ || classOf(*at_) != kBlank) return at_ < end_;
    while (at_ < end_ && classOf(*at_) == kBlank) line_ += *at_++ == '\n';
    if (at_ == end_ || *at_ != '/') return at_ < end_;
  }
}

Token Reader::GetToken() {
  while (at_ < end_) {
    switch (*at_) {
      case ' ':
      case '\t':
      case '\n':
      case '\r':
      case '/':
        // A slash that begins no comment leaves at_ where it was; without this test the loop would
        // never end.
        if (const char* before = at_; trimWhiteSpace() && at_ == before) return invalid();
        continue;
      case ',':
      // Dropped unseen, so a caller that cares about separators has to ask GetSeparator before the
      // next token.
      case ':': ++at_; continue;
      case '{': return ++at_, structural(Token::Type::ObjectBegin);
      case '}': return ++at_, structural(Token::Type::ObjectEnd);
      case '[': return ++at_, structural(Token::Type::ArrayBegin);
      case ']': return ++at_, structural(Token::Type::ArrayEnd);
      case '"': return readString();
      case '\'': return readCharacter();
      case 'f':
      case 't':
      case 'n': return readLiteral();
      case '+':
      case '.':
      case 'e':
      // These belong to the number class but can't begin a number.
      case 'E': return invalid();
      default: return classOf(*at_) == kNumber ? readNumber() : invalid();
    }
  }
  return structural(Token::Type::End);
}

char Reader::GetSeparator() { return trimWhiteSpace() && (*at_ == ',' || *at_ == ':') ? *at_++ : '\0'; }

Token Reader::readNumber() {
  char* begin = at_;
  Token token;
  // Whole numbers mostly, which 18 digits can't overflow. A zero ends the text.
  char *digits = begin + (*begin == '-'), *at = digits;
  std::int64_t whole = 0;
  for (; *at >= '0' && *at <= '9' && at - digits < 18; ++at) whole = whole * 10 + (*at - '0');
  // A 19th digit, a point, an exponent or a lone minus goes on to the slower way below, which
  // starts again from begin since at_ hasn't moved.
  if (at > digits && classOf(*at) != kNumber) {
    at_ = at;
    token.type = Token::Type::Integer;
    token.longValue = *begin == '-' ? -whole : whole;
    return token;
  }
  bool floating = false;
  while (at_ < end_ && classOf(*at_) == kNumber) floating |= *at_++ == '.';
  std::from_chars_result read = floating ? std::from_chars(begin, at_, token.doubleValue)
                                         : std::from_chars(begin, at_, token.longValue);
  // Only a point makes a number floating: "1e5" is read as a whole number, stops at the e and is
  // invalid, as is "3-4" or a value out of range. The whole run is passed by now, so reading can
  // go on behind it.
  if (read.ec != std::errc() || read.ptr != at_) return invalid(true);
  token.type = floating ? Token::Type::Floating : Token::Type::Integer;
  return token;
}

Token Reader::readLiteral() {
  std::string_view rest(at_, end_ - at_);
  Token token;
  // What follows the word isn't checked here: "nulls" gives null, and the s is met by the next
  // call.
  if (rest.starts_with("false")) {
    token.type = Token::Type::Boolean;
    at_ += 5;
  } else if (rest.starts_with("true")) {
    token.type = Token::Type::Boolean;
    token.boolValue = true;
    at_ += 4;
  } else if (rest.starts_with("null")) {
    token.type = Token::Type::Null;
    at_ += 4;
  } else {
    return invalid();
  }
  return token;
}

Token Reader::readString() {
  char* begin = ++at_;
  at_ = findSpecial(at_, end_, '"');
  Token token;
  token.type = Token::Type::String;
  if (at_ < end_ && *at_ == '"') {
    token.stringValue = {begin, static_cast<std::size_t>(at_++ - begin)};
    return token;
  }
  char* to = at_;
  while (at_ < end_ && *at_ == '\\') {
    if (!readEscape(to, true)) return invalid();
    const char* from = at_;
    at_ = findSpecial(at_, end_, '"');
    // The two ranges may overlap, which memcpy doesn't allow.
    std::memmove(to, from, at_ - from);
    to += at_ - from;
  }
  if (at_ == end_) return invalid();
  ++at_;
  token.stringValue = {begin, static_cast<std::size_t>(to - begin)};
  return token;
}

// Passes a backslash with what belongs to it.
bool Reader::readEscape(char*& into, bool unicode) {
  // The two lists go together by position: n is at index 5, and so is the newline.
  constexpr std::string_view kNames = "\"/\\bfnrt", kValues = "\"/\\\b\f\n\r\t";
  if (++at_ == end_) return false;
  char name = *at_++;
  if (std::size_t index = kNames.find(name); index != std::string_view::npos)
    return *into++ = kValues[index], true;
  if (name != 'u' || !unicode) return false;
  int unit = readHex4({at_, static_cast<std::size_t>(end_ - at_)});
  if (unit < 0) return false;
  at_ += 4;
  std::uint32_t character = unit;
  // A high half without a low one behind it is left to appendUtf8, and the next escape is then
  // read on its own.
  if (unit >= 0xD800 && unit < 0xDC00 && end_ - at_ >= 6 && at_[0] == '\\' && at_[1] == 'u') {
    int low = readHex4({at_ + 2, static_cast<std::size_t>(end_ - at_ - 2)});
    if (low >= 0xDC00 && low < 0xE000) {
      // D83D and DE00 give 0x10000 + (0x3D << 10) + 0x200 = 0x1F600.
      character = 0x10000 + ((unit - 0xD800) << 10) + (low - 0xDC00);
      at_ += 6;
    }
  }
  std::string utf8;
  appendUtf8(utf8, character);
  into = std::ranges::copy(utf8, into).out;
  return true;
}

// 'a' is the number of its character; of several the last one counts.
Token Reader::readCharacter() {
  char *begin = ++at_, *to = begin;
  while (at_ < end_ && *at_ != '\'') {
    if (*at_ != '\\')
      *to++ = *at_++;
    else if (!readEscape(to, false))
      return invalid();
  }
  if (at_ == end_) return invalid();
  ++at_;
  std::string text(begin, to);
  std::erase(text, '\0');
  Token token;
  token.type = Token::Type::Integer;
  std::size_t last = text.size();
  // Steps back over UTF-8 continuation bytes to the lead byte of the last character.
  while (last > 0 && (text[--last] & 0xC0) == 0x80) {
  }
  if (!text.empty()) {
    auto lead = static_cast<unsigned char>(text[last]);
    std::int64_t value = lead < 0x80   ? lead
                         : lead < 0xE0 ? lead & 0x1F
                         : lead < 0xF0 ? lead & 0x0F
                                       : lead & 0x07;
    // Each further byte adds six bits: 0xC3 0xA9 gives 3 << 6 | 0x29 = 233.
    for (std::size_t i = last + 1; i < text.size(); ++i) value = value << 6 | (text[i] & 0x3F);
    token.longValue = value;
  }
  return token;
}

// Counts brackets in a loop, so deep nesting needs no stack. A plain value leaves both counts at 0
// and ends after one token; so does a closing bracket, which is consumed.
void Reader::SkipValue() {
  int objects = 0, arrays = 0;
  do {
    Token token = GetToken();
    if (endsAt(token)) return;
    objects += (token.type == Token::Type::ObjectBegin) - (token.type == Token::Type::ObjectEnd);
    arrays += (token.type == Token::Type::ArrayBegin) - (token.type == Token::Type::ArrayEnd);
  } while (objects > 0 || arrays > 0);
}

}  // namespace QRVFW::Common::Json
