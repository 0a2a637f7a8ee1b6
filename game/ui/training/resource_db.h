#pragma once

#include <map>
#include <memory>
#include <string>

#include "platform/core/node.h"
#include "platform/render/texture.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::Training::Scene {

// The row templates and pictures of windows that build their rows anew with every page. Such a window opens
// it, and closes it when it goes; while it is closed there is nothing to get.
class ResourceDB final : public platform::Tracked {
 public:
  static void Create() { instance = std::make_unique<ResourceDB>(); }
  static void Close() { instance = nullptr; }

  static platform::Ref<platform::Node> Load(const std::string& path);
  // The image is hidden until its picture is there.
  static void LoadABTexure(const std::string& name, const platform::Ref<platform::RawImage>& image);

 private:
  static inline std::unique_ptr<ResourceDB> instance;
  std::map<std::string, std::shared_ptr<platform::Texture>> texDB;
};

}  // namespace Vexa::Scenes::Training::Scene
