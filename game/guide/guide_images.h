#pragma once

#include "game/common/loader.h"

namespace Vexa::Scenes::Tutorial {

// The pictures of all guides, which are let go of together.
struct GuideImages {
  static constexpr const char* Group = "TutorialImage";
  static void Show(const std::string& name, const platform::Ref<platform::RawImage>& image) {
    Util::Loader::Manager::LoadTexture(name + ".png", Group, image);
  }
  static void Release() {
    if (Util::Loader::Manager::GetGroupData(Group).empty()) return;
    Util::Loader::Manager::UnLoadGroup(Group);
    Util::Loader::Manager::UnloadUnusedAsset(1);
  }
};

}  // namespace Vexa::Scenes::Tutorial
