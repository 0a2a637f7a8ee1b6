/*
 * Runs the catching game from loading to finish as a chain of states, with at most one change of
 * state per update. The idols are loaded first, then the frames are built for the same number of
 * idols, and only then does the game get both. Two timed waits for the texts lie between the
 * frames and the game.
 */
#include "game/minigame/variety/appeal/rehearsal.h"

#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::Ending::MG02EndingScene)

namespace Vexa::Scenes::MiniGame::MG02::Ending {

void MG02EndingScene::start() { charaFrameList->node().setActive(false); }

void MG02EndingScene::DataLoad() {
  constexpr int kStageDress = 100;
  // The shorter of the two settings counts: a devCharNum of 5 with three numbers in devCharNo
  // loads three idols.
  for (int i = 0; i < std::min<int>(devCharNum, static_cast<int>(devCharNo.size())); ++i)
    charaModelDataList.push_back(
        {.modelId = kStageDress, .charId = devCharNo[i], .indexNumber = i, .controllerName = controllerPath});
  mMGCharaManager->LoadData(charaModelDataList);
  // LoadData adds the places at once, so they can be set before the figures have loaded; slot 3
  // stands at x = 6.
  for (int i = 0; i < mMGCharaManager->GetCharaCount(); ++i)
    mMGCharaManager->SetCharaObjPosition(i, platform::Vec3(2 * i, 0, 0));
}

void MG02EndingScene::LoadEnd() {
  HowToText->node().setActive(true);
  ReadyText->node().setActive(true);
  charaFrameList->node().setActive(true);
  charaFrameList->OnInitialize(static_cast<int>(charaModelDataList.size()), Base);
}

bool MG02EndingScene::hasPassed() {
  // Each call adds a frame's time, so call it once per update. The reset lets the next state wait
  // its own full CHANGE_TIME.
  time += platform::Clock::delta();
  if (time < CHANGE_TIME) return false;
  time = 0;
  return true;
}

void MG02EndingScene::update() {
  switch (state) {
    case eState::Init: state = eState::DataLoad; break;
    case eState::DataLoad:
      DataLoad();
      state = eState::DataLoadWait;
      break;
    case eState::DataLoadWait:
      // Despite its name, IsLoading() returns IsLoadEnd, so this waits until loading has ended.
      if (!IsLoading()) break;
      LoadEnd();
      state = eState::Ready;
      break;
    case eState::Ready:
      if (!hasPassed()) break;
      ReadyText->setText("GO!");
      state = eState::GO;
      break;
    case eState::GO:
      if (!hasPassed()) break;
      HowToText->node().setActive(false);
      ReadyText->node().setActive(false);
      state = eState::GameInsert;
      break;
    case eState::GameInsert:
      appealChanceManager->OnInitialize(mMGCharaManager, charaFrameList,
                                        static_cast<int>(charaModelDataList.size()), Base);
      state = eState::GamePlaying;
      break;
    case eState::GamePlaying:
      if (appealChanceManager->OnFinish()) state = eState::GameFinish;
      break;
    default: break;
  }
}

}  // namespace Vexa::Scenes::MiniGame::MG02::Ending
