#include "framework/json/record.h"

#include <charconv>
#include <cmath>

namespace QRVFW::Common::Json {

void writeText(std::string& json, std::string_view text) {
  json += '"';
  for (char c : text) {
    switch (c) {
      case '"':
        json += "\\\"";
        break;
      case '\\':
        json += "\\\\";
        break;
      case '\n':
        json += "\\n";
        break;
      case '\r':
        json += "\\r";
        break;
      case '\t':
        json += "\\t";
        break;
      default:
        if (static_cast<unsigned char>(c) >= 32) {
          json += c;
        } else {
          json += "\\u00";
          json += "0123456789abcdef"[c >> 4];
          json += "0123456789abcdef"[c & 15];
        }
    }
  }
  json += '"';
}

// Always with a point, so that it is read back as a number with one.
void writeNumber(std::string& json, double value) {
  if (!std::isfinite(value)) value = 0;
  char digits[400];
  std::string_view text(
      digits, std::to_chars(digits, digits + sizeof digits, value, std::chars_format::fixed).ptr - digits);
  json += text;
  if (text.find('.') == std::string_view::npos) json += ".0";
}

}  // namespace QRVFW::Common::Json
