/*
 * Leads through a show: the curtain is down with a text, a tap raises it, cornerAction plays a
 * corner, and its end brings the curtain down again. The idol whom the host calls is drawn while
 * the curtain is down, since cornerAction asks for her as soon as it starts. cornerAction is set
 * up once and then reused through OnRetry. SetSceneManager has to come before OnInitialize, which
 * writes on the curtain that it hands over.
 */
#include "game/minigame/variety/corner/corner_scene.h"

#include "game/common/sound.h"
#include "game/minigame/variety/corner/corner_action.h"
#include "game/minigame/variety/tap.h"
#include "game/ui/parts/tweens.h"
#include "platform/values/format.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::Corner::MG02CornerScene)

namespace Vexa::Scenes::MiniGame::MG02::Corner {

using UI::eModeType;

void MG02CornerScene::SetSceneManager(const platform::Ref<UI::MG02SceneManager>& manager) {
  sceneManager = manager;
  curtainFilter = manager->curtainFilter;
  curtainText = manager->curtainText;
  // Without base data the talks are those of programme 1.
  cornerAction->talkManager->take(manager->mBaseData ? manager->mBaseData->program_id : 1);
}

void MG02CornerScene::OnInitialize() {
  curtainText->setText(CornerChangeText[0]);
  curtainFilter->node().setActive(true);
  cornerAction->node().setActive(false);
}

void MG02CornerScene::SelectChara(int slot) { cornerAction->SelectChara(slot); }

void MG02CornerScene::update() {
  if (!sceneManager) return;
  switch (state) {
    case State::Init:
      MCSelectIdol();
      state = State::FirstIntroduction;
      break;
    case State::FirstIntroduction:
      if (!TakeTap()) break;
      raiseCurtain();
      cornerAction->node().setActive(true);
      cornerAction->OnInitialize(this, sceneManager->GetCharaManager(), sceneManager->CharacterNum);
      SetCharacterActive(true);
      state = State::Corner_1;
      break;
    case State::Corner_1:
    case State::Corner_2:
    case State::Corner_3: ChangeCorner(); break;
    case State::ChangeCorner_1:
    case State::ChangeCorner_2:
      if (!TakeTap()) break;
      raiseCurtain();
      // StepForward() has moved the idols, so they go back into their row before OnRetry() lines
      // up the plates in the same way.
      SetCharacterActive(true);
      cornerAction->OnRetry();
      state = state == State::ChangeCorner_1 ? State::Corner_2 : State::Corner_3;
      break;
    case State::EndCornerScene:
      if (!TakeTap()) break;
      Util::Sound::Player::PlayOk();
      SetCharacterActive(false);  // the curtain stays down for what comes next
      state = State::End;
      break;
    case State::End: sceneManager->OnChangeMode(eModeType::AppealChance, eModeType::Corner); break;
  }
}

void MG02CornerScene::raiseCurtain() {
  Util::Sound::Player::PlayOk();
  curtainFilter->node().setActive(false);
}

// Each idol is called once in a show at most.
void MG02CornerScene::MCSelectIdol() {
  auto& called = selectedCharaIndexList;
  // Draws again until somebody new comes up, so at least one idol must be left: there can't be
  // more corners than idols.
  do selectedIndex = platform::Random::range(0, sceneManager->CharacterNum);
  while (std::count(called.begin(), called.end(), selectedIndex));
  called.push_back(selectedIndex);
}

void MG02CornerScene::SetCharacterActive(bool shown) {
  constexpr float kDepth = 7;
  auto& idols = *sceneManager->GetCharaManager();
  auto& plates = *sceneManager->GetCharaIconManager();
  plates.node().setActive(shown);
  int number = sceneManager->CharacterNum;
  for (int i = 0; i < number; ++i) {
    idols.SetCharaObjActive(i, shown);
    // Centred on 0, as CornerAction does it for the plates: three idols stand at -1, 0 and 1.
    idols.SetCharaObjPosition(i, {static_cast<float>(1 - number) * 0.5f + static_cast<float>(i), 0, kDepth});
    idols.GetCharaObj(i)->component<uGUITweenPosition>()->setEnabled(false);
    if (auto plate = plates.Item(i)) plate->node().setActive(shown);
  }
  idols.Film(shown ? MG02CharaManager::Shot::Row : MG02CharaManager::Shot::None);
}

void MG02CornerScene::ChangeCorner() {
  if (!cornerAction->IsEndAction()) return;
  ++cornerCount;
  // cornerCount now counts the corners played. With cornerNum at 2, the first end gives 1 and the
  // text before the second corner, the second end gives 2 and the closing text.
  if (cornerCount < cornerNum) {
    curtainText->setText(CornerChangeText[cornerCount]);
    MCSelectIdol();
    state = state == State::Corner_1 ? State::ChangeCorner_1 : State::ChangeCorner_2;
  } else {
    constexpr const char* kWide[] = {"０", "１", "２", "３"};  // as in the other texts
    // SetCornerNum allows 3 at most, so the digit is in the list.
    curtainText->setText(platform::format(CornerChangeText[3], kWide[cornerCount]));
    state = State::EndCornerScene;
  }
  curtainFilter->node().setActive(true);
}

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
