#pragma once

#include <array>
#include <string>

#include "game/minigame/common/chara_data.h"

namespace Vexa::Scenes::MiniGame::MG01 {

// An idol in a drama.
class CharData final : public Common::MGCharData {};

// The idols of a drama in the order in which they stand; the waiting room fills it, all later scenes use it.
class ModelManager final : public Common::MGCharaManager {
 public:
  // None for whoever isn't of this game.
  platform::Shared<CharData> operator[](int index) const {
    return std::dynamic_pointer_cast<CharData>(Item(index));
  }
};

// An idol of the climax by her parts.
struct MGCharcterParam {
  std::array<float, 3> mParamater{100, 100, 100};
  std::string mBody, mFace, mHair, mCostume, mMotionName;
  std::array<std::string, 3> mAccessory;
  int mCharType = 0, mCharNo = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MG01
