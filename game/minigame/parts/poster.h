#pragma once

#include <string>

#include "platform/ui/image.h"

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

// The framed poster of a mini-game. An empty frame shows until the picture is there.
class MGSelectscenePoster_Sub final : public platform::Component {
 public:
  FIELDS(mImage, mNoImage, mLock)
  void SetImage(const std::string& name);
  void SetLock(bool shown) { mLock->setActive(shown); }

 private:
  platform::Ref<platform::RawImage> mImage;
  platform::Ref<platform::Node> mNoImage, mLock;
};

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
