#pragma once

#include <memory>
#include <string>

#include "platform/render/texture.h"

namespace Vexa::Scenes::EpisodeChapter::UI {

// Pictures of photos that lie as files on the device. No list shows such ones today.
struct CardCellContent {
  // Empty when there is no such file.
  static std::string LoadBytes(const std::string& path);
  // None when it is missing or damaged.
  static std::shared_ptr<platform::Texture> PngToTex2D(const std::string& path);
};

}  // namespace Vexa::Scenes::EpisodeChapter::UI
