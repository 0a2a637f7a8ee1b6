#pragma once

#include "game/minigame/variety/corner/corner_scene.h"
#include "game/minigame/variety/corner/direct_action.h"
#include "game/minigame/variety/corner/directions.h"
#include "game/minigame/variety/corner/gripe.h"
#include "game/minigame/variety/corner/talk.h"

namespace Vexa::Scenes::MiniGame::MG02::Corner {

// One corner. The host introduces it with an idol, the viewers write what they want, the player sends another
// idol, and she succeeds or not.
class CornerAction final : public platform::Component {
 public:
  using Reaction = Common::CharReactionType;
  using Param = Common::MGCharcterParam;
  FIELDS(talkManager, directionManager, gripeManager, kitchen)
  OPERATIONS(SelectCharaWithButton)
  enum class Mode : std::int32_t {
    Init,
    Introduction,
    SelectIdol,
    SelectDirection,
    TalkIdol,
    Evaluation,
    End
  };
  // What each corner asks of all idols.
  static constexpr Param::ParamType sParamTbl[] = {Param::PARAM1, Param::PARAM2, Param::PARAM3};

  void OnInitialize(const platform::Ref<MG02CornerScene>& corner,
                    const platform::Ref<MG02CharaManager>& idols, int number);
  // The next corner.
  void OnRetry();
  bool IsEndAction() const { return mode == Mode::End; }

  // ---- whom the player sends; ignored while nobody is asked

  void SelectChara(int slot);
  // By the page on which she is offered.
  void SelectCharaWithButton(int page);
  // In the kitchen she does what the player has chosen. What the viewers want always works.
  Reaction Cook(Performance choice);

  // ---- what the talk calls

  void PassionUp();
  void AddScore();
  int GetScore(const MG02CharacterData& idol) const;
  // She steps forward, to the host or where the player sends her. All plates go along with their idols.
  void StepForward(int slot, bool isPlayer);
  // Puts the object, which stands in the middle of the screen, below her.
  void PointAt(int slot, const platform::Ref<platform::Node>& pointer) const;

  // ---- the steps

  void SetDirectionObject();
  void SelectIdol();
  void JudgeSuccess();
  void ResetDirectionObject();
  void ResetCharaIcon();

  platform::Ref<TalkManager> talkManager;
  platform::Ref<DirectionManager> directionManager;
  platform::Ref<DirectActionManager> kitchen;
  platform::Ref<MG02CornerScene> cornerScene;
  platform::Ref<MG02CharaManager> charaManager;
  int charaCount = 0, cornerCount = 0;  // cornerCount: which corner this is, from 0
  Reaction result = Reaction::Non;
  Mode mode = Mode::Init;
  Performance mainRequest = Performance::Max, performance = Performance::Max;  // wanted, and shown
  int selectCharaNo = -1;
  bool isSuccess = false;

  void update() override;

 private:
  static constexpr int kIdols = 5;
  using Node = platform::Ref<platform::Node>;

  Common::MGCharaIconManager& plates() const;
  void talk(int index, int slot, bool isIntroduction);
  void lineUpPlates();
  void movePlate(int slot, platform::Vec3 to, bool isOnPage);
  platform::Vec3 placeOf(const Node& mark) const;
  void letThemDoubt();
  void enterKitchen();

  platform::Ref<IdolGripeManager> gripeManager;
  std::array<Node, kIdols> iconParentAry;
  std::array<platform::Vec3, kIdols> iconParentPosAry{};
  float waited_ = 0;  // seconds for which the pages have been coming or leaving
};

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
