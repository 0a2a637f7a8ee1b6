/*
 * Fills in the cells of the game list and the poster of the chosen game. ItemView::Setup writes
 * one cell, replaces its tap action and ends with update(), which greys the cell by comparing its
 * place with the shared currentGameId. Numbers that begin at 1 go through pictureOf, so a 0 yields
 * no sprite.
 */
#include "game/minigame/modes/carousel_cell.h"

#include "framework/ui/manager.h"
#include "game/minigame/common/kind.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::ItemView)
KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::MGSelectscenePoster)

namespace Vexa::Scenes::MiniGame::MGMusicSelect {
namespace {

// None for a number outside the list, which begins at 1.
std::shared_ptr<platform::Sprite> pictureOf(const Sprites& list, int number) {
  return number > 0 && number <= static_cast<int>(list.size()) ? list[number - 1] : nullptr;
}

}  // namespace

void ItemView::Setup(const RepertoirData& cell) {
  _ID = cell.dataid;
  reperitorName->setText("参加人数：" + std::to_string(cell.mBaseData->chara_max) + "人");
  musicName->setText(cell.musicName);
  highScore->setText(amount(cell.highScore));
  highScore->node().parent()->setActive(cell.gameType != Kind::Variety);  // those are for fun
  // The counter runs over the backgrounds and leaves just one on: an unlocked game of type 2 shows
  // number 2, a locked one number 0.
  for (int type = 0; auto& base : mColorBase) base->setActive(type++ == (cell.isLock ? 0 : cell.gameType));
  if (cell.isNew && !newObj) newObj = QRVFW::uGUI::Manager::Create(newIcon, {.root = mNewObj});
  if (!cell.isNew && newObj) newObj->remove();
  mSubParamObj->setSprite(pictureOf(paramSprite, cell.mBaseData->plus_param));
  mEventObj->setActive(cell.isEvent);
  difficulty->OnSetDifficulty(cell.difficulty, Difficulty::MAX, cell.isLock);
  rankImage->node().parent()->setActive(cell.rank != 0);
  rankImage->setSprite(pictureOf(rankSprite, cell.rank));
  mIconSObj->setSprite(pictureOf(mIconSSprite, cell.gameType));
  // If Setup runs again on the same cell, the old action has to go, or one tap would start both.
  btn->onClick().clear();
  btn->onClick().add({this, [cell] { cell.btnAct(cell); }});
  mGraySrc->BuildObject();
  update();
}

void ItemView::update() {
  // dataid is the place in the list and not the game's id, so a game repeated in the list has one
  // coloured cell.
  bool isChosen = _ID == MGMusicSelect::currentGameId;
  mGraySrc->m_gray = isChosen ? 0.f : 1.f;
  mSubParaIconGray->setActive(!isChosen);
}

void MGSelectscenePoster::SetParamater(const SvMinigameBase& game, bool locked) {
  mName->setText(game.attr);
  mIconS->setSprite(pictureOf(mIconSSprite, game.type));
  for (int type = 1; auto& frame : mModeUnitObj) {
    bool isShown = type++ == game.type;
    frame->node().setActive(isShown);
    if (!isShown) continue;
    frame->SetImage(game.file_name);
    frame->SetLock(locked);
  }
  mParamLock->setActive(locked);
  auto asked = Kind::parameters(game.type);
  // The shorter list sets the end: with three pictures and two parameters, the third picture stays
  // as it was.
  for (std::size_t i = 0; i < importantParamObj.size() && i < asked.size(); ++i)
    importantParamObj[i]->setSprite(pictureOf(importantSprites, asked[i]));
  SecondParamImage->setSprite(pictureOf(importantSprites, game.plus_param));
}

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
