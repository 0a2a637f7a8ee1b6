#include "platform/ui/controls/selectable.h"

#include "platform/ui/image.h"

namespace platform {

void Selectable::awake() {
  if (!target_) target_ = component<Graphic>();
  if (!target_) return;
  normalColor_ = target_->color();
  if (auto image = target_.as<Image>()) normalSprite_ = image->sprite();
}

void Selectable::setInteractable(bool interactable) {
  interactable_ = interactable;
  show();
}

bool Selectable::isInteractable() const { return interactable_ && CanvasGroup::isInteractable(node()); }

// A group above may have been switched since the last frame.
void Selectable::update() {
  if (shownUsable_ != isInteractable()) show();
}

void Selectable::onPointerDown(PointerEvent&) {
  if (!isInteractable() || pressed_) return;
  pressed_ = true;
  if (scaling_) scaling_->finish();  // it was still coming up from the last press
  normalScale_ = node().localScale();
  scaleTo(pressedScale_);
  show();
}

void Selectable::onPointerUp(PointerEvent&) {
  if (!std::exchange(pressed_, false)) return;
  scaleTo(1);
  show();
}

void Selectable::disable() {
  bool scaled = std::exchange(pressed_, false) || scaling_;
  if (scaling_) scaling_->stop();
  if (scaled && pressedScale_ != 1) node().setLocalScale(normalScale_);
}

void Selectable::scaleTo(float factor) {
  if (pressedScale_ == 1) return;
  float now = normalScale_.x != 0 ? node().localScale().x / normalScale_.x : 1;
  if (scaling_) scaling_->stop();
  scaling_ = Tween::value(&node(), now, factor, {.seconds = 0.08f, .unscaled = true},
                          {this, [this](float scale) { node().setLocalScale(normalScale_ * scale); }});
}

void Selectable::show() {
  if (!target_) return;
  bool usable = isInteractable();
  if (auto image = target_.as<Image>(); image && (pressedSprite_ || disabledSprite_)) {
    takeFace(image->sprite());
    auto& other = usable ? pressedSprite_ : disabledSprite_;
    image->setSprite(other && (pressed_ || !usable) ? other : normalSprite_);
  }
  if (usable == std::exchange(shownUsable_, usable)) return;
  if (words_) words_->setAlpha(usable ? 1 : disabledColor_.a);
  if (disabledSprite_) return;
  // Without a sprite for it, the graphic fades; colours that code gave it meanwhile are kept.
  if (!usable) normalColor_ = target_->color();
  Color faded{normalColor_.r * disabledColor_.r, normalColor_.g * disabledColor_.g,
              normalColor_.b * disabledColor_.b, normalColor_.a * disabledColor_.a};
  target_->setColor(usable ? normalColor_ : faded);
}

// Code may have given it another face since, which brings its own pressed form.
void Selectable::takeFace(const std::shared_ptr<Sprite>& face) {
  if (face == normalSprite_ || face == pressedSprite_ || face == disabledSprite_) return;
  normalSprite_ = face;
  std::string pressed = face ? face->name + "_pressed" : "";
  if (pressedSprite_ && Sprite::exists(pressed)) pressedSprite_ = Sprite::get(pressed);
}

}  // namespace platform
