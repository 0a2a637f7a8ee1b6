/*
 * Renders copies of the idols into a texture, with one copy visible at a time. start() gives the
 * camera its target, SetCharacterData() adds hidden copies below this node, and ShowChar() reveals
 * one and triggers its reaction. GetTexture() shares the target, and lateUpdate() runs the camera
 * only while someone holds it.
 */
#include "game/minigame/common/stage/filmed_idols.h"

#include "framework/core/scene_object.h"
#include "game/chara/camera/camera_low_resolution.h"
#include "game/chara/cat_eye_controller.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGRenderTexCharacter)

namespace Vexa::Scenes::MiniGame::Common {

void MGRenderTexCharacter::start() {
  constexpr int kSize = 1024;
  int size = VexaCameraLowResolution::RenderTextureScaleChange(kSize);
  mRenderTexCamera->setTarget(platform::Texture::makeTarget(size, size, true));
}

void MGRenderTexCharacter::lateUpdate() {
  // A count of 2 or more means that a caller of GetTexture() still keeps the picture. It has to
  // keep the shared pointer itself, since a raw one isn't counted.
  bool isShown = mRenderTexCamera->target().use_count() > 1;  // its own one doesn't count
  if (mRenderTexCamera->enabled() != isShown) mRenderTexCamera->setEnabled(isShown);
}

std::shared_ptr<platform::Texture> MGRenderTexCharacter::GetTexture() const {
  return mRenderTexCamera->target();
}

void MGRenderTexCharacter::SetCharacterData(const std::vector<Idol>& idols, const std::string& animname) {
  constexpr int kFilmedLayer = 4;  // only the camera here shows it
  for (auto& idol : idols) {
    if (!idol) {
      // An empty slot keeps the numbers for ShowChar() in step with the list of idols.
      mCharList.emplace_back();
      continue;
    }
    auto body = platform::Node::copy(&idol->node(), &node());
    auto twin = mCharList.emplace_back(body->component<Vexa::Common::SDCharacter>());
    body->setLocalPosition(platform::Vec3(0));
    body->setLocalRotation({1, 0, 0, 0});
    body->setLocalScale(platform::Vec3(1));
    twin->LoadController(animname);
    QRVFW::Common::SetLayerRecrusively(*body, kFilmedLayer);
    if (twin->mCatEyeController) twin->mCatEyeController->CollectMaterials();
    twin->SetSpotLight(1);
    body->setActive(false);
  }
}

void MGRenderTexCharacter::ShowChar(int no, CharReactionType type, int charno,
                                    const std::string& motionname) {
  constexpr int kOwnReactions = 3;  // after those that all share
  // A number out of range, such as -1, hides them all.
  for (int i = 0; i < static_cast<int>(mCharList.size()); ++i)
    if (mCharList[i]) mCharList[i]->node().setActive(i == no);
  bool known = no >= 0 && no < static_cast<int>(mCharList.size());
  auto animator = known && mCharList[no] ? mCharList[no]->mAnimator : nullptr;
  if (!animator) return;
  if (!motionname.empty()) animator->play(motionname);
  // Set before the trigger, so that a transition on "entry" finds the new value. Beyond OK and
  // Good, charno 0 gives 3 and charno 4 gives 7.
  animator->setInteger("reaction", type == CharReactionType::OK     ? 1
                                   : type == CharReactionType::Good ? 2
                                                                    : charno + kOwnReactions);
  animator->setTrigger("entry");
}

}  // namespace Vexa::Scenes::MiniGame::Common
