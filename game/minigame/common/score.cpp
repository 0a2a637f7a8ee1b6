#include "game/api/records/player_master.h"
#include "game/minigame/common/game_main.h"
#include "game/minigame/common/mg_context.h"
#include "platform/values/arithmetic.h"

// The score formula. Players compare their points, so each step keeps its precision and its rounding.
namespace Vexa::Scenes::MiniGame::Common {

namespace {

constexpr int kRaisesScores = 1;  // a support item's effect

float boost() {
  float factor = 1;
  for (auto& item : MGContext::data().UseItemList)
    if (item && item->effect_type == kRaisesScores) factor += static_cast<float>(item->value) / 100;
  return factor;
}

// 49.95 counts as 50, but 49.5 as 49: tenths are rounded, the rest is cut off.
int points(float value) {
  return platform::truncated(platform::roundEven(static_cast<double>(value) * 10) / 10);
}

}  // namespace

StepScore MGGameMain::_GetScore(const Idols& datalist, ParamType paramtype) const {
  constexpr float kAtFullPassion = 0.5f, kBelow = 0.25f;
  StepScore score;
  float factor = boost();
  for (auto& idol : datalist) {
    auto& param = *idol->mMGCharcterParam;
    int base = points(factor * param[paramtype]), sub = points(factor * param[MGCharcterParam::SUBPARAM]);
    float share = idol->mPassion();
    float rate = share >= 1 ? kAtFullPassion : share * kBelow;
    int passion = platform::truncated(static_cast<float>(base + sub) * rate);
    float bonus = param.AdditionValue(MGCharcterParam::SCORE, static_cast<float>(passion));
    int skill = platform::truncated(factor * bonus);
    score.basescore.push_back(base);
    score.subscore.push_back(sub);
    score.passionscore.push_back(passion);
    score.skillscore.push_back(skill);
    score.sumlist.push_back(base + sub + passion + skill);
    score.total += score.sumlist.back();
  }
  return score;
}

}  // namespace Vexa::Scenes::MiniGame::Common
