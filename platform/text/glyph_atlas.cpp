/*
 * Hands out room for glyphs on shelves in one shared picture and keeps a single rectangle around
 * everything that changed, for takeChange() to pass on. Growing or clearing marks the whole
 * picture and raises the generation.
 */
#include "platform/text/glyph_atlas.h"

namespace platform {

namespace {
constexpr int maxHeight = 4096;
}

GlyphAtlas::Area GlyphAtlas::takeChange() {
  cleared_ = false;
  return std::exchange(change_, {});
}

GlyphAtlas::Area GlyphAtlas::add(int width, int height) {
  Shelf* shelf = findShelf(width + 1, height + 1);
  if (!shelf) return {};
  Area area{shelf->used, shelf->y, width, height};
  shelf->used += width + 1;
  if (!change_.width) return change_ = area;
  int right = std::max(change_.x + change_.width, area.x + width);
  int top = std::max(change_.y + change_.height, area.y + height);
  change_.x = std::min(change_.x, area.x);
  change_.y = std::min(change_.y, area.y);
  change_.width = right - change_.x;
  change_.height = top - change_.y;
  return area;
}

// Shelves lie one above the other, each for glyphs of about one height.
GlyphAtlas::Shelf* GlyphAtlas::findShelf(int width, int height) {
  // A shelf takes heights from three quarters of its own up: one of 32 takes 24 to 32, and lower
  // glyphs go elsewhere to save room.
  for (Shelf& shelf : shelves_)
    if (height <= shelf.height && height * 4 >= shelf.height * 3 && shelf.used + width <= width_)
      return &shelf;
  int y = shelves_.empty() ? 1 : shelves_.back().y + shelves_.back().height;
  int rounded = (height + 3) / 4 * 4;
  while (y + rounded > height_) {
    if (height_ == maxHeight) return nullptr;
    height_ *= 2;
    // The width stays, so the rows already drawn keep their place and the new ones follow above.
    pixels_.resize(static_cast<std::size_t>(width_) * height_);
    change_ = {0, 0, width_, height_};
    ++generation_;
  }
  return &shelves_.emplace_back(Shelf{y, rounded, 1});
}

void GlyphAtlas::clear() {
  std::fill(pixels_.begin(), pixels_.end(), 0);
  shelves_.clear();
  cleared_ = true;
  change_ = {0, 0, width_, height_};
  ++generation_;
}

GlyphAtlas& glyphAtlas() {
  static GlyphAtlas atlas;
  return atlas;
}

}  // namespace platform
