#pragma once

// Nothing in the game leads here so far.

#include "framework/scene/base.h"
#include "game/chara/sd_chara_data.h"
#include "game/chara/sd_character.h"
#include "game/minigame/drama/drama_idols.h"
#include "platform/ui/text.h"

// Small parts that the climax's templates may carry.
namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

class Scene final : public QRVFW::Scene::Base {};

// Counts ten seconds down in hundredths.
class Timer final : public platform::Component {
 public:
  FIELDS(timerText)
  OPERATIONS(OnUpdate)
  static constexpr float TIME = 10;
  void OnUpdate();
  bool IsFinish = false;

  void awake() override { timer = TIME; }

 private:
  platform::Ref<platform::Text> timerText;
  float timer = 0;
};

// An idol with a double of her own.
struct CharData {
  static inline float mTime = 5;  // seconds
  // The double of whoever stands at that position. It joins the list.
  void LoadCharcter(int position, std::vector<CharData>* list = nullptr);

  MG01::MGCharcterParam mBaseData;
  platform::Ref<Vexa::Common::SDCharacter> mCharaManager;
  float mTension = 0, mCount = 2 * mTime, mTensionCount = mTime;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax
