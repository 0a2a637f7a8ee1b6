#pragma once

#include "game/minigame/common/effects/score_effect.h"

namespace Vexa::Scenes::MiniGame::MG00 {

// The score of a play as a number and as a bar that ends at the border of rank S. Points fly to it in balls;
// the drama uses it, too.
class Score final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Balls = std::vector<Common::ScoreEffect::Data>;
  FIELDS(mBar, mRankBorder, mRankText, mBarSize, mScoreNum, mMaxObj, mSkillDispObj, mScoreEffectPrefav,
         mScoreNull, numberRoot)
  static constexpr int MAX = 500, MIN = 5;  // points that the bar moves in a frame

  void SetBorder(int c, int b, int a, int s);
  // Adds `sum` and `skillnum` when the balls have landed; a negative `sum` stands for what the balls carry.
  // Each idol sends two volleys of `tamanum` balls; `kansei`: cheers first.
  void AddScore(Balls list, int sum, platform::Callback<> done, int tamanum, bool kansei, int icontype,
                int skillnum);
  void AddScore(int num);
  void SetSkillDisp(bool shown);
  const Node& ScoreNull() const { return mScoreNull; }

  int mScoreTo = 0, mScoreFrom = 0;          // what the number shows, and what it showed before
  int mScoreOld = 0;                         // how far the bar has counted
  float mMaxScore = 1;                       // 0: the bar stays empty
  std::array<float, 4> mBorder{1, 1, 1, 1};  // where each colour of the bar ends, S first

  void awake() override;
  void update() override;

 private:
  std::vector<platform::Ref<platform::Image>> mBar;  // by mBorder
  std::vector<Node> mRankBorder, mRankText;          // C, B, A
  Node mBarSize;
  platform::Ref<platform::Text> mScoreNum;
  Node mMaxObj, mSkillDispObj;
  Node mScoreEffectPrefav, mScoreNull;
  Node numberRoot;  // where the idols' numbers stand; at the gauge when none is given
};

}  // namespace Vexa::Scenes::MiniGame::MG00
