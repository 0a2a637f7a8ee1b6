/*
 * Builds the world of the waiting room and puts the idols in it. awake copies the world and finds
 * its managers, OnSetUp fills them with data, icons and windows, and OnInitialize brings in the
 * figures; each step needs what the one before has left. What belongs to an idol is tied together
 * by her place: points, states, icon marks and models share one index. The world is a separate
 * copy, so it is shown, hidden and removed along with the room by hand.
 */
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/icons/icon_bar.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/room/waiting_room.h"
#include "platform/templates/templates.h"

// What stands ready before the waiting room opens.
namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

using Object = platform::Node;
using platform::Vec3;

void MGWaitingRoom::awake() {
  world_ = Object::copy(worldPrefab);
  modelManager = world_->componentBelow<ModelManager>(true);
  CharData = world_->componentBelow<CharBase>(true);
  cutinRender = world_->componentBelow<RenderTexCharacter>(true);
  cameraEffect_ = world_->componentBelow<VexaCameraLowResolution>(true);
  // CharUI::lateUpdate projects the figures through this camera; until it is set, the marks aren't
  // placed.
  charUIManager->camera = world_->find("camera")->component<platform::Camera>();
}

void MGWaitingRoom::enable() {
  if (world_) world_->setActive(true);
}
void MGWaitingRoom::disable() {
  if (world_) world_->setActive(false);
}
void MGWaitingRoom::destroy() {
  if (infoWindowView) infoWindowView->CloseWindow();
  if (world_) world_->remove();
}

void MGWaitingRoom::OnSetUp(const platform::Ref<MGActionManager>& manager) {
  // Stored first, since InitCharaData and addIconMarks read it.
  actionManager = manager;
  Util::Sound::Player::PlayBGM(Util::Sound::BGM_ID::bgm_03_0037);
  cardBase->OnSetUp(this);
  CharData->OnSetUp(manager, charUIManager);
  InitCharaData();
  // Comes after InitCharaData, which sets up the icons that the marks are hung on.
  addIconMarks();
  if (auto& stage = manager->roomStage) Object::copy(stage, world_->find("stage"));
  bindInfoButton();
  infoWindowBtn->node().setActive(false);
  cardBase->node().setActive(false);
  CutIn = QRVFW::uGUI::Manager::Create<CutInWindow>(CUTIN_PATH, {.root = rootCutIn});
  CutIn->OnInitialize(this);
  if (cameraEffect_) cameraEffect_->m_blur = 1;
  waitTimer = 0;
}

void MGWaitingRoom::InitCharaData() {
  auto& play = MGContext::data();
  auto& game = *actionManager;
  for (int i = 0; i < game.CharacterNum; ++i)
    rootObjectList.push_back(world_->find("points/Root_" + std::to_string(i)));
  if (!game.mBaseData) return;
  auto& drama = *game.mBaseData;
  struct Cast {
    int id, param;
    // A reference, so an entry mustn't outlive the drama's data; casts ends with this method.
    const std::string& name;
  };
  const Cast casts[] = {{drama.cast1_id, drama.cast_param1, drama.cast1},
                        {drama.cast2_id, drama.cast_param2, drama.cast2},
                        {drama.cast3_id, drama.cast_param3, drama.cast3},
                        {drama.cast4_id, drama.cast_param4, drama.cast4},
                        {drama.cast5_id, drama.cast_param5, drama.cast5}};
  modelManager->Init();
  auto ids = play.GetCharIdList();
  // Idols and casts are paired by place and the shorter list sets the end: seven ids would still
  // give five idols.
  for (int place = 0; place < static_cast<int>(std::min(ids.size(), std::size(casts))); ++place) {
    auto& used = *play.GetMGUseCharData(place);
    auto& cast = casts[place];
    auto idol = std::make_shared<MG01::CharData>();
    // The id goes in lowered by one here, but unchanged into mCharaId: an id of 7 gives 6 and 7.
    idol->mMGCharcterParam->Initialize(ids[place] - 1, place, cast.id, used.GetGameUseScore(), cast.param,
                                       cast.name, used.setSkillList, 0, game.mPassionMax);
    idol->mCharaId = ids[place];
    idol->mBaseData = Context::data().basedata()->GetCharaBase(ids[place]);
    modelManager->AddCharData(idol);
  }
  // Comes after the loop, so that the manager handed over already holds the idols.
  game.CharaIconManager->Initializ(modelManager, game.GameType, {}, game.mPassionMax);
}

// On each idol's icon: an arrow that tells what she would gain, and what ails her.
void MGWaitingRoom::addIconMarks() {
  // Both lists grow in the order of the icons. CharBase::OnInitialize relies on it when it takes
  // marker i for idol i.
  auto add = [](const Node& mark, const Node& icon, std::vector<Node>& list) {
    list.push_back(Object::copy(mark, icon));
    list.back()->setActive(false);
  };
  for (auto& icon : actionManager->CharaIconManager->mMGCharaIconList) {
    add(arrowPrefab, &icon->node(), actionManager->GetIconArrowList());
    add(markerPrefab, &icon->node(), actionManager->GetIconConditionList());
  }
}

void MGWaitingRoom::bindInfoButton() {
  infoWindowBtn->onClick().add({this, [this] {
                                  // Nothing opens while the action count is 0, while an action
                                  // runs, or while there is a window already.
                                  if (cardBase->ActionCount == 0 || cardBase->IsAction || infoWindowView)
                                    return;
                                  Util::Sound::Player::PlayOk();
                                  // The films and parameters are fetched at the click, not when
                                  // the button is bound, so the window gets what is there at that
                                  // moment.
                                  infoWindowView = InfoWindow::View::Create(
                                      "撮影情報", actionManager->CutSceneFilmAry,
                                      actionManager->GetProgramParamAry(), actionManager);
                                }});
}

// The idols come in.
void MGWaitingRoom::OnInitialize(int) {
  auto& idols = MGContext::data().SDCharaData();
  isInitialized = true;
  idols.ResetPearent();
  for (int i = 0; i < modelManager->Count(); ++i) {
    auto model = idols[i];
    modelManager->Item(i)->mCharaManager = model;
    // An idol without a model keeps her data but gets no figure; her CharStatus copes with an
    // empty animationState.
    if (!model) continue;
    // The figure goes below her CharStatus, which is where CharStatus and CharUI look for it. With
    // more models than places, at() throws.
    model->node().setParent(&CharData->charStatusList.at(i)->node(), false);
    model->node().add<CharAnimationState>()->OnInitialize(rootObjectList.at(i),
                                                          modelManager->Item(i)->mCharaId);
    TimelineManagerActionTiny::FinalizeShape(model->mBase);
  }
  sceneChangeFlg = false;
  waitTimer = 0;
  if (cameraEffect_) cameraEffect_->node().setActive(true);
  // Has to follow the loop: CharStatus looks for the CharAnimationState added there, and passes it
  // her state, which starts her walking or holds her still.
  CharData->OnInitialize(actionManager->SceneCount);
  ResultSupportActionList.clear();
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
