/*
 * Turns PNG and WebP bytes into four-byte pixels and pixels back into PNG. Reading a file passes
 * through decode(), which tries WebP first and takes everything else for PNG; writing one passes
 * through encode(). Failures end in a log line and an empty result or false, not in an exception
 * of their own.
 */
#include "platform/render/bitmap.h"

#include <png.h>
#include <webp/decode.h>

#include <cstring>
#include <fstream>

#include "platform/files/files.h"
#include "platform/render/vertex.h"

namespace platform {

Bitmap::Bitmap(int width, int height, Color color)
    : width(width), height(height), pixels(static_cast<std::size_t>(width) * height * 4) {
  std::uint32_t packed = packColor(color);
  // The vector already starts with zeros, so a colour that packs to 0 needs no filling.
  if (!packed) return;
  for (std::size_t i = 0; i < pixels.size(); i += 4) std::memcpy(&pixels[i], &packed, 4);
}

std::optional<Bitmap> Bitmap::read(const std::string& path) {
  auto bytes = Files::read(path);
  if (bytes) return decode({reinterpret_cast<const std::uint8_t*>(bytes->data()), bytes->size()}, path);
  Log::error("The picture " + path + " can't be read");
  return {};
}

std::optional<Bitmap> Bitmap::decode(std::span<const std::uint8_t> bytes, std::string_view name) {
  if (int width, height; WebPGetInfo(bytes.data(), bytes.size(), &width, &height)) {
    // Checked before memory is taken: at the greatest side a picture needs 8192 * 8192 * 4 bytes,
    // which is 256 MiB.
    if (std::max(width, height) <= static_cast<int>(kMaxSide)) {
      Bitmap bitmap(width, height);
      if (WebPDecodeRGBAInto(bytes.data(), bytes.size(), bitmap.pixels.data(), bitmap.pixels.size(),
                             width * 4))
        return bitmap;
    }
    Log::error("The picture " + std::string(name) + " is damaged");
    return {};
  }
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  Bitmap bitmap;
  bool read = png_image_begin_read_from_memory(&image, bytes.data(), bytes.size());
  if (read && (image.width > kMaxSide || image.height > kMaxSide)) {
    read = false;
    // Puts the reason where libpng leaves its own, so that both kinds of failure share the
    // clean-up and log line below.
    std::strcpy(image.message, "it is too large");
  }
  if (read) {
    // Must be set between the two read calls: it makes libpng convert palettes, greys and pictures
    // without opacity to RGBA, and PNG_IMAGE_SIZE depends on it.
    image.format = PNG_FORMAT_RGBA;
    bitmap.width = static_cast<int>(image.width), bitmap.height = static_cast<int>(image.height);
    bitmap.pixels.resize(PNG_IMAGE_SIZE(image));
    read = png_image_finish_read(&image, nullptr, bitmap.pixels.data(), 0, nullptr);
  }
  png_image_free(&image);
  if (read) return bitmap;
  Log::error("The picture " + std::string(name) + " is damaged: " + image.message);
  return {};
}

std::vector<std::uint8_t> Bitmap::encode() const {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.format = PNG_FORMAT_RGBA;
  image.width = static_cast<std::uint32_t>(width), image.height = static_cast<std::uint32_t>(height);
  // Room for the worst case; the call then sets size to what was really written. A failure gives
  // an empty vector.
  std::vector<std::uint8_t> png(PNG_IMAGE_PNG_SIZE_MAX(image));
  png_alloc_size_t size = png.size();
  if (!png_image_write_to_memory(&image, png.data(), &size, 0, pixels.data(), 0, nullptr)) size = 0;
  png.resize(size);
  return png;
}

bool Bitmap::write(const std::string& path) const {
  std::vector<std::uint8_t> png = encode();
  std::ofstream file(path, std::ios::binary);
  file.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
  // Closing writes out what is still buffered, so an error there shows in the check below.
  file.close();
  if (!png.empty() && file) return true;
  Log::error("The picture " + path + " can't be written");
  return false;
}

}  // namespace platform
