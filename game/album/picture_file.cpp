#include "game/album/picture_file.h"

#include "platform/files/files.h"
#include "platform/render/bitmap.h"

namespace Vexa::Scenes::EpisodeChapter::UI {

std::string CardCellContent::LoadBytes(const std::string& path) {
  return platform::Files::read(path).value_or("");
}

// The file's own word for its size isn't trusted: only what could be decoded becomes a picture.
std::shared_ptr<platform::Texture> CardCellContent::PngToTex2D(const std::string& path) {
  auto bitmap = platform::Bitmap::read(path);
  return bitmap ? platform::Texture::make(*bitmap) : nullptr;
}

}  // namespace Vexa::Scenes::EpisodeChapter::UI
