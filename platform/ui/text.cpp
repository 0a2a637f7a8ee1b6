/*
 * Turns a text and its settings into measured sizes and glyph quads. style() gathers the settings
 * for measuring and drawing alike, so that both agree. A changed setting drops the cached measures
 * and calls markAll(); the preferred sizes are measured again when asked for. populate() lays out
 * the quads and notes the glyph texture's generation, by which isOutdated() tells that they no
 * longer fit it.
 */
#include "platform/ui/text.h"

#include "platform/core/rect.h"
#include "platform/text/text_layout.h"
#include "platform/ui/glyph_texture.h"
#include "platform/ui/look.h"

KNOWN(platform::Text)

namespace platform {

bool fromText(TextSize& size, std::string_view text) {
  if (int named = Look::textSize(text)) return size.units = named, true;
  // Without such a name it must be a number above 0.
  return fromText(size.units, text) && size.units > 0;
}

TextStyle Text::style() const {
  int index = static_cast<int>(align_);
  TextStyle style;
  style.font = font_;
  style.size = static_cast<float>(size_);
  style.color = color();
  style.rich = rich_, style.wrap = wrap_, style.overflow = overflow_, style.keepsWords = keepsWords_;
  style.lineSpacing = lineSpacing_;
  // Horizontally 0, 0.5, 1 from the left, vertically 1, 0.5, 0 from the top: index 5, middle
  // right, gives {1, 0.5}.
  style.align = {static_cast<float>(index % 3) / 2, 1 - static_cast<float>(index / 3) / 2};
  if (bestFit_) style.minSize = minSize_, style.maxSize = maxSize_;
  return style;
}

template <class T>
void Text::change(T& field, T value) {
  // An equal value keeps the measures and marks nothing.
  if (field == value) return;
  field = std::move(value);
  measured_ = {};
  markAll();
}

void Text::setText(std::string text) { change(text_, std::move(text)); }
void Text::setFontSize(int size) { change(size_.units, size); }
void Text::setFont(std::string face) { change(font_, std::move(face)); }
void Text::setAlign(Align align) { change(align_, align); }
void Text::setWraps(bool wraps) { change(wrap_, wraps); }
void Text::setKeepsWords(bool keeps) { change(keepsWords_, keeps); }
void Text::setOverflows(bool overflows) { change(overflow_, overflows); }
void Text::setRich(bool rich) { change(rich_, rich); }
void Text::setLineSpacing(float factor) { change(lineSpacing_, factor); }
void Text::setBestFit(bool fit, int min, int max) {
  minSize_.units = min, maxSize_.units = max, bestFit_ = fit;
  measured_ = {};
  markAll();
}

float Text::widthOf(std::string_view text) const {
  TextStyle line = style();
  line.wrap = false;
  return measureText(text, line).x;
}

Vec2 Text::caretAt(int unit) const {
  return caretPlace(text(), style(), node().rect()->box(), static_cast<std::size_t>(unit));
}

float Text::heightOf(std::string_view text, int size) const {
  TextStyle sized = style();
  sized.size = static_cast<float>(size);
  Rect* rect = node().rect();
  // Without wrapping or a Rect a line may have any length.
  return measureText(text, sized, wrap_ && rect ? rect->width() : std::numeric_limits<float>::infinity()).y;
}

float Text::preferredWidth() const {
  // Below 0 means not measured yet.
  if (measured_.width < 0) measured_.width = widthOf(text());
  return measured_.width;
}

float Text::preferredHeight() const {
  float width = node().rect() ? node().rect()->width() : 0;
  // The height also depends on the width at which lines wrap, so a new width measures again.
  if (measured_.height < 0 || measured_.heightAt != width)
    measured_.height = heightOf(text(), size_), measured_.heightAt = width;
  return measured_.height;
}

float Text::preferredSize(int axis) const { return axis ? preferredHeight() : preferredWidth(); }

const Texture* Text::texture() const { return GlyphTexture::get(); }
bool Text::isOutdated() const { return glyphs_ != GlyphTexture::generation(); }

void Text::populate(Mesh& mesh) {
  Rect* rect = node().rect();
  if (!rect) return;
  // One buffer serves all texts and keeps its memory, so two populate calls must not overlap.
  static std::vector<TextQuad> quads;
  quads.clear();
  glyphs_ = GlyphTexture::generation();  // its last letters may start the atlas over, below its first
  layText(text(), style(), rect->box(), quads);
  mesh.vertices.reserve(quads.size() * 6);
  for (const TextQuad& quad : quads) mesh.addQuad(quad.place, quad.uv, quad.color);
}

}  // namespace platform
