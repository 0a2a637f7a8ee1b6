/*
 * Predicts the deck's score and draws it on the gauge, with cursors for the goal and the ranks and
 * a marker for each parameter. OnSetScoreGauge is the way in: it gathers each idol's values into
 * the deck manager's rows, sums them, weighs them by the program's parts and adds the special
 * appeal. Then it draws either that prediction or the border it was given. Drawing relies on
 * paramScore, specialAppealScore and PredictionScore left by the calculation, so the order
 * matters.
 */
#include "game/minigame/deck/score_gauge.h"

#include <algorithm>

#include "game/data/context.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/front_view.h"
#include "game/ui/parts/amount.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::ParamInfo)

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

using platform::Node;
using platform::Ref;

namespace {

void setIcon(const Ref<Node>& object, const MGParamData& parameter) {
  object->find("icon")->component<platform::Image>()->setSprite(parameter.sprite);
}

}  // namespace

void ParamInfo::OnInitialize(const Ref<View>& view) {
  root = view;
  auto& deck = *root->DeckManager;
  goalParamText->setText(amount(deck.ResData.goal_score));
  bool isForFun = deck.CurrentGameType == Kind::Variety;
  forFun->setActive(isForFun);
  goal->setActive(!isForFun);
  goalCursol->setActive(!isForFun);
  for (std::size_t i = 0; i < paramObjs.size() && i < deck.UseParamList.size(); ++i) {
    setIcon(paramObjs[i], deck.UseParamList[i]);
    paramObjs[i]->find("Text")->component<platform::Text>()->setText(deck.UseParamList[i].name);
  }
  // The further parameter gets its own entry only if it isn't already among the main ones.
  paramObjs[static_cast<int>(ParamID::Param_Sub)]->setActive(!isSubMain());
}

// True when the further parameter needs no marker of its own: there is none, the game is of the
// Variety kind, or it repeats a main one. If PARAM_NUM is 3, the ids 1, 2, 3, 2 give true. The
// size test must come first, because the later ones index used[PARAM_NUM].
bool ParamInfo::isSubMain() const {
  auto& used = root->DeckManager->UseParamList;
  return used.size() <= MGDeckManager::PARAM_NUM || root->DeckManager->CurrentGameType == Kind::Variety ||
         std::any_of(used.begin(), used.begin() + MGDeckManager::PARAM_NUM,
                     [&](auto& parameter) { return parameter.id == used[MGDeckManager::PARAM_NUM].id; });
}

// ---------------------------------------------------------------- the prediction

std::optional<ParamInfo::PreScore> ParamInfo::CalcPreParamScore(int gameId, const std::vector<int>& paramIds,
                                                                const std::vector<int>& values,
                                                                int subValue) {
  auto game = Context::data().basedata()->GetMinigameBase(gameId);
  if (!game) {
    platform::Log::error("not found gameId = " + std::to_string(gameId));
    return {};
  }
  auto& parts = game->program_param_list;
  PreScore score;
  for (std::size_t i = 0; i < paramIds.size() && i < values.size(); ++i) {
    // A value counts once for each part of the program that asks for its parameter. With parts 1,
    // 1, 2 and values of 10 for id 1 and 20 for id 2, the scores are 20 and 20; a subValue of 5
    // adds 5 * 3 = 15, for a total of 55.
    int count = static_cast<int>(std::ranges::count(parts, paramIds[i]));
    score.totalScore += score.paramScoreList.emplace_back(values[i] * count);
  }
  // The Variety kind has no further score, whatever subValue holds.
  bool hasFurther = game->type != Kind::Variety;
  score.subScore = hasFurther ? subValue * static_cast<int>(parts.size()) : 0;
  score.totalScore += score.subScore;
  return score;
}

std::optional<ParamInfo::PreScore> ParamInfo::CalcPreParamScore(const Border& border, const Pairs* instead) {
  std::vector<int> ids, values;
  for (auto& pair : instead ? *instead : border->score) {
    // Skipping the pair as a whole keeps ids and values the same length and in step.
    if (!pair) continue;
    ids.push_back(pair->k);
    values.push_back(pair->v);
  }
  return CalcPreParamScore(border->minigame_id, ids, values, border->plus_score);
}

void ParamInfo::OnSetCurrentCharScore() {
  auto& deck = *root->DeckManager;
  // Has to run before the rows are filled, since they copy the scores it brings up to date.
  deck.UpdateSelectCharaUpScore();
  for (std::size_t slot = 0; slot < deck.CurrentCharScoreDataList.size(); ++slot) {
    auto& row = deck.CurrentCharScoreDataList[slot];
    const MGUseCharaData& idol = deck.SelectCharaList[slot];
    // Emptied first, so an idol taken out of the deck leaves nothing behind in the sums.
    row = {};
    if (idol.charId < 1) continue;
    std::copy_n(idol.mainUpScore.begin(),
                std::min<std::size_t>(idol.mainUpScore.size(), MGDeckManager::PARAM_NUM), row.begin());
    // The last cell of a row is for the further parameter; the main ones fill it from the front.
    row.back() = idol.subUpScore;
  }
}

void ParamInfo::OnCalcPrediction() {
  auto& deck = *root->DeckManager;
  std::vector<int> ids, sums(MGDeckManager::PARAM_NUM);
  int sub = 0;
  for (std::size_t i = 0; i < sums.size() && i < deck.UseParamList.size(); ++i)
    ids.push_back(deck.UseParamList[i].id);
  for (auto& row : deck.CurrentCharScoreDataList) {
    for (std::size_t i = 0; i < sums.size(); ++i) sums[i] += row[i];
    sub += row.back();
  }
  // An unknown game gives a score of zeros instead of stopping the drawing.
  auto score = CalcPreParamScore(deck.CurrentGameId, ids, sums, sub).value_or(PreScore());
  paramScore = score.paramScoreList;
  // Padded to a fixed length so that the further score always lands at index PARAM_NUM, even when
  // fewer parameters were scored.
  paramScore.resize(MGDeckManager::PARAM_NUM);
  paramScore.push_back(score.subScore);
  auto appeal =
      Context::data().basedata()->GetLinkSkillBase(root->ScoreCheck()->SettingSpAppeal()->CurrentID);
  // score_value is a percentage of the total: 50 on a total of 5000 adds 2500. Fractions are cut
  // off by the cast below.
  float rate =
      appeal && deck.CurrentGameType != Kind::Variety ? static_cast<float>(appeal->score_value) * 0.01f : 0;
  specialAppealScore = static_cast<int>(rate * static_cast<float>(score.totalScore));
  PredictionScore = score.totalScore + specialAppealScore;
}

// ---------------------------------------------------------------- the gauge

void ParamInfo::OnSetScoreGauge(const Border& border) {
  // Both steps run even when a border is given, so PredictionScore follows the deck whatever the
  // gauge shows.
  OnSetCurrentCharScore();
  OnCalcPrediction();
  if (border) return SetScoreGauge(*border);
  drawPrediction();
}

void ParamInfo::moveTo(const Ref<Node>& object, float x) {
  object->rect()->setAnchoredPosition({x, object->rect()->anchoredPosition().y});
}

void ParamInfo::placeMarker(ParamID marker, float share, int parameter) {
  auto& object = paramMemoryObjs[static_cast<int>(marker)];
  object->rect()->setAnchoredPosition({share * kWidth, 6});
  auto& used = root->DeckManager->UseParamList;
  // A negative parameter leaves the marker's icon as it is.
  if (parameter >= 0 && parameter < static_cast<int>(used.size())) setIcon(object, used[parameter]);
}

void ParamInfo::drawBorders(float scale) {
  auto& deck = root->DeckManager->ResData;
  auto& border = deck.border_info;
  moveTo(goalCursol, share(deck.goal_score, scale) * kWidth);
  moveTo(resultCursol[static_cast<int>(eRank::RankA)], share(border ? border->border_a : 0, scale) * kWidth);
  moveTo(resultCursol[static_cast<int>(eRank::RankB)], share(border ? border->border_b : 0, scale) * kWidth);
  // Without borders or a scale the positions mean nothing, so the rank cursors are hidden.
  for (auto& cursor : resultCursol) cursor->setActive(border && scale > 0);
}

void ParamInfo::drawPrediction() {
  int goal = root->DeckManager->ResData.goal_score;
  // The larger value spans the whole gauge. With a goal of 8000 and a prediction of 10000, the
  // goal's cursor stands at 0.8 of the width.
  auto scale = static_cast<float>(std::max(goal, PredictionScore));
  drawBorders(scale);
  moveTo(resultCursol[static_cast<int>(eRank::RankS)], share(goal, scale) * kWidth);
  totalParamText->setText(amount(PredictionScore));

  constexpr int kSub = static_cast<int>(ParamID::Param_Sub);
  auto& used = root->DeckManager->UseParamList;
  int sum = 0;
  for (int i = 0; i < kSub; ++i) {
    // Markers stand at running sums, each at the end of its parameter's stretch. A further score
    // that shares a main parameter is added to that one: scores of 100 and 200 with a further 50
    // on the second put the markers at 100 and 350.
    sum += paramScore[i];
    if (static_cast<int>(used.size()) > kSub && used[i].id == used[kSub].id) sum += paramScore[kSub];
    placeMarker(static_cast<ParamID>(i), std::min(share(sum, scale), 1.f), i);
  }
  if (isSubMain()) {
    paramMemoryObjs[kSub]->setActive(false);
  } else {
    sum += paramScore[kSub];
    placeMarker(ParamID::Param_Sub, std::min(share(sum, scale), 1.f), kSub);
  }
  paramMemoryObjs[static_cast<int>(ParamID::Param_Sp)]->setActive(specialAppealScore >= 1);
  if (specialAppealScore >= 1) placeMarker(ParamID::Param_Sp, share(sum + specialAppealScore, scale), -1);
  // Needs every marker placed and shown or hidden first, as it reads both.
  spreadMarkers();
  // The two fills differ by the special appeal, which only the second includes.
  gauge->setFillAmount(std::min(share(sum, scale), 1.f));
  gaugePlus->setFillAmount(std::min(share(PredictionScore, scale), 1.f));
}

// Those that would cover one another make room, to the left first.
void ParamInfo::spreadMarkers() const {
  std::vector<Ref<Node>> shown;
  std::ranges::copy_if(paramMemoryObjs, std::back_inserter(shown),
                       [](auto& marker) { return marker->active(); });
  auto place = [](const Ref<Node>& marker) { return marker->rect()->anchoredPosition().x; };
  // The first pass goes from the right and pushes left; the second goes from 0 and pushes right,
  // so the left edge wins when room is short. With a width of 100 and markers 10 wide, 95 and 98
  // become 88 and 98, while 2 and 5 become -5 and 5 and then 0 and 10.
  float last = kWidth;
  for (auto marker = shown.rbegin(); marker != shown.rend(); last = place(*marker++) - kMarker)
    moveTo(*marker, std::min(place(*marker), last));
  float first = 0;
  for (auto& marker : shown) {
    moveTo(marker, std::max(place(marker), first));
    first = place(marker) + kMarker;
  }
}

// The chapter's own forecast; it doesn't tell where the points come from.
void ParamInfo::SetScoreGauge(const HttpRequest::Adv::SvAdvMinigameBorder& border) {
  auto& deck = *root->DeckManager;
  // The border's points are taken as they are, without weighing by parts, and scores for
  // parameters the deck doesn't use are left out.
  int total = border.plus_score + border.link_skill_score;
  for (int i = 0; i < MGDeckManager::PARAM_NUM && i < static_cast<int>(deck.UseParamList.size()); ++i)
    for (auto& pair : border.score)
      if (pair && pair->k == deck.UseParamList[i].id) total += pair->v;
  goalParamText->setText(amount(deck.ResData.goal_score));
  // Here the S border spans the gauge, which is why its cursor goes to the right end. Without
  // border info the scale is 0 and drawBorders hides the rank cursors.
  auto scale = static_cast<float>(deck.ResData.border_info ? deck.ResData.border_info->border_s : 0);
  drawBorders(scale);
  moveTo(resultCursol[static_cast<int>(eRank::RankS)], kWidth);
  for (auto& marker : paramMemoryObjs) marker->setActive(false);
  gauge->setFillAmount(share(total, scale));
  gaugePlus->setFillAmount(0);
  totalParamText->setText(amount(total));
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI
