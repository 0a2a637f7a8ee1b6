/*
 * Draws a mini-game score on a bar that runs from 0 to the S border. SetSvData comes first: it
 * stores the border by which fills, marks and cuts are measured, then sets both scores and the
 * marks. StartScoreAnimation only prepares a climb; update moves it on through SetNowScore until
 * the target is reached. The sound of the climb is held by its channel, and StopSE gives it up.
 */
#include "game/ui/training/goal_gauge.h"

#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/parts/amount.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::Drama::Lesson::GoalParam::View)

namespace Vexa::Scenes::Drama::Lesson::GoalParam {

using Sound = Util::Sound::Player;

namespace {

float ratio(int score, int max) {
  // Held between 0 and 1, so neither a fill nor a mark leaves the bar. A border of 0 gives 0
  // instead of a division by zero.
  return max > 0 ? std::clamp(static_cast<float>(score) / static_cast<float>(max), 0.f, 1.f) : 0;
}

}  // namespace

platform::Ref<View> View::Create(const NodeRef& parent) {
  constexpr const char* kName = "ui_gauge_item";
  // Found by the name that Create gives below, so the two must stay the same.
  if (auto there = parent->find(kName)) return there->component<View>();
  return QRVFW::uGUI::Manager::Create<View>("Prefabs/UI/Common/ui_gauge_item",
                                            {.root = parent, .name = kName});
}

int View::getScore(const ::HttpRequest::Adv::SvAdvMinigameBorder& border) {
  // With 40 and 10 here and parts of 900 and 50, the score is 1000.
  int score = border.plus_score + border.link_skill_score;
  for (auto& part : border.score)
    if (part) score += part->v;
  return score;
}

// Needs mgBorder; callers check it or run after SetSvData has set it.
float View::part(int score) const { return ratio(score, mgBorder->border_s); }

void View::SetSvData(const Border& border) {
  // Must come first, since the scores, the mission mark and the parameters below read it.
  mgBorder = border;
  isAnimetion = false;
  int score = getScore(*border);
  SetNowScore(score);
  SetPredictScore(score);
  SetActiveRecomendedMark(false);
  SetRankTargetPos(border->border_s, border->border_s, rankScoreRectS);
  SetRankTargetPos(border->border_a, border->border_s, rankScoreRectA);
  SetRankTargetPos(border->border_b, border->border_s, rankScoreRectB);
  if (border->is_mission) showMission();
  showParameters();
  setGaugeUpBG(true);
}

void View::showMission() {
  int goal = mgBorder->goal_score;
  rankScoreRectGoal->setActive(goal != 0);
  if (goal == 0) return;
  if (target_score) target_score->setText(amount(goal));
  SetRankTargetPos(goal, mgBorder->border_s, rankScoreRectGoal);
}

void View::showParameters() {
  auto sprite = [this](int number) {
    return sprManager ? sprManager->GetSprite(platform::format("ui_icon_txt_parameter{0:00}", number))
                      : nullptr;
  };
  auto master = Context::data().basedata();
  auto game = master->GetMinigameBase(mgBorder->minigame_id);
  auto type = game ? master->GetMinigameTypeBase(game->type) : nullptr;
  auto icon = iconBase.begin();
  // Parameters count from 1, so entry 0 is passed over. The icons are filled without gaps: when 1,
  // 2 and 5 count, they take the first three icons. Without a known type no icon is touched.
  for (int number = 1; type && number < static_cast<int>(type->para.size()) && icon != iconBase.end();
       ++number)
    if (type->para[number]) (*icon++)->setSprite(sprite(number));
  if (!subParamRoot) return;
  auto bonus = game ? sprite(game->plus_param) : nullptr;
  // A game without a bonus sprite hides the whole block.
  subParamRoot->setActive(bonus != nullptr);
  if (bonus) subParamImage->setSprite(bonus);
}

// ---------------------------------------------------------------- scores

void View::SetNowScore(int score) {
  // Cut at the S border once there is one; without a border the score is kept whole and nothing is
  // drawn.
  nowScore = cut(score);
  if (!mgBorder) return;
  nowParamGauge->setFillAmount(part(nowScore));
  nowParamTransfotm->setLocalScale({part(nowScore), 1, 1});
}

void View::SetPredictScore(int score) {
  predictScore = cut(score);
  // The text tells the full score while the gauge stops at its end: 12345 with an S border of
  // 10000 reads "12,345" on a full bar.
  if (predict_score) predict_score->setText(amount(score));
  if (mgBorder) predictParamGauge->setFillAmount(part(predictScore));
}

void View::SetReccomendedScore(int score) {
  SetActiveRecomendedMark(true);
  if (mgBorder) SetRankTargetPos(score, mgBorder->border_s, rankScoreRectReccomended);
}

void View::SetRankTargetPos(int score, int max, const NodeRef& mark) {
  auto place = mark->localPosition();
  // Only x moves. A border of 3000 with S at 10000 lies at 0.3 * 495 = 148.5.
  mark->setLocalPosition({ratio(score, max) * GAUGE_MAX_W, place.y, place.z});
}

void View::setGaugeUpBG(bool shown) {
  if (gaugeItemBG) gaugeItemBG->setActive(shown);
}

// ---------------------------------------------------------------- the climb

void View::StartScoreAnimation(int endScore) {
  constexpr int kFrames = 45;
  scoreAnimeTarget = cut(endScore);
  scoreAnime = nowScore;
  // From 1000 to 10000 it moves 200 points an update. The division rounds down, so a climb of 100
  // moves by 2 and takes 50 updates, and one of 30 would stand still without the minimum of 1.
  scoreAnimeSpd = std::max(1, (scoreAnimeTarget - nowScore) / kFrames);
  // A lower score leaves the gauge where it is.
  isAnimetion = scoreAnimeTarget >= nowScore;
  // A climb that was under way ends here too, so its sound must stop.
  if (!isAnimetion) return StopSE();

  animator->node().setActive(true);
  animator->setTrigger("entry");
  // A climb started during another keeps the sound that is already playing, since seChannel has
  // room for one.
  if (seChannel < 0) seChannel = Sound::Play(Vexa::Sound::SE::SE_01_0043);
  nowParamTransfotm->setActive(true);
  if (!gaugeAnim) return;
  gaugeAnim->setEnabled(true);
  gaugeAnim->setTrigger("in");
}

void View::update() {
  if (!isAnimetion) return;
  // The last step is shortened so that it lands on the target exactly; the end is recognized by
  // equality.
  scoreAnime = std::min(scoreAnime + scoreAnimeSpd, scoreAnimeTarget);
  if (scoreAnime == scoreAnimeTarget) {
    isAnimetion = false;
    StopSE();
    if (gaugeAnim) gaugeAnim->setTrigger("out");
  }
  SetNowScore(scoreAnime);
}

void View::StopSE() {
  if (seChannel >= 0) Sound::Stop(seChannel);
  // -1 means that nothing plays, which makes a second call harmless and lets the next climb start
  // its sound.
  seChannel = -1;
}

}  // namespace Vexa::Scenes::Drama::Lesson::GoalParam
