#pragma once

#include <algorithm>
#include <cstdint>

#include "platform/core/math.h"

namespace platform {

// A corner of a triangle. A mesh is a list of them, three for each triangle.
struct Vertex {
  Vec3 place{0};
  Vec2 uv{0};                        // 0, 0 is the texture's lower left corner
  std::uint32_t color = 0xFFFFFFFF;  // bytes in the order red, green, blue, opacity; not premultiplied
};

inline std::uint32_t packColor(const Color& color) {
  auto byte = [](float part) { return static_cast<std::uint32_t>(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

inline Color unpackColor(std::uint32_t color) {
  auto part = [&](int shift) { return static_cast<float>(color >> shift & 0xFF) / 255; };
  return {part(0), part(8), part(16), part(24)};
}

}  // namespace platform
