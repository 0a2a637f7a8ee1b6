#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/core/math.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace platform {

// A glyph of a shaped text. Lengths are parts of the font size.
struct ShapedGlyph {
  std::uint32_t id = 0;
  std::uint32_t unit = 0;  // the UTF-16 unit of the text that it belongs to
  float advance = 0;
  Vec2 shift{0};
};
struct ShapedText {
  std::vector<ShapedGlyph> glyphs;
  float width = 0;
};

// One weight of the typeface. Without its file every character is a box of its own.
class Font {
 public:
  // "Bold" or "Regular".
  explicit Font(const std::string& weight);
  Font(const Font&) = delete;

  // Shapes a short piece of text once and remembers it until the next forget().
  const ShapedText& shape(std::string_view piece);
  // Drops what was shaped when that has become much: numbers count up for hours.
  void forget();
  // The extent of what the glyph shows.
  Box ink(std::uint32_t glyph) const;

  // Rules for what players write. On any thread.
  // Whether every character has a sign; others are drawn as boxes.
  bool hasAll(std::string_view text) const;
  // Whether nothing of it can be seen.
  bool isBlank(std::string_view text) const;
  // Null when there is no file.
  FT_FaceRec_* face() const { return face_.get(); }

  static Font& bold();
  static Font& regular();

 private:
  // 0 when there is none.
  std::uint32_t glyphOf(char32_t character) const;
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  ShapedText shapeAnew(std::string_view piece) const;

  struct Close {
    void operator()(FT_FaceRec_* face) const;
    void operator()(hb_font_t* font) const;
  };
  std::unique_ptr<hb_font_t, Close> shaper_;  // keeps the file mapped
  std::unique_ptr<FT_FaceRec_, Close> face_;
  std::unordered_map<std::string, ShapedText, Hash, std::equal_to<>> shaped_;
};

}  // namespace platform
