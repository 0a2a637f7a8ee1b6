/*
 * Turns the flat lists of UiList into calls of the renderer, once for each camera, and finds which
 * graphics lie under a point of the screen. Both begin with refresh() and refreshAbove(), since
 * the indexes, opacities and clip areas they read hold good only after these. Drawing takes what
 * stands outside of canvases first and then the canvases' graphics in list order; the hit test
 * walks the same list backwards. EventSystem's conversions between the screen and a node close the
 * file.
 */
#include "platform/core/rect.h"
#include "platform/core/tree.h"
#include "platform/render/camera.h"
#include "platform/render/renderer.h"
#include "platform/ui/canvas.h"
#include "platform/ui/graphic.h"
#include "platform/ui/mask.h"
#include "platform/ui/ui_list.h"

namespace platform {
namespace {

const Drawer kDrawer(0, [](const Camera& camera) { UiList::instance().draw(camera); });

// Scales the top byte and keeps the lower three: 0x80FFFFFF at 128 gives 128 * 128 / 255 = 64, so
// 0x40FFFFFF. An alpha above 255 could overflow the byte.
std::uint32_t fade(std::uint32_t color, std::uint32_t alpha) {
  return (color & 0xFFFFFF) | (color >> 24) * alpha / 255 << 24;
}

}  // namespace

// One pass from front to back is enough: collect() appends a group or mask before those below it,
// so the entry that an index above points to already has this frame's values.
void UiList::refreshAbove() {
  mainCamera_ = Camera::main().get();
  for (Group& group : groups_) {
    const Group* above = group.above < 0 || group.group->ignoresParents() ? nullptr : &groups_[group.above];
    bool counts = group.group->isActive();
    // An inactive group counts as absent: it hands on what is above it, even when it is set to
    // ignore its parents.
    if (!counts && group.above >= 0) above = &groups_[group.above];
    group.alpha = (counts ? group.group->alpha() : 1) * (above ? above->alpha : 1);
    group.catches = (!counts || group.group->catchesTouches()) && (!above || above->catches);
  }
  for (Masked& masked : masks_) {
    // A mask that is inactive or has no rectangle passes on the area from above unchanged.
    masked.area = masked.above < 0 ? Clip() : masks_[masked.above].area;
    if (masked.mask->isActive() && masked.mask->node().rect()) masked.area = masked.mask->within(masked.area);
  }
}

void UiList::draw(const Camera& camera) {
  refresh();
  refreshAbove();
  drawWorld(camera);
  for (std::size_t i = inWorld_; i < shown_.size(); ++i) {
    const Shown& shown = shown_[i];
    if (!isDrawn(shown, camera)) continue;
    // Neighbouring bodies of the same mask and tint gather in bodies_ and become one picture. A
    // mesh ends such a run before it is drawn itself, or it would end up beneath bodies that come
    // earlier in the order.
    if (shown.graphic->hasBody()) {
      if (!bodies_.empty() && !isLike(*bodies_.back(), shown)) drawPicture(camera);
      bodies_.push_back(&shown);
    } else {
      if (!bodies_.empty()) drawPicture(camera);
      drawMesh(shown);
    }
  }
  if (!bodies_.empty()) drawPicture(camera);
}

bool UiList::isDrawn(const Shown& shown, const Camera& camera) const {
  // A mask may hide the graphic on its own object; graphics below it have entries of their own and
  // aren't affected by this check.
  return isSeenBy(shown, camera) && shown.graphic->isActive() && opacityOf(shown) > 0 &&
         !(shown.mask && shown.mask->isActive() && !shown.mask->showsGraphic());
}

float UiList::opacityOf(const Shown& shown) const {
  // The cap comes after the multiplication, so a group at 2 above one at 0.5 gives 1, not 0.5.
  return shown.above.group < 0 ? 1 : std::min(groups_[shown.above.group].alpha, 1.f);
}

Clip UiList::areaOf(const Shown& shown) const {
  return shown.above.mask < 0 ? Clip() : masks_[shown.above.mask].area;
}

void UiList::drawMesh(const Shown& shown) const {
  const std::vector<Vertex>& vertices = shown.graphic->mesh().vertices;
  if (vertices.empty()) return;
  auto placed = Renderer::add(shown.graphic->texture(), shown.graphic->material().get(), vertices.size(),
                              areaOf(shown));
  const Mat4& matrix = shown.graphic->node().matrix();
  Vec3 right = matrix[0], up = matrix[1], forward = matrix[2], origin = matrix[3];
  // Callers have been through isDrawn(), so the opacity is above zero here and the cast gets no
  // negative number; 0.5 becomes 128.
  auto opacity = static_cast<std::uint32_t>(opacityOf(shown) * 255 + 0.5f);
  for (std::size_t i = 0; i < vertices.size(); ++i) {
    const Vertex& vertex = vertices[i];
    placed[i] = {origin + right * vertex.place.x + up * vertex.place.y + forward * vertex.place.z, vertex.uv,
                 opacity == 255 ? vertex.color : fade(vertex.color, opacity)};
  }
}

// ---------------------------------------------------------------- bodies

std::uint32_t UiList::tintOf(const Shown& shown) const {
  return fade(packColor(shown.graphic->color()), static_cast<std::uint32_t>(opacityOf(shown) * 255 + 0.5f));
}

// Whether two bodies can be parts of one picture.
bool UiList::isLike(const Shown& a, const Shown& b) const {
  return a.above.mask == b.above.mask && tintOf(a) == tintOf(b);
}

void UiList::drawPicture(const Camera& camera) {
  // Empties bodies_ first, so that the caller can start the next run right after this.
  std::vector<const Shown*> bodies = std::exchange(bodies_, {});
  std::vector<Vec4> reach;
  for (const Shown* shown : bodies) shown->graphic->tellReach(reach);
  Renderer::beginPicture(reach);
  // All opaque parts come before any see-through one, across the bodies and not body by body, so
  // that what shines through is already there.
  for (auto pass : {Graphic::Pass::Opaque, Graphic::Pass::SeeThrough})
    for (const Shown* shown : bodies) drawBody(*shown, pass, camera);
  // Clip area and tint apply to the picture as a whole. The first body can speak for the rest
  // because isLike() let only equal ones join.
  Renderer::endPicture(areaOf(*bodies.front()), tintOf(*bodies.front()));
}

void UiList::drawBody(const Shown& shown, Graphic::Pass pass, const Camera& camera) {
  guarded([&] { shown.graphic->drawBody(pass, camera); }, "the drawing", *shown.graphic);
}

// What stands outside of canvases: first the solid bodies, then all else by its order and from far to near,
// hidden by them.
void UiList::drawWorld(const Camera& camera) {
  struct Seen {
    const Shown* shown;
    float distance;
    bool hasBody, fades;
  };
  std::vector<Seen> all;
  std::vector<Vec4> reach;
  Vec3 forward = camera.node().rotation() * Vec3(0, 0, 1);
  bool bodies = false;
  for (std::size_t i = 0; i < inWorld_; ++i) {
    const Shown& shown = shown_[i];
    if (!isDrawn(shown, camera)) continue;
    bool hasBody = shown.graphic->hasBody();
    if (!hasBody && shown.graphic->mesh().vertices.empty()) continue;
    reach.clear();
    shown.graphic->tellReach(reach);
    if (!Renderer::isSeen(reach)) continue;  // who films a portrait may stand beside a whole stage
    bodies |= hasBody;
    // The distance runs along the viewing direction. The camera's own position isn't subtracted,
    // as that would shift all distances alike and leave the sorting as it is.
    all.push_back({&shown, glm::dot(forward, shown.graphic->node().position()), hasBody,
                   hasBody && tintOf(shown) != 0xFFFFFFFF});
  }
  if (all.empty()) return;
  // Lower orders come first and, within one order, the farther ones; being stable, the sort leaves
  // ties in tree order.
  std::ranges::stable_sort(all, [](const Seen& a, const Seen& b) {
    int first = a.shown->above.order, second = b.shown->above.order;
    return first != second ? first < second : a.distance > b.distance;
  });

  bool smooths = bodies && Renderer::hasHardEdges();
  if (smooths) Renderer::beginPicture({});
  for (const Seen& seen : all)
    if (seen.hasBody && !seen.fades) drawBody(*seen.shown, Graphic::Pass::Opaque, camera);
  if (bodies) Renderer::setHidden(true);
  // Meshes, fading bodies and the see-through parts of solid ones take turns in sorted order, so
  // that the nearer blends over the farther.
  for (const Seen& seen : all) {
    if (!seen.hasBody) {
      drawMesh(*seen.shown);
    } else if (seen.fades) {
      // A fading body gets a picture to itself, where both its passes run before the tint is
      // applied.
      bodies_ = {seen.shown};
      drawPicture(camera);
    } else {
      drawBody(*seen.shown, Graphic::Pass::SeeThrough, camera);
    }
  }
  // Without this, the canvases that draw() goes on to would be hidden by bodies of the world too.
  Renderer::setHidden(false);
  if (smooths) Renderer::endPicture();
}

// A canvas is seen by its own camera, or the main one; what stands outside of any by those that show its
// layer.
bool UiList::isSeenBy(const Shown& shown, const Camera& camera) const {
  // Without a main camera the pointer is null and equals no camera's address, so a canvas that
  // names none isn't shown.
  if (shown.above.canvas) return (shown.above.camera ? shown.above.camera : mainCamera_) == &camera;
  return camera.shows(shown.graphic->node().layer());
}

// ---------------------------------------------------------------- touches

std::vector<Hit> UiList::hitTest(Vec2 screenPoint) {
  refresh();
  refreshAbove();
  std::vector<Hit> hits;
  std::vector<Ref<Camera>> cameras = Camera::all();
  // What is drawn last lies on top, hence both walks go backwards. Graphics outside of canvases
  // are passed over.
  for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera)
    for (auto shown = shown_.rbegin(); shown != shown_.rend(); ++shown) {
      Graphic& graphic = *shown->graphic;
      if (!shown->above.canvas || !isSeenBy(*shown, **camera) || !graphic.touchable() || !graphic.isActive())
        continue;
      if (shown->above.group >= 0 && !groups_[shown->above.group].catches) continue;
      Vec2 local;
      Rect* rect = graphic.node().rect();
      if (!rect || !EventSystem::localPoint(graphic.node(), screenPoint, camera->get(), local)) continue;
      if (!rect->box().contains(local)) continue;
      if (shown->above.mask >= 0 &&
          !masks_[shown->above.mask].area.contains(graphic.node().toWorld({local, 0})))
        continue;
      if (graphic.isTouchValid(screenPoint, camera->get()))
        hits.push_back({&graphic.node(), &graphic, *camera});
    }
  return hits;
}

Vec2 EventSystem::screenPoint(const Node& node) {
  auto canvas = Canvas::nearest(node);
  Ref<Camera> camera = canvas ? canvas->camera() : nullptr;
  if (!camera) camera = Camera::main();
  Rect* rect = node.rect();
  // The box starts at a corner, so half its size leads to the centre: a corner at (-50, -25) and a
  // size of 100 by 50 give (0, 0). A node without a rectangle is taken at its origin.
  Vec2 centre = rect ? Vec2(rect->box().x, rect->box().y) + rect->box().size() / 2.f : Vec2(0);
  return camera ? Vec2(camera->worldToScreen(node.toWorld({centre, 0}))) : Vec2(0);
}

// Meets the ray through the screen point with the node's plane. For a plane at z = 10 and a ray
// from z = 0 along z, the normal is (0, 0, 1), towards is 1 and the distance 10. The result in
// local counts only when true is returned, as it is written before the last check.
bool EventSystem::localPoint(const Node& node, Vec2 screenPoint, const Camera* camera, Vec2& local) {
  if (!camera) return false;
  Camera::Ray ray = camera->ray(screenPoint);
  const Mat4& matrix = node.matrix();
  Vec3 normal = glm::cross(Vec3(matrix[0]), Vec3(matrix[1]));
  float towards = glm::dot(normal, ray.direction);
  // The limit grows with the normal, so a tiny scale isn't taken for a ray along the plane. A
  // normal of zero needs its own test, since 0 < 0 is false.
  if (std::abs(towards) < 1e-6f * glm::length(normal) || normal == Vec3(0)) return false;
  float distance = glm::dot(normal, Vec3(matrix[3]) - ray.origin) / towards;
  local = Vec2(node.toLocal(ray.origin + ray.direction * distance));
  return std::isfinite(local.x) && std::isfinite(local.y);
}

}  // namespace platform
