#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace platform {

// The picture that all glyphs are drawn into, 8 bits of opacity for each pixel. Whoever draws texts keeps a
// texture with the same pixels: after a layout it uploads what takeChange() names.
class GlyphAtlas {
 public:
  struct Area {
    int x = 0, y = 0, width = 0, height = 0;
  };

  int width() const { return width_; }
  int height() const { return height_; }
  // Rows from the lowest up, as texture coordinates run.
  const std::uint8_t* pixels() const { return pixels_.data(); }

  // What changed since the last call: everything after the atlas has grown; no width when nothing did.
  Area takeChange();
  // Differs once the quads of earlier layouts no longer fit the atlas, because it has grown or started over.
  // All texts must then be laid out again.
  std::uint32_t generation() const { return generation_; }

  std::uint8_t* row(int y) { return pixels_.data() + static_cast<std::size_t>(y) * width_; }

  // For the glyphs: finds room with a free pixel around it. No width when there is none left.
  Area add(int width, int height);
  void clear();
  // Whether that has happened since the last takeChange(). Texts that need more than the atlas can hold must
  // not start it over again and again.
  bool isCleared() const { return cleared_; }

 private:
  struct Shelf {
    int y, height, used;
  };
  Shelf* findShelf(int width, int height);

  int width_ = 2048, height_ = 1024;
  std::vector<std::uint8_t> pixels_ = std::vector<std::uint8_t>(static_cast<std::size_t>(width_) * height_);
  std::vector<Shelf> shelves_;
  Area change_{0, 0, width_, height_};
  std::uint32_t generation_ = 0;
  bool cleared_ = false;
};

GlyphAtlas& glyphAtlas();

// Pixels for each UI unit, 1 at first: glyphs stay sharp in larger windows. A change starts the atlas over.
void setPixelScale(float scale);

}  // namespace platform
