#include "platform/text/text_layout.h"

#include "platform/text/glyphs.h"
#include "platform/text/text_lines.h"
#include "platform/text/utf16.h"

namespace platform {

namespace {

constexpr float tolerance = 0.01f;

// Kept between calls, so that a layout takes no memory anew.
TextLines& scratch() {
  static TextLines lines;
  return lines;
}

// Reads the text at the greatest size at which all of it is inside the box.
float fit(TextLines& lines, std::string_view text, TextStyle style, const Box& box) {
  auto fits = [&](int size) {
    style.size = static_cast<float>(size);
    lines.read(text, style, box.width);
    return !lines.cutsWord() && lines.width() <= box.width + tolerance &&
           lines.height(lines.lines.size()) <= box.height + tolerance;
  };
  int least = std::max(1, style.minSize), most = std::max(least, style.maxSize);
  while (least < most) {
    int middle = (least + most + 1) / 2;
    if (fits(middle))
      least = middle;
    else
      most = middle - 1;
  }
  fits(least);
  return style.size;
}

std::size_t visibleLines(const TextLines& lines, const TextStyle& style, const Box& box) {
  std::size_t count = lines.lines.size();
  while (!style.overflow && count > 1 && lines.height(count) > box.height + tolerance) --count;
  return count;
}

// Breaks the text into its lines, and gives the font size used.
float read(TextLines& lines, std::string_view text, const TextStyle& style, const Box& box) {
  if (style.maxSize > 0) return fit(lines, text, style, box);
  lines.read(text, style, box.width);
  return style.size;
}

// The left end of a line's baseline, where so many lines are shown.
Vec2 beginning(const TextLines& lines, std::size_t count, const TextLine& line, const TextStyle& style,
               const Box& box) {
  float top = box.top() - (box.height - lines.height(count)) * (1 - style.align.y);
  return {box.x + (box.width - line.width) * style.align.x, top - line.baseline};
}

// Puts the glyphs of one piece into their quads.
class Writer {
 public:
  Writer(const TextStyle& style, std::vector<TextQuad>& quads) : style_(style), quads_(quads) {}

  void write(const TextPiece& piece, const TextSpan& span, Vec2 pen) {
    const Font& font = fontOf(style_, span);
    for (const ShapedGlyph& glyph : piece.shaped->glyphs) {
      TextQuad& quad = quads_[piece.unit + glyph.unit];
      Vec2 place = pen + glyph.shift * span.size;
      pen.x += glyph.advance * span.size;
      quad.color = span.color;
      // Unseen letters keep a place for an icon; they need no picture, and their size no rounding.
      if (span.color.a > 0 && span.size > 0)
        draw(quad, glyph, font, span, place);
      else
        quad.place = scaled(font.ink(glyph.id), span.size, place);
    }
  }

 private:
  static Box scaled(const Box& box, float size, Vec2 place) {
    return {place.x + box.x * size, place.y + box.y * size, box.width * size, box.height * size};
  }

  // Glyphs stand on whole pixels to be sharp; narrow ones are drawn for each quarter, or the letters of a
  // word would stand unevenly.
  void draw(TextQuad& quad, const ShapedGlyph& glyph, const Font& font, const TextSpan& span, Vec2 place) {
    GlyphLook look{std::min(span.size * pixelScale(), maxGlyphPixels)};
    float pixel = span.size / look.pixels;  // in UI units
    float x = place.x / pixel, y = std::round(place.y / pixel);
    float column = std::round(x);
    if (glyph.advance < 0.75f) {
      float quarters = std::round(x * 4);
      column = std::floor(quarters / 4);
      look.quarter = static_cast<int>(quarters - column * 4);
    }
    look.heavy = isHeavy(style_, span);
    look.slanted = span.italic;
    DrawnGlyph drawn = drawnGlyph(font, glyph.id, look);
    if (!drawn.area.width) return;

    // Half a pixel more on each side fades the edges out when the text is turned or enlarged.
    auto around = [](int x, int y, const GlyphAtlas::Area& area) {
      return Box{static_cast<float>(x) - 0.5f, static_cast<float>(y) - 0.5f,
                 static_cast<float>(area.width) + 1, static_cast<float>(area.height) + 1};
    };
    quad.place = scaled(around(drawn.x, drawn.y, drawn.area), pixel, {column * pixel, y * pixel});
    Box texels = around(drawn.area.x, drawn.area.y, drawn.area);
    auto width = static_cast<float>(glyphAtlas().width()), height = static_cast<float>(glyphAtlas().height());
    quad.uv = {texels.x / width, texels.y / height, texels.width / width, texels.height / height};
  }

  const TextStyle& style_;
  std::vector<TextQuad>& quads_;
};

}  // namespace

float layText(std::string_view text, const TextStyle& style, const Box& box, std::vector<TextQuad>& quads) {
  quads.assign(utf16Length(text), {{}, {}, style.color});
  TextLines& lines = scratch();
  float size = read(lines, text, style, box);
  Writer writer(style, quads);
  std::size_t count = visibleLines(lines, style, box);
  for (std::size_t i = 0; i < count; ++i) {
    const TextLine& line = lines.lines[i];
    Vec2 pen = beginning(lines, count, line, style, box);
    for (std::size_t at = line.begin; at < line.end; ++at) {
      const TextPiece& piece = lines.pieces[at];
      if (piece.shaped) writer.write(piece, lines.spans[piece.span], pen);
      pen.x += piece.width;
    }
  }
  return size;
}

Vec2 caretPlace(std::string_view text, const TextStyle& style, const Box& box, std::size_t unit) {
  constexpr float kMiddle = 0.38f;  // above the baseline, in parts of the font size
  TextLines& lines = scratch();
  read(lines, text, style, box);
  std::size_t count = visibleLines(lines, style, box), at = 0;
  auto begins = [&](std::size_t line) {
    std::size_t piece = lines.lines[line].begin;
    return piece < lines.pieces.size() ? lines.pieces[piece].unit : utf16Length(text);
  };
  while (at + 1 < count && begins(at + 1) <= unit) ++at;
  const TextLine& line = lines.lines[at];
  Vec2 pen = beginning(lines, count, line, style, box);
  for (std::size_t i = line.begin; i < line.end; ++i) {
    const TextPiece& piece = lines.pieces[i];
    if (piece.unit + piece.units <= unit) {
      pen.x += piece.width;
      continue;
    }
    for (const ShapedGlyph& glyph : piece.shaped ? piece.shaped->glyphs : std::vector<ShapedGlyph>())
      if (piece.unit + glyph.unit < unit) pen.x += glyph.advance * lines.spans[piece.span].size;
    break;
  }
  return {pen.x, pen.y + kMiddle * line.size};
}

Vec2 measureText(std::string_view text, const TextStyle& style, float width) {
  TextLines& lines = scratch();
  lines.read(text, style, width);
  return {lines.width(), lines.height(lines.lines.size())};
}

}  // namespace platform
