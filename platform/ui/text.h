#pragma once

#include "platform/ui/graphic.h"

namespace platform {

struct TextStyle;

// A type size in UI units. Content may give a name of the look: "title".
struct TextSize {
  int units = 24;
  operator int() const { return units; }
};
bool fromText(TextSize& size, std::string_view text);

enum class Align {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight,
};

// Shows a text in UTF-8. Its mesh holds one quad, six vertices, for each UTF-16 unit of the text, markup and
// line feeds included; those that show nothing have no extent.
class Text : public Graphic {
 public:
  MEMBERS_AFTER(Graphic, text, size, font, align, wrap, overflow, rich, bestFit, minSize, maxSize,
                lineSpacing)

  virtual const std::string& text() const { return text_; }
  virtual void setText(std::string text);

  int fontSize() const { return size_; }
  void setFontSize(int size);
  const std::string& font() const { return font_; }
  void setFont(std::string face);
  Align align() const { return align_; }
  void setAlign(Align align);
  // Breaks lines at the rectangle's width, or lets them run out of it.
  bool wraps() const { return wrap_; }
  void setWraps(bool wraps);
  // A text that appears letter by letter would jump if its words were kept whole.
  void setKeepsWords(bool keeps);
  // Shows the lines that the rectangle's height has no room for.
  bool overflows() const { return overflow_; }
  void setOverflows(bool overflows);
  // Whether <size=N>, <color=#hex>, <b> and <i> are markup.
  bool rich() const { return rich_; }
  void setRich(bool rich);
  // Picks the greatest size from `min` to `max` at which the text fits.
  void setBestFit(bool fit, int min = 10, int max = 40);
  bool bestFit() const { return bestFit_; }
  void setLineSpacing(float factor);
  float lineSpacing() const { return lineSpacing_; }
  float pixelsPerUnit() const { return 1; }

  // Measuring changes nothing.
  float preferredWidth() const;   // on one line
  float preferredHeight() const;  // in the rectangle's width
  // The width of any string on one line, in the current font and size.
  float widthOf(std::string_view text) const;
  // Where typing goes on before that UTF-16 unit, in its object's own coordinates.
  Vec2 caretAt(int unit) const;
  // The height of any string at a size, broken at the rectangle's width when the text wraps.
  float heightOf(std::string_view text, int size) const;

  const Texture* texture() const override;
  bool isOutdated() const override;
  void populate(Mesh& mesh) override;
  float preferredSize(int axis) const override;

 private:
  TextStyle style() const;
  template <class T>
  void change(T& field, T value);

  std::string text_, font_;
  TextSize size_;
  Align align_ = Align::MiddleCenter;
  bool wrap_ = true, overflow_ = true, rich_ = true, bestFit_ = false, keepsWords_ = true;
  TextSize minSize_{10}, maxSize_{40};
  float lineSpacing_ = 1;
  std::uint32_t glyphs_ = 0;  // the atlas's generation that the mesh was made for
  // Kept, since layouts ask again and again.
  struct Measured {
    float width = -1, height = -1, heightAt = -1;
  };
  mutable Measured measured_;
};

}  // namespace platform
