/*
 * Loads one character far from the origin and films it with a camera of its own into a texture.
 * Create() starts the loading, and update() takes it further: Setup() once the model is there,
 * SetupEnd() once its light is ready, or onFailed when there is no model. Setup() adds a fixed
 * light and the camera. Scale and offset can be set before that, as they are kept and used when
 * the camera is made.
 */
#include "game/chara/drawn/standalone_model.h"

#include "game/chara/drawn/lighting_param.h"
#include "game/ui/parts/def_to_string.h"
#include "platform/render/bitmap.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::Live2DStandalone::Live2DStandaloneModel)

namespace Vexa::Scenes::Live2DStandalone {

using platform::Node;
using platform::Vec3;

platform::Ref<Live2DStandaloneModel> Live2DStandaloneModel::Create(int id, int pose, int cos, bool defDisp,
                                                                   bool enableAcce, platform::Callback<> cb,
                                                                   platform::Callback<> failed) {
  // Each stands where no other camera looks.
  static int count = 0;
  auto model = Node::create("Live2DStandalone")->add<Live2DStandaloneModel>();
  // The first stands at x = -2000, the second at -2050, the hundredth at -6950; the one after that
  // starts at -2000 again.
  model->node().setPosition({-2000 - 50.0f * static_cast<float>(count++ % 100), 0, 0});
  model->Init(GetModelName(id, pose, cos));
  // Soon enough after Init(), since the callbacks are called only from update().
  model->onLoadEnd = std::move(cb);
  model->onFailed = std::move(failed);
  model->defaultDisp = defDisp;
  model->defAccessory = enableAcce;
  return model;
}

std::string Live2DStandaloneModel::GetModelName(int id, int pose, int cos) {
  return Def2String::GetIdolId2String(id) + "_p" + std::to_string(pose) + "_c" + std::to_string(cos);
}

void Live2DStandaloneModel::Init(const std::string& name) {
  constexpr int kSide = 1024;  // she fills large screens
  auto made = platform::Templates::create("Prefabs/Scenes/Drama/CharaModelPrefab", &node());
  // charaModelBase then stays empty, which update() takes as a failure.
  if (!made) return;
  made->setName("Chara_Model_" + name);
  charaModelBase = made->component<Drama::CharaModelBase>();
  charaModelBase->AddLoadLightingTexture(0);
  charaModelBase->Init(name);
  charaModelBase->Load();
  renderTexture_ = platform::Texture::makeTarget(kSide, kSide, true);
}

void Live2DStandaloneModel::update() {
  // The exchange empties the callback before calling it, so the failure is told once although each
  // further frame comes by here again.
  if (!charaModelBase || charaModelBase->IsFailed()) return std::exchange(onFailed, {})();
  if (isModelLoaded() && !doneSetup) Setup();
  // Looked up only between Setup() and SetupEnd(), so that SetupEnd() runs once.
  auto lighting = doneSetup && !isLoaded_ ? charaModelBase->lightingManager() : nullptr;
  if (lighting && lighting->IsInitialized()) SetupEnd();
}

void Live2DStandaloneModel::Setup() {
  enableAccessory(defAccessory);
  auto light = node().add<L2DLightingParam>();
  light->type = 1;
  light->ambient1 = {0.6470626f, 0.6051579f, 0.6691177f, 1};
  light->ambient2 = {0.86764705f, 0.79108995f, 0.79108995f, 1};
  light->ambient3 = {0.71896625f, 0.72977716f, 0.8014706f, 1};
  light->specular = {1, 1, 1, 1};
  light->filter = {0.9485294f, 0.94400805f, 0.94155496f, 1};
  light->gradScale = 0.506f;
  light->gradationColor = {0.3633218f, 0.44117647f, 0.3799666f, 0};
  // A single pixel with 255 in all four channels: `grad` is the same white wherever the shader
  // reads it.
  platform::Bitmap white(1, 1);
  std::fill_n(white.at(0, 0), 4, 255);
  light->grad = platform::Texture::make(white);
  if (auto lighting = charaModelBase->lightingManager()) lighting->SetColor(*light);

  auto eye = Node::create("Camera", &node());
  eye->setLocalPosition({camOffset, -10});
  renderTexCamera = eye->add<platform::Camera>();
  // The default of 6 shows 12 units from bottom to top.
  renderTexCamera->setHalfHeight(camScale);
  // With an alpha of 0 the picture stays transparent around her.
  renderTexCamera->setBackground({1, 1, 1, 0});
  renderTexCamera->setDepth(2);
  renderTexCamera->setCullingMask(1);
  renderTexCamera->setTarget(renderTexture_);
  doneSetup = true;
}

void Live2DStandaloneModel::SetupEnd() {
  // Set before the callback, so that isLoaded() is already true for whoever it calls.
  isLoaded_ = true;
  if (defaultDisp) FadeIn(FadePattern::NONE, FadePattern::NONE);
  std::exchange(onLoadEnd, {})();
}

void Live2DStandaloneModel::fade(bool in, FadePattern pattern, FadePattern delay) {
  // A fade asked for before the model has loaded is dropped, not kept for later.
  if (isModelLoaded()) charaModelBase->AddTaskFade(in, pattern, delay, 0);
}

void Live2DStandaloneModel::PlayVoice(int idx) {
  if (charaModelBase && charaModelBase->voiceLipSync()) charaModelBase->voiceLipSync()->Play(idx);
}

void Live2DStandaloneModel::PlayAnime(int id) {
  auto animator = charaModelBase ? charaModelBase->animator() : nullptr;
  if (!animator) return;
  animator->setTrigger("changeState");
  // The same number that LivingModel::update() reads as a living character's expression.
  animator->setInteger("emotion", id);
}

void Live2DStandaloneModel::cameraScale(float scale) {
  camScale = scale;
  if (renderTexCamera) renderTexCamera->setHalfHeight(scale);
}

void Live2DStandaloneModel::cameraOffset(platform::Vec2 offset) {
  camOffset = offset;
  if (renderTexCamera) renderTexCamera->node().setLocalPosition({offset, -10});
}

void Live2DStandaloneModel::enableAccessory(bool on) {
  // Before the model has loaded, a call changes nothing and isn't remembered; Setup() goes by
  // defAccessory.
  auto lighting = isModelLoaded() ? charaModelBase->lightingManager() : nullptr;
  if (lighting) lighting->ShowGlasses(on);
}

// Gives up only its own share; a screen that still holds the texture keeps it alive.
void Live2DStandaloneModel::destroy() { renderTexture_ = nullptr; }

}  // namespace Vexa::Scenes::Live2DStandalone
