#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "platform/core/math.h"

namespace platform {

// A picture in memory: four bytes a pixel (red, green, blue, opacity; not premultiplied), the top row first.
struct Bitmap {
  // Larger ones fit no graphics card; a damaged header may claim any size.
  static constexpr std::uint32_t kMaxSide = 8192;

  int width = 0, height = 0;
  std::vector<std::uint8_t> pixels;

  Bitmap() = default;
  Bitmap(int width, int height, Color color = {0, 0, 0, 0});

  std::uint8_t* at(int x, int y) { return &pixels[(static_cast<std::size_t>(y) * width + x) * 4]; }
  const std::uint8_t* at(int x, int y) const { return const_cast<Bitmap*>(this)->at(x, y); }

  // None, with a log line that names it, when it is missing, damaged or neither a PNG nor a WebP picture.
  static std::optional<Bitmap> read(const std::string& path);
  static std::optional<Bitmap> decode(std::span<const std::uint8_t> bytes, std::string_view name);
  // Writes a PNG file. False, with a log line, when that fails.
  bool write(const std::string& path) const;
  std::vector<std::uint8_t> encode() const;
};

}  // namespace platform
