/*
 * Runs the catching game between the requests and the row of frames that catches them.
 * OnInitialize hands idols, frames and play area to the parts; a catch is then reported to
 * OnCaught, which lets the frame react and, for a special one, stops time while the idol answers.
 * The idols' appealCharaState decides when time goes on.
 */
#include "game/minigame/variety/appeal/catching.h"

#include "game/chara/sd_character.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::AppealChance::AppealChanceManager)

namespace Vexa::Scenes::MiniGame::MG02::AppealChance {

using Action = MG02CharaManager::appealAction;
using Sounds = Util::Sound::Player;

void AppealChanceManager::OnInitialize(const platform::Ref<MG02CharaManager>& idols,
                                       const platform::Ref<CharaList::MG02CharaFrameList>& frames, int count,
                                       const platform::Ref<platform::Node>& playArea) {
  charaManager = idols;
  charaFrameList = frames;
  charaNum = count;
  charaController->OnInitialize(idols, count, playArea, this);
  itemManager->node().setActive(true);
  itemManager->OnInitialize(this, devSlider);
}

void AppealChanceManager::update() {
  // Once set, it stays set.
  if (itemManager->OnFinish()) isFinish = true;
}

void AppealChanceManager::OnCaught(int wish, int frame, bool isSpecial) {
  charaFrameList->GetFrame(frame)->Caught(isSpecial);
  Sounds::Play(isSpecial ? Vexa::Sound::SE::SE_20_0067 : Vexa::Sound::SE::SE_20_0074);
  if (!isSpecial) return;
  animCharaIndex = frame;
  // Must be set before CheckCharaAnimStart, which returns at once without it. If nobody could
  // answer, it is taken back right after.
  isTimeStop = true;
  CheckCharaAnimStart(wish);
  isTimeStop = isAnswering();
}

bool AppealChanceManager::isAnswering() const {
  return std::ranges::any_of(charaManager->mMGCharData, [](auto& idol) {
    // The cast needs every idol here to be an MG02CharacterData.
    return static_cast<MG02CharacterData&>(*idol).appealCharaState == Action::GetAnimation;
  });
}

void AppealChanceManager::CheckCharaAnimStart(int animationId) {
  if (!isTimeStop) return;
  auto idol = charaManager->Item(animCharaIndex);
  if (!idol || idol->appealCharaState == Action::GetAnimation) return;
  animId = animationId;
  idol->appealCharaState = Action::GetAnimation;
  if (auto animator = idol->mCharaManager ? idol->mCharaManager->mAnimator : nullptr) {
    animator->setInteger("ActionID", animationId);
    animator->setTrigger("ActionTrigger");
  }
  startRoutine(answer(idol));
}

// Nobody waits for one who can't.
platform::Routine AppealChanceManager::answer(std::shared_ptr<MG02CharacterData> idol) {
  constexpr float kLongest = 3;
  // The yield comes before the first look, so the trigger has a frame to work. After 3 s the wait
  // ends even if the ItemGet state never came.
  for (float waited = 0; waited < kLongest; waited += platform::Clock::delta()) {
    co_yield platform::Wait{};
    auto animator = idol->mCharaManager ? idol->mCharaManager->mAnimator : nullptr;
    if (!animator) break;
    auto now = animator->current();
    if (now.isTag("ItemGet") && now.normalizedTime > 0.95f) break;
  }
  idol->appealCharaState = Action::Neutral;
  if (idol->mCharaManager && idol->mCharaManager->mAnimator)
    idol->mCharaManager->mAnimator->setInteger("ActionID", 0);
  // With two idols answering, the first to end leaves time stopped for the other.
  isTimeStop = isAnswering();
}

}  // namespace Vexa::Scenes::MiniGame::MG02::AppealChance
