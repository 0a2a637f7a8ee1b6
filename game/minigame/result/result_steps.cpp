/*
 * Takes the player through the result one State at a time, driven by update(). After the opening
 * fade, a step first moves state on to its successor and then sets IsWaitUpdata if it has to wait;
 * while that flag is set, update() does nothing but autoPlay(). waitFor() routines watch an
 * animator or an end flag and finish either with goOn() or with letGoOn(), which brings in the
 * buttons so that next() calls goOn(). With isAdv set, the rewards and unlock windows are left
 * out.
 */
#include "game/chara/sd_character.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/guide/free_guide.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/parts/deck_widgets.h"
#include "game/minigame/result/detail/detail_window.h"
#include "game/minigame/result/event_points.h"
#include "game/minigame/result/mg_result.h"
#include "game/minigame/result/rewards.h"
#include "game/minigame/result/unit_ranking.h"
#include "game/ui/training/auto_overlay.h"
#include "game/ui/window/text_window.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"

KNOWN(Vexa::Scenes::MiniGame::MGResult::SuccessMotion)

// The steps through which the player goes.
namespace Vexa::Scenes::MiniGame::MGResult {

using platform::Callback;
using platform::Clock;
using platform::Wait;
using Sounds = Util::Sound::Player;
using SE = Vexa::Sound::SE_MINIGAME;

// ---------------------------------------------------------------- the word of success

void SuccessMotion::StartSuccessMotion(int rank) {
  // The rank goes in before the trigger, so that the transition already reads this play's value.
  // Idols without a figure or an animator are passed over.
  for (auto& idol : MGContext::data().SDCharaData().SDCharaDataAry) {
    if (!idol || !idol->mAnimator) continue;
    idol->mAnimator->setInteger("result", rank);
    idol->mAnimator->setTrigger("MotionStart");
  }
}

void SuccessMotion::update() { IsSkip |= platform::Input::pointerDown(); }

// ---------------------------------------------------------------- waiting

// The idols' own motion has begun. One who can't have it holds nobody up.
platform::Routine MGResult::CheckRun(Callback<> ready) {
  constexpr float kLongest = 2;
  auto runs = [](const platform::Ref<Vexa::Common::SDCharacter>& idol) {
    return idol && idol->mAnimator && !idol->mAnimator->controllerPath().empty() &&
           idol->mAnimator->current().isName("indeck01_A_loop");
  };
  float waited = 0;
  // A missing idol counts as not running and so uses up the whole two seconds. Then the wait is
  // logged and given up, and ready() is called all the same. An empty list passes at once.
  while (!std::ranges::all_of(MGContext::data().SDCharaData().SDCharaDataAry, runs)) {
    waited += Clock::delta();
    if (waited >= kLongest) {
      platform::Log::error("the idols don't run to the result");
      break;
    }
    co_yield Wait{};
  }
  co_yield Wait{};
  ready();
}

// Runs act once, as soon as condition holds. A frame goes by before the first test, because
// callers such as showCards() have just set a trigger and the animator may still report its
// earlier state. There is no time limit: a condition that stays false keeps the step waiting.
platform::Routine MGResult::waitFor(Condition condition, Callback<> act) {
  co_yield Wait{};
  while (!condition()) co_yield Wait{};
  act();
}

void MGResult::letGoOn(bool details) { buttonBase->InBase(details ? eBtnType::Detail : eBtnType::Non); }

void MGResult::next() {
  goOn();
  buttonBase->OutBase();
  Clock::setScale(1);
  Sounds::PlayOk();
}

void MGResult::openDetails() {
  int type = MGContext::data().GetGameType();
  // The event point window uses infoWindowView too, so the details can't open on top of it or a
  // second time.
  if (infoWindowView || (type != Kind::Live && type != Kind::Drama)) return;
  infoWindowView = DeepInfoWindow::View::Create("活動詳細", type);
}

void MGResult::autoPlay() {
  constexpr float kRest = 1.5f;
  // Time counts only while a step waits and there is a window to close or an active button to
  // press, so a running animation isn't cut short. Next is clicked like a player's press, so its
  // own action does the rest.
  if (!IsWaitUpdata || !IsAuto || (!closeEventPoints_ && !buttonBase->IsActive)) return;
  autoTimer += Clock::delta();
  if (autoTimer <= kRest) return;
  autoTimer = 0;
  // The callback is copied because close() empties closeEventPoints_ while it runs.
  if (auto close = closeEventPoints_)
    close();
  else
    buttonBase->BtnView(eBtnType::Next)->button()->click();
}

// ---------------------------------------------------------------- the steps

void MGResult::update() {
  autoPlay();
  if (IsWaitUpdata) return;
  switch (state) {
    case State::Initialize:
      if (isSetUpCompletion) showIdols();
      break;
    case State::ResultFadeIn:
      if (isFinishedRun) state = State::ResultSuccess;
      break;
    case State::ResultSuccess:
      state = State::Total;
      showSuccess();
      break;
    case State::Total:
      state = State::MenbarStart;
      showTotal();
      break;
    case State::MenbarStart:
      state = State::MenberRoll;
      showCards();
      break;
    case State::MenberRoll:
      state = isAdv ? State::UnitRanking : State::ItemGet;
      rollCards();
      break;
    case State::ItemGet:
      // The way on is chosen before the rewards appear; without texts the unlock windows are
      // skipped.
      state = resResult->unlock_text_list.empty() ? State::UnitRanking : State::UnlockRepertoire;
      showRewards();
      break;
    case State::UnlockRepertoire:
      state = State::UnitRanking;
      IsWaitUpdata = true;
      UnlockRepertoire(0);
      break;
    case State::UnitRanking:
      state = State::Last;
      if (resResult->event_data) showEventPoints();
      break;
    case State::Last:
      state = State::End;
      leave();
      break;
    default: break;
  }
}

void MGResult::showIdols() {
  charScoreBase->InitScores(charaIdList, menbersScoreList, isAdv ? std::vector<int>() : idolPointList, this);
  startRoutine(CheckRun({this, [this] { charaViewBase->node().setActive(true); }}));
  state = State::ResultFadeIn;
}

void MGResult::showSuccess() {
  if (!mSuccessMotion) return;
  IsWaitUpdata = true;
  mSuccessMotion->node().setActive(true);
  Sounds::Play(SE::SE_20_0090);
  startRoutine(waitFor([this] { return mSuccessMotion->IsEnd(); }, {this, [this] {
                                                                      mSuccessMotion->node().remove();
                                                                      goOn();
                                                                    }}));
}

void MGResult::showTotal() {
  constexpr float kAlmostOver = 0.95f;
  IsWaitUpdata = true;
  if (mInfoObj) {
    mInfoObj->node().setActive(true);
    mInfoObj->Entry();
  }
  topUIBase->setActive(true);
  gameScoreBase->node().setActive(true);
  auto begin = [this] {
    // The rank is copied into the callback, which then needs nothing from this object when the
    // medal falls.
    gameScoreBase->onRankMotion =
        Callback<>::always([rank = resResult->result->rank] { SuccessMotion::StartSuccessMotion(rank); });
    gameScoreBase->StartAction();
  };
  auto finished = [this] {
    letGoOn(false);
    Clock::setScale(1);
  };
  startRoutine(waitFor([this] { return animTotal->current().normalizedTime >= kAlmostOver; }, {this, begin}));
  // Both waits start together, but this one outlasts the other: the board sets IsFinish at the end
  // of the run that begin starts.
  startRoutine(waitFor([this] { return gameScoreBase->IsFinish; }, {this, finished}));
}

void MGResult::showCards() {
  IsWaitUpdata = true;
  animTotal->setTrigger("out");
  auto roll = [this] {
    charScoreBase->StartRoll();
    goOn();
  };
  auto show = [this, roll] {
    if (mInfoObj) mInfoObj->node().setActive(false);
    charaViewBase->standAtCards(true);
    charScoreBase->node().setActive(true);
    startRoutine(waitFor([this] { return animCharScore->current().isTag("open"); }, {this, roll}));
  };
  startRoutine(waitFor([this] { return animTotal->current().isTag("end"); }, {this, show}));
}

void MGResult::rollCards() {
  IsWaitUpdata = true;
  startRoutine(waitFor([this] { return charScoreBase->IsEnd(); }, {this, [this] { cardsRolled(); }}));
}

void MGResult::cardsRolled() {
  constexpr int kVoices = 4, kGladVoice = 3;  // of each idol; the one for being the best
  Sounds::Play(SE::SE_20_0098);
  charScoreBase->OnDrawScore();
  auto& units = resResult->unit_rank_local_list;
  auto showUnits = [this] {
    auto window =
        UpdateUnitHighScore::View::Create("アイドルランキング速報", resResult->unit_rank_local_list,
                                          resResult->chara_result, {this, [this] { letGoOn(false); }});
    if (!window) letGoOn(false);
  };
  // The callback is set before SetMvp() so that it is in place when the motion ends. The buttons
  // come after the motion with isAdv, after the ranking window if units are listed, and otherwise
  // at once.
  if (isAdv)
    charScoreBase->onEndMvpMotion = {this, [this] { letGoOn(true); }};
  else if (!units.empty())
    charScoreBase->onEndMvpMotion = {this, showUnits};
  charScoreBase->SetMvp(isMvpList);
  if (!isAdv) {
    charScoreBase->SetNew(isNewList);
    charScoreBase->SetIdolPointNew(isNewIdolPointList);
    if (units.empty()) letGoOn(false);
  }
  // Each idol has a block of four voices: idol 1 gets number 3, idol 2 number 7. At zero or below
  // nobody speaks.
  if (mMVPVoiceChara > 0) MiniGameDataManager::VoicePlay((mMVPVoiceChara - 1) * kVoices + kGladVoice);
  Clock::setScale(1);
}

void MGResult::showRewards() {
  IsWaitUpdata = true;
  animTotal->setTrigger("in");
  charaViewBase->standAtCards(false);
  charScoreBase->SwicthActiveSpot(false);
  charScoreBase->node().setActive(false);
  gameScoreBase->node().setActive(false);
  if (mInfoObj) mInfoObj->node().setActive(false);
  itemBase->node().setActive(true);
  itemBase->ProductionStart();
  auto shown = [this] {
    letGoOn(true);
    Clock::setScale(1);
  };
  startRoutine(waitFor([this] { return itemBase->IsEnd; }, {this, shown}));
}

// Each window opens the next as it closes. With two texts, indexes 0 and 1 get windows and index 2
// calls goOn(); an empty list goes on at once.
void MGResult::UnlockRepertoire(std::size_t index) {
  if (index >= resResult->unlock_text_list.size()) return goOn();
  auto window =
      Vexa::Common::UI::TextWindow::View::Create("演目開放", resResult->unlock_text_list[index],
                                                 {this, [this, index](int) { UnlockRepertoire(index + 1); }});
  window->SetButtonDelegate(0, {}, true);
}

void MGResult::showEventPoints() {
  IsWaitUpdata = true;
  // Serves both the window's own callback and autoPlay(). The members are emptied first, so that
  // during CloseWindow() nothing here still takes the window for open.
  auto close = [this] {
    auto window = std::exchange(infoWindowView, {});
    closeEventPoints_ = {};
    if (window) window.as<EventPointDialog::View>()->CloseWindow();
    goOn();
  };
  infoWindowView = EventPointDialog::View::Create(resResult->event_data, "イベントPt獲得", {this, close});
  if (infoWindowView)
    closeEventPoints_ = {this, close};
  else
    goOn();
  Clock::setScale(1);
}

// Whoever has seen the first result of a live show learns what can be read from it.
void MGResult::leave() {
  auto exit = [this] {
    Training::Calendar::AutoPlayOverlay::DestroyAutoPlayOverlayUI();
    mExitAction();
  };
  // A live show hands exit to the guide as its callback; other kinds leave at once.
  if (GameType != Kind::Live) return exit();
  Training::ShowFreeGuide(QRVFW::Server::TutorialFlagDef::FREE_ADV_CHAPTER_SP_MG_RESULT, {this, exit});
}

}  // namespace Vexa::Scenes::MiniGame::MGResult
