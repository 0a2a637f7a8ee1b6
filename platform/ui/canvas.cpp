/*
 * Answers which canvas, camera and group settings count for an object by walking from it up
 * through its parents. What affects the order of drawing is reported to Tree when it is set or
 * when a canvas goes on or off. Groups combine on the way up: opacities multiply, and one group
 * that says no is enough to switch touches or interaction off.
 */
#include "platform/ui/canvas.h"

#include "platform/core/rect.h"
#include "platform/core/tree.h"
#include "platform/render/camera.h"
#include "platform/render/screen.h"
#include "platform/ui/roles.h"
#include "platform/ui/ui_list.h"

KNOWN(platform::Canvas)
KNOWN(platform::CanvasGroup)

namespace platform {

Canvas::Canvas() { role_ = kCanvas; }

void Canvas::awake() {
  if (outermost(node()).get() == this) fillScreen();
}

void Canvas::enable() { Tree::orderChanged(); }
void Canvas::disable() { Tree::orderChanged(); }

void Canvas::fillScreen() {
  if (!node().rect()) node().add<Rect>();
  Rect& rect = *node().rect();
  // A rect that already has the screen's size keeps the anchors it was given.
  if (rect.box().size() == kScreenSize) return;
  rect.setAnchors(Vec2(0.5f), Vec2(0.5f));
  rect.setSizeDelta(kScreenSize);
}

void Canvas::setSortingOrder(int order) {
  // The exchange stores the new order and returns the old one, so setting the same order again
  // reports nothing.
  if (std::exchange(order_, order) != order) Tree::orderChanged();
}

void Canvas::setOverridesOrder(bool own) {
  if (std::exchange(ownOrder_, own) != own) Tree::orderChanged();
}

void Canvas::setCamera(const Ref<Camera>& camera) {
  camera_ = camera;
  Tree::orderChanged();
}

Ref<Camera> Canvas::camera() const {
  if (camera_) return camera_;
  // The search starts at the parent, because from its own node it could find this canvas again and
  // never end. Without a camera on any canvas up to the top the result is null.
  Ref<Node> above = node().parent();
  Ref<Canvas> next = above ? nearest(*above) : nullptr;
  return next ? next->camera() : nullptr;
}

Vec2 Canvas::size() const { return node().rect() ? node().rect()->box().size() : Vec2(0); }

Ref<Canvas> Canvas::nearest(const Node& node) {
  for (const Node* at = &node; at; at = at->parent().get())
    if (auto* canvas = partOf<Canvas>(*at, kCanvas)) return canvas;
  return {};
}

Ref<Canvas> Canvas::outermost(const Node& node) {
  Canvas* last = nullptr;
  for (const Node* at = &node; at; at = at->parent().get())
    if (auto* canvas = partOf<Canvas>(*at, kCanvas)) last = canvas;
  return last;
}

void Canvas::updateAll() { UiList::instance().update(); }

// ---------------------------------------------------------------- CanvasGroup

CanvasGroup::CanvasGroup() { role_ = kCanvasGroup; }

// Calls `look` with each group that counts for the object, from the nearest outwards.
template <class F>
static void eachGroup(const Node& node, F look) {
  for (const Node* at = &node; at; at = at->parent().get())
    if (auto* group = partOf<CanvasGroup>(*at, kCanvasGroup)) {
      // The group is looked at before the walk may stop, so one that ignores its parents still
      // counts itself. With alpha 0.5 inside another 0.5 the result is 0.25, or 0.5 when the inner
      // one ignores parents.
      look(*group);
      if (group->ignoresParents()) return;
    }
}

float CanvasGroup::alphaOf(const Node& node) {
  float alpha = 1;
  eachGroup(node, [&](const CanvasGroup& group) { alpha *= group.alpha(); });
  return alpha;
}

bool CanvasGroup::isInteractable(const Node& node) {
  bool interactable = true;
  eachGroup(node, [&](const CanvasGroup& group) { interactable &= group.interactable(); });
  return interactable;
}

bool CanvasGroup::catchesTouchesAt(const Node& node) {
  bool catches = true;
  eachGroup(node, [&](const CanvasGroup& group) { catches &= group.catchesTouches(); });
  return catches;
}

}  // namespace platform
