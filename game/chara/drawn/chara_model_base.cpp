/*
 * Loads a character's model, keeps the parts found below its copy and hangs effects on them that
 * follow head and body. Init comes first, as it sets the name from which Load builds its path and
 * the flag that setUp waits for. Load hands the found node to LoadFrom, which copies it and starts
 * setUp; that routine runs over several frames and ends with the model hidden and isLoaded_ set.
 * The parts are null before that and after Unload, so the methods test them before use.
 */
#include "game/chara/drawn/chara_model_base.h"

#include "game/chara/drawn/lighting_textures.h"
#include "game/chara/drawn/living_model.h"
#include "game/common/common_load.h"

KNOWN(Vexa::Scenes::Drama::CharaModelBase)

// Loading and what the character wears on itself. How it comes and goes stands in chara_tasks.cpp.

namespace Vexa::Scenes::Drama {

using platform::Log;
using platform::Ref;
using platform::Vec3;
using Loader = Util::Loader::Manager;

void CharaModelBase::Init(const std::string& name) {
  isInitialized_ = isLoaded_ = isFailed_ = false;
  modelName_ = name;
  // The tag is what stands before the first underscore: "A1_p1_c1" gives end = 2 and "A1". Without
  // one, or with one at the very start, idolTag_ keeps its former value and Init goes on.
  auto end = name.find('_');
  if (end == name.npos || end < 1)
    Log::warning("Live2Dモデルのfile nameから識別子を取得できません ID:" + name);
  else
    idolTag_ = name.substr(0, end);
  modelView = node().find("CharaView");
  if (auto image = modelView ? modelView->find("CharaImage") : nullptr)
    cutImage = image->component<platform::RawImage>();
  showView(false);
  isInitialized_ = true;
}

void CharaModelBase::showView(bool shown) {
  if (modelView) modelView->setActive(shown);
  if (cutImage) cutImage->setEnabled(shown);
}

// setUp reads the list once for each load, so a type added after that waits for the next one.
void CharaModelBase::AddLoadLightingTexture(int type) {
  if (std::ranges::find(loadLightingTextureList, type) == loadLightingTextureList.end())
    loadLightingTextureList.push_back(type);
}

// ---------------------------------------------------------------- the model

void CharaModelBase::Load() {
  // One load at a time, and none over a model that is there. A failure clears isLoading_, so Load
  // can be tried again.
  if (isLoading_ || charaModel) return;
  isLoading_ = true, isFailed_ = false;
  std::string path = "Assets/DownloadAssets/AssetBundle/Prefabs/Models/Drama/Live2D/" +
                     platform::lowerCase(modelName_) + ".prefab";
  auto failed = [this] {
    isLoading_ = false, isFailed_ = true;
    Log::error("Live2Dモデル:" + modelName_ + "のロードに失敗しました。");
  };
  MGCommonLoad<Node>(path, "live2d_model", {this, [this](const Ref<Node>& found) { LoadFrom(found); }},
                     {this, failed});
}

void CharaModelBase::LoadFrom(const Ref<Node>& found) {
  charaModel = Node::copy(found, &node());
  startRoutine(setUp());
}

platform::Routine CharaModelBase::setUp() {
  while (!isInitialized_) co_yield platform::Wait{};
  animator_ = charaModel->componentBelow<platform::Animator>(true);
  living_ = charaModel->componentBelow<LivingModel>(true);
  if (living_) living_->show(modelName_);
  vexaFadeInOut = charaModel->add<VexaFadeInOut>();
  lighting_ = charaModel->componentBelow<CharaLightingManager>(true);
  if (lighting_) {
    lighting_->Init();
    if (auto loader = lighting_->loader()) loader->DownloadTextures({}, loadLightingTextureList);
  }
  // Hidden only once it has been drawn: what is read in the background needs its frames.
  while ((living_ && !living_->isLoaded()) ||
         (lighting_ && lighting_->loader() && !lighting_->IsInitialized()))
    co_yield platform::Wait{};
  // From here isEnableDisp() is false, until a fade in shows the model.
  SetCharaActive(false);
  // Sits on this node and not on the copy, so it outlives Unload and is made only once.
  if (!voiceLipSync_) voiceLipSync_ = node().add<VoiceLipSyncConnecter>();
  isLoading_ = false, isLoaded_ = true;
}

// isInitialized_ and the name stay, so Load can follow without another Init.
void CharaModelBase::Unload() {
  if (charaModel) charaModel->remove();
  charaModel = {};
  animator_ = {}, lighting_ = {}, vexaFadeInOut = {}, living_ = {};
  isLoaded_ = isLoading_ = false;
  Loader::UnloadUnusedAsset(1);
}

void CharaModelBase::SetMouthOpen(float open) {
  if (living_) living_->setMouthOpen(open);
}

void CharaModelBase::LookAt(Vec3 place) {
  if (living_) living_->figure()->lookAt(place);
}

void CharaModelBase::StopLookingAt() {
  if (living_) living_->figure()->stopLookingAt();
}

Vec3 CharaModelBase::headPlace() const {
  return lighting_ ? lighting_->GetHeadEffectPosition() : node().position();
}

// ---------------------------------------------------------------- effects on head and body

void CharaModelBase::clear(Effects& effects) {
  // The exchange empties the map first; the loop then removes what was in it.
  for (auto& [name, effect] : std::exchange(effects, {}))
    if (effect) effect->remove();
}

void CharaModelBase::AddEmotion(const std::string& fileName, const Ref<Node>& effect, bool isBreath) {
  if (!effect || !lighting_ || !emoEffectRoot) return;
  bool onHead = fileName.ends_with("_head");
  if (!onHead && !fileName.ends_with("_body"))
    return Log::error("Script Error: not include display position in emotion effect name :" + fileName);
  // With isBreath, "x_head" goes to the breath map, otherwise to the head map; "x_body" goes to
  // the body map either way. Clearing just that map keeps it at one effect and leaves the others
  // alone.
  Effects& effects = !onHead ? effectBodyMap : isBreath ? effectBreathMap : effectHeadMap;
  clear(effects);
  auto made = Node::copy(effect, emoEffectRoot);
  made->setName(fileName);
  made->setPosition(onHead ? lighting_->GetHeadEffectPosition() : lighting_->GetBaseEffectPosition());
  effects[fileName] = made;
  // During a fade the effects stay hidden; EndFade then shows or hides them through
  // SetEmotionActive.
  emoEffectRoot->setActive(!IsNowFade() && isEnableDisp());
}

void CharaModelBase::DeleteEmotion(const std::string& name) {
  // Stops at the first match, the body's before the head's. Breaths are not looked through.
  for (Effects* effects : {&effectBodyMap, &effectHeadMap})
    if (auto found = effects->extract(name)) {
      if (found.mapped()) found.mapped()->remove();
      return;
    }
}

void CharaModelBase::DeleteAllEmotion() {
  for (Effects* effects : {&effectHeadMap, &effectBodyMap, &effectBreathMap}) clear(*effects);
}

void CharaModelBase::SetEmotionActive(bool flag) {
  // update() moves the effects only while the model is shown, so their places can be old by the
  // time they return.
  if (flag) UpdateEmotion();
  if (emoEffectRoot) emoEffectRoot->setActive(flag);
}

// They go with the head and the body.
void CharaModelBase::UpdateEmotion() {
  if (!lighting_ || !emoEffectRoot) return;
  // Goes by the names that AddEmotion gave, so breaths are moved along with the head.
  for (Node* effect : emoEffectRoot->children()) {
    if (!effect->active()) continue;
    if (effect->name().ends_with("_head"))
      effect->setPosition(lighting_->GetHeadEffectPosition());
    else if (effect->name().ends_with("_body"))
      effect->setPosition(lighting_->GetBaseEffectPosition());
  }
}

}  // namespace Vexa::Scenes::Drama
