#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct Bitmap;

// A picture as the graphics card takes it: colours multiplied by their opacity, the lowest row first, and
// after the picture itself the same at a half and at a quarter of its size.
//
// The content build keeps each picture in this form, too, packed to be read quickly: "ui.pixels" beside
// "ui.png".
struct TexturePixels {
  static constexpr int kLevels = 3;
  static constexpr std::string_view kExtension = ".pixels";

  int width = 0, height = 0;
  std::vector<std::uint8_t> levels[kLevels];

  struct Size {
    int width, height;
  };
  // Of a packed picture, a PNG or a WebP; none when it is something else. Its first bytes are enough.
  static constexpr std::size_t kHeadSize = 32;
  static std::optional<Size> sizeOf(std::string_view head);

  // On any thread. None, with a log line that names it, when it is damaged.
  static std::optional<TexturePixels> read(std::string_view bytes, std::string_view name);
  static TexturePixels of(const Bitmap& bitmap);
  std::string pack() const;
};

// Row by row; both may be the same place.
void multiplyByOpacity(const std::uint8_t* from, std::uint8_t* to, int pixels);

}  // namespace platform
