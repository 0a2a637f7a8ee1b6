/*
 * Builds a row of framed idols and slides it sideways after the finger. The list creates the
 * frames under CharactersParent, so moving that one node moves them all, and each frame shows what
 * its own camera films. On update the controller turns a held press into endPosition, that into a
 * direction and a step, and then keeps the row inside the play area. The list has to be set up
 * before the controller, which takes the row's place at that moment as its first target.
 */
#include "game/minigame/variety/appeal/frames.h"

#include "framework/ui/manager.h"
#include "game/chara/sd_character.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"
#include "platform/render/texture.h"
#include "platform/ui/events.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::AppealChance::CharaList::MG02CharaFrame)
KNOWN(Vexa::Scenes::MiniGame::MG02::AppealChance::CharaList::MG02CharaFrameList)
KNOWN(Vexa::Scenes::MiniGame::MG02::AppealChance::MG02CharaController)

namespace Vexa::Scenes::MiniGame::MG02::AppealChance {

using platform::Box;
using platform::Ref;
using platform::Vec3;

Box BoxOf(const platform::Node& node) {
  auto* rect = node.rect();
  // The box is relative to the node, so the node's position is added below: a box from x -50 on a
  // node at 300 begins at 250.
  Box box = rect ? rect->box() : Box{};
  Vec3 place = node.position();
  return {place.x + box.x, place.y + box.y, box.width, box.height};
}

// ---------------------------------------------------------------- the frames

namespace CharaList {

void MG02CharaFrame::OnInitialize(const Ref<MG02CharaFrameList>& list, int number) {
  constexpr int kSize = 256, kSamples = 4;
  charaFrameList = list;
  index = number;
  std::string ending = std::to_string(number + 1);
  if (auto found = platform::Node::any("chara_camera_" + ending))
    charaCamera = found->component<platform::Camera>();
  // Without a camera of that number the image keeps what it shows, and destroy has nothing to
  // undo.
  if (charaCamera) {
    auto texture = platform::Texture::makeTarget(kSize, kSize, true, kSamples);
    charaCamera->setTarget(texture);
    charaCamera->setEnabled(true);
    rawImage->setTexture(texture);
  }
  node().setName(node().name() + ending);
}

void MG02CharaFrame::Caught(bool isSpecial) {
  if (frameAnimator) frameAnimator->play(isSpecial ? "special" : "get");
}

void MG02CharaFrame::Paint(int unit) {
  // Unit 3 takes colors[2]; 0 or a number past the last colour leaves the edge as it is.
  if (edge && unit > 0 && unit <= static_cast<int>(colors.size())) edge->setColor(colors[unit - 1]);
}

void MG02CharaFrame::destroy() {
  if (!charaCamera) return;
  // The camera was found by name, not made by the frame, so it is only switched off and parted
  // from the texture.
  charaCamera->setEnabled(false);
  charaCamera->setTarget({});
}

void MG02CharaFrameList::OnInitialize(int count, const Node& playArea) {
  frameNum = count;
  for (int i = 0; i < count; ++i) {
    auto frame = QRVFW::uGUI::Manager::Create<MG02CharaFrame>(FramePath, {.root = CharactersParent});
    if (!frame) break;
    frame->OnInitialize(this, i);
    charFrameList.push_back(frame);
  }
  // The sizes below are read from the first frame, so there must be one.
  if (charFrameList.empty()) return;
  SetParentSize();
  CharaFramPos();
  Vec3 place = CharactersParent->localPosition();
  place.x = playArea->rect()->width() / 2;
  CharactersParent->setLocalPosition(place);
}

float MG02CharaFrameList::frameWidth() const { return charFrameList.front()->Area().rect()->width(); }

void MG02CharaFrameList::SetParentSize() {
  CharactersParent->rect()->setWidth(frameWidth() * static_cast<float>(frameNum));
  CharactersParent->rect()->setHeight(charFrameList.front()->Area().rect()->height());
}

void MG02CharaFrameList::CharaFramPos() {
  float width = frameWidth();
  // Centres the frames on the parent: five of width 200 stand at -400, -200, 0, 200 and 400.
  for (int i = 0; i < static_cast<int>(charFrameList.size()); ++i)
    charFrameList[i]->node().setLocalPosition(
        Vec3(static_cast<float>(i) * width + width * 0.5f * static_cast<float>(1 - frameNum), 0, 0));
}

Ref<MG02CharaFrame> MG02CharaFrameList::GetFrame(int number) const {
  if (!charFrameList.empty()) return charFrameList.at(number);
  platform::Log::warning("charFrameList is NULL.");
  return {};
}

}  // namespace CharaList

// ---------------------------------------------------------------- moving them

void MG02CharaController::OnInitialize(const Ref<MG02CharaManager>& idols, int count, const Node& playArea,
                                       const Ref<AppealChanceManager>& manager) {
  charaManager = idols;
  characterNum = count;
  Base = playArea;
  appealManager = manager;
  if (!controllerCamera) controllerCamera = QRVFW::uGUI::Manager::CameraUI();
  // The target starts where the row stands, so nothing moves before the first input.
  endPosition = charaFrameList->CharactersParent->localPosition();
  charaFrameList->SetCharaController(this);
  initialized = true;
}

void MG02CharaController::update() {
  if (!initialized) return;
  using platform::Input;
  if (Input::pointerDown()) {
    auto hits = platform::EventSystem::hitTest(Input::pointer());
    // Decided only at the moment of the press, by the first hit; the hold then lasts until
    // release, even when the finger leaves the row.
    holding = !hits.empty() && hits.front().node->layer() == SDCHARCTER;
  }
  if (!Input::pointerHeld()) holding = false;
  if (holding) SetEndPosition();
  CalcVector();
  MoveCharacter();
  StopMove();
}

void MG02CharaController::SetEndPosition() {
  platform::Vec2 finger = platform::Input::pointer();
  Vec3 place = charaFrameList->CharactersParent->localPosition();
  // The finger's share of the camera's view becomes the same share of the play area: 0.25 of a
  // width of 1000 is 250.
  float share = controllerCamera->screenToViewport(Vec3(finger, 0)).x;
  endPosition = Vec3(share * Base->rect()->width(), place.y, place.z);
}

void MG02CharaController::CalcVector() {
  Vec3 way = endPosition - charaFrameList->CharactersParent->localPosition();
  // A zero vector has no direction, and normalizing it would divide by zero.
  moveVec = way == Vec3(0) ? way : glm::normalize(way);
  for (auto& idol : charaManager->mMGCharData)
    if (idol->mCharaManager && idol->mCharaManager->mAnimator)
      idol->mCharaManager->mAnimator->setBool("Run", moveVec.x != 0);
}

void MG02CharaController::MoveCharacter() {
  auto& moved = *charaFrameList->CharactersParent;
  float step = moveSpeed * platform::Clock::delta() * moveVec.x;
  Vec3 place = moved.localPosition();
  place.x += step;
  // A step that would reach or pass the target ends exactly on it, or the row would swing around
  // it. At 8000 units a second, a frame of 1/60 second moves about 133 units.
  bool isThere = step >= 0 ? place.x >= endPosition.x : place.x <= endPosition.x;
  moved.setLocalPosition(isThere ? endPosition : place);
}

// It stays in the play area, and aims at no place beyond it.
void MG02CharaController::StopMove() {
  auto& moved = *charaFrameList->CharactersParent;
  // The parent's x is the row's middle: with a half of 300 and an area of 1000 it stays between
  // 300 and 700.
  float half = row().width() / 2, area = Base->rect()->width();
  Vec3 place = moved.localPosition();
  if (place.x - half < 0)
    place.x = half;
  else if (place.x + half > area)
    place.x = area - half;
  else
    return;
  moved.setLocalPosition(place);
  // The target comes back too, or the row would go on pushing against the edge after the finger is
  // lifted.
  endPosition.x = place.x;
}

void MG02CharaController::MoveCharacters(int direction) {
  constexpr float kStep = 1 / 30.f;  // of a second
  if (!initialized) return;
  // Shifts the target and not the row, by about 267 units at speed 8000; the next updates carry
  // the row there.
  endPosition.x += static_cast<float>(direction) * moveSpeed * kStep;
}

}  // namespace Vexa::Scenes::MiniGame::MG02::AppealChance
