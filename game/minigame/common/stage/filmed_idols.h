#pragma once

#include "game/chara/sd_character.h"
#include "game/minigame/common/chara_param.h"
#include "platform/render/camera.h"

namespace Vexa::Scenes::MiniGame::Common {

// Films doubles of the idols for pictures in the UI, while somebody shows the picture. One of them is seen at
// a time.
class MGRenderTexCharacter final : public platform::Component {
 public:
  using Idol = platform::Ref<Vexa::Common::SDCharacter>;
  FIELDS(mRenderTexCamera)

  std::shared_ptr<platform::Texture> GetTexture() const;
  // Adds a double of each, moved by that controller.
  void SetCharacterData(const std::vector<Idol>& idols, const std::string& animname);
  // `motionname` may be empty.
  void ShowChar(int no, CharReactionType type, int charno, const std::string& motionname);

  std::vector<Idol> mCharList;

  void start() override;
  void lateUpdate() override;

 private:
  platform::Ref<platform::Camera> mRenderTexCamera;
};

}  // namespace Vexa::Scenes::MiniGame::Common
