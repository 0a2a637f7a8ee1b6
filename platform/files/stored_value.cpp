/*
 * Writes and reads quoted texts, writes floating-point numbers, and passes over values whose kind
 * doesn't matter. The readers shorten a view from the front, so each goes on where the one before
 * stopped.
 */
#include "platform/files/stored_value.h"

namespace platform {

void StoredValue::putText(std::string& text, std::string_view value) {
  text += '"';
  for (char c : value) {
    if (c == '\n') {
      text += "\\n";  // a value never spans lines
    } else {
      if (c == '"' || c == '\\') text += '\\';
      text += c;
    }
  }
  text += '"';
}

bool StoredValue::takeText(std::string_view& text, std::string& value) {
  if (!takeSign(text, '"')) return false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '"') {
      text.remove_prefix(i + 1);
      return true;
    }
    // The character after a backslash is taken as it is, except that n becomes a line break. A
    // text that stops right after a backslash fails below.
    if (text[i] == '\\' && ++i < text.size())
      value += text[i] == 'n' ? '\n' : text[i];
    else if (i < text.size())
      value += text[i];
  }
  return false;
}

void StoredValue::putFloat(std::string& text, double value, bool single) {
  char digits[40];
  char* end = single ? std::to_chars(digits, std::end(digits), static_cast<float>(value)).ptr
                     : std::to_chars(digits, std::end(digits), value).ptr;
  std::string_view written(digits, end);
  text += written;
  // A whole number such as 3 becomes 3.0, because take() tells floats from integers by these
  // characters; inf and nan have one already.
  if (written.find_first_of(".einf") == written.npos) text += ".0";
}

bool StoredValue::takeAny(std::string_view& text) {
  if (text.empty()) return false;
  if (text.front() == '"') {
    std::string passed;
    return takeText(text, passed);
  }
  // Numbers and words are a single run of these characters; whether the run makes sense isn't
  // checked.
  if (text.front() != '[' && text.front() != '{') {
    std::size_t size =
        std::min(text.find_first_not_of("0123456789+-.abcdefghijklmnopqrstuvwxyz"), text.size());
    text.remove_prefix(size);
    return size > 0;
  }
  bool map = text.front() == '{';
  char end = map ? '}' : ']';
  text.remove_prefix(1);
  if (takeSign(text, end)) return true;
  do {
    if (map && (!takeAny(text) || !takeSign(text, ':'))) return false;
    if (!takeAny(text)) return false;
  } while (takeSign(text, ','));
  return takeSign(text, end);
}

}  // namespace platform
