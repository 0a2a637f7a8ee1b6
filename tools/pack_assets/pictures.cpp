#include "tools/pack_assets/pictures.h"

#include <pugixml.hpp>

#include "platform/core/fields.h"
#include "platform/files/files.h"
#include "platform/render/bitmap.h"

using platform::Bitmap;

Pictures::Pictures(std::filesystem::path art) : art_(std::move(art)) {
  pugi::xml_document list;
  if (auto result = list.load_file((art_ / "sprites.xml").c_str()); !result)
    throw std::runtime_error(art_.string() + "/sprites.xml: " + result.description());
  for (auto picture : list.first_child().children("picture"))
    for (auto sprite : picture.children("sprite")) {
      Picture& one = pictures_[sprite.attribute("name").value()];
      one.file = picture.attribute("file").value();
      platform::fromText(one.rect, sprite.attribute("rect").value());
    }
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
  int height = static_cast<int>(picture.rect.height),
      y = whole->height - static_cast<int>(picture.rect.y) - height;
  if (width == whole->width && height == whole->height) return *bytes;
  if (x < 0 || y < 0 || x + width > whole->width || y + height > whole->height)
    throw std::runtime_error(name + " reaches beyond its picture");
  Bitmap part(width, height);
  for (int row = 0; row < height; ++row) std::copy_n(whole->at(x, y + row), width * 4, part.at(0, row));
  auto png = part.encode();
  return {png.begin(), png.end()};
}
