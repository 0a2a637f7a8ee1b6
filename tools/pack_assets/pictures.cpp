/*
 * Hands out sprites by name as lossless WebP. The constructor reads sprites.xml into a map from
 * each name to a file and a rectangle; `file` has `png` cut the sprite out, then looks for a kept
 * WebP under the MD5 of those PNG bytes. Only when there is none does it encode the picture and
 * keep the result. A changed drawing thus gets a new key without any comparison of dates.
 */
#include "tools/pack_assets/pictures.h"

#include <webp/encode.h>

#include <pugixml.hpp>

#include "platform/core/fields.h"
#include "platform/files/files.h"
#include "platform/render/bitmap.h"
#include "platform/values/digest.h"

using platform::Bitmap;

namespace {

std::string toWebP(const std::string& png, const std::string& name) {
  auto picture = Bitmap::decode({reinterpret_cast<const std::uint8_t*>(png.data()), png.size()}, name);
  if (!picture) throw std::runtime_error(name + " is damaged");
  constexpr int kEffort = 4;  // of 9
  WebPConfig config;
  WebPPicture from;
  WebPMemoryWriter to;
  // The order counts: the preset changes a configuration that must be initialized already.
  if (!WebPConfigInit(&config) || !WebPConfigLosslessPreset(&config, kEffort) || !WebPPictureInit(&from))
    throw std::runtime_error("another version of libwebp than it was built for");
  WebPMemoryWriterInit(&to);
  // Keeps the import in RGB. Otherwise it would convert to YUV, which loses colour before the
  // lossless encoder sees it.
  from.use_argb = 1;
  // Set before the import, which allocates by this size and reads rows of 4 bytes a pixel: 400
  // bytes for a width of 100.
  from.width = picture->width, from.height = picture->height;
  from.writer = WebPMemoryWrite, from.custom_ptr = &to;
  bool done =
      WebPPictureImportRGBA(&from, picture->pixels.data(), picture->width * 4) && WebPEncode(&config, &from);
  // Copied before the writer's memory is freed below. Both are freed before `done` is checked, so
  // that a failed encoding releases them too.
  std::string bytes(reinterpret_cast<const char*>(to.mem), to.size);
  WebPPictureFree(&from);
  WebPMemoryWriterClear(&to);
  if (!done) throw std::runtime_error(name + " can't be written as WebP");
  return bytes;
}

}  // namespace

Pictures::Pictures(std::filesystem::path art, std::filesystem::path kept)
    : art_(std::move(art)), kept_(std::move(kept)) {
  pugi::xml_document list;
  if (auto result = list.load_file((art_ / "sprites.xml").c_str()); !result)
    throw std::runtime_error(art_.string() + "/sprites.xml: " + result.description());
  for (auto picture : list.first_child().children("picture"))
    for (auto sprite : picture.children("sprite")) {
      // Sprites of one drawn picture share its file and differ in the rectangle. A name that comes
      // again overwrites the earlier entry.
      Picture& one = pictures_[sprite.attribute("name").value()];
      one.file = picture.attribute("file").value();
      platform::fromText(one.rect, sprite.attribute("rect").value());
    }
}

std::string Pictures::file(const std::string& name) const {
  std::string source = png(name);
  // The key covers the PNG bytes alone, not the settings of the encoder: after a change in toWebP,
  // kept files are still used until they are deleted.
  std::filesystem::path kept = kept_ / (platform::md5Text(source) + ".webp");
  if (auto bytes = platform::Files::read(kept)) return *bytes;
  std::string bytes = toWebP(source, name);
  if (auto error = platform::Files::write(kept, bytes, platform::Files::Readers::Everyone))
    throw std::runtime_error(kept.string() + ": " + error.message());
  return bytes;
}

std::string Pictures::png(const std::string& name) const {
  auto found = pictures_.find(name);
  if (found == pictures_.end()) throw std::runtime_error("no picture " + name);
  const Picture& picture = found->second;
  std::string file = art_ / picture.file;
  auto bytes = platform::Files::read(file);
  if (!bytes) throw std::runtime_error(file + " can't be read");
  auto whole = Bitmap::decode({reinterpret_cast<const std::uint8_t*>(bytes->data()), bytes->size()}, file);
  if (!whole) throw std::runtime_error(file + " is damaged");
  int x = static_cast<int>(picture.rect.x), width = static_cast<int>(picture.rect.width);
  // Turns the rectangle over, as bitmap rows count from the top: in a picture 100 high, a sprite
  // 30 high at y 10 begins in row 100 - 10 - 30 = 60.
  int height = static_cast<int>(picture.rect.height),
      y = whole->height - static_cast<int>(picture.rect.y) - height;
  // A sprite that fills its picture keeps the file's own bytes, without being encoded again.
  if (width == whole->width && height == whole->height) return *bytes;
  // The copy below checks no bounds, so a wrong rectangle must stop here.
  if (x < 0 || y < 0 || x + width > whole->width || y + height > whole->height)
    throw std::runtime_error(name + " reaches beyond its picture");
  Bitmap part(width, height);
  for (int row = 0; row < height; ++row) std::copy_n(whole->at(x, y + row), width * 4, part.at(0, row));
  auto png = part.encode();
  return {png.begin(), png.end()};
}
