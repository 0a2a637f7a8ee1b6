#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/json/token.h"

namespace QRVFW::Common::Json {

// Gives the tokens of a JSON text one by one; replies and records read themselves from it. It is lenient:
// commas and colons carry no meaning, comments are passed over, and nothing checks the structure. A loop
// must end at `End` and at `Invalid`, since a bad character is met again at every further call.
class Reader {
 public:
  explicit Reader(std::string text);
  Reader(const Reader&) = delete;
  Reader& operator=(const Reader&) = delete;

  Token GetToken();
  // The comma or colon that stands here, which it passes; 0 when there is none.
  char GetSeparator();
  // Passes over this very text, and a comma before it; false when something else stands here.
  bool passText(std::string_view text) {
    char* at = at_ + (*at_ == ',');
    if (!std::string_view(at, end_ - at).starts_with(text)) return false;
    at_ = at + text.size();
    return true;
  }
  // Passes over the value that starts here, with everything nested in it.
  void SkipValue();
  // Nothing can be relied on beyond this token, the last one: the text has ended there or isn't JSON. Not so
  // after a number that can't be read, which the reader has passed.
  bool endsAt(const Token& token) const {
    return token.type == Token::Type::End || (token.type == Token::Type::Invalid && !passed_);
  }
  // A malformed token was met.
  bool IsError() const { return isError_; }
  int line() const { return line_; }

  // Set for what an older version may have written: records then pass over values of another kind than
  // theirs.
  bool isForgiving = false;

 private:
  void passComment();
  bool trimWhiteSpace();
  Token readNumber();
  Token readLiteral();
  Token readString();
  Token readCharacter();
  Token invalid(bool passed = false);
  bool readEscape(char*& into, bool unicode);

  std::string text_;  // texts with escapes are written out in place: they only get shorter
  char *at_, *end_;
  int line_ = 1;
  bool isError_ = false, passed_ = false;
};

// The value of four hexadecimal digits, or -1.
int readHex4(std::string_view text);
// Appends a character in UTF-8; half a surrogate pair becomes U+FFFD.
void appendUtf8(std::string& text, std::uint32_t character);

}  // namespace QRVFW::Common::Json
