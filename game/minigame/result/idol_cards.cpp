/*
 * Shows the score cards of the idols on the result screen and steers the figures' animators along
 * with them. InitScores has to come first, because it creates the cards and the list of stands by
 * which the later calls find each card's flag. StartRoll then counts the scores up with a looping
 * sound until they end or a press cuts them short, and SetMvp marks the best and lets them
 * celebrate. The other two classes cover the run onto the stage: they set "result" on the
 * animators and report through onEndAction when the movement is over.
 */
#include "game/minigame/result/idol_cards.h"

#include "framework/ui/manager.h"
#include "game/chara/animator_param.h"
#include "game/chara/sd_character.h"
#include "game/common/common_load.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/result/mg_result.h"
#include "game/ui/parts/amount.h"
#include "platform/core/clock.h"
#include "platform/core/rect.h"
#include "platform/input/input.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::CharScore)
KNOWN(Vexa::Scenes::MiniGame::MGResult::CharScoreBase)
KNOWN(Vexa::Scenes::MiniGame::MGResult::CharViewBase)
KNOWN(Vexa::Scenes::MiniGame::MGResult::CharAnimationReceiver)

namespace Vexa::Scenes::MiniGame::MGResult {

using platform::Node;
using platform::Ref;
using platform::Wait;
using Sounds = Util::Sound::Player;

namespace {

// "result" of the idols' animators.
constexpr int kRun = 7, kStop = 8, kBest = 10;

// Reaches each stand of the play; one whose figure or animator isn't there is passed over.
void tellAll(int result) {
  int count = MGContext::data().CharacterNum();
  for (int stand = 0; stand < count; ++stand)
    if (auto idol = MGResult::GetSDCharaManager(stand); idol && idol->mAnimator)
      idol->mAnimator->setInteger("result", result);
}

}  // namespace

// ---------------------------------------------------------------- a card

void CharScore::Init(const std::string& idol, int chara) {
  name->setText(idol);
  charId = chara;
  scoreText->setText("");
  idolPointText->setText("");
  hideMarks();
}

void CharScore::hideMarks() {
  for (auto& mark : {mvpTag, new_1, new_2}) mark->setActive(false);
}

void CharScore::SetScore(int reached, int point, const std::string& idol, const std::string& role) {
  // Stores the values and draws them in full at once. The marks are hidden again at the end, so
  // they have to be set after this call.
  score = reached;
  idolPoint = point;
  name->setText(idol);
  castName->setText(role);
  OnDrawScore();
  hideMarks();
}

void CharScore::OnDrawScore() {
  scoreText->setText(amount(score));
  // A negative number means that there are no idol points to show, which differs from having 0.
  idolPointText->setText(idolPoint < 0 ? "ーーー" : amount(idolPoint));
}

// ---------------------------------------------------------------- all cards

void CharScoreBase::InitScores(const std::vector<int>& idols, const std::vector<int>& scores,
                               const std::vector<int>& points, const Ref<MGResult>& result) {
  constexpr float kColumn = 263.5f;
  mgResult = result;
  // The list holds stands, not idols, in the order from left to right: even ones are put in front
  // and odd ones behind, so five idols give 4, 2, 0, 1, 3. A stand whose idol is 0 gets no card.
  for (int stand = 0; stand < static_cast<int>(idols.size()); ++stand)
    if (idols[stand] > 0) charIdList.insert(stand % 2 ? charIdList.end() : charIdList.begin(), stand);
  auto master = Context::data().basedata();
  auto game = master->GetMinigameBase(MGContext::data().GetGameId());
  // A score that is missing counts as 0, but missing points are passed as -1, which the card draws
  // as dashes.
  auto valueAt = [](const std::vector<int>& list, int index, int missing) {
    return index < static_cast<int>(list.size()) ? list[index] : missing;
  };
  struct Role {
    std::string name;
    int parameter;
  };
  // Roles go by stand. Without the game's record the list stays empty, and the cards get an empty
  // role name and no icon.
  std::vector<Role> roles;
  if (game)
    roles = {{game->cast1, game->cast_param1},
             {game->cast2, game->cast_param2},
             {game->cast3, game->cast_param3},
             {game->cast4, game->cast_param4},
             {game->cast5, game->cast_param5}};
  for (int stand : charIdList) {
    auto card = QRVFW::uGUI::Manager::Create<CharScore>(
        "Prefabs/Scenes/MiniGame/MGResult/UI/CharScore/CharScore", {.root = parentObj});
    // Stopping here rather than skipping the card keeps card i in step with charIdList[i], which
    // the functions for flags rely on.
    if (!card) return;
    auto idol = master->GetCharaBase(idols[stand]);
    Role role = stand < static_cast<int>(roles.size()) ? roles[stand] : Role();
    card->Init("", idols[stand]);
    card->SetScore(valueAt(scores, stand, 0), valueAt(points, stand, -1), idol ? idol->name : "", role.name);
    // Parameters count from 1 and the icons from 0; 0 means no parameter and so no icon.
    bool isKnown = role.parameter > 0 && role.parameter <= static_cast<int>(roleIcons.size());
    card->showRole(isKnown ? roleIcons[role.parameter - 1] : nullptr);
    // Below her, whoever else is there.
    int column = (stand + 1) / 2 * (stand % 2 ? 1 : -1);
    // Stand 0 is in the middle, 1 and 2 are one column to its right and left, 3 and 4 two columns:
    // stand 3 is at 527 and stand 4 at -527. The position depends on the stand alone, so a missing
    // idol leaves a gap.
    card->node().rect()->setAnchoredPosition({kColumn * static_cast<float>(column), 0});
    charScoreList.push_back(card);
  }
}

void CharScoreBase::StartRoll() {
  for (auto& card : charScoreList) card->StartRoll();
  mSELoopChanel = Sounds::Play(Vexa::Sound::SE::SE_00_0036);
}

bool CharScoreBase::IsEnd() const {
  return std::ranges::all_of(charScoreList, [](auto& card) { return card->IsEnd(); });
}

void CharScoreBase::update() {
  // A press ends the counting on all cards; the sound is then stopped by the check for IsEnd, the
  // same way as when the counting ends by itself.
  if (platform::Input::pointerDown()) OnEndRoll();
  if (mSELoopChanel >= 0 && IsEnd()) stopSound();
}

void CharScoreBase::stopSound() {
  // The channel becomes -1 as it is stopped, so a second call does nothing.
  if (mSELoopChanel >= 0) Sounds::Stop(std::exchange(mSELoopChanel, -1));
}

void CharScoreBase::OnEndRoll() {
  for (auto& card : charScoreList) card->OnEndRoll();
}

void CharScoreBase::OnDrawScore() {
  for (auto& card : charScoreList) card->OnDrawScore();
}

void CharScoreBase::SetNew(const Flags& isNew) {
  // Flags are ordered by stand and cards from left to right, so the stand has to be looked up:
  // with five idols the first card takes flag 4.
  for (std::size_t i = 0; i < charScoreList.size(); ++i) charScoreList[i]->SetNew(at(isNew, charIdList[i]));
}

void CharScoreBase::SetIdolPointNew(const Flags& isNew) {
  for (std::size_t i = 0; i < charScoreList.size(); ++i)
    charScoreList[i]->SetIdolPointNew(at(isNew, charIdList[i]));
}

// ---------------------------------------------------------------- the best

void CharScoreBase::SetMvp(const Flags& best) {
  // Kept because watchMvpMotion asks for the best again in each frame.
  mvpAry = best;
  for (std::size_t i = 0; i < charScoreList.size(); ++i) {
    if (!at(best, charIdList[i])) continue;
    charScoreList[i]->SetMvp();
    celebrate(charIdList[i]);
  }
  // Started even if nobody is marked. There is nothing to wait for then, and onEndMvpMotion still
  // gets called.
  startRoutine(watchMvpMotion());
}

void CharScoreBase::celebrate(int stand) {
  auto idol = MGResult::GetSDCharaManager(stand);
  if (!idol) return;
  // The place for the confetti is looked up when the prefab has arrived, not when loading starts,
  // and nothing is created if there is none by then. The copies are kept for SwicthActiveSpot.
  auto rain = [this, idol](const Ref<Node>& effect) {
    auto place = idol ? idol->GetEffectNode() : Ref<Node>();
    if (!place) return;
    auto confetti = spotLightList.emplace_back(Node::copy(effect, place));
    confetti->setActive(true);
    confetti->setLocalPosition({0, 1, 0});
    confetti->setLocalScale(platform::Vec3(1));
  };
  MGCommonLoad<Node>("eff_ml_result_confetti_01.prefab", {}, {this, rain});
  if (!idol->mAnimator) return;
  // "result" is set before the trigger, so that a transition started by the trigger already finds
  // kBest.
  idol->mAnimator->setInteger("result", kBest);
  idol->mAnimator->setTrigger("MotionStart");
}

// True if each of the best is in the starting motion, or, with `wanted` false, if none is. Figures
// without an animator don't count, so they can't block the wait.
bool CharScoreBase::allInMotion(bool wanted) const {
  for (int stand = 0; stand < static_cast<int>(mvpAry.size()); ++stand) {
    auto idol = at(mvpAry, stand) ? MGResult::GetSDCharaManager(stand) : nullptr;
    if (idol && idol->mAnimator && idol->mAnimator->current().isName("win01_S_start") != wanted) return false;
  }
  return true;
}

// A motion that never comes, or never ends, holds nobody up.
platform::Routine CharScoreBase::watchMvpMotion() {
  // The limit covers both waits together: if the motion takes 3 seconds to begin, 2 are left for
  // its end. Unscaled time keeps the limit working while the game's time is slowed or stopped.
  constexpr float kLongest = 5;
  float waited = 0;
  co_yield Wait{};
  // First waits for the motion to begin, then for it to be over. Without the first wait, the
  // second would succeed at once, before the animators have reached the motion.
  for (bool wanted : {true, false}) {
    while (!allInMotion(wanted) && waited < kLongest) {
      waited += platform::Clock::unscaledDelta();
      co_yield Wait{};
    }
    co_yield Wait{};
  }
  onEndMvpMotion();
}

void CharScoreBase::SwicthActiveSpot(bool shown) {
  for (auto& confetti : spotLightList)
    if (confetti) confetti->setActive(shown);
}

// ---------------------------------------------------------------- running in

void CharViewBase::awake() {
  int count = MGContext::data().CharacterNum();
  // Hides the places beyond the number of idols; OnRunStart switches on just those below it.
  for (int stand = 0; stand < static_cast<int>(mCharaNull.size()); ++stand)
    if (stand >= count) mCharaNull[stand]->setActive(false);
}

void CharViewBase::OnRunStart() {
  int count = std::min(MGContext::data().CharacterNum(), static_cast<int>(mCharaNull.size()));
  for (int stand = 0; stand < count; ++stand) mCharaNull[stand]->setActive(true);
}

void CharViewBase::StopAnimationEvent() { tellAll(kStop); }

// Called when the run is over, but onEndAction waits until the animator has reached a state tagged
// "End".
void CharViewBase::EndAnimation() { startRoutine(waitForEnd()); }

platform::Routine CharViewBase::waitForEnd() {
  while (!charaInAnim->current().isTag("End")) co_yield Wait{};
  onEndAction();
}

void CharAnimationReceiver::start() {
  // Puts the figures into the run as soon as this component starts; StopAnimationEvent later
  // changes the same number to kStop.
  for (int stand = 0; stand < MGContext::data().CharacterNum(); ++stand)
    if (auto idol = MGResult::GetSDCharaManager(stand))
      Vexa::Common::SetAnimationContollerParam::SetIntegerX(idol->mAnimator, "result", kRun);
}

void CharAnimationReceiver::StopAnimationEvent() { tellAll(kStop); }

platform::Routine CharAnimationReceiver::waitForRest() {
  while (true) {
    // The idol at stand 0 speaks for all. She is looked up anew in each frame, and if she or her
    // animator is missing, the wait ends at once so that onEndAction still comes.
    auto idol = MGResult::GetSDCharaManager(0);
    if (!idol || !idol->mAnimator || idol->mAnimator->current().isName("wait")) break;
    co_yield Wait{};
  }
  onEndAction();
}

}  // namespace Vexa::Scenes::MiniGame::MGResult
