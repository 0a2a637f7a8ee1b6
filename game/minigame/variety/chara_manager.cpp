/*
 * Puts idols into the slots of a stage, moves them about and aims the camera at them. A slot is
 * filled either with a finished figure through SetCharaData or by loading a model through
 * LoadData, and both first add a place to charaObjList. Later calls find an idol by that slot, so
 * slots must be filled in order from 0. Moves act on the place and not on the figure, which stays
 * at its place's origin.
 */
#include "game/minigame/variety/chara_manager.h"

#include "game/chara/sd_character.h"
#include "game/ui/parts/tweens.h"
#include "platform/core/rotation.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::MG02CharaObj)
KNOWN(Vexa::Scenes::MiniGame::MG02::MG02CharaManager)

namespace Vexa::Scenes::MiniGame::MG02 {

using platform::Vec3;

namespace {

const Vec3 kToViewer{0, 180, 0};
constexpr float kRow = 7, kAway = 10.22f;  // where the row of the corners stands, and its way to the camera

}  // namespace

// ---------------------------------------------------------------- filling it

std::shared_ptr<MG02CharacterData> MG02CharaManager::Item(int slot) const {
  return std::dynamic_pointer_cast<MG02CharacterData>(std::shared_ptr(MGCharaManager::Item(slot)));
}

MG02CharaManager::Node MG02CharaManager::GetCharaObj(int slot) const {
  return charaObjList.at(slot)->charaObj;
}

void MG02CharaManager::addPlace(int slot) {
  auto place = node().add<MG02CharaObj>();
  // at() throws when there are more slots than parents in charaParent.
  place->charaObj = charaParent.at(slot);
  place->index = slot;
  charaObjList.push_back(place);
}

void MG02CharaManager::SetCharaData(const Figure& idol, const std::string& controllerPath, int slot) {
  addPlace(slot);
  auto& figure = idol->node();
  figure.setParent(GetCharaObj(slot), false);
  figure.setActive(true);
  // Clears whatever offset, turn or size the figure brought along, so that it stands on its place
  // and faces the viewer.
  figure.setLocalPosition(Vec3(0));
  figure.setLocalRotation(platform::fromDegrees(kToViewer));
  figure.setLocalScale(Vec3(1));
  Item(slot)->mCharaManager = idol;
  if (idol->mAnimator) idol->mAnimator->setController(controllerPath);
}

void MG02CharaManager::LoadData(const std::vector<SDCharacterModelData>& models) {
  for (int slot = 0; auto& model : models) {
    auto idol = std::make_shared<MG02CharacterData>();
    // Set before loading, because LoadSDCharacter hands this number on to the figure.
    idol->mMGCharcterParam->mStandNo = slot;
    AddCharData(idol);
    LoadData(idol, model, slot++);
  }
}

void MG02CharaManager::LoadData(const std::shared_ptr<MG02CharacterData>& idol,
                                const SDCharacterModelData& model, int slot) {
  addPlace(slot);
  idol->LoadSDCharacter(GetCharaObj(slot), model);
}

void MG02CharacterData::LoadSDCharacter(const platform::Ref<platform::Node>& parent,
                                        const SDCharacterModelData& model) {
  auto idol = mCharaManager = Vexa::Common::SDCharacter::Create(parent);
  // Without a figure mCharaManager stays empty, so code that goes through the idols has to check
  // it.
  if (!idol) return;
  idol->node().setLayer(platform::layerByName("SDChara"));
  // Her animator comes with her figure.
  auto loaded = [this, idol] { anim = idol->mAnimator; };
  idol->LoadData(model.modelId, model.charId, mMGCharcterParam->mStandNo, model.controllerName,
                 {idol.get(), loaded});
  charaID = model.charId;
  idol->node().setLocalRotation(platform::fromDegrees(kToViewer));
}

void MG02CharaManager::OnChangeController(const std::string& path) {
  for (auto& idol : mMGCharData)
    if (idol->mCharaManager && idol->mCharaManager->mAnimator)
      idol->mCharaManager->mAnimator->setController(path);
}

void MG02CharaManager::LoadEnd() {
  IsLoadEnd = true;
  LoadFlag = false;
}

void MG02CharaManager::update() {
  // LoadFlag is turned into IsLoadEnd here and cleared, so LoadEnd runs once each time the flag is
  // raised.
  if (LoadFlag) LoadEnd();
}

// ---------------------------------------------------------------- where they stand

void MG02CharaManager::SetCharaObjPosition(int slot, Vec3 position) {
  GetCharaObj(slot)->setPosition(position);
}
void MG02CharaManager::SetCharaObjActive(int slot, bool shown) { GetCharaObj(slot)->setActive(shown); }
void MG02CharaManager::SetAllCharaObjListActive(bool shown) {
  for (auto& place : charaObjList) place->charaObj->setActive(shown);
}

// A smaller row has room at its ends; the full one opens.
void MG02CharaManager::OnStartTransitCornerScene(int slot, bool isPlayer) {
  constexpr int kFull = 5;
  // Between them two places stay free: for whom the host calls, and for whom the player sends.
  constexpr float kSeats[] = {-2.5f, -0.5f, 0.5f, 2.5f};
  int idols = GetCharaCount();
  Vec3 to = (isPlayer ? PlayerSelectPos : MCSelectPos)->localPosition();
  // Moves the target outwards as the row grows: three idols give a factor of 4/3 and four give
  // 5/3, while one or two leave it unchanged.
  if (idols < kFull) to.x *= std::max(1.f, static_cast<float>(idols + 1) / 3);
  walk(slot, to);
  // The others make room only in a full row, and only when the host calls.
  if (idols < kFull || isPlayer) return;
  for (int i = 0, seat = 0; i < idols; ++i) {
    // The walker uses up no seat: when slot 2 goes, slots 0, 1, 3 and 4 take the four seats from
    // left to right. More than five idols would run past the end of kSeats.
    if (i == slot) continue;
    Vec3 place = GetCharaObj(i)->localPosition();
    walk(i, {kSeats[seat++], place.y, place.z});
  }
}

void MG02CharaManager::walk(int slot, Vec3 to) const {
  auto place = GetCharaObj(slot);
  auto way = place->component<uGUITweenPosition>();
  way->setEnabled(false);  // it begins anew, also for who has walked before
  // Starting from the present place lets a walk that is still under way turn without a jump.
  way->_From = place->localPosition();
  way->_To = to;
  way->setEnabled(true);
}

float MG02CharaManager::SeenAt(int slot) const {
  auto place = GetCharaObj(slot);
  auto way = place->component<uGUITweenPosition>();
  // An enabled tween means that she is still walking, so her destination counts.
  Vec3 at = way->enabled() ? way->_To : place->localPosition();
  // Projects her onto the plane of the row as the row's camera sees it. That camera stands at z =
  // 7 - 10.22 = -3.22, so x = 2 at z = 2 lies 5.22 away and appears at 2 * 10.22 / 5.22, about
  // 3.9.
  return at.x * kAway / (kAway + at.z - kRow);
}

void MG02CharaManager::Film(Shot shot) {
  stageCamera->setActive(shot != Shot::None);
  if (shot == Shot::None) return;
  constexpr float kHeight = 0.534f;  // a metre is 208 units wide there
  constexpr float kSeen = 6.2f;      // metres that have room side by side
  if (shot == Shot::Row) return stageCamera->setPosition(Vec3(0, kHeight, kRow - kAway));
  float left = 0, right = 0;
  // The first visible idol sets both ends. Starting from 0 would stretch idols at 4 and 6 to a
  // span from 0 to 6.
  bool isFirst = true;
  for (auto& place : charaObjList) {
    if (!place->charaObj->active()) continue;
    float x = place->charaObj->position().x;
    left = isFirst ? x : std::min(left, x);
    right = isFirst ? x : std::max(right, x);
    isFirst = false;
  }
  // The extra 1 leaves half a metre on each side. Idols from x = 0 to 8 need 9 / 6.2, about 1.45
  // times the distance, with the camera at x = 4; a narrow group never brings it closer than
  // kAway.
  float far = std::max(1.f, (right - left + 1) / kSeen);
  stageCamera->setPosition(Vec3((left + right) / 2, kHeight * far, -kAway * far));
}

}  // namespace Vexa::Scenes::MiniGame::MG02
