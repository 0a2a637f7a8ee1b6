#pragma once

#include "platform/animation/tween.h"
#include "platform/core/content_event.h"
#include "platform/ui/canvas.h"
#include "platform/ui/events.h"
#include "platform/ui/graphic.h"
#include "platform/ui/sprite.h"

namespace platform {

// What a finger can press. It shows whether it is held or can't be used: by other sprites where it has
// them, and by giving way a little under the finger.
class Selectable : public Component, public PointerDownHandler, public PointerUpHandler {
 public:
  MEMBERS(interactable, target, pressedSprite, disabledSprite, pressedScale, disabledColor, words)

  bool interactable() const { return interactable_; }
  void setInteractable(bool interactable);
  // Its own switch, and no canvas group above forbids it.
  bool isInteractable() const;
  // The graphic that shows its state; its own object's when none is given.
  Ref<Graphic> targetGraphic() const { return target_; }
  void setTargetGraphic(const Ref<Graphic>& graphic) { target_ = graphic; }
  bool pressed() const { return pressed_; }

  void awake() override;
  void enable() override { show(); }
  void disable() override;
  void update() override;
  void onPointerDown(PointerEvent& event) override;
  void onPointerUp(PointerEvent& event) override;

 protected:
  // Looks as its state demands.
  virtual void show();

  bool interactable_ = true;
  float pressedScale_ = 0.96f;  // 1 for what a finger moves

 private:
  void scaleTo(float factor);
  void takeFace(const std::shared_ptr<Sprite>& face);

  Ref<Graphic> target_;
  Ref<CanvasGroup> words_;  // fade as well while it can't be used
  std::shared_ptr<Sprite> pressedSprite_, disabledSprite_, normalSprite_;
  Color disabledColor_{1, 1, 1, 0.5f}, normalColor_;
  Vec3 normalScale_{1};
  Ref<Tween> scaling_;
  bool pressed_ = false, shownUsable_ = true;
};

}  // namespace platform
