#pragma once

#include "game/minigame/parts/rank.h"
#include "game/minigame/result/score_roll.h"
#include "platform/animation/animator.h"

namespace Vexa::Scenes::MiniGame::MGResult {

// What a play has reached: the total rolls in, the special appeal is counted on top, the medal drops, and a
// new record comes last. The result starts it and waits for IsFinish.
class GameScoreBase final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(totalScoreObj, highScoreObj, newHighScoreObj, spScoreText, rank, rank2, baseAnim)
  static constexpr int RANKMAX = 5;
  enum class eActionState : std::int32_t {
    Wait,
    Start,
    TotalScoreRoll,
    AddSp,
    AddTotalScore,
    Rank,
    UpdateHighScore,
    InGameNavi_C_CLEAR,
    Finish,
  };

  // In a chapter there is no high score. `voice` is the idol who comments on the rank, 0 for none.
  void OnInitialize(int total, int special, int oldHigh, int newHigh, int reached, bool adv, int voice);
  void StartAction() { actionState = eActionState::Start; }
  bool IsEnd() const { return actionState == eActionState::Finish; }

  // The total alone.
  void StartTotalScoreRoll();
  void OnRollEnd() { totalScoreRoll->OnEnd(); }
  bool IsRollEnd() const { return totalScoreRoll->IsEnd(); }
  void OnTechnicalStop(int value) { totalScoreRoll->TechnicalStop(value); }
  void IsNew(bool isNew) { isNewScore = isNew; }

  platform::Callback<> onRankMotion;  // once, as the medal comes to rest
  bool IsFinish = false;
  eActionState actionState = eActionState::Wait;

  void update() override;

 private:
  void endRoll();
  void addSpecial();
  void showRank();
  void rankShown();
  void comment();
  void guide();
  void stopSound();

  Node totalScoreObj, highScoreObj, newHighScoreObj;
  platform::Ref<platform::Text> spScoreText;
  platform::Ref<Rank> rank, rank2;
  platform::Ref<platform::Animator> baseAnim;

  platform::Ref<ScoreRoll> totalScoreRoll, highScoreRoll;
  bool isNewScore = false, isAdv = false;
  int totalScore = 0, spScore = 0, oldHighScore = 0, newHighScore = 0, rankId = 0;
  int mSEHandle = -1, mMVPVoiceCharaNo = 0;
  float timer = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MGResult
