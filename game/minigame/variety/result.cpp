/*
 * Fills the closing screen from what the show left behind: the idols' scores in charaManager and
 * the counts kept by the appeal part, so both must still exist when OnInitialize runs. After that,
 * update waits for one tap and changes the scene.
 */
#include "game/minigame/variety/result.h"

#include "framework/scene/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/minigame/variety/appeal/appeal_scene.h"
#include "game/minigame/variety/tap.h"
#include "game/ui/parts/amount.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::Result::ResultIdol)
KNOWN(Vexa::Scenes::MiniGame::MG02::Result::MG02ResultScene)

namespace Vexa::Scenes::MiniGame::MG02::Result {

void ResultIdol::Show(const Common::MGCharData& idol, bool isBest) {
  score->setText(amount(idol.mScore()));
  best->setActive(isBest);
  // Score and mark are set first, so an idol without master data still shows them.
  if (!idol.mBaseData) return;
  name->setText(idol.mBaseData->first_name);
  Util::Loader::Manager::LoadTexture("img_sd_" + idol.mBaseData->alias + "_l_00_0.png", "MG", picture);
}

void MG02ResultScene::OnInitialize() {
  auto& show = *sceneManager;
  platform::Templates::create(show.SetPath(), setRoot);
  if (show.mBaseData) title->setText(show.mBaseData->name);
  auto& idols = show.charaManager->mMGCharData;
  int sum = 0, most = 0;
  for (auto& idol : idols) {
    sum += idol->mScore();
    most = std::max(most, idol->mScore());
  }
  // Scores of 30, 50 and 50 mark two idols as best; all zeros mark none.
  for (auto& idol : idols)
    platform::Node::copy(idolItem, idolRoot)
        ->component<ResultIdol>()
        ->Show(*idol, most > 0 && idol->mScore() == most);
  total->setText(amount(sum));
  auto& requests = show.appealChanceScene->Game().Requests();
  // getNum counts the special ones too: 7 with 2 special shows as 5.
  caught->setText(amount(requests.getNum - requests.getSpecialNum) + " / " + amount(requests.itemNum));
  wishes->setText(amount(requests.getSpecialNum) + " / " + amount(requests.specialItemNum));
  Util::Sound::Player::PlayBGM(Util::Sound::BGM_ID::bgm_02_0040);
}

void MG02ResultScene::update() {
  // isLeaving is asked first, so later taps aren't taken and the scene changes once.
  if (isLeaving || !TakeTap()) return;
  isLeaving = true;
  Util::Sound::Player::PlayOk();
  QRVFW::Scene::Manager::ChangeSceneNoReturn("MiniGame.MGModeSelect");
}

}  // namespace Vexa::Scenes::MiniGame::MG02::Result
