/*
 * Prepares a drama: MGActionManager::SetUp asks for sounds, cuts, effects and the special appeal,
 * and builds the shared UI. The answers come through callbacks, several of which hold a Pending on
 * LoadingCounter while they are under way. waitingRoom and photoGraphing must be set before SetUp,
 * which uses both without a check.
 */
#include "framework/sound/se_player.h"
#include "game/chara/sd_character.h"
#include "game/common/common_load.h"
#include "game/data/context.h"
#include "game/minigame/common/auto_banner.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/acting_manager.h"
#include "game/minigame/drama/filming/photographing.h"
#include "game/minigame/drama/room/waiting_room.h"

// What a drama needs before it can begin.
namespace Vexa::Scenes::MiniGame::MG01 {

using Object = platform::Node;
using QRVFW::uGUI::Manager;
using LinkSkillBase = HttpRequest::Chara::SvLinkSkillBase;

namespace {

constexpr const char* kReaction =
    "Assets/DownloadAssets/AssetBundle/Controllers/SDCharacter/Climax/"
    "ctl_climax_reaction_01.overridecontroller";

}  // namespace

void MGActionManager::SetUp() {
  IsAutoLock = true;
  // The Pending sits in the capture, so it lasts as long as the callback. The cut-in in
  // DownLoadEnd carries none, as nobody waits for it.
  auto addSounds = [underway = platform::Pending(LoadingCounter)](auto&) {
    QRVFW::CRI::Sound::SE::Player::AddCueSheet("se_drama");
  };
  Util::Loader::Manager::Download("se_drama.acb", {this, addSounds});
  InitCommonGameData();
  cameraEffect = waitingRoom->CameraEffect();
  fade.OnInitialize(imgFill);
  fade.Play(true, {1, 1, 1, 1});
  ClimaxAnimatorAry.fill(kReaction);

  auto& idols = MGContext::data().SDCharaData();
  for (auto& idol : idols.SDCharaDataAry)
    if (idol && idol->mAnimator) idol->mAnimator->setController("");
  idols.ResetPearent();
  idols.ActiveAll();
  // Make may answer inside the call, so the figures can be read right here; the idols have been
  // through ResetPearent and ActiveAll by then.
  loadCuts();
  loadEffects();
  DownLoadEnd();
  CharaIconManager->component<platform::Animator>()->setTrigger("entry");

  photoGraphing->node().setActive(false);
  photoGraphing->actionManager = this;
  AutoUI = Manager::Create<Common::MGAutoPlay>("Prefabs/UI/MG/ui_auto_play_display_MG", {.root = rootAutoUI});
  placeAutoBanner(true);
  if (auto wipe =
          Manager::Create("Prefabs/Scenes/MiniGame/Common/SpecialAppealWipe", {.root = rootSpAppealWipe}))
    SpAppealWipeAnim = wipe->component<platform::Animator>();
  Director =
      Manager::Create<MG01::Director>("Prefabs/Scenes/MiniGame/MG01/DirecterBase", {.root = commonUIRoot});
  Director->node().setActive(false);
  if (mBaseData)
    ScoreGauge()->SetBorder(mBaseData->border_c, mBaseData->border_b, mBaseData->border_a,
                            mBaseData->border_s);
}

// Without pictures the drama is played all the same.
void MGActionManager::loadCuts() {
  if (!mBaseData) return;
  climaxTimeline = mBaseData->timeline_cm;
  auto film = [this, underway = platform::Pending(LoadingCounter)](const Cuts& cuts) {
    if (!(TimeLineData = cuts)) return;
    std::vector<Node> figures;
    // An empty place is passed on as null, because the position is the role: with the second idol
    // missing, the third still plays role three.
    for (auto& idol : MGContext::data().SDCharaData().SDCharaDataAry)
      figures.push_back(idol ? idol->mBase : nullptr);
    cuts->SetActors(figures);
    // This only starts a routine, so the photos are still to be taken when the callback returns;
    // IsRenderEnd tells when they are there.
    cuts->GetRenderTextures();
  };
  TimelineManagerActionTiny::Make(mBaseData->timeline, {}, {this, film});
}

void MGActionManager::loadEffects() {
  // Pairs a path with the member that receives it, so another effect takes just one more row.
  struct Wanted {
    const char* path;
    Node MGActionManager::* place;
  };
  constexpr Wanted kWanted[] = {
      {"Assets/DownloadAssets/AssetBundle/Prefabs/Models/Minigame/MG01/MG01Stage/st_wai_001.prefab",
       &MGActionManager::roomStage},
      {"Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/eff_ma_change_chara_00.prefab",
       &MGActionManager::changeEffect},
      {"eff_ma_recovery_00.prefab", &MGActionManager::recoveryEffect},
      {"eff_ma_goodcondition_00.prefab", &MGActionManager::feverEffect}};
  for (auto& wanted : kWanted) {
    // The member pointer is copied, since kWanted is a local table and is gone when a late answer
    // arrives.
    auto take = [this, place = wanted.place,
                 underway = platform::Pending(LoadingCounter)](const Node& found) { this->*place = found; };
    MGCommonLoad<Object>(wanted.path, {}, {this, take});
  }
}

// Nobody waits for its cut-in: without one it is an appeal of all.
void MGActionManager::DownLoadEnd() {
  constexpr int kAppealOfTwo = 1;
  auto& play = MGContext::data();
  Common::SPAppealCutIn::PreLoad(play.GetCharIdList());
  auto& chosen = play.GetUseSpAppeal();
  if (chosen && chosen->id > 0) spSkillBase = Context::data().basedata()->GetLinkSkillBase(chosen->id);
  // An empty record stands in when no appeal is chosen or none is found, so that later readers
  // such as ApChance_act::judge needn't check for null.
  if (!spSkillBase) spSkillBase = std::make_shared<LinkSkillBase>();
  if (spSkillBase->rarity == kAppealOfTwo)
    MGCommonLoad<Object>(
        "Assets/DownloadAssets/AssetBundle/Prefabs/UI/MG01/" + spSkillBase->prehab + ".prefab", {},
        {this, [this](const Node& cutIn) { spAppealCutIn = cutIn; }});
}

}  // namespace Vexa::Scenes::MiniGame::MG01
