/*
 * Keeps the live objects and runs the hooks of their components. `join` and `applyActive` register
 * components and leave the hooks to `settle`, which wakes and enables a component and queues it
 * for `start`; `update` and `lateUpdate` pass over what has started. Removal has two steps:
 * `remove` only marks and lists, and `destroyRemoved` later calls the last hooks and frees the
 * memory. `updating` and `starting` hold bare pointers, so they must be purged before a component
 * is deleted.
 */
#include "platform/core/tree.h"

#include "platform/core/clock.h"

namespace platform {
namespace {

struct World {
  std::vector<Node*> tops;
  std::vector<Component*> updating;  // in order of creation, hidden ones included
  std::vector<Component*> starting;
  std::vector<Node*> removed;
  std::vector<Ref<Component>> removedComponents;
  Routines routines;
  std::uint32_t version = 0;

  World() {
    routines.rests = [](const Tracked& owner) {
      // An owner of another class never rests. Hidden components aren't looked for here, as
      // `settle` has already stopped their routines.
      auto* component = dynamic_cast<const Component*>(&owner);
      return component && (component->removed() || component->node().removed());
    };
  }
};

World& world() {
  static World& instance = *new World;
  return instance;
}

void collectComponents(Node& node, std::vector<Ref<Component>>& found) {
  for (auto& component : node.allComponents()) found.push_back(component.get());
  for (Node* child : node.children()) collectComponents(*child, found);
}

// Ends the whole subtree before any of it is deleted, so a destructor that follows a reference
// into it finds none rather than a half-destroyed object.
void endReferences(Node& node) {
  for (auto& component : node.allComponents()) component->end();
  for (Node* child : node.children()) endReferences(*child);
  node.end();
}

bool goes(const Component* component) { return component->removed() || component->node().removed(); }

}  // namespace

std::vector<Node*>& Tree::tops() { return world().tops; }
const std::vector<Node*>& Tree::top() { return world().tops; }
Routines& Tree::routines() { return world().routines; }
std::uint32_t Tree::version() { return world().version; }
void Tree::orderChanged() { ++world().version; }

std::size_t Tree::count() {
  std::size_t count = 0;
  auto add = [&](auto& self, const std::vector<Node*>& nodes) -> void {
    count += nodes.size();
    for (Node* node : nodes) self(self, node->children());
  };
  add(add, tops());
  return count;
}

std::shared_ptr<Node> Tree::makeTemplate(std::string name) {
  auto* node = new Node(std::move(name));
  node->inWorld_ = false;
  return std::shared_ptr<Node>(node);
}

// ---------------------------------------------------------------- waking, showing, hiding

void Tree::join(Component& component) {
  if (component.updates_) world().updating.push_back(&component);
  settle(component);
}

void Tree::applyActive(Node& node) {
  orderChanged();
  bool active = node.active_ && (!node.parent_ || node.parent_->activeInTree_);
  std::vector<Ref<Component>> changed;
  auto mark = [&](auto& self, Node& at, bool active) -> void {
    // An object in the world that has not been registered yet must be visited even if its flag is
    // already right.
    bool joins = at.inWorld_ && !at.joined_;
    if (at.activeInTree_ == active && !joins) return;
    at.activeInTree_ = active;
    for (auto& component : at.components_) {
      if (joins && component->updates_) world().updating.push_back(component.get());
      changed.push_back(component.get());
    }
    at.joined_ |= joins;
    for (Node* child : at.children_) self(self, *child, active && child->active_);
  };
  mark(mark, node, active);
  if (!node.inWorld_) return;
  // Hooks run only after the whole subtree has its new flags. One may hide or show others, so
  // `settle` decides by the flags of that moment and does nothing when they already match.
  for (auto& component : changed)
    if (component) settle(*component);
}

void Tree::settle(Component& component) {
  Node& node = *component.node_;
  if (!node.inWorld_) return;
  if (node.activeInTree_ && !component.awake_ && !component.removed_) {
    // Set before the hook, so that a `settle` caused by the hook itself doesn't wake the component
    // twice.
    component.awake_ = true;
    guarded([&] { component.awake(); }, "awake", component);
  }
  // The hook above may have hidden, disabled or removed what it stands on.
  bool active = component.awake_ && component.enabled_ && node.activeInTree_ && !component.removed_;
  if (component.active_ != active) {
    component.active_ = active;
    // May list a component twice when it is hidden and shown again before its start; `started_`
    // makes `start` pass over the second entry.
    if (active && !component.started_) world().starting.push_back(&component);
    if (active)
      guarded([&] { component.enable(); }, "enable", component);
    else
      guarded([&] { component.disable(); }, "disable", component);
  }
  // Hiding the object ends the routines, while switching off the component alone leaves them
  // running.
  if (!node.activeInTree_) world().routines.stopAll(&component);
}

// ---------------------------------------------------------------- the frame

void Tree::start() {
  auto& starting = world().starting;
  // Goes by index, since a start hook may make objects that are appended here and start in the
  // same frame.
  for (std::size_t i = 0; i < starting.size(); ++i) {
    Component& component = *starting[i];
    if (component.started_ || !component.isActive()) continue;  // comes again when it is shown
    component.started_ = true;
    guarded([&] { component.start(); }, "start", component);
  }
  // What was removed meanwhile may still be moved out and live on.
  std::erase_if(starting, [](Component* component) { return component->started_ || !component->active_; });
}

void Tree::update() {
  auto& updating = world().updating;
  for (std::size_t i = 0; i < updating.size(); ++i) {
    Component& component = *updating[i];
    // Components made by an update stand at the end of the list but haven't started, so they are
    // passed over until after the next `start`.
    if (component.started_ && component.isActive()) guarded([&] { component.update(); }, "update", component);
  }
}

void Tree::lateUpdate() {
  auto& updating = world().updating;
  // Two full passes: those with `last_` set come after the others.
  for (bool last : {false, true})
    for (std::size_t i = 0; i < updating.size(); ++i) {
      Component& component = *updating[i];
      if (component.last_ == last && component.started_ && component.isActive())
        guarded([&] { component.lateUpdate(); }, "lateUpdate", component);
    }
}

void Tree::pause(bool paused) {
  // A copy, because a hook may add or remove top objects.
  for (Node* top : std::vector(tops()))
    for (auto& component : top->componentsBelow<Component>(true))
      if (component && component->awake_) guarded([&] { component->pause(paused); }, "pause", *component);
}

void Tree::quit() {
  for (Node* top : std::vector(tops()))
    for (auto& component : top->componentsBelow<Component>(true))
      if (component && component->awake_) guarded([&] { component->quit(); }, "quit", *component);
  // Begins when all have been told, so that removal takes no object away from the `quit` hooks
  // above.
  for (Node* top : std::vector(tops())) top->remove();
  destroyRemoved();
}

// ---------------------------------------------------------------- removing

void Tree::remove(Node& node) {
  // A child of a removed object is marked but not listed, so it can still be removed on its own. A
  // template is left alone.
  if (!node.inWorld_ || isRemovedItself(node)) return;
  node.unlink();
  node.markRemoved(true);
  world().removed.push_back(&node);
  orderChanged();
}

bool Tree::isRemovedItself(const Node& node) {
  return node.removed_ && std::ranges::find(world().removed, &node) != world().removed.end();
}

void Component::remove() {
  if (removed_) return;
  removed_ = true;
  world().removedComponents.push_back(this);
}

void Tree::destroyRemoved() {
  auto& removed = world().removed;
  auto& removedComponents = world().removedComponents;
  while (!removed.empty() || !removedComponents.empty()) {
    std::vector<Node*> nodes = removed;  // stays filled: these can't be moved or removed again
    std::vector<Ref<Component>> components = std::exchange(removedComponents, {});
    for (Node* node : nodes) collectComponents(*node, components);
    // A component may be collected twice, by itself and with its object; the cleared `awake_`
    // skips the second.
    for (auto& component : components) {
      if (!component || !component->awake_ || !goes(component.get())) continue;  // a hook has moved it out
      if (std::exchange(component->active_, false))
        guarded([&] { component->disable(); }, "disable", *component);
      component->awake_ = false;
      guarded([&] { component->destroy(); }, "destroy", *component);
    }

    // Routines go while their owners still exist, because their locals may refer to them.
    world().routines.dropResting();
    std::erase_if(world().updating, goes);
    std::erase_if(world().starting, goes);
    for (auto& component : components)
      if (component && component->removed() && !component->node().removed()) {
        Node& node = component->node();
        if (node.rect_ == component.get()) node.rect_ = nullptr;
        std::erase_if(node.components_, [&](auto& own) { return own.get() == component.get(); });
        orderChanged();
      }
    for (Node* node : nodes) endReferences(*node);
    // What the hooks removed just now loses a parent that goes before it.
    for (std::size_t i = nodes.size(); i < removed.size(); ++i)
      if (removed[i]->parent_ && removed[i]->parent_->removed_) removed[i]->parent_ = nullptr;
    for (Node* node : nodes) delete node;
    // Only the front part has been handled; what the hooks added behind it stays for the next
    // round.
    removed.erase(removed.begin(), removed.begin() + static_cast<std::ptrdiff_t>(nodes.size()));
  }
}

void Tree::clear() {
  world().routines.clear();
  world().updating.clear();
  world().starting.clear();
  world().removedComponents.clear();
  for (auto* list : {&world().removed, &world().tops})
    for (Node* node : std::exchange(*list, {})) delete node;
  orderChanged();
}

}  // namespace platform
