/*
 * Sizes and places the children of layout groups, and lets fitters size their own node. Sizes are
 * asked for from below: layoutSize questions a group, which questions its children in turn. Places
 * are given from above: rebuildLayout goes down the tree once for widths and once for heights, and
 * at each node the fitter comes first, then the group, then the children. Changes only set flags,
 * which mark() carries up through the groups and fitters whose result may depend on them;
 * rebuildLayout doesn't look at the flags but clears them on its way.
 */
#include "platform/ui/layout.h"

#include "platform/ui/layout_pass.h"
#include "platform/ui/roles.h"

KNOWN(platform::LayoutElement)
KNOWN(platform::HorizontalLayout)
KNOWN(platform::VerticalLayout)
KNOWN(platform::GridLayout)
KNOWN(platform::ContentFitter)

namespace platform {
namespace {

// Where an alignment puts something on an axis: 0 at the left or top, 1 at the right or bottom.
float shareBefore(Align align, int axis) {
  int index = static_cast<int>(align);
  // Alignments are numbered in rows of three from the top left: number 5 gives 1 across (right)
  // and 0.5 down (middle).
  return static_cast<float>(axis ? index / 3 : index % 3) / 2;
}

float lengthOf(const Node& node, int axis) { return node.rect()->box().size()[axis]; }
// The padding before (left, top) and after what lies inside.
float before(Vec4 padding, int axis) { return axis ? padding.w : padding.x; }
float around(Vec4 padding, int axis) { return axis ? padding.y + padding.w : padding.x + padding.z; }

float fitted(const Node& node, int axis, ContentFitter::Fit fit) {
  LayoutSize size = layoutSize(node, axis);
  return fit == ContentFitter::Fit::Min ? size.min : size.preferred;
}

}  // namespace

LayoutSize layoutSize(const Node& node, int axis) {
  LayoutSize size;
  // A group on the node hides what its graphic would like. A LayoutElement then replaces single
  // values, where less than 0 means that it leaves that one alone.
  if (auto* group = partOf<LayoutGroup>(node, kLayoutGroup))
    size = group->sizeOn(axis);
  else if (auto* graphic = partOf<Graphic>(node, kGraphic))
    size.preferred = std::max(0.f, graphic->preferredSize(axis));
  if (auto* element = partOf<LayoutElement>(node, kLayoutElement)) {
    if (element->min(axis) >= 0) size.min = element->min(axis);
    if (element->preferred(axis) >= 0) size.preferred = element->preferred(axis);
    if (element->flexible(axis) >= 0) size.flexible = element->flexible(axis);
  }
  // Preferred is never below min, which arrange relies on when it shrinks children towards their
  // minimum. A graphic that wants 80 with an element minimum of 100 ends at 100 for both.
  size.preferred = std::max(size.min, size.preferred);
  return size;
}

LayoutElement::LayoutElement() { role_ = kLayoutElement; }
void LayoutElement::changed() { markLayout(node()); }
ContentFitter::ContentFitter() { role_ = kContentFitter; }

void LayoutController::changed() {
  dirty_ = true;
  markLayout(node());
}

// ---------------------------------------------------------------- groups

LayoutGroup::LayoutGroup() { role_ = kLayoutGroup; }

// Children that pass have a rectangle, so place() and look() use it without a test of their own.
bool LayoutPass::takesPart(const Node& child) {
  if (!child.active() || !child.rect()) return false;
  auto* element = partOf<LayoutElement>(child, kLayoutElement);
  return !element || !element->ignored();
}

std::vector<Node*> LayoutGroup::laidOut() const {
  std::vector<Node*> found;
  for (Node* child : node().children())
    if (LayoutPass::takesPart(*child)) found.push_back(child);
  return found;
}

// The anchors stay, so that a child that fills its parent can still be told from one with a length.
void LayoutGroup::place(Node& child, int axis, float from, float length) const {
  Rect& rect = *child.rect();
  // `from` counts from the left or the top, but rectangles count from the bottom: in a height of
  // 200, a child 50 high placed 10 from the top has its lower edge at 140.
  float outer = lengthOf(node(), axis), low = axis ? outer - from - length : from;
  float anchor = rect.lowerAnchor()[axis], span = rect.upperAnchor()[axis] - anchor;
  Vec2 size = rect.sizeDelta(), place = rect.anchoredPosition();
  // The size is relative to the distance between the anchors: a length of 50 in 200 is stored as
  // -150 for a child anchored to both ends, and as 50 for one whose anchors coincide.
  size[axis] = length - outer * span;
  // Taking size times pivot off again gives the distance from the lower anchor to the child's
  // lower edge.
  place[axis] = low - outer * anchor + size[axis] * rect.pivotPoint()[axis];
  // Only a difference is written, so arranging children that already stand right calls no setter.
  if (size != rect.sizeDelta()) rect.setSizeDelta(size);
  if (place != rect.anchoredPosition()) rect.setAnchoredPosition(place);
}

LineLayout::Child LineLayout::look(Node& node, int axis) const {
  Child child{&node};
  bool fills = node.rect()->lowerAnchor()[axis] != node.rect()->upperAnchor()[axis];
  auto* element = partOf<LayoutElement>(node, kLayoutElement);
  bool told =
      element && std::max({element->min(axis), element->preferred(axis), element->flexible(axis)}) >= 0;
  // Sized means that the group may set the length. Otherwise the child keeps its own, and min
  // equals preferred, so that it is never shrunk.
  child.sized = fills || told || (axis ? controlHeight_ : controlWidth_);
  // A child's fitter runs only after this group has placed it, so the length it will choose is
  // worked out ahead here; the current one may be out of date.
  auto* fitter = partOf<ContentFitter>(node, kContentFitter);
  if (child.sized)
    child.size = layoutSize(node, axis);
  else if (fitter && fitter->fit(axis) != ContentFitter::Fit::None)
    child.size.min = child.size.preferred = fitted(node, axis, fitter->fit(axis));
  else
    child.size.min = child.size.preferred = lengthOf(node, axis);
  // Across the line, a child that fills its parent takes the whole room, because arrange stretches
  // whatever is flexible.
  if ((fills && axis != along_) || (axis ? expandHeight_ : expandWidth_))
    child.size.flexible = std::max(child.size.flexible, 1.f);
  return child;
}

std::vector<LineLayout::Child> LineLayout::children(int axis) const {
  std::vector<Child> children;
  for (Node* child : laidOut()) children.push_back(look(*child, axis));
  return children;
}

LayoutSize LineLayout::sizeOf(const std::vector<Child>& children, int axis) const {
  LayoutSize total;
  // Along the line the children add up; across it the largest one decides.
  for (const Child& child : children)
    if (axis == along_) {
      total.min += child.size.min;
      total.preferred += child.size.preferred;
      total.flexible += child.size.flexible;
    } else {
      total.min = std::max(total.min, child.size.min);
      total.preferred = std::max(total.preferred, child.size.preferred);
      total.flexible = std::max(total.flexible, child.size.flexible);
    }
  float fixed = around(padding_, axis);
  // Three children have two gaps. The test for empty matters because the count is unsigned, and 0
  // - 1 would wrap to a huge number.
  if (axis == along_ && !children.empty()) fixed += spacing_ * static_cast<float>(children.size() - 1);
  total.min += fixed, total.preferred += fixed;
  return total;
}

LayoutSize LineLayout::sizeOn(int axis) const { return sizeOf(children(axis), axis); }

void LineLayout::arrange(int axis) {
  std::vector<Child> children = this->children(axis);
  float share = shareBefore(align_, axis), at = before(padding_, axis), inner = lengthOf(node(), axis);
  if (axis != along_) {
    float room = inner - around(padding_, axis);
    for (const auto& [child, size, sized] : children) {
      float wanted = size.flexible > 0 ? room : std::min(room, size.preferred);
      // The minimum wins over the room: with a room of 100, a child with minimum 120 and preferred
      // 140 gets 120 and sticks out, on the sides that the alignment leaves open.
      float length = sized ? std::max(size.min, wanted) : size.preferred;
      place(*child, axis, at + (room - length) * share, length);
    }
    return;
  }

  // What is left is shared out; what lacks is taken from what they have above their minimum.
  LayoutSize total = sizeOf(children, axis);
  // With 300 inside and two children that prefer 100 each, one of them flexible, that one gets the
  // spare 100 and becomes 200. With 150 inside and minimums of 50, 50 of the 100 to spare must go,
  // so `kept` is 0.5 and both become 75. If even the minimums don't fit, `kept` stops at 0 and the
  // line runs over.
  float left = inner - total.preferred, spare = total.preferred - total.min;
  float each = left > 0 && total.flexible > 0 ? left / total.flexible : 0;
  float kept = left < 0 && spare > 0 ? std::max(0.f, 1 + left / spare) : 1;
  // Alignment moves the line only when no flexible child has taken the space that is left.
  if (each == 0) at += std::max(0.f, left) * share;
  for (const auto& [child, size, sized] : children) {
    float slot = glm::mix(size.min, size.preferred, kept) + each * size.flexible;
    // A child that isn't sized may still have a slot longer than itself, for instance when the
    // group expands; it is then aligned inside the slot, and the next child starts after the slot.
    float length = sized ? slot : size.preferred;
    place(*child, axis, at + (slot - length) * share, length);
    at += slot + spacing_;
  }
}

int GridLayout::columnCount() const {
  if (columns_ > 0) return columns_;
  // One spacing is added because the last column has none after it: a width of 320 with cells of
  // 100 and gaps of 10 gives 330 / 110, so 3 columns. The 0.01 keeps rounding from turning that
  // into 2.
  float room = lengthOf(node(), 0) - around(padding_, 0) + spacing_.x + 0.01f;
  // Never less than one column, since the row counts divide by this.
  return std::max(1, static_cast<int>(room / std::max(1.f, cell_.x + spacing_.x)));
}

LayoutSize GridLayout::sizeOn(int axis) const {
  int count = static_cast<int>(laidOut().size()), columns = columnCount();
  // Rows are rounded up: 7 children in 3 columns need 3. Without a fixed column count they depend
  // on the current width, which must therefore be settled before heights are asked for.
  int cells = axis ? (count + columns - 1) / columns : columns_ > 0 ? std::min(count, columns_) : count;
  float length = around(padding_, axis) +
                 std::max(0.f, static_cast<float>(cells) * (cell_[axis] + spacing_[axis]) - spacing_[axis]);
  // Without a fixed column count the grid can shrink to a single column, so its least width is one
  // cell, while it would prefer to have them all in one row.
  return {axis || columns_ > 0 ? length : around(padding_, 0) + cell_.x, length, 0};
}

void GridLayout::arrange(int axis) {
  std::vector<Node*> children = laidOut();
  int count = static_cast<int>(children.size()), columns = columnCount();
  int cells = axis ? (count + columns - 1) / columns : std::min(count, columns);
  float used = static_cast<float>(cells) * (cell_[axis] + spacing_[axis]) - spacing_[axis];
  // The block of cells is aligned as a whole, so a short last row still begins in the first
  // column.
  float start = before(padding_, axis) +
                (lengthOf(node(), axis) - around(padding_, axis) - used) * shareBefore(align_, axis);
  for (int i = 0; i < count; ++i) {
    int cell = axis ? i / columns : i % columns;
    place(*children[i], axis, start + static_cast<float>(cell) * (cell_[axis] + spacing_[axis]), cell_[axis]);
  }
}

// ---------------------------------------------------------------- when and in which order

void markLayout(const Node& node) { LayoutPass::mark(node); }

void LayoutPass::mark(const Node& node) {
  for (const Node* at = &node; at; at = at->parent().get()) {
    bool controls = false;
    for (auto& component : at->allComponents())
      if (component->role() == kLayoutGroup || component->role() == kContentFitter) {
        static_cast<LayoutController&>(*component).dirty_ = true;
        controls = true;
      }
    // The walk goes up only through ancestors that have a group or a fitter, as a plain node
    // passes no size on. The first node is exempt: a text without a group must still reach the
    // group around it.
    if (!controls && at != &node) return;
  }
}

bool LayoutPass::isDirty(const LayoutController& controller) { return controller.dirty_; }

bool LayoutPass::childrenChanged(LayoutGroup& group) {
  std::size_t next = 0;
  bool same = true;
  for (Node* child : group.node().children()) {
    if (!takesPart(*child)) continue;
    // Order counts as well as membership, so two children that change places are noticed.
    same = same && next < group.seen_.size() && group.seen_[next] == child;
    ++next;
  }
  if (same && next == group.seen_.size()) return false;
  // The new list is remembered at once, so one change is reported by one call only.
  group.seen_ = group.laidOut();
  return true;
}

void LayoutPass::arrange(Node& node, int axis) {
  auto* fitter = partOf<ContentFitter>(node, kContentFitter);
  // The fitter goes before the group, which divides up the node's own length and would otherwise
  // use the old one.
  if (fitter && node.rect() && fitter->fit(axis) != ContentFitter::Fit::None) {
    float length = fitted(node, axis, fitter->fit(axis));
    if (length != lengthOf(node, axis)) axis ? node.rect()->setHeight(length) : node.rect()->setWidth(length);
  }
  if (auto* group = partOf<LayoutGroup>(node, kLayoutGroup); group && node.rect()) group->arrange(axis);
  // The flags stay set through the pass for widths, as the heights are still to come.
  if (axis == 1)
    for (auto& component : node.allComponents())
      if (component->role() == kLayoutGroup || component->role() == kContentFitter)
        static_cast<LayoutController&>(*component).dirty_ = false;
  // Children come after their parent because a nested group needs the length it has just been
  // given. Inactive ones are passed over with all that is below them, and keep their flags.
  for (Node* child : node.children())
    if (child->active()) arrange(*child, axis);
}

// All widths come first: the height of a text that wraps follows from its width.
void rebuildLayout(Node& node) {
  for (int axis : {0, 1}) LayoutPass::arrange(node, axis);
}

}  // namespace platform
