/*
 * Shows what the programme is about, puts a guide over it, and on a tap after that picks the mode
 * that follows. ChangeScene acts only on a tap, so it has to be called again and again.
 */
#include "game/minigame/variety/opening.h"

#include "game/common/sound.h"
#include "game/guide/free_guide.h"
#include "game/minigame/variety/tap.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::Opening::MG02OpeningScene)

namespace Vexa::Scenes::MiniGame::MG02::Opening {

using UI::eModeType;

void MG02OpeningScene::OnInitialize() {
  if (auto& show = sceneManager->mBaseData) {
    title->setText(show->name);
    story->setText(show->story);
    kind->setText(show->attr);
  }
  // Set before the guide is asked for, so that a callback that comes at once isn't overwritten.
  isExplaining = true;
  Training::ShowFreeGuide(QRVFW::Server::TutorialFlagDef::FREE_WINDOW_MG_VARIETY,
                          {this, [this] { isExplaining = false; }});
}

void MG02OpeningScene::ChangeScene() {
  if (isExplaining || !TakeTap()) return;
  Util::Sound::Player::PlayOk();
  // The host calls one idol, and the player sends another.
  bool hasCorners = sceneManager->cornerScene && sceneManager->CharacterNum > 1;
  // Two idols with a corner scene go to Corner, one alone to AppealChance, none straight to
  // Result.
  eModeType next = hasCorners                   ? eModeType::Corner
                   : sceneManager->CharacterNum ? eModeType::AppealChance
                                                : eModeType::Result;
  sceneManager->OnChangeMode(next, eModeType::Opening);
}

}  // namespace Vexa::Scenes::MiniGame::MG02::Opening
