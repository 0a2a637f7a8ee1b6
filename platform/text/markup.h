#pragma once

#include "platform/text/text_layout.h"

namespace platform {

// A part of a text, from byte to byte, that is shown in one style.
struct TextSpan {
  std::size_t begin = 0, end = 0;
  float size = 0;
  Color color;
  bool bold = false, italic = false;
};

// Cuts a text at its tags; what lies between two spans is markup. There is always at least one span. Unknown
// and malformed tags belong to the text. A tag without its end holds until the text ends, so that a text can
// be shown letter by letter.
void readMarkup(std::string_view text, const TextStyle& style, std::vector<TextSpan>& spans);

}  // namespace platform
