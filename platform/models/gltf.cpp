/*
 * Turns the raw bytes behind a glTF accessor into a flat list of numbers. numbers and wholeNumbers
 * choose the type of the result; elements finds the bytes through bytesOf, checks that all it will
 * read lies within them, and converts each number with one. What doesn't fit throws Damage, so a
 * caller gets a complete list or none.
 */
#include "platform/models/gltf.h"

#include <cstring>

namespace platform::gltf {
namespace {

template <class Stored, class T>
T one(const unsigned char* from, bool shares) {
  Stored value;
  // Copied byte by byte, since the number may start at an address that isn't aligned for its type.
  std::memcpy(&value, from, sizeof value);
  // Normalized whole numbers become parts of their type's maximum: a byte of 255 gives 1, one of
  // 51 gives 0.2.
  if constexpr (std::is_integral_v<Stored> && std::is_floating_point_v<T>)
    if (shares) return static_cast<T>(value) / static_cast<T>(std::numeric_limits<Stored>::max());
  return static_cast<T>(value);
}

template <class T>
std::vector<T> elements(const tinygltf::Model& file, int index, int width) {
  const tinygltf::Accessor& accessor = at(file.accessors, index);
  std::string_view view = bytesOf(file, accessor.bufferView);
  int size = tinygltf::GetComponentSizeInBytes(static_cast<std::uint32_t>(accessor.componentType));
  int count = tinygltf::GetNumComponentsInType(static_cast<std::uint32_t>(accessor.type));
  int stride = accessor.ByteStride(at(file.bufferViews, accessor.bufferView));
  if (size <= 0 || count <= 0 || stride < size * count || accessor.sparse.isSparse)
    throw Damage("its numbers can't be read");
  // The last element needs its own size only, not a whole stride: 3 elements of 12 bytes with a
  // stride of 32 need 2 * 32 + 12 = 76.
  std::size_t needed =
      accessor.count ? (accessor.count - 1) * stride + static_cast<std::size_t>(size) * count : 0;
  // Subtracting from the size, after the offset was compared with it, can't wrap around as a sum
  // could.
  if (accessor.count > view.size() || accessor.byteOffset > view.size() ||
      needed > view.size() - accessor.byteOffset)
    throw Damage("it ends too early");

  T (*read)(const unsigned char*, bool) = nullptr;
  switch (accessor.componentType) {
    case TINYGLTF_COMPONENT_TYPE_FLOAT: read = one<float, T>; break;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: read = one<std::uint8_t, T>; break;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT: read = one<std::uint16_t, T>; break;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT: read = one<std::uint32_t, T>; break;
    case TINYGLTF_COMPONENT_TYPE_BYTE: read = one<std::int8_t, T>; break;
    case TINYGLTF_COMPONENT_TYPE_SHORT: read = one<std::int16_t, T>; break;
    default: throw Damage("it holds unknown numbers");
  }
  std::vector<T> values(accessor.count * width);
  auto* from = reinterpret_cast<const unsigned char*>(view.data()) + accessor.byteOffset;
  // Numbers beyond width are skipped; missing ones keep the 0 the list was made with.
  for (std::size_t i = 0; i < accessor.count; ++i)
    for (int j = 0; j < std::min(width, count); ++j)
      values[i * width + j] =
          read(from + i * stride + static_cast<std::size_t>(j) * size, accessor.normalized);
  return values;
}

}  // namespace

std::vector<float> numbers(const tinygltf::Model& file, int accessor, int width) {
  std::vector<float> values = elements<float>(file, accessor, width);
  if (!std::ranges::all_of(values, [](float value) { return std::isfinite(value); }))
    throw Damage("it has infinite numbers");
  return values;
}

std::vector<std::uint32_t> wholeNumbers(const tinygltf::Model& file, int accessor, int width) {
  return elements<std::uint32_t>(file, accessor, width);
}

std::string_view bytesOf(const tinygltf::Model& file, int bufferView) {
  const tinygltf::BufferView& view = at(file.bufferViews, bufferView);
  const std::vector<unsigned char>& data = at(file.buffers, view.buffer).data;
  if (view.byteOffset > data.size() || view.byteLength > data.size() - view.byteOffset)
    throw Damage("it ends too early");
  return {reinterpret_cast<const char*>(data.data()) + view.byteOffset, view.byteLength};
}

}  // namespace platform::gltf
