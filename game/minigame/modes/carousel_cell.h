#pragma once

#include "game/chara/vexa_gray.h"
#include "game/minigame/modes/carousel.h"
#include "game/minigame/parts/difficulty.h"
#include "game/minigame/parts/poster.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

using Sprites = std::vector<std::shared_ptr<platform::Sprite>>;

// A game in the list. Only the chosen one is in colour.
class ItemView final : public platform::Component {
 public:
  FIELDS(reperitorName, musicName, highScore, difficulty, rankImage, rankSprite, btn, paramSprite,
         mSubParamObj, newIcon, mNewObj, mEventObj, mIconSObj, mIconSSprite, mColorBase, mGraySrc,
         mSubParaIconGray)
  void Setup(const RepertoirData& cell);
  void update() override;

 private:
  using NodeRef = platform::Ref<platform::Node>;
  platform::Ref<platform::Text> reperitorName, musicName, highScore;
  platform::Ref<Difficulty> difficulty;
  platform::Ref<platform::Image> rankImage, mSubParamObj, mIconSObj;
  Sprites rankSprite, paramSprite, mIconSSprite;  // by rank, parameter and type of game, each from 1
  platform::Ref<platform::Button> btn;
  NodeRef newIcon, mNewObj, newObj, mEventObj;
  std::vector<NodeRef> mColorBase;  // the first is for locked games, the others by type
  platform::Ref<VexaGray> mGraySrc;
  NodeRef mSubParaIconGray;
  int _ID = -1;
};

// What the chosen game looks like, and what it asks for.
class MGSelectscenePoster final : public platform::Component {
 public:
  FIELDS(mModeUnitObj, mName, mIconS, mIconSSprite, importantParamObj, SecondParamImage, importantSprites,
         mParamLock)
  void SetParamater(const SvMinigameBase& game, bool locked);

 private:
  std::vector<platform::Ref<MGSelectscenePoster_Sub>> mModeUnitObj;  // by type, from 1
  platform::Ref<platform::Text> mName;
  platform::Ref<platform::Image> mIconS, SecondParamImage;
  std::vector<platform::Ref<platform::Image>> importantParamObj;
  Sprites mIconSSprite, importantSprites;  // by type and by parameter, from 1
  platform::Ref<platform::Node> mParamLock;
};

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
