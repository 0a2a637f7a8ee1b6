/*
 * Turns pictures into the rows and levels that the graphics card takes, and packs and unpacks that
 * form with LZ4. Reading looks for the mark of the packed form first; other bytes are decoded to a
 * Bitmap and converted, so both ways end in the same levels. Functions here share no changing
 * state and don't touch OpenGL, which lets the background threads call them.
 */
#include "platform/render/texture_pixels.h"

#include <lz4.h>
#include <lz4hc.h>
#include <webp/decode.h>

#include <cstring>

#include "platform/render/bitmap.h"

namespace platform {
namespace {

// A packed file: this, then for each level its packed bytes.
struct Head {
  // The head is copied to and from the file as it lies in memory, so writer and reader must agree
  // on byte order and layout.
  char mark[8];
  std::uint32_t width, height;
  std::uint32_t sizes[TexturePixels::kLevels];
};
// 8 + 4 + 4 + 12 = 28 bytes have to fit into the 32 that are read ahead for sizeOf.
static_assert(sizeof(Head) <= TexturePixels::kHeadSize);
constexpr char kMark[8] = {'p', 'i', 'x', 'e', 'l', 's', ' ', '1'};
constexpr std::string_view kPngMark = "\x89PNG\r\n\x1a\n";

// Never 0, so a picture 1 pixel wide stays 1 wide on the smaller levels.
int half(int length) { return std::max(1, length / 2); }

std::optional<Head> headOf(std::string_view bytes) {
  Head head;
  if (bytes.size() < sizeof head) return {};
  std::memcpy(&head, bytes.data(), sizeof head);
  // The numbers are unsigned, so a width of 0 turns into 4294967295 and fails the same comparison
  // as one that is too large.
  bool sound = !std::memcmp(head.mark, kMark, sizeof kMark) && head.width - 1 < Bitmap::kMaxSide &&
               head.height - 1 < Bitmap::kMaxSide;
  return sound ? std::optional(head) : std::nullopt;
}

// Each pixel is the mean of four.
std::vector<std::uint8_t> halved(const std::vector<std::uint8_t>& pixels, int width, int height) {
  int newWidth = half(width), newHeight = half(height);
  std::vector<std::uint8_t> result(static_cast<std::size_t>(newWidth) * newHeight * 4);
  std::uint8_t* to = result.data();
  // A side of 1 has no neighbour, so the pixel itself counts twice. An odd last column or row is
  // left out: a width of 7 becomes 3, made from columns 0 to 5.
  std::size_t right = width > 1 ? 4 : 0, up = height > 1 ? static_cast<std::size_t>(width) * 4 : 0;
  for (int y = 0; y < newHeight; ++y) {
    const std::uint8_t* from = &pixels[static_cast<std::size_t>(y) * 2 * width * 4];
    for (int x = 0; x < newWidth; ++x, from += 8)
      for (int i = 0; i < 4; ++i)
        *to++ = static_cast<std::uint8_t>(
            (from[i] + from[i + right] + from[i + up] + from[i + right + up] + 2) / 4);
  }
  return result;
}

std::optional<TexturePixels> unpack(const Head& head, std::string_view packed) {
  TexturePixels picture{.width = static_cast<int>(head.width), .height = static_cast<int>(head.height)};
  int width = picture.width, height = picture.height;
  packed.remove_prefix(sizeof head);
  for (int i = 0; i < TexturePixels::kLevels; ++i, width = half(width), height = half(height)) {
    auto& level = picture.levels[i];
    std::size_t size = head.sizes[i];
    level.resize(static_cast<std::size_t>(width) * height * 4);
    // The packed size may not reach past the bytes at hand and must fit an int for LZ4. The level
    // must then be filled to the last byte, as a shorter result means damage.
    if (size > packed.size() || size > LZ4_MAX_INPUT_SIZE ||
        LZ4_decompress_safe(packed.data(), reinterpret_cast<char*>(level.data()), static_cast<int>(size),
                            static_cast<int>(level.size())) != static_cast<int>(level.size()))
      return {};
    packed.remove_prefix(size);
  }
  return picture;
}

}  // namespace

void multiplyByOpacity(const std::uint8_t* from, std::uint8_t* to, int pixels) {
  for (int i = 0; i < pixels; ++i, from += 4, to += 4) {
    unsigned opacity = from[3];
    // Adding 127 rounds to the nearest: 128 at opacity 128 is (16384 + 127) / 255 = 64.
    for (int j = 0; j < 3; ++j) to[j] = static_cast<std::uint8_t>((from[j] * opacity + 127) / 255);
    to[3] = from[3];
  }
}

std::optional<TexturePixels::Size> TexturePixels::sizeOf(std::string_view bytes) {
  if (auto head = headOf(bytes)) return Size{static_cast<int>(head->width), static_cast<int>(head->height)};
  if (int width, height;
      WebPGetInfo(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size(), &width, &height))
    return std::max(width, height) <= static_cast<int>(Bitmap::kMaxSide) ? std::optional(Size{width, height})
                                                                         : std::nullopt;
  // A PNG begins with its mark, the length and the name of the first part, then the size.
  constexpr std::size_t kPlace = 16;
  if (!bytes.starts_with(kPngMark) || bytes.size() < kPlace + 8) return {};
  // The highest byte comes first: 0, 0, 1, 44 give 300. The cast keeps bytes from 128 on from
  // counting as negative.
  auto number = [&](std::size_t at) {
    std::uint32_t value = 0;
    for (std::size_t i = at; i < at + 4; ++i) value = value << 8 | static_cast<std::uint8_t>(bytes[i]);
    return value;
  };
  std::uint32_t width = number(kPlace), height = number(kPlace + 4);
  if (width - 1 >= Bitmap::kMaxSide || height - 1 >= Bitmap::kMaxSide) return {};
  return Size{static_cast<int>(width), static_cast<int>(height)};
}

std::optional<TexturePixels> TexturePixels::read(std::string_view bytes, std::string_view name) {
  // Once the head is right, a failure is final and no other format is tried.
  if (auto head = headOf(bytes)) {
    auto picture = unpack(*head, bytes);
    if (!picture) Log::error("The picture " + std::string(name) + " is damaged");
    return picture;
  }
  auto bitmap = Bitmap::decode({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, name);
  return bitmap ? std::optional(of(*bitmap)) : std::nullopt;
}

TexturePixels TexturePixels::of(const Bitmap& bitmap) {
  TexturePixels picture{.width = bitmap.width, .height = bitmap.height};
  std::size_t row = static_cast<std::size_t>(bitmap.width) * 4;
  picture.levels[0].resize(bitmap.pixels.size());
  for (int y = 0; y < bitmap.height; ++y)
    multiplyByOpacity(bitmap.at(0, y), &picture.levels[0][(bitmap.height - 1 - y) * row], bitmap.width);
  int width = bitmap.width, height = bitmap.height;
  // width and height are those of the level before, the one that halved() reads.
  for (int i = 1; i < kLevels; ++i, width = half(width), height = half(height))
    picture.levels[i] = halved(picture.levels[i - 1], width, height);
  return picture;
}

std::string TexturePixels::pack() const {
  Head head{};
  std::memcpy(head.mark, kMark, sizeof kMark);
  head.width = static_cast<std::uint32_t>(width), head.height = static_cast<std::uint32_t>(height);
  // The head's place is kept free here and filled at the end, when the packed sizes are known.
  std::string bytes(sizeof head, 0), packed;
  for (int i = 0; i < kLevels; ++i) {
    int size = static_cast<int>(levels[i].size());
    // This is the most LZ4 can need, so there is room even for pixels that don't shrink.
    packed.resize(static_cast<std::size_t>(LZ4_compressBound(size)));
    head.sizes[i] = static_cast<std::uint32_t>(
        LZ4_compress_HC(reinterpret_cast<const char*>(levels[i].data()), packed.data(), size,
                        static_cast<int>(packed.size()), LZ4HC_CLEVEL_DEFAULT));
    bytes.append(packed, 0, head.sizes[i]);
  }
  std::memcpy(bytes.data(), &head, sizeof head);
  return bytes;
}

}  // namespace platform
