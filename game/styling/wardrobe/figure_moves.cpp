/*
 * Turns taps and drags into movements of the idol and switches the page to and from taking photos.
 * webcam_move_mode decides what a drag does: outside photos it is NONE and a drag only turns her,
 * while in photo mode it changes between MOVE and ROTATE.
 */
#include "game/styling/wardrobe/avatar_view.h"

// What fingers do to the idol in the booth, and how she is put into a photo.

namespace Vexa::Scenes::StylingAvatar::UI {

using platform::Vec3;

void AvatarView::tapFigure() {
  if (webcam_move_mode == MoveMode::NONE) content.booth->idol()->SetAnimTrigger("tap");
}

void AvatarView::dragFigure(platform::Vec2 way) {
  constexpr float kTurn = -0.5f, kGrow = 0.005f, kSmallest = 0.5f, kLargest = 2.5f;
  auto& figure = *content.sdCharaBase;
  // Moving shifts the node that holds the booth and returns at once, so she isn't turned as well.
  if (webcam_move_mode == MoveMode::MOVE)
    return figure.setLocalPosition(figure.localPosition() + Vec3(way, 0));
  content.booth->idol()->AddRotation(0, way.x * kTurn, 0);
  if (webcam_move_mode != MoveMode::ROTATE) return;
  // Dragging up by 100 from scale 1 gives 1 + 100 * 0.005 = 1.5; the result stays between 0.5 and
  // 2.5. The y scale serves for both axes, which keeps her proportions.
  float scale = std::clamp(figure.localScale().y + way.y * kGrow, kSmallest, kLargest);
  figure.setLocalScale({scale, scale, 1});
}

// ---------------------------------------------------------------- photos

namespace {

void name(const AvatarView::Button& button, const char* label) {
  if (button) button->SetOneLineLabel(label);
}
void show(const std::vector<platform::Ref<platform::Node>>& nodes, bool isShown) {
  for (auto& node : nodes) node->setActive(isShown);
}

}  // namespace

void AvatarView::OnSwitchWebcam() {
  webcam_mode = !webcam_mode;
  webcam_move_mode = webcam_mode ? MoveMode::MOVE : MoveMode::NONE;
  onSwitchWebcam(webcam_mode);
  name(btnSwitchWebcamView, webcam_mode ? "もどる" : "ちび撮り");
  if (webcam_mode) {
    name(btnControllWebcamView, "移動");
  } else {
    // Photos move and scale this node, so it is put back for the normal page.
    content.sdCharaBase->setLocalPosition(Vec3(0));
    content.sdCharaBase->setLocalScale(Vec3(1));
  }
  show(content.enableWebcamObj, webcam_mode);
  show(content.disableWebcamObj, !webcam_mode);
  content.unOwnedObj->setActive(!webcam_mode && avatarList.listCount() == 0);
}

void AvatarView::OnControllWebcam() {
  auto next = static_cast<MoveMode>(static_cast<int>(webcam_move_mode) + 1);
  // MOVE leads to ROTATE, and ROTATE + 1 is MAX, which wraps to MOVE. NONE is skipped, as it
  // belongs to the page without the camera.
  webcam_move_mode = next == MoveMode::MAX ? MoveMode::MOVE : next;
  name(btnControllWebcamView, webcam_move_mode == MoveMode::MOVE ? "移動" : "回転・拡大");
}

void AvatarView::OnDispWebcam() {
  webcam_disp = !webcam_disp;
  content.btnWebcamBase->setActive(webcam_disp);
  show(content.enableWebcamObj, webcam_disp);
  content.maskDispWebcam->setActive(!webcam_disp);
}

}  // namespace Vexa::Scenes::StylingAvatar::UI
