#pragma once

#include "game/api/play/chapter_end.h"
#include "game/chara/sd_load_manager.h"
#include "game/minigame/parts/difficulty.h"
#include "game/minigame/parts/rank.h"
#include "game/ui/buttons/button_view.h"
#include "platform/render/camera.h"

namespace Vexa::Scenes::MiniGame::MGAdvToMg {

using Reply = ::HttpRequest::Adv::ChapterMinigameTitleResponse;

// What an idol's card tells.
struct charaData {
  int charaId = 0, importantParam = 0;  // her role's parameter
  std::string castName;
  std::vector<int> useParam, useParamValue;  // three of the game's type, and the program's own
};

// An idol of the chapter, filmed, in her role.
class CharacterData final : public platform::Component {
 public:
  FIELDS(paramIcon, positionText, nameText, charaTexture, useParamObj, _iconSprite)
  void OnSetPosition(const std::string& role, int parameter);
  void OnSetUseParam(const charaData& idol);
  void setIdol(int idol, std::shared_ptr<platform::Texture> picture);

 private:
  std::shared_ptr<platform::Sprite> icon(int parameter) const;
  platform::Ref<platform::Image> paramIcon;
  platform::Ref<platform::Text> positionText, nameText;
  platform::Ref<platform::RawImage> charaTexture;
  std::vector<platform::Ref<platform::Node>> useParamObj;
  std::vector<std::shared_ptr<platform::Sprite>> _iconSprite;  // by parameter, from 1
};

// The title card: the program, its goal, and who takes part.
class MinigameUseData final : public platform::Component {
 public:
  FIELDS(frameBase, stageNameText, gameTitleText, desc_txt, difficulty, rank, nullCharacter, spBtnRoot,
         posterTex, bgTexture, subParamIcon, paramIconAry, gameTypeIcon, gameTypeIconImage, gameTypeObj)
  void OnSetTitle(int castSize, const std::string& title);
  void OnSetGoal(int stars, int goalRank, bool isEvent);
  void OnSetCharacter(const std::vector<charaData>& idols,
                      const std::vector<std::shared_ptr<platform::Texture>>& pictures);
  void OnSetGameImage(int type, int gameId);
  void OnSetNextBtn();
  platform::Ref<Vexa::Common::UI::CommonButton::SpButtonView> SpBtn() const { return spBtnView; }

 private:
  using Nodes = std::vector<platform::Ref<platform::Node>>;
  using Sprites = std::vector<std::shared_ptr<platform::Sprite>>;
  Nodes frameBase, gameTypeObj;  // by type; the frames begin with an empty one
  platform::Ref<platform::Text> stageNameText, gameTitleText, desc_txt;
  platform::Ref<MGMusicSelect::Difficulty> difficulty;
  platform::Ref<MGResult::Rank> rank;
  platform::Ref<platform::Node> nullCharacter, spBtnRoot;
  platform::Ref<platform::RawImage> posterTex, bgTexture;
  platform::Ref<platform::Image> subParamIcon, gameTypeIcon;
  Sprites paramIconAry, gameTypeIconImage;  // the parameters begin with an empty one
  platform::Ref<Vexa::Common::UI::CommonButton::SpButtonView> spBtnView;
};

// The idols' stages, and the AUTO mode's way on.
class View final : public platform::Component {
 public:
  FIELDS(charRootPos, modelBaseObj, charaCamera)
  static constexpr float AUTO_WAIT = 2;
  void OnSetData(const Reply& reply, const platform::Ref<MinigameUseData>& panel);
  void update() override;

 private:
  void LoadModel(const Reply& reply);
  std::vector<platform::Ref<platform::Node>> charRootPos;
  std::vector<platform::Ref<platform::Camera>> charaCamera;
  platform::Ref<platform::Node> modelBaseObj;
  platform::Ref<Vexa::Common::SDLoadManager> modelManager;
  platform::Ref<MinigameUseData> minigameUseData;
  int characterNum = 5;
  float autoTimer = 0;
  bool isInitialized = false, isNext = false;
};

}  // namespace Vexa::Scenes::MiniGame::MGAdvToMg
