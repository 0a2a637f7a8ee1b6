/*
 * Runs a cut of the filming from its skills to its score, then starts the next one. nextCut fires
 * the skills and rolls the film; the film's animation later calls scoreCut, which gives the idols
 * their points, records the cut for the results and sends balls to the gauge. The effect's
 * callback leads to endCut, which adds the total and moves sceneCnt on after a second. sceneCnt
 * selects the parameter in all of these steps, so it must not change while a cut is being scored.
 */
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/acting_manager.h"
#include "game/minigame/drama/filming/photographing.h"

// Each cut asks for one parameter of all idols. Their skills fire as it begins, so that it counts them.
namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing {

using Trigger = Common::MGSkillManager::TriggerType;

int MGPhotographing::paramId() const { return sceneCnt < std::ssize(paramList) ? paramList[sceneCnt] : 0; }

// Where the parameters of this play have it; the first place for an unknown one.
int MGPhotographing::paramColumn() const {
  auto& used = MGContext::data().UseParamList;
  auto found = std::ranges::find(used, paramId());
  // With 2, 4 and 6 in use, an id of 4 gives 1; an id of 5 isn't found and gives 0, as 2 does.
  return found == used.end() ? 0 : static_cast<int>(found - used.begin());
}

void MGPhotographing::fireSkills() {
  constexpr Trigger kTriggers[] = {Trigger::PHYSICAL_SCORETIMING, Trigger::ACTING_SCORETIMING,
                                   Trigger::CULTURE_SCORETIMING};
  paramType = paramColumn();
  // Columns 0 to 2 have a trigger. A cut on a later column fires no skill here.
  if (paramType < std::ssize(kTriggers)) actionManager->skillManager->CheckAction(kTriggers[paramType]);
}

void MGPhotographing::nextCut() {
  fireSkills();
  SetCutText("");
  auto roll = [this] { filmAnimReceiver->Anim()->setTrigger("cut_entry"); };
  if (sceneCnt == 0)
    wait(0.25f, {this, roll});
  else
    roll();
}

void MGPhotographing::scoreCut() {
  constexpr std::size_t kFurther = 3;  // the place of the parameter that always counts
  paramType = paramColumn();
  auto& idols = actionManager->CharaIconManager->mCharaManager->mMGCharData;
  auto score = actionManager->_GetScore(idols, static_cast<Param::ParamType>(paramType));
  auto gauge = actionManager->ScoreGauge();
  auto& used = MGContext::data().UseParamList;
  auto icon = [&](std::size_t column) {
    return column < used.size() ? actionManager->GetParamIconImage(used[column]) : nullptr;
  };

  MG00::Score::Balls balls;
  for (std::size_t i = 0; i < idols.size(); ++i) {
    if (i < actionManager->CharaScoreList.size()) actionManager->CharaScoreList[i] += score.sumlist[i];
    // The two bounds are separate: an idol without a place for an effect still gets her points,
    // only no ball.
    if (i < rootScoreEffects.size())
      balls.push_back({.mPos = rootScoreEffects[i]->position(),
                       .mEndPos = gauge->ScoreNull()->position(),
                       .mNum = score.basescore[i],
                       .mNumSub = score.subscore[i],
                       .mNumPassion = score.passionscore[i],
                       .mNumSkill = score.skillscore[i],
                       .mBaseIconImage = icon(paramType),
                       .mSubIconImage = icon(kFurther),
                       .isDrama = true});
  }
  // This has to happen before sceneCnt moves on, so that paramId() still belongs to this cut. An
  // id that the play doesn't count is recorded as it is, although column 0 was scored.
  auto& photo = ResultPhotoDataList.emplace_back(static_cast<int>(idols.size()));
  photo.totalScore = score.total;
  photo.param = paramId();
  photo.score = score.basescore;
  photo.subScore = score.subscore;
  photo.passionScore = score.passionscore;
  photo.skillScore = score.skillscore;
  photo.passionAmount = actionManager->CharaIconManager->GetPassionAmountList();

  constexpr int kBalls = 2;
  auto effect = platform::Node::copy(scoreEffect, rootScoreTama)->component<Common::ScoreEffect>();
  effect->SetEffectNull(gauge->ScoreNull());
  effect->SetNumberRoot(rootScoreTama);
  // The total reaches the gauge only through this callback, and the next cut depends on it as
  // well.
  effect->SetData(std::move(balls), score.total, {this, [this](int total) { endCut(total); }}, kBalls);
}

void MGPhotographing::endCut(int total) {
  constexpr int kLastCut = 4;
  actionManager->skillManager->CheckCount();
  actionManager->ScoreGauge()->AddScore(total);
  sceneParam->component<platform::Animator>()->setTrigger("out");
  auto next = [this] {
    // sceneCnt runs from 0 to 4, which makes five cuts. After the last one it becomes 5 and the
    // film is sent out, whose onEndOut changes the state.
    if (++sceneCnt <= kLastCut) return nextCut();
    filmAnimReceiver->Anim()->setTrigger("cut_out");
    SetCutText("");
  };
  wait(1, {this, next});
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing
