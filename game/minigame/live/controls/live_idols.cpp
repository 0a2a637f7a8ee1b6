/*
 * Puts idols' figures onto the stage, passes a motion on to them, and keeps the countdown by their
 * icons in step with the game. Loading ends through a flag that the next update turns into
 * IsLoadEnd. An idol without a figure is skipped when a motion starts.
 */
#include "game/minigame/live/controls/live_idols.h"

#include "game/minigame/live/live_main.h"
#include "platform/values/arithmetic.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::MG00CharaManager)
KNOWN(Vexa::Scenes::MiniGame::MG00::MG00CharaIconManager)
KNOWN(Vexa::Scenes::MiniGame::MG00::CharIconButton)

namespace Vexa::Scenes::MiniGame::MG00 {

void MG00CharaData::SetCharacter(const platform::Ref<Vexa::Common::SDCharacter>& chara,
                                 const platform::Ref<platform::Node>& parent) {
  mCharaManager = chara;
  if (!chara) return;
  auto& body = chara->node();
  body.setParent(parent, false);
  body.setLocalPosition(platform::Vec3(0));
  body.setLocalRotation({1, 0, 0, 0});
  body.setLocalScale(platform::Vec3(1));
  // She gives up her own controller here, because the song's timeline moves her from now on.
  if (chara->mAnimator) chara->mAnimator->setController({});
}

// ---------------------------------------------------------------- all of them

void MG00CharaManager::LoadEnd() {
  IsLoadEnd = true;
  LoadFlag = false;
}

void MG00CharaManager::update() {
  if (LoadFlag) LoadEnd();
}

void MG00CharaManager::StartAllMotion(const std::string& motion) {
  for (auto& idol : mMGCharData)
    if (idol->mCharaManager) idol->mCharaManager->AnimePlay(motion);
}

// ---------------------------------------------------------------- their icons

void MG00CharaIconManager::CharIconOut() {
  MGCharaIconManager::CharIconOut();
  for (auto& animator : mCharIconAnim) animator->setTrigger("out");
}

void MG00CharaIconManager::update() {
  auto game = MG00Main::sMG00GameMain;
  // The limit is cut, not rounded, so 3.9 seconds show as 3, and a limit below zero shows as 0.
  if (game && mTimeCountTex)
    mTimeCountTex->setText(std::to_string(std::max(platform::truncated(game->GetItemLimit()), 0)));
}

}  // namespace Vexa::Scenes::MiniGame::MG00
