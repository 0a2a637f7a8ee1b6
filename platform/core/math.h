#pragma once

#include <cstdint>

#define GLM_FORCE_XYZW_ONLY
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace platform {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

// Red, green, blue and opacity from 0 to 1, not premultiplied.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  friend bool operator==(const Color&, const Color&) = default;
  Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// A rectangle whose y grows upwards.
struct Box {
  float x = 0, y = 0, width = 0, height = 0;
  friend bool operator==(const Box&, const Box&) = default;
  float right() const { return x + width; }
  float top() const { return y + height; }
  Vec2 size() const { return {width, height}; }
  bool contains(Vec2 point) const {
    return point.x >= x && point.y >= y && point.x < right() && point.y < top();
  }
};

}  // namespace platform
