#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace platform {

// Triangles that stay on the graphics card, for what has a shader of its own. It can be made on any thread
// and gets there when it is drawn first.
//
// The shader, content/shaders/NAME.glsl, holds both halves: `#if VERTEX … #else … #endif`, each with its
// main(). It reads the columns by their number, `layout(location = 0) in vec3 place;`, the material's values
// by name, and may declare: `mat4 toScreen`, `vec4 bones[96]` (three rows each), `vec4 eye` (the camera's
// place, or the way to it where w is 0), `vec3 toLight`, `vec3 lightColor`, `vec4 backLight`, `vec2 pixel`
// (the size of one, where the screen is 2 wide), `float outline` (in pixels), `float far` (of the camera) and
// `float matte` (see Renderer).
class Shape {
 public:
  enum class Kind { Floats, Bytes, Shares };  // shares: bytes that stand for 0 to 1
  struct Column {
    int count;  // numbers for each point, 1 to 4; of bytes always 4
    Kind kind = Kind::Floats;
  };
  struct Part {
    int first = 0, count = 0;  // corners
  };

  // `points`: the columns of the first point, then those of the next. Without parts all is one.
  Shape(std::vector<Column> columns, std::vector<std::uint8_t> points, std::vector<std::uint16_t> corners,
        std::vector<Part> parts = {});
  ~Shape();
  Shape(const Shape&) = delete;
  Shape& operator=(const Shape&) = delete;

  // Columns of floats that change from frame to frame; they are counted on from the others. `counts` must
  // stay the same.
  void setMoving(std::vector<int> counts, std::span<const float> points);

  const std::vector<Part>& parts() const { return parts_; }

 private:
  friend class Renderer;
  void bind() const;
  void upload() const;

  std::vector<Column> columns_;
  std::vector<Part> parts_;
  std::vector<int> movingColumns_;
  mutable std::vector<std::uint8_t> points_;  // both dropped once the graphics card has them
  mutable std::vector<std::uint16_t> corners_;
  mutable std::vector<float> moving_;
  mutable bool moved_ = false;
  mutable unsigned arrays_ = 0, buffers_[3] = {};  // points, corners, moving points
};

}  // namespace platform
