/*
 * Runs a parsed script block by block. SetScript() parses it, chooses the block to begin with and
 * starts the loading; StartScene() enters that block and sets `start_scene`, without which
 * update() does nothing. SetNextScene() follows scene_num_next, so a forced end is made by
 * changing that number. The skip methods bring running motion and voices to an end at once, the
 * queries tell what still runs, and Dispose() takes the stage and its assets down.
 */
#include "game/story/engine/script_engine.h"

#include "framework/sound/bgm_player.h"
#include "framework/sound/se_player.h"
#include "framework/sound/voice_player.h"
#include "game/chara/drawn/chara_model_base.h"
#include "game/common/sound.h"
#include "game/data/adv_text_util.h"
#include "game/lesson/lesson_frame.h"
#include "game/story/engine/drama_asset_manager.h"
#include "game/story/player/script_controller.h"
#include "game/story/stage/deho_bg_manager.h"
#include "game/story/stage/flip_image.h"
#include "game/story/stage/object_move.h"
#include "game/story/stage/se_manager.h"
#include "game/story/windows/choice_frame.h"
#include "game/story/windows/choice_frame2.h"
#include "game/story/windows/choice_result.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/parts/fade_mask.h"
#include "game/ui/parts/text_area_anim.h"
#include "platform/animation/tween.h"
#include "platform/core/clock.h"
#include "platform/render/camera.h"

KNOWN(Vexa::Scenes::Drama::ScriptEngine)

// The script's course: from its text to its last block, and what a frame does.

namespace Vexa::Scenes::Drama {

using platform::Tween;
using QRVFW::CRI::Sound::BGM::Player;
using Voices = QRVFW::CRI::Sound::Voice::Player;

bool ScriptEngine::isSkipMode() const { return m_ScriptController->isSkipMode(); }
bool ScriptEngine::isStoryMode() const { return m_ScriptController->isStoryMode; }

// ---------------------------------------------------------------- before the story

void ScriptEngine::SetAwake() {
  start_scene = false;
  scene_num = 0;
  scene_num_next = 1;
  AwakeTextArea();
  InitTextArea();
  AwakeEngine();
  SetMenu();
}

void ScriptEngine::Init() {
  start_scene = hasScript_ = false;
  window_.base->setActive(false);
  fadeMask->SetActive(false);
}

void ScriptEngine::SetScript(const std::string& script, SCRIPTDATATYPE type) {
  script_ = ScriptParser::Parse(script, type);
  hasScript_ = true;
  AdvTextUtil::SetPlayerName();
  // LoadAbLive2d() passes over names already in the list, so the models of an earlier script have
  // to leave it before the new loading starts.
  for (auto& [name, model] : charaModelList)
    if (model) model->node().remove();
  charaModelList.clear();
  m_bChoiceEnable = false;
  memoirFrame->setActive(false);

  scene_num = 0;
  scene_num_next = 1;
  if (m_ScriptController->advCbType == CallbackAdvType::MiniGame) {
    // It goes on behind the block that led to the mini-game.
    auto hasGame = [](auto& block) {
      return std::ranges::any_of(block, [](auto& line) { return line.is("minigame"); });
    };
    // With the `minigame` line in block 2 both numbers become 3. Without such a line they stay 0
    // and 1.
    auto game = std::ranges::find_if(script_.sceneData, hasGame);
    if (game != script_.sceneData.end())
      scene_num = scene_num_next = static_cast<int>(game - script_.sceneData.begin()) + 1;
  }
  // Comes last because the walk over the script begins at scene_num.
  startRoutine(LoadAsyncSceneData());
}

void ScriptEngine::StartScene() {
  InitTextArea();
  if (IsSceneAllEnd())
    platform::Log::error("StartScene:cant start script:scene num error:" + std::to_string(scene_num) + "/" +
                         std::to_string(SceneNumMax()));
  else
    SetScene(scene_num);
  start_scene = true;
}

// ---------------------------------------------------------------- from block to block

bool ScriptEngine::SetNextScene() {
  // Taken over before the end is checked, so a number set by ForceEndEngine() counts here. The
  // result is false when no block is left to enter.
  scene_num = scene_num_next;
  if (!IsSceneAllEnd()) return SetScene(scene_num), true;
  m_bTapSkipEnable = true;
  return false;
}

void ScriptEngine::SkipScene() {
  SkipAnim();
  SkipSound();
  StopScriptAutoSkip();
}

void ScriptEngine::SkipText() { window_.text->Skip(); }

// Each kind of motion has its own manager or tween, so each is finished by itself. Advancing an
// animator by the full length of its clip reaches the end from wherever it stands.
void ScriptEngine::SkipAnim() {
  ObjectMoveManager::Instance().Skip();
  fadeMask->SkipFade();
  if (bgManager->isFadeActive()) bgManager->SkipFadeAnime();
  Tween::finish(*bgCameraObject, true);
  if (auto effects = bgManager->effectRoot) Tween::finish(*effects, true);
  for (auto& [name, model] : charaModelList)
    if (model) Tween::finish(model->node());
  Tween::finish(*window_.base);
  // To the end of what they play, with what follows from it.
  for (auto& animator : {window_.animator, window_.base->component<platform::Animator>(),
                         bgCameraObject->component<platform::Animator>()})
    if (animator) animator->advance(animator->current().length);
}

void ScriptEngine::SkipSound() {
  Voices::Stop();
  for (auto& [name, model] : charaModelList)
    if (model && model->voiceLipSync()) model->voiceLipSync()->Stop();
}

// The number is set before SkipEnd(), so that a SetNextScene() that follows finds the end instead
// of the next block.
void ScriptEngine::ForceEndEngine() {
  scene_num_next = SceneNumMax();
  m_ScriptController->SkipEnd();
}

void ScriptEngine::EndScene() {
  // The next screen may go on with the music.
  if (Player::Playing() && bgmVolume != 1) Player::Fade(1);
  if (Voices::Ready()) Voices::Stop();
}

void ScriptEngine::Dispose() {
  // A second call returns here, so nothing is removed twice.
  if (std::exchange(isAlreadyDispose, true)) return;
  start_scene = false;
  Util::Sound::Player::lowersMusic = true;
  for (auto& [name, model] : charaModelList)
    if (model) model->node().remove();
  charaModelList.clear();
  if (bgManager) bgManager->Destroy();
  if (flipImgManager) flipImgManager->Destroy();
  if (stage_) stage_->remove();
  EffectPrefabMap.clear();
  emotionPrefabMap.clear();
  DramaAssetManager::UnloadAllAsset();
  Voices::Clear();
  // The exchange leaves the member empty while the old list is walked.
  for (auto& sheet : std::exchange(loadSECuesheetList, {}))
    QRVFW::CRI::Sound::SE::Player::RemoveCueSheet(sheet);
  ObjectMoveManager::Destroy();
  DramaSEManager::Dispose();
  if (seManagerObj) seManagerObj->remove();
}

// ---------------------------------------------------------------- how it stands

bool ScriptEngine::IsTextActive() const { return window_.base->active() && !window_.text->IsFinished(); }
bool ScriptEngine::IsFadeActive() const { return fadeMask->IsFadeMaskActive(); }
bool ScriptEngine::IsVoiceActive() const { return Voices::IsPlaying(0) || Voices::IsPlaying(1); }

// An empty list counts as still, so words don't wait when there is nobody.
bool ScriptEngine::isStageStill() const {
  return std::ranges::none_of(charaModelList, [](auto& entry) {
    return entry.second && (entry.second->IsNowFade() || entry.second->IsNowScale());
  });
}

// A camera with an Animator counts as moving for as long as it has the component, whether or not
// its clip has ended.
bool ScriptEngine::IsAnimActive() const {
  for (auto& [name, model] : charaModelList)
    if (model && (model->IsNowFade() || Tween::any(model->node()))) return true;
  if (Tween::any(*bgCameraObject) || bgCameraObject->component<platform::Animator>()) return true;
  return window_.base->active() && window_.animator && window_.animator->current().normalizedTime < 1;
}

// ---------------------------------------------------------------- a frame

void ScriptEngine::paintStage() {
  constexpr std::uint32_t kStage = 1;
  // With mask 0 the camera draws nothing of the stage, which can't be seen behind a lesson frame
  // that covers all.
  bool isCovered = lessonFrame && lessonFrame->CoversAll();
  bgCameraObject->component<platform::Camera>()->setCullingMask(isCovered ? 0 : kStage);
}

void ScriptEngine::update() {
  if (!start_scene) return;
  paintStage();
  UpdateTextLip();
  UpdateAsyncCharaLoad();
  // Words wait until everybody stands where they belong.
  if (isStageStill()) {
    // This is asked each frame, so text that is already running or done must not be started again.
    if (window_.text->HasText() && !window_.text->IsAnimationNow() && !window_.text->IsFinished())
      window_.text->Start();
    if (m_bUseVoiceLip) Voices::GetPlayer(voicePlayerIdx)->setPaused(false);
  }
  UpdateBGMDacking();
  ObjectMoveManager::Instance().Update();
  // While a choice is open or the text is hidden the frame ends here, so waitLeft_ isn't counted
  // down.
  if (m_bChoiceEnable || m_ScriptController->isTextHidden()) return;
  // A wait of 0.05 with frames of 0.02 leaves 0.03, 0.01, then -0.01, so the third frame ends it.
  if (waitLeft_ && (*waitLeft_ -= platform::Clock::delta()) <= 0) m_ScriptController->SkipEnd();
  showPlayModeIcon();
}

}  // namespace Vexa::Scenes::Drama
