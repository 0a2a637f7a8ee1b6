/*
 * Finds the font file, shapes text with HarfBuzz and opens the same bytes in FreeType for drawing.
 * shape() answers from a cache and calls shapeAnew() for new pieces, while ink(), hasAll() and
 * isBlank() ask the font directly. Lengths leave here as parts of the font size, and a missing
 * file leads to box-like values instead of failure.
 */
#include "platform/text/font.h"

#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H

#include "platform/text/utf16.h"

namespace platform {

namespace {

// In the collections (.ttc) the first face is the Japanese one.
constexpr const char* places[] = {
    "/usr/share/fonts/opentype/noto/NotoSansCJK-",   "/usr/share/fonts/noto-cjk/NotoSansCJK-",
    "/usr/share/fonts/google-noto-cjk/NotoSansCJK-", "/usr/share/fonts/truetype/noto/NotoSansCJK-",
    "/usr/share/fonts/opentype/noto/NotoSansCJKjp-", "/usr/local/share/fonts/NotoSansCJKjp-",
};

// The first file that opens wins. When none does, the result is HarfBuzz's empty blob and not
// null, so the constructor can go on with it.
hb_blob_t* openFile(const std::string& weight) {
  for (std::string place : places)
    for (const char* ending : {".ttc", ".otf"})
      if (auto* file = hb_blob_create_from_file_or_fail((place + weight + ending).c_str())) return file;
  Log::error("The font Noto Sans CJK JP " + weight +
             " is missing (package fonts-noto-cjk): texts show boxes");
  return hb_blob_get_empty();
}

// HarfBuzz counts in these parts of the font size.
constexpr int parts = 1 << 16;
// 65536 becomes 1, the full font size, and 32768 becomes 0.5.
float em(int length) { return static_cast<float>(length) / parts; }

FT_Library freetype() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

}  // namespace

void Font::Close::operator()(FT_FaceRec_* face) const { FT_Done_Face(face); }
void Font::Close::operator()(hb_font_t* font) const { hb_font_destroy(font); }

// The shaper keeps a reference to the face and that one to the blob, so the destroy calls at the
// end only give up the references held here. FreeType doesn't copy the bytes, so face_ must go
// before shaper_; the order of the members sees to that.
Font::Font(const std::string& weight) {
  hb_blob_t* file = openFile(weight);
  hb_face_t* face = hb_face_create(file, 0);
  shaper_.reset(hb_font_create(face));
  hb_font_set_scale(shaper_.get(), parts, parts);
  unsigned size = 0;
  const char* data = hb_blob_get_data(file, &size);
  FT_Face drawn = nullptr;
  // An empty blob has size 0, which leaves face_ null: the mark of a missing file for the other
  // methods.
  if (size) FT_New_Memory_Face(freetype(), reinterpret_cast<const FT_Byte*>(data), size, 0, &drawn);
  face_.reset(drawn);
  hb_face_destroy(face);
  hb_blob_destroy(file);
}

// The reference stays good while other pieces are added, since the map doesn't move its elements,
// but not beyond a forget() that clears.
const ShapedText& Font::shape(std::string_view piece) {
  auto found = shaped_.find(piece);
  if (found == shaped_.end()) found = shaped_.emplace(piece, shapeAnew(piece)).first;
  return found->second;
}

void Font::forget() {
  if (shaped_.size() > 20000) shaped_.clear();
}

ShapedText Font::shapeAnew(std::string_view piece) const {
  // One buffer serves all fonts, so shaping may run on one thread at a time.
  static hb_buffer_t* buffer = hb_buffer_create();
  static const hb_language_t japanese = hb_language_from_string("ja", -1);
  hb_buffer_clear_contents(buffer);
  // Keeps characters from being merged into one cluster beforehand, so that a glyph can be traced
  // to its own UTF-16 unit. After a character beyond U+FFFF at unit 0 the next one has unit 2.
  hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
  std::uint32_t unit = 0;
  for (std::size_t at = 0; at < piece.size();) {
    char32_t character = nextCharacter(piece, at);
    hb_buffer_add(buffer, character, unit);
    unit += utf16Units(character);
  }
  hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
  // The guess supplies the script; direction and language are set after it so that they hold
  // whatever the text suggests.
  hb_buffer_guess_segment_properties(buffer);
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  hb_buffer_set_language(buffer, japanese);
  hb_shape(shaper_.get(), buffer, nullptr, 0);

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
  ShapedText result;
  result.glyphs.reserve(count);
  for (unsigned i = 0; i < count; ++i) {
    const auto& place = positions[i];
    // Without a file every glyph is as wide as the font size, so three characters make a width of
    // 3.
    float advance = face_ ? em(place.x_advance) : 1;
    Vec2 shift{em(place.x_offset), em(place.y_offset)};
    result.glyphs.push_back({infos[i].codepoint, infos[i].cluster, advance, shift});
    result.width += advance;
  }
  return result;
}

// HarfBuzz measures from the top edge down, with a negative height: a top at 0.7 and a height of
// -0.8 give a box from -0.1 that is 0.8 high.
Box Font::ink(std::uint32_t glyph) const {
  hb_glyph_extents_t extents{};
  if (!hb_font_get_glyph_extents(shaper_.get(), glyph, &extents)) return {0, 0, 1, 1};
  return {em(extents.x_bearing), em(extents.y_bearing + extents.height), em(extents.width),
          em(-extents.height)};
}

std::uint32_t Font::glyphOf(char32_t character) const {
  hb_codepoint_t glyph = 0;
  hb_font_get_nominal_glyph(shaper_.get(), character, &glyph);
  return glyph;
}

// Without a file nothing is checked and every text passes.
bool Font::hasAll(std::string_view text) const {
  for (std::size_t at = 0; face_ && at < text.size();) {
    char32_t character = nextCharacter(text, at);
    // These only choose the shape of the one before.
    bool isSelector = (character & ~0xFu) == 0xFE00 || (character >= 0xE0100 && character <= 0xE01EF);
    if (character != '\n' && !isSelector && !glyphOf(character)) return false;
  }
  return true;
}

// A character without a glyph counts as visible, since it is drawn as a box. Empty text is blank.
bool Font::isBlank(std::string_view text) const {
  constexpr char32_t kWideSpace = 0x3000;
  for (std::size_t at = 0; at < text.size();) {
    char32_t character = nextCharacter(text, at);
    if (character <= ' ' || character == kWideSpace) continue;
    std::uint32_t glyph = glyphOf(character);
    if (!glyph || ink(glyph).width != 0) return false;
  }
  return true;
}

Font& Font::bold() {
  static Font font("Bold");
  return font;
}

Font& Font::regular() {
  static Font font("Regular");
  return font;
}

}  // namespace platform
