/*
 * Keeps the flat lists of visible UI objects in step with the tree and, in the loop's layout
 * phase, settles sizes, layouts and meshes. refresh() collects the active nodes anew when the
 * tree's version has moved. update() repeats collecting, resize notices and layouts until they
 * come to rest, and only then builds meshes, which depend on the final sizes. The lists hold bare
 * pointers into the tree, so refresh() has to come before they are read.
 */
#include "platform/ui/ui_list.h"

#include "platform/core/rect.h"
#include "platform/core/tree.h"
#include "platform/ui/canvas.h"
#include "platform/ui/glyph_texture.h"
#include "platform/ui/layout_pass.h"
#include "platform/ui/mask.h"
#include "platform/ui/roles.h"

namespace platform {
namespace {

const LoopStep kLayout(Phase::Layout, 0, [] { UiList::instance().update(); });

}  // namespace

UiList& UiList::instance() {
  // Never destroyed, so it can still be used while other static objects are torn down at exit.
  static UiList& list = *new UiList;
  return list;
}

// ---------------------------------------------------------------- the lists

void UiList::refresh() {
  // version_ starts at 0, which could equal the tree's own; filled_ makes sure that the first call
  // collects.
  if (filled_ && version_ == Tree::version()) return;
  places_.clear(), groups_.clear(), masks_.clear(), shown_.clear(), layouts_.clear();
  for (Node* top : Tree::top())
    if (top->active()) collect(*top, {});
  // World graphics move to the front in tree order. The rest is sorted by order, and stably, so of
  // equal ones the later in the tree stays on top.
  auto world = std::stable_partition(shown_.begin(), shown_.end(),
                                     [](const Shown& shown) { return !shown.above.canvas; });
  inWorld_ = static_cast<std::size_t>(world - shown_.begin());
  std::stable_sort(world, shown_.end(),
                   [](const Shown& a, const Shown& b) { return a.above.order < b.above.order; });
  version_ = Tree::version(), filled_ = true;
}

void UiList::collect(Node& node, Above above) {
  Graphic* graphic = nullptr;
  RectMask* mask = nullptr;
  for (auto& component : node.allComponents()) {
    if (component->removed()) continue;
    switch (component->role()) {
      case kGraphic: graphic = static_cast<Graphic*>(component.get()); break;
      case kMask: mask = static_cast<RectMask*>(component.get()); break;
      case kCanvas: {
        auto* canvas = static_cast<Canvas*>(component.get());
        if (!canvas->enabled()) return;  // nothing below it is shown
        if (!above.canvas && node.rect()) canvas->fillScreen();
        if (!above.canvas || canvas->overridesOrder()) above.order = canvas->sortingOrder();
        above.canvas = canvas;
        if (canvas->camera_) above.camera = canvas->camera_.get();
        break;
      }
      case kCanvasGroup:
        // The 1 and true are placeholders until refreshAbove() fills them in.
        groups_.push_back({static_cast<CanvasGroup*>(component.get()), above.group, 1, true});
        above.group = static_cast<int>(groups_.size()) - 1;
        break;
      case kLayoutGroup:
        if (LayoutPass::childrenChanged(static_cast<LayoutGroup&>(*component))) LayoutPass::mark(node);
        [[fallthrough]];
      case kContentFitter: layouts_.push_back(static_cast<LayoutController*>(component.get())); break;
      default: break;
    }
  }
  // One version behind, so that tellResizes() looks at a newly listed node at least once.
  if (node.rect()) places_.push_back({&node, node.placeVersion() - 1});
  // Kept from before the mask is added: a mask clips what is below it, but its own graphic only if
  // clipsItself() says so.
  Above own = above;
  if (mask) {
    masks_.push_back({mask, above.mask});
    above.mask = static_cast<int>(masks_.size()) - 1;
    if (mask->clipsItself()) own = above;
  }
  if (graphic) {
    own.order = graphic->orderIn(above.order);
    shown_.push_back({graphic, mask, own});
  }
  for (Node* child : node.children())
    if (child->active()) collect(*child, above);
}

// ---------------------------------------------------------------- sizes, layouts and meshes

void UiList::update() {
  if (updating_) return;  // a hook below asks for what is being done
  // Lowers updating_ on every way out, exceptions included. The assignment yields updating_
  // itself, which the reference then binds to.
  struct Flag {
    bool& set;
    ~Flag() { set = false; }
  } flag{updating_ = true};
  // A hook or a layout may change what the others look at; a few rounds settle every sane case.
  for (int round = 0; round < 5; ++round) {
    refresh();
    bool resized = tellResizes();
    // Ends once a round has resized nothing, laid out nothing and left the tree alone. After five
    // rounds it goes on with what there is.
    if (!layOut() && !resized && version_ == Tree::version()) break;
  }
  refresh();
  // New glyphs may make the atlas grow, and then the texts before them no longer fit it.
  std::uint32_t glyphs;
  do {
    glyphs = GlyphTexture::generation();
    for (auto& shown : shown_)
      if (shown.graphic->isActive()) shown.graphic->mesh();
  } while (glyphs != GlyphTexture::generation());
  GlyphTexture::update();
}

bool UiList::tellResizes() {
  bool resized = false;
  // Counts by index, as a resized() hook may add components and so invalidate iterators.
  for (std::size_t i = 0; i < places_.size(); ++i) {
    Node& node = *places_[i].node;
    std::uint32_t version = node.placeVersion();
    // The new version is stored in any case; a node that has moved without changing its size stops
    // at takeResize().
    if (std::exchange(places_[i].version, version) == version || !node.rect()->takeResize()) continue;
    resized = true;
    LayoutPass::mark(node);
    for (std::size_t j = 0; j < node.allComponents().size(); ++j) {
      Component& component = *node.allComponents()[j];
      if (!component.isActive()) continue;
      if (component.role() == kGraphic) static_cast<Graphic&>(component).markVertices();
      guarded([&] { component.resized(); }, "resized", component);
    }
  }
  return resized;
}

bool UiList::layOut() {
  bool changed = false;
  for (std::size_t i = 0; i < layouts_.size(); ++i)
    if (LayoutPass::isDirty(*layouts_[i])) {
      rebuildLayout(layouts_[i]->node());
      changed = true;
    }
  return changed;
}

}  // namespace platform
