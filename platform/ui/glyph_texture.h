#pragma once

#include <cstdint>

namespace platform {

class Texture;

// The glyph atlas as a texture, one for all texts.
class GlyphTexture {
 public:
  static const Texture* get();
  // Changes when all texts must be laid out again.
  static std::uint32_t generation();
  // Takes over the glyphs that are new since the last call. Once a frame, when all texts are laid out.
  static void update();
};

}  // namespace platform
