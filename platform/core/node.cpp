/*
 * Keeps the tree's links, places and components consistent while nodes are made, copied, moved and
 * looked up. A node hangs in exactly one list, its parent's children or Tree::tops, and passes on
 * its removed and in-world state to those below it. Changes of place only mark matrices as dirty;
 * the next read computes them from the top down. Whatever changes the parent or the active flag
 * ends in Tree::applyActive, after the links are right.
 */
#include "platform/core/node.h"

#include <glm/gtc/matrix_transform.hpp>

#include "platform/core/rect.h"
#include "platform/core/rotation.h"
#include "platform/core/tree.h"

namespace platform {
namespace {

// Makes the copy's objects and components, still without their fields.
Node* copyTree(const Node& original, const Ref<Node>& parent, Remap& remap,
               std::vector<std::pair<const Component*, Component*>>& components) {
  Node* copy = Node::create(original.name(), parent).get();
  remap.add(&original, copy);
  copy->tag = original.tag;
  copy->setLayer(original.layer());
  copy->setActive(original.active());
  for (auto& component : original.allComponents()) {
    if (component->removed()) continue;
    const ClassInfo* info = findClass(typeid(*component));
    if (!info) {
      Log::error("can't copy a component of the unknown class " + className(typeid(*component)));
      continue;
    }
    Component* made = copy->add(*info).get();
    made->setEnabled(component->enabled());
    remap.add(component.get(), made);
    components.emplace_back(component.get(), made);
  }
  for (Node* child : original.children()) copyTree(*child, copy, remap, components);
  // Comes after the components, because reading the original's place brings its rectangle's x and
  // y up to date and the copy's own z, turn and scale must end up equal.
  copy->takePlace(original);
  return copy;
}

}  // namespace

// ---------------------------------------------------------------- making and removing

Ref<Node> Node::create(std::string name, const Ref<Node>& parent) {
  Node* node = new Node(std::move(name));
  node->link(parent.get());
  Tree::applyActive(*node);
  return node;
}

Ref<Node> Node::copy(const Ref<Node>& original, const Ref<Node>& parent) {
  // The copy is put together outside the world, so that no hook sees half of it.
  std::shared_ptr<Node> workshop = Tree::makeTemplate({});
  Remap remap;
  std::vector<std::pair<const Component*, Component*>> components;
  Node* copy = copyTree(*original, workshop.get(), remap, components);
  copy->name_ += "(Clone)";
  // A second pass, because a field may point to a component that copyTree made later. The class is
  // known here: copyTree lists no others.
  for (auto [from, to] : components) findClass(typeid(*from))->copy(*from, *to, remap);
  // Takes the copy out of the workshop before that goes and would delete it with its children.
  copy->setParent(parent, false);
  return copy;
}

// Deletes the nodes below before its own components, which go as members afterwards. It doesn't
// take itself out of its parent's list.
Node::~Node() {
  for (Node* child : children_) delete child;
}

void Node::remove() { Tree::remove(*this); }

void Node::markRemoved(bool removed) {
  removed_ = removed;
  for (Node* child : children_) child->markRemoved(removed);
}

void Node::setActive(bool active) {
  active_ = active;
  Tree::applyActive(*this);
}

std::string Node::path() const {
  // An unnamed parent ends the path, so neither it nor anything above it appears.
  return parent_ && !parent_->name_.empty() ? parent_->path() + "/" + name_ : name_;
}

// ---------------------------------------------------------------- parent and children

void Node::link(Node* parent) {
  parent_ = parent;
  (parent ? parent->children_ : Tree::tops()).push_back(this);
  bool inWorld = parent ? parent->inWorld_ : true;
  if (inWorld_ != inWorld) enterWorld(inWorld);
  if (bool removed = parent && parent->removed_; removed != removed_) markRemoved(removed);
}

void Node::unlink() { std::erase(parent_ ? parent_->children_ : Tree::tops(), this); }

void Node::enterWorld(bool inWorld) {
  inWorld_ = inWorld;
  for (Node* child : children_) child->enterWorld(inWorld);
}

Ref<Node> Node::parent() const { return parent_; }

void Node::setParent(const Ref<Node>& parent, bool keepWorld) {
  // The second test prevents a cycle, and isBelow counts the node itself, so it can't become its
  // own parent either.
  if (Tree::isRemovedItself(*this) || (parent && parent->isBelow(*this))) return;
  Vec3 place, size;
  Quat turn;
  // Read before unlink and link, as these values depend on the old parent.
  if (keepWorld) place = position(), turn = rotation(), size = scale();
  unlink();
  link(parent.get());
  moved();
  if (keepWorld) {
    Vec3 above = parent ? parent->scale() : Vec3(1);
    // A world scale of 2 below a parent of scale 4 becomes 0.5 locally. Where the parent's scale
    // is 0, the world value is kept as the local one.
    for (int i = 0; i < 3; ++i) size[i] = above[i] != 0 ? size[i] / above[i] : size[i];
    setRotation(turn);
    setLocalScale(size);
    setPosition(place);
  }
  Tree::applyActive(*this);
}

int Node::siblingIndex() const {
  auto& siblings = parent_ ? parent_->children_ : Tree::tops();
  return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Node::setSiblingIndex(int index) {
  auto& siblings = parent_ ? parent_->children_ : Tree::tops();
  auto self = std::find(siblings.begin(), siblings.end(), this);
  if (self == siblings.end()) return;
  siblings.erase(self);
  // The index counts without the node itself. Moving A in A, B, C to 2 leaves B, C and inserts at
  // their end; larger numbers are clamped to the same place.
  siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), this);
  Tree::orderChanged();
}

void Node::setAsLast() { setSiblingIndex(std::numeric_limits<int>::max()); }

bool Node::isBelow(const Node& other) const {
  for (const Node* node = this; node; node = node->parent_)
    if (node == &other) return true;
  return false;
}

// ---------------------------------------------------------------- its place

void Node::moved() const {
  // Below a dirty node all are dirty already, so the walk can stop. This holds because refresh
  // cleans the parents first and never leaves a clean node under a dirty one.
  if (dirty_) return;
  dirty_ = true;
  for (Node* child : children_) child->moved();
}

void Node::refresh() const {
  if (!dirty_) return;
  if (parent_) parent_->refresh();
  dirty_ = false;
  if (rect_) {
    Vec2 place = rect_->localPlace();
    // A rectangle decides x and y only; z stays as it was set.
    position_.x = place.x, position_.y = place.y;
  }
  // Builds move times turn times scale: the first three columns are the scaled axes, the fourth is
  // the position.
  Mat4 local = glm::mat4_cast(rotation_);
  for (int i = 0; i < 3; ++i) local[i] *= scale_[i];
  local[3] = Vec4(position_, 1);
  matrix_ = parent_ ? parent_->matrix_ * local : local;
  // Counts computations, not changes: three setters before one read raise it by one.
  ++placeVersion_;
}

const Mat4& Node::matrix() const { return refresh(), matrix_; }
Vec3 Node::localPosition() const { return refresh(), position_; }

void Node::setLocalPosition(Vec3 position) {
  // The rectangle must learn the new place, or the next refresh would overwrite x and y with its
  // old one.
  if (rect_) rect_->takeLocalPlace(position);
  position_ = position;
  moved();
}

void Node::setLocalEuler(Vec3 degrees) {
  // Kept as given, so 370 degrees reads back as 370.
  euler_ = degrees;
  rotation_ = fromDegrees(degrees);
  moved();
}

void Node::setLocalRotation(Quat rotation) {
  // The matrix is right only for a rotation of length 1.
  rotation_ = glm::normalize(rotation);
  euler_ = toDegrees(rotation_);
  moved();
}

void Node::setLocalScale(Vec3 scale) {
  scale_ = scale;
  moved();
}

Vec3 Node::position() const { return Vec3(matrix()[3]); }
// Below an unturned parent at x 10 with scale 2, the world's x 14 becomes 2.
void Node::setPosition(Vec3 position) { setLocalPosition(parent_ ? parent_->toLocal(position) : position); }
Quat Node::rotation() const { return parent_ ? parent_->rotation() * rotation_ : rotation_; }
void Node::setRotation(Quat rotation) {
  setLocalRotation(parent_ ? glm::inverse(parent_->rotation()) * rotation : rotation);
}
// Multiplies axis by axis and leaves rotations out of account; setParent divides by the same
// measure.
Vec3 Node::scale() const { return parent_ ? parent_->scale() * scale_ : scale_; }

void Node::takePlace(const Node& other) {
  position_ = other.localPosition();
  euler_ = other.euler_;
  rotation_ = other.rotation_;
  scale_ = other.scale_;
  moved();
}

// ---------------------------------------------------------------- look-ups

Ref<Node> Node::find(std::string_view path) const {
  std::size_t slash = path.find('/');
  std::string_view first = path.substr(0, slash);
  for (Node* child : children_) {
    if (child->name_ != first) continue;
    if (slash == std::string_view::npos) return child;
    // Goes on to the next sibling of that name when the rest of the path isn't below this one.
    if (auto found = child->find(path.substr(slash + 1))) return found;
  }
  return {};
}

Ref<Node> Node::descendant(std::string_view name) const {
  for (Node* child : children_) {
    if (child->name_ == name) return child;
    // Depth first: a match deep below the first child wins over the second child itself.
    if (auto found = child->descendant(name)) return found;
  }
  return {};
}

Ref<Node> Node::any(std::string_view name) {
  for (Node* top : Tree::top()) {
    if (top->name_ == name) return top;
    if (auto found = top->descendant(name)) return found;
  }
  return {};
}

// ---------------------------------------------------------------- components

void Node::attach(std::unique_ptr<Component> component) {
  Component& added = *components_.emplace_back(std::move(component));
  added.node_ = this;
  if (auto* rect = dynamic_cast<Rect*>(&added)) rect_ = rect, moved();
  // Parts of a template wait: the tree first hears of them when the node enters the world.
  if (!inWorld_) return;
  Tree::orderChanged();
  Tree::join(added);
}

Ref<Component> Node::add(const ClassInfo& info) {
  std::unique_ptr<Tracked> made = info.make();
  auto* component = dynamic_cast<Component*>(made.get());
  if (!component) {
    Log::error(info.name + " is no component");
    return {};
  }
  // Only now does ownership pass on; in the failed case above, `made` still destroys the object.
  made.release();
  attach(std::unique_ptr<Component>(component));
  return component;
}

Ref<Component> Node::add(std::string_view className) {
  if (const ClassInfo* info = findClass(className)) return add(*info);
  Log::error("unknown component " + std::string(className) + " on " + path());
  return {};
}

bool Node::call(std::string_view operation, const Argument& argument) {
  bool called = false;
  // Walks a list of Refs made beforehand, so an operation may add components, which aren't called
  // this time, or destroy some, whose Ref is then empty.
  for (auto& component : components<Component>()) {
    const ClassInfo* info = component ? findClass(typeid(*component)) : nullptr;
    if (info)
      guarded([&] { called |= info->call(*component, operation, argument); }, "an operation", *component);
  }
  return called;
}

// The position in the table is the layer's number: "UI" is 1 and "SDChara" 8, with "-" filling
// numbers that have no name. An unknown name gives 0, the same as "Default", and a log line.
int layerByName(std::string_view name) {
  // Water hides what a figure doesn't hold yet, SDChara shows the small idols.
  static constexpr std::string_view kNames[] = {"Default", "UI", "UIOverlay", "-",      "Water",
                                                "-",       "-",  "-",         "SDChara"};
  auto found = std::ranges::find(kNames, name);
  if (found != std::end(kNames)) return static_cast<int>(found - kNames);
  Log::error("unknown layer " + std::string(name));
  return 0;
}

}  // namespace platform
