#pragma once

#include "game/api/records/chapter.h"
#include "game/ui/animation/sprites.h"
#include "platform/animation/animator.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Drama::Lesson::GoalParam {

// How far the chapter's mini-game score has come towards its ranks: the score so far, above it the one that
// the player can expect from a choice, and marks for ranks, mission and the best choice. It ends at the S
// rank.
class View final : public platform::Component {
 public:
  FIELDS(nowParamGauge, nowParamTransfotm, predictParamGauge, predict_score, target_score, rankScoreRectS,
         rankScoreRectA, rankScoreRectB, rankScoreRectGoal, rankScoreRectReccomended, iconBase, subParamRoot,
         subParamImage, sprManager, baseScore01, baseScore02, baseScoreBG, gaugeItemBG, animator, gaugeAnim)
  using Border = platform::Shared<::HttpRequest::Adv::SvAdvMinigameBorder>;
  using NodeRef = platform::Ref<platform::Node>;
  static constexpr float GAUGE_MAX_W = 495;  // its length, in units

  // The parent's gauge; a new one when it has none.
  static platform::Ref<View> Create(const NodeRef& parent);
  static int getScore(const ::HttpRequest::Adv::SvAdvMinigameBorder& border);

  void SetSvData(const Border& border);
  void SetNowScore(int score);
  void SetPredictScore(int score);
  // The score that the best choice would bring.
  void SetReccomendedScore(int score);
  void SetActiveRecomendedMark(bool active) { rankScoreRectReccomended->setActive(active); }
  void SetRankTargetPos(int score, int max, const NodeRef& mark);
  // Lets the score climb to a new one.
  void StartScoreAnimation(int endScore);
  void StopSE();

  void setGaugeUpBG(bool shown);
  void disableBaseScore() { hide(baseScore01); }
  void disableBaseScore2() { hide(baseScore02); }
  void disableBaseScoreBG() { hide(baseScoreBG); }
  void disableBaseScoreAll() { disableBaseScore(), disableBaseScore2(), disableBaseScoreBG(); }

  void update() override;
  void disable() override { StopSE(); }

 private:
  static void hide(const NodeRef& part) {
    if (part) part->setActive(false);
  }
  int cut(int score) const { return mgBorder ? std::min(score, mgBorder->border_s) : score; }
  float part(int score) const;
  void showMission();
  void showParameters();

  platform::Ref<platform::Image> nowParamGauge, predictParamGauge, subParamImage;
  platform::Ref<platform::Text> predict_score, target_score;
  NodeRef nowParamTransfotm, rankScoreRectS, rankScoreRectA, rankScoreRectB, rankScoreRectGoal,
      rankScoreRectReccomended;
  std::vector<platform::Ref<platform::Image>> iconBase;  // the parameters that count
  NodeRef subParamRoot, baseScore01, baseScore02, baseScoreBG, gaugeItemBG;
  platform::Ref<Vexa::Common::UI::SpriteManager> sprManager;
  platform::Ref<platform::Animator> animator, gaugeAnim;

  Border mgBorder;
  int nowScore = 0, predictScore = 0;
  bool isAnimetion = false;  // the score climbs
  int scoreAnimeTarget = 0, scoreAnime = 0, scoreAnimeSpd = 0;
  int seChannel = -1;
};

}  // namespace Vexa::Scenes::Drama::Lesson::GoalParam
