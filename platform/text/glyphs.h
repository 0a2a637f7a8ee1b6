#pragma once

#include "platform/text/font.h"
#include "platform/text/glyph_atlas.h"

namespace platform {

// How a glyph is drawn.
struct GlyphLook {
  float pixels = 0;  // the font size
  int quarter = 0;   // how many quarters of a pixel it stands to the right
  bool heavy = false, slanted = false;
};

// A glyph in the atlas: its part there, and where its lower left pixel lies, seen from the pen.
struct DrawnGlyph {
  GlyphAtlas::Area area;
  int x = 0, y = 0;
};

// Draws it at the first call. No area for a glyph that shows nothing, or that found no room in this frame.
DrawnGlyph drawnGlyph(const Font& font, std::uint32_t id, const GlyphLook& look);

// The greatest font size in pixels that glyphs are drawn at; larger texts show them enlarged.
constexpr float maxGlyphPixels = 200;

float pixelScale();

}  // namespace platform
