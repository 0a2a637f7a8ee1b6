#pragma once

#include "game/minigame/result/score_roll.h"
#include "platform/animation/animator.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::MiniGame::MGResult {

class MGResult;

// What one idol has done.
class CharScore final : public platform::Component {
 public:
  FIELDS(name, scoreText, idolPointText, castName, castIcon, mvpTag, new_1, new_2, animData)
  void Init(const std::string& idol, int chara);
  // `point` below 0: there are none.
  void SetScore(int reached, int point, const std::string& idol, const std::string& role);
  // What her role asks for.
  void showRole(const std::shared_ptr<platform::Sprite>& parameter) { castIcon->setSprite(parameter); }
  void StartRoll() { animData->setTrigger("txt_entry"); }
  bool IsEnd() const { return animData->current().isTag("End"); }
  void OnEndRoll() {}  // she takes her time
  void OnDrawScore();
  void SetMvp() { mvpTag->setActive(true); }
  void SetNew(bool isNew) { new_1->setActive(isNew); }
  void SetIdolPointNew(bool isNew) { new_2->setActive(isNew); }
  int GetCharId() const { return charId; }

 private:
  void hideMarks();

  platform::Ref<platform::Text> name, scoreText, idolPointText, castName;
  platform::Ref<platform::Image> castIcon;
  platform::Ref<platform::Node> mvpTag, new_1, new_2;
  platform::Ref<platform::Animator> animData;
  int charId = 0, score = 0, idolPoint = -1;
};

// One card below each idol. The first stands in the middle, the others alternate outwards; lists are in the
// order of the stage.
class CharScoreBase final : public platform::Component {
 public:
  FIELDS(parentObj, roleIcons)
  using Flags = std::vector<bool>;
  void InitScores(const std::vector<int>& idols, const std::vector<int>& scores,
                  const std::vector<int>& points, const platform::Ref<MGResult>& result);
  void StartRoll();
  bool IsEnd() const;
  void OnEndRoll();
  void OnDrawScore();
  // Confetti falls on the best, and they are glad about it.
  void SetMvp(const Flags& best);
  void SetNew(const Flags& isNew);
  void SetIdolPointNew(const Flags& isNew);
  void SwicthActiveSpot(bool shown);
  const std::vector<int>& order() const { return charIdList; }

  platform::Callback<> onEndMvpMotion;

  void update() override;
  void disable() override { stopSound(); }

 private:
  void celebrate(int stand);
  platform::Routine watchMvpMotion();
  bool allInMotion(bool wanted) const;
  void stopSound();
  static bool at(const Flags& list, int index) {
    return index >= 0 && index < static_cast<int>(list.size()) && list[index];
  }

  platform::Ref<platform::Node> parentObj;
  std::vector<std::shared_ptr<platform::Sprite>> roleIcons;  // by parameter, from 1
  platform::Ref<MGResult> mgResult;
  std::vector<platform::Ref<CharScore>> charScoreList;
  std::vector<int> charIdList;  // who stands where, for each card from the left
  Flags mvpAry;
  std::vector<platform::Ref<platform::Node>> spotLightList;
  int mSELoopChanel = -1;
};

// The idols, as cameras film them. They run in together.
class CharViewBase final : public platform::Component {
 public:
  FIELDS(charaInAnim, floorAnim, mCharaNull)
  OPERATIONS(OnRunStart, StopAnimationEvent, EndAnimation)
  void OnRunStart();
  void StopAnimationEvent();
  void EndAnimation();
  // To the cards, and back.
  void standAtCards(bool on) {
    for (auto& moved : {charaInAnim, floorAnim})
      if (moved) moved->setTrigger(on ? "cards" : "group");
  }

  platform::Ref<MGResult> view;
  platform::Callback<> onEndAction;

  void awake() override;

 private:
  platform::Routine waitForEnd();

  platform::Ref<platform::Animator> charaInAnim, floorAnim;
  std::vector<platform::Ref<platform::Node>> mCharaNull;  // by place on the stage
};

// Lets the figures run until they have arrived. It stands beside the animator that brings them.
class CharAnimationReceiver final : public platform::Component {
 public:
  OPERATIONS(OnRunStart, StopAnimationEvent, EndAnimation)
  void OnRunStart() {}
  void StopAnimationEvent();
  void EndAnimation() {}
  // Tells `onEndAction` when the first one has come to rest.
  void CheckEndRunAnimation() { startRoutine(waitForRest()); }

  platform::Callback<> onEndAction;
  platform::Ref<CharViewBase> view;

  void start() override;

 private:
  platform::Routine waitForRest();
};

}  // namespace Vexa::Scenes::MiniGame::MGResult
