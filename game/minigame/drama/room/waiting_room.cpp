/*
 * Leads the room from the flyer to the director's call. The opening is a chain of callbacks, each
 * starting the next: guide, flyer, passion gauge, then a routine that clears the blur and shows
 * the cards. From there update runs the hand until plays or cards run out, waits, and calls the
 * idols; hasBegun_, isEnding_ and sceneChangeFlg mark these stages. Record and PopCharaChat take
 * the outcome of a card, and the recorded history goes to the manager when the mode changes.
 */
#include "game/minigame/drama/room/waiting_room.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/idol_codes.h"
#include "game/guide/free_guide.h"
#include "game/minigame/common/icons/icon_bar.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "platform/core/clock.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::MGWaitingRoom)

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

using Common::MGMenuButton;
using platform::Clock;
using platform::Routine;
using platform::Wait;
using Sounds = Util::Sound::Player;
using Cue = Vexa::Sound::SE_MINIGAME;

// ---------------------------------------------------------------- the flyer, and how the idols feel

void MGWaitingRoom::StartWaitngRoom() {
  // The flyer waits for the guide's callback, so the two don't overlap.
  constexpr int kGuide = QRVFW::Server::TutorialFlagDef::FREE_WINDOW_MG_ACT;
  Training::ShowFreeGuide(kGuide, {this, [this] { showTitle(); }});
}

void MGWaitingRoom::showTitle() {
  constexpr float kRead = 1;  // seconds
  auto card = QRVFW::uGUI::Manager::Create<GameEntry>(
      "Prefabs/Scenes/MiniGame/MG01/MGWaitingRoom/WaitingroomEntry", {.group = GroupName});
  // Without a flyer there would be no animation to go on from, so the game moves straight to the
  // passion.
  if (!card) return beginPassion();
  card->OnSetData();
  Sounds::Play(Vexa::Sound::SE_DRAMA::SE_10_5049);
  auto root = card->node().find("GameObject/anim_root");
  auto receiver = root->component<WaitingRoomEntryAnimReceiver>();
  platform::Callback<> leave(root.get(),
                             [root] { root->component<platform::Animator>()->setTrigger("onOut"); });
  // The flyer comes in, stays for a second and gets the trigger to leave; the end of that
  // animation, not a timer, removes it and goes on.
  receiver->onEntryEnd = {this,
                          [this, leave] { startRoutine(MiniGameDataManager::WaitSeconds(kRead, leave)); }};
  receiver->onOutEnd = {this, [this, card] {
                          card->node().remove();
                          beginPassion();
                        }};
}

void MGWaitingRoom::beginPassion() {
  auto& play = MGContext::data();
  // AUTO may be used from here on; the flyer is gone by now.
  actionManager->IsAutoLock = false;
  SetUpMenuBtn();
  actionManager->passionProduction->node().setActive(true);
  actionManager->passionProduction->Entry(actionManager->CharaIconManager, play.GetConditionList(),
                                          play.GetPassionList(), actionManager->mPassionMax);
  startRoutine(waitForPassion());
}

void MGWaitingRoom::SetUpMenuBtn() {
  using Button = MGMenuButton::PauseButton;
  auto menu = actionManager->MenuButton = MGMenuButton::Create(actionManager);
  // Without a menu the game goes on, just without its buttons.
  if (!menu) return;
  menu->SetRetireAct(actionManager->onSceneChange);
  menu->AddPauseBtnAction(Button::HideUI, {this, [this] { actionManager->OnHideUI(true); }});
  menu->SetActReturnByHideUI({actionManager.get(), [game = actionManager] { game->OnHideUI(false); }});
}

Routine MGWaitingRoom::waitForPassion() {
  using Trigger = Common::MGSkillManager::TriggerType;
  while (actionManager->passionProduction) co_yield Wait{};
  // The gauge's reference has turned empty, so its entry is over. The speed is set in any case,
  // but the clock follows only if the player has speed-up on and the game isn't paused.
  auto& game = *actionManager;
  game.SPEED = game.SPEED_UP;
  if (game.IsSpeedUp && !game.IsPause) Clock::setScale(game.SPEED);
  // The skills need both managers before the first trigger, and the start of the game comes before
  // the start of the waiting.
  game.skillManager->Initializ(actionManager, modelManager);
  game.skillManager->CheckAction(Trigger::GAMESTART);
  game.skillManager->CheckAction(Trigger::WAITING_START);
  // Taken after both triggers, so that what they change at once belongs to the beginning. No card
  // and no results: only passion and mood count in this entry.
  Record(0, {}, {});

  // The blur goes from 1 to 0 in one second: frames of 0.25 give 0.75, 0.5, 0.25 and 0. The timer
  // is held at 1, so the blur ends at exactly 0 and the loop with it. Without a camera effect this
  // is skipped.
  for (float timer = 0; cameraEffect_ && cameraEffect_->m_blur > 0;) {
    timer = std::min(timer + Clock::delta(), 1.0f);
    cameraEffect_->m_blur = 1 - timer;
    co_yield Wait{};
  }
  infoWindowBtn->node().setActive(true);
  cardBase->node().setActive(true);
  // Last, because update leaves the cards alone until this is set.
  hasBegun_ = true;
}

// ---------------------------------------------------------------- the cards

void MGWaitingRoom::update() {
  if (!isInitialized || !hasBegun_ || sceneChangeFlg) return;
  // Both are needed to go on: plays left and a card to play. While they last, the ending below
  // isn't reached.
  if (cardBase->ActionCount > 0 && !cardBase->IsEmpty()) return cardBase->OnUpdate();
  // True only for the first frame without a move left: it starts the timer and locks the info
  // button.
  if (!std::exchange(isEnding_, true)) {
    waitTimer = WAIT_TIME;
    infoWindowBtn->setInteractable(false);
    return;
  }
  waitTimer -= Clock::delta();
  // Four seconds at least, and longer if the last cut-in still runs: one that takes six holds the
  // call back until it is over.
  if (waitTimer <= 0 && !cardBase->IsAction) callIdols();
}

// Reads passion and mood as they are now, so it has to be called after the card has done its work.
// There must be a mood for each model.
void MGWaitingRoom::Record(int card, const std::string& label, const std::vector<int>& results) {
  auto& entry = ResultSupportActionList.emplace_back();
  entry.actionId = card;
  entry.actionText = label;
  entry.upValue = results;
  for (int i = 0; i < modelManager->Count(); ++i) {
    entry.passionAry.push_back(modelManager->Item(i)->mPassion());
    entry.status.push_back(static_cast<int>(CharData->charStatusList.at(i)->Status));
  }
}

void MGWaitingRoom::PopCharaChat(const std::vector<int>& results, int card) {
  constexpr float kHeard = 2;  // seconds
  constexpr int kNormal = static_cast<int>(eSupportResult::Normal);
  auto ids = MGContext::data().GetCharIdList();
  // The shortest of the three lists sets the limit, so each index below is valid in all of them.
  int idols = static_cast<int>(std::min({ids.size(), results.size(), chatBaseAry.size()})), best = 0;
  for (int i = 0; i < idols; ++i) {
    best = std::max(best, results[i]);
    // Whoever the card didn't help says nothing. If two idols take the script as Good, two as
    // Normal and one as Bad, the first two thank for the script, the next two give the plain
    // answer and the last is silent.
    if (results[i] < kNormal) continue;
    bool isGood = results[i] > kNormal;
    auto bubble = chatBaseAry[i];
    bubble->Say(Thanks::line(ids[i], isGood ? card : Thanks::kPlain), isGood);
    startRoutine(MiniGameDataManager::WaitSeconds(kHeard, {bubble.get(), [bubble] { bubble->Out(); }}));
  }
  if (best < kNormal) return;
  Sounds::Play(Cue::SE_20_0109);
  std::vector<int> happiest;
  for (int i = 0; i < idols; ++i)
    if (results[i] == best) happiest.push_back(ids[i]);
  // Only one voice is heard, drawn from those who share the best result.
  speak(happiest[platform::Random::range(0, static_cast<int>(happiest.size()))], card, best);
}

void MGWaitingRoom::speak(int charId, int card, int result) {
  constexpr int kPresent = 0, kRequestsOfEach = 4;
  using Voice = MiniGameDataManager::eVoiceType;
  if (charId < 1 || charId > IdolCodes::kCount) return;  // nobody has recorded her
  // A card that was merely all right gets a general line instead of its own: each idol has a block
  // of four numbers, so idol 3 plays 4 * 2 + 1 = 9. A present keeps its own line even then.
  if (card != kPresent && result == static_cast<int>(eSupportResult::Normal))
    return MiniGameDataManager::VoicePlay(kRequestsOfEach * (charId - 1) + 1);
  // The voice types must follow ACTING_WAITING_WAIT in the order of the cards, as the card is
  // simply added.
  MiniGameDataManager::VoicePlay(static_cast<Voice>(static_cast<int>(Voice::ACTING_WAITING_WAIT) + card),
                                 charId, false);
}

// ---------------------------------------------------------------- off to the shooting

void MGWaitingRoom::callIdols() {
  // Set first, as it stops update and so keeps the idols from being called twice.
  sceneChangeFlg = true;
  startRoutine(actionManager->BlurIn({}));
  Sounds::Play(Cue::SE_20_0085);
  auto director = actionManager->Director;
  director->node().setActive(true);
  director->SetText(Director::kNextLine);
  // The callback is in place before the animation starts, so its end can't be missed.
  director->onEnd = {this, [this] { handOver(); }};
  director->Anim()->setTrigger("onOut");
}

void MGWaitingRoom::handOver() {
  // The history has to be with the manager before the mode changes, since the clean-up comes only
  // as a callback of that change.
  actionManager->DeepResultData.supportActList = ResultSupportActionList;
  if (infoWindowView) infoWindowView->CloseWindow();
  // This object is hidden by then, but still there.
  actionManager->OnChangeMode(eModeType::PhotoGraphing, currentMode, {this, [this] { cleanUp(); }});
}

void MGWaitingRoom::cleanUp() {
  Sounds::BgmStop(false);
  actionManager->Director->node().setActive(false);
  if (cameraEffect_) cameraEffect_->node().setActive(false);
  for (int i = 0; i < modelManager->Count(); ++i) {
    auto& idol = *modelManager->Item(i);
    // A Fever ends with the waiting; other states stay with the idol.
    if (CharData->charStatusList.at(i)->Status == eAbnormalState::Fever)
      idol.mMGCharcterParam->mAbnormalState = 0;
    // The idol's reference is cleared while the model itself lives on, without the room's
    // controller and state component. A place without a model is passed over.
    auto model = std::exchange(idol.mCharaManager, nullptr);
    if (!model) continue;
    if (model->mAnimator) model->mAnimator->setController("");
    if (auto state = model->component<CharAnimationState>()) {
      state->Dispose();
      state->remove();
    }
  }
  // Comes after the loop, when no idol here holds on to her model any more.
  MGContext::data().SDCharaData().ResetPearent();
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
