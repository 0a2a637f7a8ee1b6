/*
 * Fills the deck's small widgets from a program's master data and from the shared mini-game
 * context. The callers push values in, and the widgets set texts, sprites, colours and active
 * nodes at once. An unknown program leaves the plates as they were. The score widget also keeps
 * numbers between calls, so the order of its calls matters: OnInitialize sets the base that later
 * scores are compared with.
 */
#include "game/minigame/parts/deck_widgets.h"

#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/parts/difficulty.h"
#include "game/ui/parts/amount.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::RepertoireInfo)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::MiniGameInfo)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::SetSkillIcons)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::charParamInfo)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::AnimationReceiver)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::ConditionAnimReceiver)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::PassionBonusAnimReceiver)

namespace Vexa::Scenes::MiniGame::MGDeck {
namespace {

// An index outside the list gives T(), such as an empty sprite, so odd master data can't read past
// the end.
template <class T>
T at(const std::vector<T>& list, int index) {
  return index >= 0 && index < static_cast<int>(list.size()) ? list[index] : T();
}

}  // namespace

void RepertoireInfo::SetGameId(int game, bool isEvent, int number) {
  auto base = Context::data().basedata()->GetMinigameBase(game);
  if (!base) return;
  titleTxt->setText(base->name);
  // These lists start with type 1, hence the - 1; a type of 0 becomes -1 and gets the default
  // value.
  frameImage->setColor(at(gameColorAry, base->type - 1));
  modeIcon->setSprite(at(gameIconAry, base->type - 1));
  paramIcon->setSprite(at(paramIconAry, base->plus_param - 1));
  if (isEvent) diffText->setText("期待度：");
  // An event with number 3 has four places: stars 0 to 2 are lit, star 3 is unlit and star 4 is
  // hidden.
  int lit = isEvent ? number : base->diff, places = isEvent ? 4 : 5;
  for (int i = 0; i < static_cast<int>(diffStarAry.size()); ++i) {
    diffStarAry[i]->setActive(i < places);
    diffStarAry[i]->find("01_on")->setActive(i < lit);
  }
}

void MiniGameInfo::OnSetData(int game, bool isAdv, bool isEvent) {
  auto base = Context::data().basedata()->GetMinigameBase(game);
  if (!base) return;
  auto& play = MGContext::data();
  // Rank 0 stands for none and hides the icon, which a chapter forces whatever the player reached
  // before.
  int rank = isAdv ? 0 : play.CurrentGameHighRank;
  rankIcon->node().setActive(rank != 0);
  rankIcon->setSprite(at(rankIcons, rank));
  highScoreText->setText(isAdv ? "---" : amount(play.CurrentGameHighScore));
  // Unlike the lists of RepertoireInfo, these have an entry for 0, so the type is the index as it
  // is.
  colorBg->setColor(at(gameColor, base->type));
  gameIcon->setSprite(at(gameIcons, base->type));
  stageName->setText(base->attr);
  gameTitle->setText(base->name);
  difficulty->OnSetDifficulty(base->diff, isEvent ? 4 : 5, false);
}

// Leaves the "x" mark alone, so SetSkillMax has to come first; called later, it would also put out
// the places set here.
void SetSkillIcons::SetSkillStatus(int index, bool isSet) {
  if (index < 0 || index >= static_cast<int>(skillIconObj.size())) return;
  skillIconObj[index]->find("on")->setActive(isSet);
  skillIconObj[index]->find("off")->setActive(!isSet);
}

// With a count of 2, places 0 and 1 show "off" as free and place 2 shows "x".
void SetSkillIcons::SetSkillMax(int count) {
  for (int i = 0; i < static_cast<int>(skillIconObj.size()); ++i) {
    skillIconObj[i]->find("x")->setActive(i >= count);
    skillIconObj[i]->find("on")->setActive(false);
    skillIconObj[i]->find("off")->setActive(i < count);
  }
}

void charParamInfo::awake() {
  paramName = node().find("bg/name")->component<platform::Text>();
  score = node().find("bg/param")->component<platform::Text>();
  icon = node().find("bg/icon")->component<platform::Image>();
  arrow = node().find("bg/arrow")->component<platform::Image>();
}

void charParamInfo::OnInitialize(const std::shared_ptr<platform::Sprite>& sprite, const std::string& name,
                                 int points) {
  icon->setSprite(sprite);
  paramName->setText(name);
  // With all three scores equal, the widget starts with no arrow and in black.
  beforeScore = oldScore = points;
  OnSetNowScore(points);
}

// The comparison is with oldScore, not with the value shown last: after a base of 100, going to
// 150 and then to 120 still counts as up. OnDecisionParam moves the base.
void charParamInfo::OnSetNowScore(int points) {
  nowScore = points;
  score->setText(platform::formatNumber(points, "000000"));
  bool isSame = nowScore == oldScore, isUp = nowScore > oldScore;
  arrow->node().setActive(!isSame);
  arrow->node().setLocalEuler({0, 0, isUp ? 90.f : -90.f});
  platform::Color color = isSame ? platform::Color{0, 0, 0, 1} : isUp ? colorBlue : colorRed;
  arrow->setColor(color);
  paramName->setColor(color);
  score->setColor(color);
}

void charParamInfo::OnSetCharScore(int before, int after) {
  // beforeScore is a running total that takes in just the difference of the two idols: 500 with
  // 120 replaced by 150 becomes 530.
  beforeScore += after - before;
  platform::Log::info("スコア" + std::to_string(after));
  OnSetNowScore(beforeScore);
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck
