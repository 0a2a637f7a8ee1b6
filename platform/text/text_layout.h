#pragma once

#include <limits>
#include <string_view>
#include <vector>

#include "platform/core/math.h"

namespace platform {

// How a text is laid out. Sizes are UI units.
struct TextStyle {
  std::string_view font;  // "Regular"; any other name stands for the bold face of the look
  float size = 24;
  Color color;
  bool bold = false, italic = false;
  bool rich = true;  // whether <color=#rrggbb[aa]>, <color=red>, <size=N>, <b>, <i> are markup
  bool wrap = true;  // breaks lines at the box's width; otherwise they run out of it
  // Breaks no Japanese word where another line has room for it. Not for texts that appear letter by letter:
  // they would jump.
  bool keepsWords = true;
  bool overflow = true;  // shows the lines that the box's height has no room for
  float lineSpacing = 1;
  Vec2 align{0.5f};              // where the lines stand in the box: 0 is left and lower, 1 right and upper
  int minSize = 0, maxSize = 0;  // best fit: the greatest size between them that fits the box; 0 for off
};

// The place of one UTF-16 unit and its part of the glyph atlas. A text's mesh has six vertices for each, the
// first two at the ends of one horizontal edge: icons in a text take their width from them.
struct TextQuad {
  Box place, uv;
  Color color;
};

// Fills `quads` with one quad for each UTF-16 unit of the text, markup and line feeds included; what shows
// nothing has no extent. Places are in the box's own coordinates. Returns the font size used.
float layText(std::string_view text, const TextStyle& style, const Box& box, std::vector<TextQuad>& quads);

// Where typing goes on before that UTF-16 unit: the middle of its line's height, in the box's own
// coordinates.
Vec2 caretPlace(std::string_view text, const TextStyle& style, const Box& box, std::size_t unit);

// Width and height of the text at `style.size`, on one line for each line feed, or broken at `width` when
// the style wraps. Changes nothing.
Vec2 measureText(std::string_view text, const TextStyle& style,
                 float width = std::numeric_limits<float>::infinity());

}  // namespace platform
