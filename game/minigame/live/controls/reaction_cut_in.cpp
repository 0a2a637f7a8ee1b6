/*
 * Plays an idol's answer to what she was given as one timed routine. SetText stores who she is,
 * her reaction and her passion and starts play, which copies the effects, speaks and at last adds
 * the tension. The flight to her icon is a routine of its own that runs beside it. PreLoad has to
 * have delivered the shared effect, or play goes on without a flight.
 */
#include "game/minigame/live/controls/reaction_cut_in.h"

#include "game/common/common_load.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/live/live_main.h"
#include "game/minigame/live/request_lines.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::MG00CharCutIn)

namespace Vexa::Scenes::MiniGame::MG00 {

using platform::Clock;
using platform::Routine;
using platform::Vec3;
using platform::Wait;

void MG00CharCutIn::PreLoad() {
  MGCommonLoad<platform::Node>(
      "Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/eff_ml_passion_bu_01.prefab", {},
      platform::Callback<Node>::always([](const Node& effect) { mEffectPrefab = effect; }));
}

void MG00CharCutIn::SetTexture(std::shared_ptr<platform::Texture> texture) {
  mRenderTexImage->setTexture(std::move(texture));
}

void MG00CharCutIn::SetText(int, int chara, float passion, Reaction reaction, bool skill) {
  auto game = MG00Main::sMG00GameMain;
  if (!game) return;
  mCharNo = chara;
  mTextNo = reaction;
  mUpPoint = passion;
  if (auto icon = game->CharaIconManager->Item(chara)) target_ = icon->node().position();
  startRoutine(play(skill));
}

// A sped-up game doesn't wait.
Routine MG00CharCutIn::play(bool skill) {
  if (!MiniGameDataManager::IsSpeedUp) co_yield Wait{.seconds = 0.4f};
  if (skill && mSkillPrefab) platform::Node::copy(mSkillPrefab, mSkillNull);
  if (!MiniGameDataManager::IsSpeedUp) co_yield Wait{.seconds = 0.5f};
  if (mEffectPrefab) {
    constexpr float kScale = 100;
    Node effect = platform::Node::copy(mEffectPrefab, mEffectNull);
    effect->setLocalScale(effect->localScale() * kScale);
    if (auto animator = effect->component<platform::Animator>()) animator->setEnabled(false);
    // play doesn't wait for the flight: at normal speed the tension is added 0.7 seconds from
    // here, on a sped-up game at once.
    startRoutine(fly(effect, mEffectNull->position(), target_));
  }
  Util::Sound::Player::Play(Vexa::Sound::SE_MINIGAME::SE_20_0102);
  voice();
  mAnimator->setBool("waitFlag", true);
  if (!MiniGameDataManager::IsSpeedUp) co_yield Wait{.seconds = 0.7f};
  if (auto game = MG00Main::sMG00GameMain) game->AddTension(mCharNo, mUpPoint);
}

void MG00CharCutIn::voice() const {
  auto game = MG00Main::sMG00GameMain;
  auto idol = game ? game->mMGCharaManager->Item(mCharNo) : nullptr;
  if (!idol) return;
  int cue = Requests::voice(idol->mMGCharcterParam->mCharaNo, static_cast<int>(mTextNo));
  // A negative cue means that there is nothing to say, so she stays silent.
  if (cue >= 0) MiniGameDataManager::VoicePlay(cue);
}

Routine MG00CharCutIn::fly(Node effect, Vec3 from, Vec3 to) {
  constexpr float kHeight = 100, kThere = 0.9f;
  for (float time = 0; effect && time < kThere;) {
    time = std::min(time + Clock::delta(), 1.f);
    // The straight way plus half a sine wave makes an arc: at time 0.5 the effect is halfway and
    // 100 higher. The flight ends from 0.9 on, just short of the icon.
    effect->setPosition(glm::mix(from, to, time) + Vec3(0, std::sin(time * glm::pi<float>()) * kHeight, 0));
    co_yield Wait{};
  }
  if (effect) effect->remove();
}

}  // namespace Vexa::Scenes::MiniGame::MG00
