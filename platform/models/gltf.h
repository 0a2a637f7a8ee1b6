#pragma once

#include <tiny_gltf.h>

#include <stdexcept>
#include <string_view>
#include <vector>

#include "platform/core/math.h"

namespace platform::gltf {

// A part of a file that can't be used. Whoever reads the part leaves it out and says why.
struct Damage : std::runtime_error {
  using std::runtime_error::runtime_error;
};

template <class T>
const T& at(const std::vector<T>& list, int index) {
  if (index < 0 || index >= static_cast<int>(list.size()))
    throw Damage("it names something that isn't there");
  return list[index];
}

// The numbers of an accessor, `width` for each element; what an element lacks is 0.
std::vector<float> numbers(const tinygltf::Model& file, int accessor, int width);
std::vector<std::uint32_t> wholeNumbers(const tinygltf::Model& file, int accessor, int width);
std::string_view bytesOf(const tinygltf::Model& file, int bufferView);

// Mirrored, as the world is to the file.
inline Vec3 place(const Vec3& value) { return {-value.x, value.y, value.z}; }
inline Vec4 turn(const Vec4& value) { return {value.x, -value.y, -value.z, value.w}; }
inline Mat4 matrix(Mat4 value) {
  for (int i = 0; i < 4; ++i) value[i].x = -value[i].x;
  value[0] = -value[0];
  return value;
}

}  // namespace platform::gltf
