/*
 * Sends the finished deck to the server, plays the idols' run off the screen and lets the AUTO
 * mode press the buttons on the way. CreateSendData turns the slots into a request; when the
 * answer comes, isFixed closes the deck to further taps and the models are handed to the play
 * context. OnSetAnimToGame then starts leave, which calls hasLeft for each slot every frame and
 * ends in onToGame. update takes the same path through the buttons' own click, waiting on the
 * flags that those steps set.
 */
#include "game/chara/sd_character.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/front_view.h"
#include "game/minigame/deck/middle_view.h"
#include "game/ui/screen/header.h"
#include "game/ui/training/auto_overlay.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"
#include "platform/values/random.h"

// From the finished deck to the game: by the player's hand, or by the AUTO mode's.

namespace Vexa::Scenes::MiniGame::MGDeck {

using namespace HttpRequest::Minigame;
using platform::Callback;
using platform::Wait;

// ---------------------------------------------------------------- the server takes the deck

GameData MGDeckManager::CreateSendData() {
  auto& play = MGContext::data();
  auto appeal = frontView->ScoreCheck()->SettingSpAppeal();
  GameData data{.id = play.GetGameId(), .use_sp = frontView->ScoreCheck()->UseSp()->UseSp, .chara_ids = {}};
  HttpRequest::Array<int>* skills[] = {&data.use_skill0, &data.use_skill1, &data.use_skill2, &data.use_skill3,
                                       &data.use_skill4};
  // Runs over all the slots, not just the used ones, so that each skill array gets PLACES entries.
  // In a game for three, chara_ids has three entries and the last two skill arrays name no skill.
  // MAX_SLOTS must not exceed the five pointers in skills.
  for (int slot = 0; slot < MAX_SLOTS; ++slot) {
    *skills[slot] = HttpRequest::Array<int>(MGCharaInfoList::PLACES);
    if (slot >= UseCharacterNum) continue;
    const MGUseCharaData& idol = SelectCharaList[slot];
    data.chara_ids.push_back(idol.charId);
    for (int i = 0; i < SkillMax && i < static_cast<int>(idol.setSkillList.size()); ++i)
      if (idol.setSkillList[i]) (*skills[slot])[i] = idol.setSkillList[i]->id;
  }
  data.use_link_skill = appeal->CurrentID;
  data.is_adv = play.GetAdvFlg();
  // Besides building the request, this leaves the appeal in the play context, so the call isn't
  // free of side effects.
  play.SetUseSpAppeal(appeal->GetCurrentSpAppeal());
  return data;
}

void MGDeckManager::ToItemSelectConnecting(Callback<> fixed, Callback<> refused) {
  GameData data = CreateSendData();
  auto answered = [this, fixed, refused](const std::shared_ptr<MinigameDeckFixedResponse>& reply, int,
                                         auto&) {
    if (!reply) return refused();
    // Set only once the server has accepted. After a refusal the flag stays false and the slots
    // still react to taps.
    isFixed = true;
    MGContext::data().SDCharaData().SetSDCharData(mMGModelManager->all(UseCharacterNum));
    if (!MGContext::data().IsEvent) Vexa::Common::UI::Header::Manager::SetHeadStatus(reply->head);
    fixed();
  };
  Connection::Http::Request(
      MinigameDeckFixedRequest::Create(data.id, data.use_sp, data.chara_ids, data.use_skill0, data.use_skill1,
                                       data.use_skill2, data.use_skill3, data.use_skill4, data.use_link_skill,
                                       data.is_adv),
      {this, answered});
}

void MGDeckManager::SetItemData(int& gameId, std::vector<std::int64_t>& items, bool& isAdv) {
  auto& play = MGContext::data();
  auto panel = frontView->ItemSelect()->itemPageView;
  gameId = play.GetGameId();
  isAdv = play.GetAdvFlg();
  play.UseItemList.clear();
  play.UseItemStacks.clear();
  // The two lists are filled in pairs, so one index fits both. An item without boost data goes
  // into neither.
  for (auto& item : panel->setItemAry)
    if (auto boost = item ? Context::data().basedata()->GetItemMgmBoostData(item->base_data->id) : nullptr) {
      play.UseItemList.push_back(boost);
      play.UseItemStacks.push_back(item->uniq_id);
    }
  items.clear();
  for (std::int64_t id : panel->GetSetItemUniqIdList())
    if (id > 0) items.push_back(id);
}

// ---------------------------------------------------------------- off they run

void MGDeckManager::OnSetAnimToGame() {
  for (int slot = 0; slot < UseCharacterNum; ++slot)
    if (auto idol = mMGModelManager->idol(slot)) idol->LoadController(deckOutAnimatorController);
  using Voice = MiniGameDataManager::eVoiceType;
  // The last of five speaks, the first of two, and otherwise the third.
  int speaker = UseCharacterNum == 5 ? 4 : UseCharacterNum == 2 ? 0 : 2;
  Voice voice = platform::Random::range(0, 2) == 0 ? Voice::TEAM_GOGAME_1 : Voice::TEAM_GOGAME_2;
  if (idolAt(speaker) > 0) MiniGameDataManager::VoicePlay(voice, idolAt(speaker), false);
  startRoutine(leave());
}

// Nobody waits for an idol who can't run.
bool MGDeckManager::hasLeft(int slot, float waited) const {
  constexpr float kLimit = 3, kSpeed = 600, kOutside = -300;
  auto idol = mMGModelManager->idol(slot);
  auto image = middleView->CharFrameList()->picture(slot);
  if (!idol || !idol->mAnimator || !image) return true;
  // Until her run animation starts she stays where she is, but after three seconds the picture
  // slides off regardless.
  if (!idol->mAnimator->current().isTag("run") && waited < kLimit) return false;
  platform::Node& node = image->node();
  // Every call moves the picture: at 0.02 seconds a frame, 12 units to the left. Call it once a
  // frame for each slot at most.
  node.setLocalPosition(node.localPosition() - platform::Vec3(kSpeed * platform::Clock::delta(), 0, 0));
  return middleView->UICamera()->worldToScreen(node.position()).x < kOutside;
}

// A touch starts the game at once.
platform::Routine MGDeckManager::leave() {
  std::vector<bool> reached(UseCharacterNum);
  bool isSkipped = false;
  for (float waited = 0; std::ranges::count(reached, false) > 0; waited += platform::Clock::delta()) {
    // isSkipped makes sure that onToGame is called once, however long the touch lasts. The
    // pictures go on sliding after it.
    if (!isSkipped && platform::Input::pointerHeld()) {
      isSkipped = true;
      onToGame();
    }
    for (int slot = 0; slot < UseCharacterNum; ++slot)
      if (!reached[slot]) reached[slot] = hasLeft(slot, waited);
    co_yield Wait{};
  }
  if (!isSkipped) onToGame();
}

// ---------------------------------------------------------------- AUTO

void MGDeckManager::stopAuto() {
  isAuto = false;
  Training::Calendar::AutoPlayOverlay::DestroyAutoPlayOverlayUI();
}

// Presses the buttons in a chapter. Each step waits until the one before has really been taken.
void MGDeckManager::update() {
  if (!IsAdv || !isInitialized || !isAuto || isNext) return;
  using Guide = Tutorial::GuideSystem::Manager;
  if (Guide::IsNowGuideActive(QRVFW::Server::TutorialFlagDef::FREE_ADV_CHAPTER_SP_MG_DECK)) return;
  AutoTimer += platform::Clock::delta();
  // The timer isn't reset here, so a step that still has to wait is tried again every frame.
  if (AutoTimer < AUTO_WAIT) return;
  if (SequenceCnt == 0) {
    SequenceCnt = 1;
    AutoTimer = 0;
  } else if (SequenceCnt == 1) {
    if (!isSkillAuto || MiniGameDataManager::LoadingCount > 0) return;
    // With a minimum of 0 and a maximum of 3 there is a choice to make; with a minimum of 1 there
    // is none.
    bool isSpChosen = ResData.use_min_sp == 0 && ResData.use_max_sp >= 1;
    if (isSpChosen && !isUseSpZeroAuto) return;  // that is the player's
    if (!isSpChosen) frontView->SkillSelect()->SetRecommendSkill();
    AutoTimer = 0;
    frontView->ScoreCheck()->SpBtn()->button()->click();
    // If the click wasn't taken, the step stays at 1 and is repeated after another AUTO_WAIT.
    if (frontView->ScoreCheck()->isPressToNext) SequenceCnt = 2;
  } else if (isFixed) {
    // Ends the sequence, so the last button is clicked only once.
    isNext = true;
    frontView->ItemSelect()->spBtnView->button()->click();
  }
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck
