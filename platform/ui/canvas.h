#pragma once

#include "platform/core/component.h"
#include "platform/core/math.h"

namespace platform {

class Camera;

// What is drawn by one camera in one order. The outermost canvas of a branch fills the screen; one further
// below sorts by its own order, or stays in its parent's when `ownOrder` is off.
class Canvas final : public Component {
 public:
  Canvas();
  MEMBERS(order, ownOrder, camera, planeDistance)

  int sortingOrder() const { return order_; }
  void setSortingOrder(int order);
  bool overridesOrder() const { return ownOrder_; }
  void setOverridesOrder(bool own);
  // Its own, or that of the nearest canvas above that has one.
  Ref<Camera> camera() const;
  Ref<Camera> ownCamera() const { return camera_; }
  void setCamera(const Ref<Camera>& camera);
  float planeDistance() const { return planeDistance_; }
  void setPlaneDistance(float distance) { planeDistance_ = distance; }
  Vec2 size() const;

  // On the object itself or above it; none when there is no canvas.
  static Ref<Canvas> nearest(const Node& node);
  static Ref<Canvas> outermost(const Node& node);
  // Brings sizes, layouts and meshes of everything up to date at once.
  static void updateAll();

  void awake() override;
  void enable() override;
  void disable() override;

 private:
  friend class UiList;
  void fillScreen();

  int order_ = 0;
  bool ownOrder_ = true;
  Ref<Camera> camera_;
  float planeDistance_ = 100;
};

// Fades, blocks or lets through everything on and below its object.
class CanvasGroup final : public Component {
 public:
  CanvasGroup();
  MEMBERS(alpha, interactable, catchesTouches, ignoresParents)

  float alpha() const { return alpha_; }
  void setAlpha(float alpha) { alpha_ = alpha; }
  bool interactable() const { return interactable_; }
  void setInteractable(bool interactable) { interactable_ = interactable; }
  // When off, touches go through to what lies behind.
  bool catchesTouches() const { return catchesTouches_; }
  void setCatchesTouches(bool catches) { catchesTouches_ = catches; }
  // Whether groups further above count as well.
  bool ignoresParents() const { return ignoresParents_; }
  void setIgnoresParents(bool ignores) { ignoresParents_ = ignores; }

  // What all groups on and above an object leave of it.
  static float alphaOf(const Node& node);
  static bool isInteractable(const Node& node);
  static bool catchesTouchesAt(const Node& node);

 private:
  float alpha_ = 1;
  bool interactable_ = true, catchesTouches_ = true, ignoresParents_ = false;
};

}  // namespace platform
