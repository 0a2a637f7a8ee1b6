/*
 * Keeps how the waiting idols feel and works out what a support card does to them. CharBase makes
 * a CharStatus for each place in OnSetUp, fills them from the waiting data in OnInitialize, and
 * passes the cards on to them. ResultOf judges a card without changing anything, so
 * GetSupportResult and GetSupportNavList can tell the outcome beforehand; OnUpdateStatus plays the
 * card and pays out the passion. The forecast has to come before the play, because OnSupportAction
 * changes the Status it rests on.
 */
#include "game/minigame/drama/room/idol_status.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/icons/icon_bar.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/acting_manager.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::CharStatus)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::CharBase)

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

// ---------------------------------------------------------------- one idol

void CharStatus::OnInitialize(const platform::Ref<CharBase>& owner, int position, eAbnormalState status) {
  charBase = owner;
  posId = position;
  Status = status;
  // The figure has to stand below this object already; without one animationState stays empty and
  // the calls on it are skipped.
  animationState = node().componentBelow<CharAnimationState>(true);
  if (animationState) animationState->OnSetAbnormalState(status);
  if (charUI) charUI->OnInitialize(this);
}

// The card's number is compared with the number of her state. A match is Excelent if she is Normal
// and Good otherwise. A mismatch is Normal for an idol who is well or in Fever, and Bad for one
// who ails.
eSupportResult CharStatus::ResultOf(int card) const {
  if (card == static_cast<int>(Status))
    return Status == eAbnormalState::Normal ? eSupportResult::Excelent : eSupportResult::Good;
  bool isWell = Status == eAbnormalState::Normal || Status == eAbnormalState::Fever;
  return isWell ? eSupportResult::Normal : eSupportResult::Bad;
}

int CharStatus::OnSupportAction(int card) {
  // Judged first, since Status is overwritten below.
  auto result = ResultOf(card);
  bool isPresent = result == eSupportResult::Excelent;
  if (isPresent || result == eSupportResult::Good) {
    if (animationState) animationState->OnRecovery(isPresent);
    if (charUI) {
      charUI->OnRecovery(animationState ? animationState->CharId() : 0, card);
      if (!isPresent) charUI->OnIconOff();
    }
    Status = isPresent ? eAbnormalState::Fever : eAbnormalState::Normal;
    IsFever |= isPresent;
  }
  // Turns the result into an index: Excelent, 3, gives 0; Good, 2, gives 1; Normal, 1, gives 2.
  return result == eSupportResult::Bad ? -1 : 3 - static_cast<int>(result);
}

// ---------------------------------------------------------------- all of them

void CharBase::OnSetUp(const platform::Ref<MGActionManager>& manager,
                       const platform::Ref<CharUIManager>& marks) {
  actionManager = manager;
  charUIManager = marks;
  // The marks must be made before GetCharUI is asked for them below.
  charUIManager->Intialize();
  for (int i = 0; i < characterNum; ++i) {
    auto holder = platform::Node::create("CharState_" + std::to_string(i), &node());
    auto& idol = charStatusList.emplace_back(holder->add<CharStatus>());
    idol->charUI = charUIManager->GetCharUI(i);
  }
}

void CharBase::OnInitialize(int) {
  auto& play = MGContext::data();
  auto& begin = play.DramaWaitingData;
  for (int i = 0; i < static_cast<int>(charStatusList.size()); ++i) {
    // A place the data doesn't cover counts as 0. A value outside 1 to Num - 1 makes her Normal
    // and loads no picture for her marker.
    bool isKnown = begin && i < static_cast<int>(begin->status.size());
    int status = isKnown ? begin->status[i] : 0;
    bool isValid = status > 0 && status < static_cast<int>(eAbnormalState::Num);
    charStatusList[i]->OnInitialize(this, i,
                                    isValid ? static_cast<eAbnormalState>(status) : eAbnormalState::Normal);
    if (auto& markers = actionManager->GetIconConditionList();
        isValid && i < static_cast<int>(markers.size()))
      LoadConditionIcon(markers[i]->component<platform::RawImage>(), status);
  }
}

std::vector<SupportActionEff> CharBase::GetSupportResult(int card) const {
  std::vector<SupportActionEff> results;
  // There may be fewer idols than places; the smaller number counts.
  for (int i = 0; i < std::min<int>(actionManager->CharacterNum, static_cast<int>(charStatusList.size()));
       ++i)
    results.push_back({.state = static_cast<int>(charStatusList[i]->Status),
                       .result = static_cast<int>(charStatusList[i]->ResultOf(card))});
  return results;
}

std::vector<int> CharBase::GetSupportNavList(int card) const {
  // Five entries whatever the cast: with three idols the last two stay 0, the same number as Bad.
  std::vector<int> results(characterNum);
  auto found = GetSupportResult(card);
  for (std::size_t i = 0; i < found.size(); ++i) results[i] = found[i].result;
  return results;
}

void CharBase::OnUpdateStatus(int card) {
  constexpr int kKind = 2;  // it wasn't needed, but she is glad
  auto& game = *actionManager;
  bool anyGain = false;
  for (int i = 0; i < std::min<int>(game.CharacterNum, static_cast<int>(charStatusList.size())); ++i) {
    // If the card matches an ailment, the grade is 1: she gains PassionUpValueList[1] and " UP!"
    // is shown. Grade 2 also adds rates[2], but shows no " UP!".
    int grade = charStatusList[i]->OnSupportAction(card);
    auto idol = game.CharaIconManager->mCharaManager->Item(i);
    if (grade < 0 || !idol) continue;
    anyGain = true;
    if (auto& rates = game.mBaseData->passion_up_rate_list; grade == kKind && rates.size() > kKind)
      idol->mMGCharcterParam->AddPattion(rates[kKind]);
    if (grade < static_cast<int>(game.PassionUpValueList.size()))
      idol->AddPassion(game.PassionUpValueList[grade]);
    if (grade < kKind && idol->mIconData) idol->mIconData->AddTention(" UP!");
  }
  // Played once for the card, however many idols gained.
  if (anyGain) Util::Sound::Player::Play(Vexa::Sound::SE_MINIGAME::SE_20_0072);
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
