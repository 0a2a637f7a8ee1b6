#pragma once

#include <vector>

#include "platform/animation/animator.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

// Small parts of the deck that other screens of a mini-game can use, too.
namespace Vexa::Scenes::MiniGame {

namespace MGMusicSelect {
class Difficulty;
}

namespace MGDeck {

using Sprites = std::vector<std::shared_ptr<platform::Sprite>>;

// The plate with the program's name, its type and how hard it is.
class RepertoireInfo final : public platform::Component {
 public:
  FIELDS(anim, titleTxt, diffText, modeIcon, frameImage, paramIcon, diffStarAry, gameColorAry, gameIconAry,
         paramIconAry)
  // `number` is the event's rarity; it takes the place of the program's own difficulty.
  void SetGameId(int game, bool isEvent, int number);
  void Entry() { anim->setTrigger("entry"); }
  void Out() { anim->setTrigger("out"); }

 private:
  platform::Ref<platform::Animator> anim;
  platform::Ref<platform::Text> titleTxt, diffText;
  platform::Ref<platform::Image> modeIcon, frameImage, paramIcon;
  std::vector<platform::Ref<platform::Node>> diffStarAry;
  std::vector<platform::Color> gameColorAry;  // by type, from 1
  Sprites gameIconAry, paramIconAry;          // by type and by parameter, from 1
};

// More about a program: its stage, and how well it went so far.
class MiniGameInfo final : public platform::Component {
 public:
  FIELDS(colorBg, gameIcon, rankIcon, stageName, gameTitle, highScoreText, difficulty, gameIcons, gameColor,
         rankIcons)
  // In a chapter, what was reached before doesn't count.
  void OnSetData(int game, bool isAdv, bool isEvent);

 private:
  platform::Ref<platform::Image> colorBg, gameIcon, rankIcon;
  platform::Ref<platform::Text> stageName, gameTitle, highScoreText;
  platform::Ref<MGMusicSelect::Difficulty> difficulty;
  Sprites gameIcons, rankIcons;            // by type and by rank; the first is for none
  std::vector<platform::Color> gameColor;  // by type, as well
};

// An idol's three places for skills: set, free, or not open yet.
class SetSkillIcons final : public platform::Component {
 public:
  FIELDS(skillIconObj)
  void SetSkillStatus(int index, bool isSet);
  void SetSkillMax(int count);

 private:
  std::vector<platform::Ref<platform::Node>> skillIconObj;
};

// A score that shows whether it has risen.
class charParamInfo final : public platform::Component {
 public:
  static constexpr platform::Color colorBlue{56 / 255.f, 196 / 255.f, 1, 1},
      colorRed{1, 42 / 255.f, 107 / 255.f, 1};
  void OnInitialize(const std::shared_ptr<platform::Sprite>& sprite, const std::string& name, int points);
  void OnDecisionParam() { oldScore = nowScore; }  // what is shown now is compared with from here on
  void OnSetNowScore(int points);
  // Another idol takes the place of the one before.
  void OnSetCharScore(int before, int after);
  void awake() override;

 private:
  platform::Ref<platform::Text> paramName, score;
  platform::Ref<platform::Image> icon, arrow;
  int oldScore = 0, nowScore = 0, beforeScore = 0;
};

// ---- they stand beside an animator and hear what its animations tell

class AnimationReceiver final : public platform::Component {
 public:
  OPERATIONS(StartSuccessMotion)
  void StartSuccessMotion() { platform::Log::info("Animation End!"); }
};
class ConditionAnimReceiver final : public platform::Component {
 public:
  OPERATIONS(OnEntryCondition)
  void OnEntryCondition() { onEntryCondition(); }
  platform::Callback<> onEntryCondition;
};
class PassionBonusAnimReceiver final : public platform::Component {
 public:
  OPERATIONS(OnStayEnd, OnOutEnd)
  void OnStayEnd() { onStayEnd(); }
  void OnOutEnd() { onOutEnd(); }
  platform::Callback<> onStayEnd, onOutEnd;
};

}  // namespace MGDeck

}  // namespace Vexa::Scenes::MiniGame
