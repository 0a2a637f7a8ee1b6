/*
 * Keeps a list of idols and one base node that they hang below between screens. The calls for all
 * of them skip empty places, so positions in the list stay meaningful. SetSDCharData comes first,
 * ResetPearent brings the idols back from a stage, and Dispose ends it.
 */
#include "game/chara/sd_chara_common_data.h"

#include "game/chara/cat_eye_controller.h"
#include "game/chara/sd_character.h"

namespace Vexa::Common {

using platform::Node;
using platform::Vec3;

void SDCharaCommonData::SetSDCharData(std::vector<Idol> _charaDataAry) {
  // The base is made once and serves later lists too, until Dispose.
  if (!SDCharaModelBase) SDCharaModelBase = Node::create("CommonSDCharaBase", Node::any("Context"));
  SDCharaDataAry = std::move(_charaDataAry);
  for (auto& idol : SDCharaDataAry)
    if (idol) idol->node().setParent(SDCharaModelBase);
}

void SDCharaCommonData::ResetPearent() {
  for (auto& idol : SDCharaDataAry) {
    if (!idol) continue;
    Node& node = idol->node();
    node.setParent(SDCharaModelBase, false);
    if (idol->mBase) idol->mBase->setActive(true);
    node.setPosition(Vec3(0));
    // The quaternion's w comes first, so this is no rotation.
    node.setRotation({1, 0, 0, 0});
    node.setLocalScale(Vec3(1));
  }
}

void SDCharaCommonData::ActiveAll() {
  for (auto& idol : SDCharaDataAry) {
    if (!idol) continue;
    idol->node().setActive(true);
    // A figure's base is switched apart from her node, so both must be on.
    if (idol->mBase) idol->mBase->setActive(true);
  }
}

void SDCharaCommonData::ChangeEmotionAll(int _type) {
  for (auto& idol : SDCharaDataAry)
    if (idol) idol->ChangeEmotion(_type);
}

void SDCharaCommonData::ChangeLowTension(bool _onLowTension) {
  for (auto& idol : SDCharaDataAry)
    if (idol) idol->SetLowTenstion(_onLowTension);
}

void SDCharaCommonData::Dispose() {
  SDCharaDataAry.clear();
  if (SDCharaModelBase) SDCharaModelBase->remove();
  // Without this, the next SetSDCharData would not make a new base.
  SDCharaModelBase = nullptr;
}

}  // namespace Vexa::Common
