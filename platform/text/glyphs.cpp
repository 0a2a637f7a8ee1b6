/*
 * Draws glyphs with FreeType into the shared atlas and remembers where they lie. On a miss in the
 * table, drawnGlyph has the outline loaded, shaped and rendered straight into the atlas. The
 * table's entries point into the atlas, so both are emptied together: when room runs out, or when
 * the pixel scale changes.
 */
#include "platform/text/glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace platform {

namespace {

float scale = 1;
std::unordered_map<std::uint64_t, DrawnGlyph> drawn;

void startOver() {
  drawn.clear();
  glyphAtlas().clear();
}

// From the top: 32 bits of glyph id, 24 of size in 1/64 pixel (24 pixels give 1536), the quarter,
// the font and the two flags. The font counts only as regular or not, so a third one would need
// another bit.
std::uint64_t keyOf(const Font& font, std::uint32_t id, const GlyphLook& look) {
  auto size = static_cast<std::uint64_t>(std::lround(look.pixels * 64));
  return std::uint64_t{id} << 32 | size << 8 | static_cast<unsigned>(look.quarter) << 3 |
         (&font == &Font::regular()) << 2 | look.heavy << 1 | int{look.slanted};
}

// A width of 0 means no room. Starting over drops the glyphs drawn so far, so areas handed out
// before no longer hold.
GlyphAtlas::Area findRoom(int width, int height) {
  GlyphAtlas::Area area = glyphAtlas().add(width, height);
  if (area.width || glyphAtlas().isCleared()) return area;
  startOver();
  return glyphAtlas().add(width, height);
}

// Stands for every character when there is no font.
std::optional<DrawnGlyph> drawBox(float pixels) {
  int side = std::max(4, static_cast<int>(pixels * 0.8f)), edge = std::max(1, side / 12);
  DrawnGlyph box{findRoom(side, side), side / 8, -side / 10};
  if (!box.area.width) return {};
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x)
      if (std::min({x, y, side - 1 - x, side - 1 - y}) < edge)
        glyphAtlas().row(box.area.y + y)[box.area.x + x] = 255;
  return box;
}

void shape(FT_Outline& outline, const GlyphLook& look) {
  auto size = static_cast<FT_Pos>(look.pixels * 64);
  if (look.heavy) {
    FT_Pos more = size / 40;
    FT_Outline_Embolden(&outline, more);
    FT_Outline_Translate(&outline, -more / 2, -more / 2);
  }
  if (look.slanted) {
    // 0x3800 is a lean of 0.21875; size / 12 undoes it at about 0.38 of the font size above the
    // baseline.
    const FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
    FT_Outline_Transform(&outline, &slant);
    FT_Outline_Translate(&outline, -size / 12, 0);  // keeps the middle of the letters in place
  }
  FT_Outline_Translate(&outline, look.quarter * 16, 0);
}

// None when the atlas has no room for it in this frame.
std::optional<DrawnGlyph> draw(const Font& font, std::uint32_t id, const GlyphLook& look) {
  FT_Face face = font.face();
  if (!face) return drawBox(look.pixels);
  FT_Set_Char_Size(face, 0, std::lround(look.pixels * 64), 72, 72);
  // An empty glyph, unlike none, is remembered, so a failed load is not repeated at each call.
  if (FT_Load_Glyph(face, id, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) return DrawnGlyph{};
  FT_Outline& outline = face->glyph->outline;
  shape(outline, look);
  FT_BBox box;
  FT_Outline_Get_CBox(&outline, &box);
  // Rounds outwards to whole pixels: -10 to 130, in 1/64 pixel, becomes -1 to 3, four columns.
  auto left = static_cast<int>(box.xMin >> 6), right = static_cast<int>((box.xMax + 63) >> 6);
  auto low = static_cast<int>(box.yMin >> 6), high = static_cast<int>((box.yMax + 63) >> 6);
  if (left >= right || low >= high) return DrawnGlyph{};

  DrawnGlyph glyph{findRoom(right - left, high - low), left, low};
  if (!glyph.area.width) return {};
  FT_Outline_Translate(&outline, -left * 64, -low * 64);
  FT_Bitmap pixels{};
  pixels.rows = static_cast<unsigned>(glyph.area.height);
  pixels.width = static_cast<unsigned>(glyph.area.width);
  pixels.pitch = -glyphAtlas().width();  // the lowest row comes first
  pixels.buffer = glyphAtlas().row(glyph.area.y) + glyph.area.x;
  pixels.pixel_mode = FT_PIXEL_MODE_GRAY;
  pixels.num_grays = 256;
  FT_Outline_Get_Bitmap(face->glyph->library, &outline, &pixels);
  return glyph;
}

}  // namespace

DrawnGlyph drawnGlyph(const Font& font, std::uint32_t id, const GlyphLook& look) {
  std::uint64_t key = keyOf(font, id, look);
  if (auto found = drawn.find(key); found != drawn.end()) return found->second;
  auto glyph = draw(font, id, look);  // may start the table over
  // Not remembered, so a later call tries again.
  if (!glyph) return {};
  return drawn[key] = *glyph;
}

float pixelScale() { return scale; }

void setPixelScale(float value) {
  // The negated test also turns away NaN.
  if (value == scale || !(value > 0)) return;
  scale = value;
  startOver();
}

}  // namespace platform
