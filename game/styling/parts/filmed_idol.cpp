/*
 * Films one 3D idol with a camera and shows the film in a picture of the UI. Init comes first, as
 * it joins camera and picture through one texture. Create starts a load, and OnLoadFinished places
 * the idol and runs what waits in onLoadEnd. From the start of a load until she is shown,
 * sdCharacterNow_ is empty, and triggers and turns do nothing.
 */
#include "game/styling/parts/filmed_idol.h"

#include "game/chara/animator_param.h"
#include "game/chara/camera/camera_low_resolution.h"
#include "game/chara/sd_character.h"
#include "platform/models/springs.h"
#include "platform/render/texture.h"

KNOWN(Vexa::Scenes::Styling::UI::StylingSDCharacterManager)

namespace Vexa::Scenes::Styling::UI {

void StylingSDCharacterManager::Init(const platform::Ref<platform::RawImage>& image) {
  constexpr int kSize = 1024, kSamples = 4;  // smooth edges
  int size = VexaCameraLowResolution::RenderTextureScaleChange(kSize);
  auto picture = platform::Texture::makeTarget(size, size, true, kSamples);
  tagCamera->setTarget(picture);
  sdCharaImage = image;
  sdCharaImage->setTexture(picture);
  sdCharaImage->setEnabled(false);
}

void StylingSDCharacterManager::Create(int groupId, int charaId, platform::Callback<> loaded) {
  if (!sdLoadManager) return;
  sdCharacterNow_ = {};
  if (sdCharaImage) sdCharaImage->setEnabled(false);
  // Joins the callbacks of an earlier Create that hasn't ended, so one finished load answers them
  // all.
  onLoadEnd.add(std::move(loaded));
  sdLoadManager->SoloLoadData({.modelId = groupId,
                               .charId = charaId,
                               .posId = 0,
                               .ctlName = "chara_styling.controller",
                               .parent = sdCharaBase},
                              {this, [this](const Idol& idol) { OnLoadFinished(idol); }});
}

void StylingSDCharacterManager::OnLoadFinished(const Idol& idol) {
  if (sdCharaImage) {
    rest(true);
    sdCharaImage->setEnabled(true);
    if (idol) show(idol);
  }
  loadEnd();
}

void StylingSDCharacterManager::show(const Idol& idol) {
  sdCharacterNow_ = idol;
  auto& body = idol->node();
  body.setLocalPosition(localPosition);
  // Four zeros are no valid rotation, so they stand for none. Quat takes w first, though the field
  // keeps it last.
  bool isTurned = localRotation != platform::Vec4(0);
  body.setLocalRotation(
      isTurned ? platform::Quat(localRotation.w, localRotation.x, localRotation.y, localRotation.z)
               : platform::Quat(1, 0, 0, 0));
  body.setLocalScale(localScale);
  // Her file is called after her: "ch_a1_...".
  std::string name = idol->mBase ? idol->mBase->name() : "";
  // Plays what the part between the first two underscores names: in "ch_a1_x" `from` is 2, and
  // substr(3, 2) gives "a1". Without a second underscore the rest of the name is taken.
  if (auto from = name.find('_'); from != std::string::npos && idol->mAnimator)
    idol->mAnimator->play(name.substr(from + 1, name.find('_', from + 1) - from - 1));
  // Goes on only if the same idol comes again, in other clothes. The id is remembered in either
  // case.
  if (std::exchange(old_char_id, idol->mCharId) != idol->mCharId) return;
  SetAnimTrigger("change");
  idol->SetEffect();
}

// The event is emptied before it runs, so a callback may call Create again, and what that adds
// waits for the next load.
void StylingSDCharacterManager::loadEnd() { std::exchange(onLoadEnd, {})(); }

void StylingSDCharacterManager::SetAnimTrigger(const std::string& name) {
  if (sdCharacterNow_) Common::SetAnimationContollerParam::SetTriggerX(sdCharacterNow_->mAnimator, name);
}

void StylingSDCharacterManager::AddRotation(float x, float y, float z) {
  if (!sdCharacterNow_) return;
  auto& body = sdCharacterNow_->node();
  // Multiplied on the right, the turn is about her own axes as they stand now.
  body.setLocalRotation(body.localRotation() * platform::Quat(glm::radians(platform::Vec3(x, y, z))));
}

void StylingSDCharacterManager::Clear() {
  if (sdLoadManager)
    for (auto& [place, idol] : std::exchange(sdLoadManager->CurrentCharDataList, {}))
      if (idol) idol->node().remove();
  sdCharacterNow_ = {};
}

void StylingSDCharacterManager::ReleaseTargetRenderTexture() {
  if (tagCamera) tagCamera->setTarget(nullptr);
}

void StylingSDCharacterManager::rest(bool isResting) {
  // Acts only on a change, so a second load doesn't pause again, and destroy resumes only after a
  // pause made here.
  if (std::exchange(isResting_, isResting) != isResting) platform::Springs::pauseAll(isResting);
}

void StylingSDCharacterManager::destroy() {
  rest(false);
  ReleaseTargetRenderTexture();
}

}  // namespace Vexa::Scenes::Styling::UI
