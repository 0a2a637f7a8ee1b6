/*
 * Leads a show from mode to mode. OnInitialize reads the game and its deck, makes the scenery and
 * puts the present idols on the stage; start then hands the manager to the parts and uses the
 * number of idols found. While the mode is Init, update asks every frame whether the idols have
 * loaded, and then opens the show. A change of mode goes through OnChangeMode, which shows one
 * part, hides another and keeps the label in step.
 */
#include "game/minigame/variety/variety_main.h"

#include "framework/ui/manager.h"
#include "game/chara/sd_character.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/variety/appeal/appeal_scene.h"
#include "game/minigame/variety/corner/corner_scene.h"
#include "game/minigame/variety/opening.h"
#include "game/minigame/variety/result.h"
#include "platform/core/rect.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::UI::MG02SceneManager)

namespace Vexa::Scenes::MiniGame::MG02::UI {

namespace {

struct Mode {
  const char* name;
  platform::Color color;  // of the label; the first two keep the template's
};
// In the order of eModeType, since OnChangeMode uses the mode's number as the index.
constexpr Mode kModes[] = {
    {"Init", {}},   {"Opening", {}},      {"Corner", {0, 1, 102 / 255.f}}, {"AppealChance", {1, 1, 0}},
    {"Ending", {}}, {"Result", {1, 0, 0}}};

// A part is active before its OnInitialize runs, and that runs again each time the part is
// switched on. A missing part is skipped.
template <class Part>
void show(const platform::Ref<Part>& part, bool on) {
  if (!part) return;
  part->node().setActive(on);
  if constexpr (requires { part->OnInitialize(); })
    if (on) part->OnInitialize();
}

}  // namespace

// ---------------------------------------------------------------- who takes part

void MG02SceneManager::OnInitialize() {
  auto& play = MGContext::data();
  auto master = Context::data().basedata();
  CharacterNum = static_cast<int>(play.GetCharIdList().size());
  GameId = play.GetGameId();
  mBaseData = master->GetMinigameBase(GameId);
  if (mBaseData) mTypeBase = master->GetMinigameTypeBase(GameType = mBaseData->type);
  if (charaManager) platform::Templates::create(SetPath(), charaManager->SetRoot());
  DownLoadEnd();
  DataLoad();
}

// The deck has built them already.
void MG02SceneManager::DownLoadEnd() {
  for (int i = 0; i < CharacterNum; ++i) {
    // An empty place gets charId 0, which DataLoad passes over; indexNumber keeps the place in the
    // deck.
    auto idol = MGContext::data().SDCharaData()[i];
    charaModelDataList.push_back({.charId = idol ? idol->mCharId : 0, .indexNumber = i});
  }
}

// Those who are there stand without a gap.
void MG02SceneManager::DataLoad() {
  CharacterNum = 0;
  if (!charaManager || !mBaseData) return;
  auto& play = MGContext::data();
  auto& show = *mBaseData;
  const int roles[] = {show.cast_param1, show.cast_param2, show.cast_param3, show.cast_param4,
                       show.cast_param5};
  for (auto& model : charaModelDataList) {
    auto* used = model.charId > 0 ? play.GetMGUseCharData(model.indexNumber) : nullptr;
    // The slot is the number of idols added so far. With places 0 and 2 of the deck filled, the
    // idol from place 2 gets slot 1 and cast_param2, while her data is still looked up by 2.
    int slot = charaManager->Count();
    if (!used || slot >= static_cast<int>(std::size(roles))) continue;
    auto idol = std::make_shared<MG02CharacterData>();
    idol->mMGCharcterParam->Initialize(model.charId - 1, slot, 0, used->GetGameUseScore(), roles[slot], {},
                                       {}, std::min(used->passion, mPassionMax), mPassionMax);
    idol->mCharaId = model.charId;
    idol->mBaseData = Context::data().basedata()->GetCharaBase(model.charId);
    charaManager->AddCharData(idol);
    charaManager->SetCharaData(play.SDCharaData()[model.indexNumber], CornerControllerPath, slot);
  }
  CharacterNum = charaManager->Count();
}

std::string MG02SceneManager::SetPath() const {
  std::string path = "Prefabs/Scenes/MiniGame/MG02/Set/set_";
  // A programme without a set of its own, or a game without master data, gets set 1.
  std::string own = path + std::to_string(mBaseData ? mBaseData->program_id : 1);
  return platform::Templates::exists(own) ? own : path + "1";
}

// ---------------------------------------------------------------- from part to part

void MG02SceneManager::start() {
  if (openingScene) openingScene->SetSceneManager(this);
  if (cornerScene) cornerScene->SetSceneManager(this);
  if (appealChanceScene) appealChanceScene->SetSceneManager(this);
  if (resultScene) resultScene->SetSceneManager(this);
  show(openingScene, false);
  // The corner part isn't hidden here: Init does that once it has set up the icon bar.
  if (cornerScene) cornerScene->SetCornerNum(CharacterNum);
  show(appealChanceScene, false);
  show(resultScene, false);
  // Whoever makes the game wants to know where it is.
  currentSceneText->node().parent()->setActive(Context::Instance()->romType() ==
                                               Context::RomType::DevelopmentJA);
  currentSceneText->setText("Current Scene [Init]");
}

void MG02SceneManager::update() {
  MGGameMain::update();
  if (currentMode == eModeType::Init) Init();
}

void MG02SceneManager::Init() {
  // Tried again next frame until the idols are loaded. The switch to Opening at the end stops
  // update from calling this again.
  if (!charaManager || !charaManager->IsLoadEnd) return;
  constexpr int kGame = 3;
  auto chosen = [this](int slot) {
    if (cornerScene) cornerScene->SelectChara(slot);
  };
  charaIconManager->Initializ(charaManager, kGame, {this, chosen}, mPassionMax);
  show(cornerScene, false);
  charaIconManager->node().setActive(false);
  charaManager->SetAllCharaObjListActive(false);
  OnChangeMode(eModeType::Opening, eModeType::Init);
}

void MG02SceneManager::OnChangeMode(eModeType target, eModeType current) {
  // The new part comes on before the old one goes. The two must differ, or the part would be
  // hidden right after it was shown.
  OnModeSwitching(target, true);
  OnModeSwitching(current, false);
  currentMode = target;
  const Mode& mode = kModes[static_cast<int>(target)];
  currentSceneText->setText(std::string("Current Scene [") + mode.name + "]");
  // Ending sets no colour, so after AppealChance its label stays yellow.
  if (target == eModeType::Corner || target == eModeType::AppealChance || target == eModeType::Result)
    currentSceneText->setColor(mode.color);
}

void MG02SceneManager::OnModeSwitching(eModeType mode, bool on) {
  switch (mode) {
    case eModeType::Init:
    case eModeType::Ending: break;
    case eModeType::Opening: show(openingScene, on); break;
    case eModeType::Corner:
      if (on) charaManager->OnChangeController(CornerControllerPath);  // some may have come late
      show(cornerScene, on);
      break;
    case eModeType::AppealChance:
      if (on) charaManager->OnChangeController(AppealControllerPath);
      show(appealChanceScene, on);
      break;
    case eModeType::Result:
      // The manager's own node and the stage give way to the result, and come back if it is
      // switched off.
      node().setActive(!on);
      charaManager->node().setActive(!on);
      show(resultScene, on);
      break;
  }
}

void MG02SceneManager::ShowTextAlone(float y) {
  // The text belongs to the curtain's node, so that must be active; only the image is turned off.
  curtainFilter->node().setActive(true);
  curtainFilter->setEnabled(false);
  curtainText->node().rect()->setAnchoredPosition({0, y});
  curtainText->node().find("next")->setActive(false);  // it would lie on the idols
}

void MG02SceneManager::MGMainDispose() { Common::MGMenuButton::Dispose(); }

}  // namespace Vexa::Scenes::MiniGame::MG02::UI
