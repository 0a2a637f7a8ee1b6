/*
 * Lets requests fall at random intervals and counts them until none is left. The manager creates
 * and moves them, while each request looks for the frames it overlaps and reports the nearest
 * through its callback. The manager then removes the request, raises the slider and tells the
 * game. A request's number is its position in requestItem, and its slot is emptied but never
 * erased, so the numbers stay valid.
 */
#include "game/minigame/variety/appeal/requests.h"

#include "game/common/sound.h"
#include "game/minigame/variety/appeal/catching.h"
#include "platform/core/clock.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::AppealChance::Item::Item)
KNOWN(Vexa::Scenes::MiniGame::MG02::AppealChance::Item::ItemManager)

namespace Vexa::Scenes::MiniGame::MG02::AppealChance::Item {

using platform::Box;
using platform::Random;
using platform::Ref;
using platform::Vec2;
using platform::Vec3;

// ---------------------------------------------------------------- one of them

void Item::OnInitialize(const Ref<ItemManager>& manager, bool special, const Picture& sprite, float speed,
                        int wish, int number, GetAction caught) {
  itemManager = manager;
  isSpecial = special;
  if (sprite && picture) picture->setSprite(sprite);
  fallenSpeed = speed;
  animId = wish;
  index = number;
  onGetAction = std::move(caught);
}

void Item::FallItem() {
  SetPosition(node().localPosition() - Vec3(0, fallenSpeed * platform::Clock::delta(), 0));
}

void Item::update() {
  // Before OnInitialize there is neither a manager nor a callback to use.
  if (index < 0) return;
  touch();
  CheckNearestChara();
  // The exchange clears the hit as it is reported, so the same touch is not passed on again.
  if (charaIndex >= 0) onGetAction(animId, std::exchange(charaIndex, -1), index, isSpecial);
  DeleteMe();
}

void Item::DeleteMe() {
  constexpr float kOut = -470;
  if (node().localPosition().y <= kOut) itemManager->OnItemDelete(index);
}

void Item::touch() {
  Box own = BoxOf(node());
  for (auto& frame : itemManager->Frames()->charFrameList) {
    Box other = BoxOf(frame->Area());
    // Boxes that merely share an edge do not touch. A request between two neighbours can hit both,
    // which is why the hits are gathered first.
    if (own.x < other.right() && other.x < own.right() && own.y < other.top() && other.y < own.top())
      hitCharaList.push_back({&frame->node(), frame->GetIndex()});
  }
}

void Item::CheckNearestChara() {
  auto distance = [this](const HitCharacter& hit) {
    Vec2 way = hit.charaObj->position() - node().position();
    // The squared distance is enough to compare: an offset of (30, 40) gives 2500 and beats (60,
    // 0) with 3600. On a tie the earlier frame wins.
    return glm::dot(way, way);
  };
  auto nearest = std::ranges::min_element(hitCharaList, {}, distance);
  if (nearest != hitCharaList.end()) charaIndex = nearest->charaIndex;
  hitCharaList.clear();
}

// ---------------------------------------------------------------- all of them

void ItemManager::OnInitialize(const Ref<AppealChanceManager>& manager, const Ref<platform::Slider>& slider) {
  appealManager = manager;
  devSlider = slider;
  devSlider->setRange(0, static_cast<float>(itemNum));
  devSlider->setValue(0);
  OnInitialize();
}

const Ref<CharaList::MG02CharaFrameList>& ItemManager::Frames() const {
  return appealManager->charaFrameList;
}

void ItemManager::update() {
  // Stopped time holds the fall, the countdown and the check for the end alike.
  if (!appealManager || appealManager->GetTimeStop()) return;
  reloadTime -= platform::Clock::delta();
  FallItems();
  if (reloadTime <= 0 && totalAppNum < itemNum + specialItemNum) ItemReload();
  // Counts caught and missed requests together, so the end waits until the last one has left.
  if (deleteNum >= itemNum + specialItemNum) isFinish = true;
}

void ItemManager::FallItems() {
  for (auto& request : requestItem)
    if (request) request->FallItem();
}

void ItemManager::ItemReload() {
  constexpr int kEach = 10, kWidest = 600, kSpread = 50;
  // About one in ten is a wish while both kinds remain. Once the normal ones are used up the rest
  // are wishes, and once the wishes are used up the rest are normal.
  bool isSpecial = appearanceSpecialNum < specialItemNum &&
                   (appearanceNormalNum >= itemNum || Random::range(0, 100) % kEach == 0);
  auto request = platform::Node::copy(isSpecial ? specialItem : normalItem, &node())->component<Item>();
  int wish = isSpecial && !sprites.empty() ? Random::range(0, static_cast<int>(sprites.size())) : -1;
  ++(isSpecial ? appearanceSpecialNum : appearanceNormalNum);
  float speed = baseSpeed + Random::range(0.f, static_cast<float>(kSpread));
  requestItem.push_back(request);
  auto caught = [this](auto... what) { this->caught(what...); };
  // Pictures count from 0 but wishes from 1: sprites[2] goes out as wish 3. A request without a
  // picture from the list carries -1.
  request->OnInitialize(this, isSpecial, wish < 0 ? nullptr : sprites[wish], speed, wish < 0 ? -1 : wish + 1,
                        totalAppNum, caught);
  Vec3 place = request->node().localPosition();
  // Only x is drawn anew; the height stays that of the copied template.
  place.x = static_cast<float>(Random::range(-kWidest, kWidest));
  request->SetPosition(place);
  ++totalAppNum;
  reloadTime = Random::range(minReloadTime, maxReloadTime);
}

void ItemManager::PassionUp(int, int, bool) { devSlider->setValue(static_cast<float>(++getNum)); }

void ItemManager::caught(int animId, int frame, int number, bool isSpecial) {
  // Only the first removal succeeds, so a request that is already gone cannot score.
  if (!OnItemDelete(number)) return;
  PassionUp(animId, number, isSpecial);
  getSpecialNum += isSpecial;
  appealManager->OnCaught(animId, frame, isSpecial);
}

bool ItemManager::OnItemDelete(int number) {
  // The slot is emptied before the node goes, so a second call for this number returns false and
  // deleteNum rises once per request.
  auto request = std::exchange(requestItem.at(number), nullptr);
  if (!request) return false;
  request->node().remove();
  ++deleteNum;
  return true;
}

}  // namespace Vexa::Scenes::MiniGame::MG02::AppealChance::Item
