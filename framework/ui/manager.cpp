/*
 * Makes UI objects under a root and keeps their sorting orders apart by layer. Create copies a
 * template, lifts its canvases and particles above a base order, and registers direct children of
 * the root as groups, which raises the layer's current order. Removing a group's node leads
 * through Group::destroy to RemoveGroupUI, which lowers that order again. All of this shares one
 * static state, which Initialize must fill before orders can be asked for.
 */
#include "framework/ui/manager.h"

#include "platform/core/loop.h"
#include "platform/particles/particle_system.h"
#include "platform/templates/templates.h"
#include "platform/ui/canvas.h"

namespace QRVFW::uGUI {
namespace {

using platform::Camera;
using platform::Canvas;
using platform::Node;
using platform::Ref;

struct State {
  bool initialized = false;
  std::string groupName{Manager::DefaultGroupName};
  std::vector<Ref<Group>> groupList;
  Ref<Node> root;
  Ref<Camera> camera, overlayCamera;
  std::vector<Manager::Range> ranges;  // by layer
};
State state;
const bool kReset = (platform::Loop::atReset([] { state = {}; }), true);

// Layers serve as indices because kLayerRules is in the order of the enum and Initialize copies it
// in that order. Before that, at throws.
Manager::Range& rangeOf(Layer layer) { return state.ranges.at(static_cast<std::size_t>(layer)); }

// Lifts everything sorted in the new object above `base`. Returns its highest order, or none when it has
// nothing to sort.
std::optional<std::int32_t> sortInto(Node& made, Layer layer, std::int32_t base) {
  std::optional<std::int32_t> highest;
  auto lift = [&](auto& sorted) {
    sorted.setSortingOrder(sorted.sortingOrder() + base);
    highest = std::max(highest.value_or(0), sorted.sortingOrder());
  };
  for (auto& canvas : made.componentsBelow<Canvas>(true)) {
    bool overlay = ruleOf(layer).overlay;
    // Overlay layers take over every canvas; elsewhere a canvas with a camera of its own keeps it.
    if (overlay || !canvas->ownCamera()) canvas->setCamera(overlay ? state.overlayCamera : state.camera);
    if (layer != Layer::None) lift(*canvas);
  }
  if (layer == Layer::None) return {};
  for (auto& particles : made.componentsBelow<platform::ParticleSystem>(true)) {
    particles->node().setLayer(made.layer());
    lift(*particles);
  }
  return highest;
}

}  // namespace

Hooks& hooks() {
  static Hooks hooks;
  return hooks;
}

void Group::destroy() { Manager::RemoveGroupUI(this); }

void Manager::Initialize(const Ref<Node>& root, const Ref<Camera>& camera) {
  if (state.initialized) return;
  state.initialized = true;
  state.root = root;
  state.camera = camera;
  state.overlayCamera = hooks().overlayCamera();
  state.ranges.clear();
  for (const LayerRule& rule : kLayerRules) state.ranges.emplace_back(rule.min, rule.max);
}

// Lets the next Initialize through, which replaces root, cameras and ranges but keeps the groups.
void Manager::Terminate() { state.initialized = false; }
Ref<Node> Manager::Root() { return state.root; }
Ref<Camera> Manager::CameraUI() { return state.camera; }
Ref<Camera> Manager::CameraOverlay() { return state.overlayCamera; }
void Manager::BeginGroup(std::string group) { state.groupName = std::move(group); }
void Manager::EndGroup() { state.groupName = DefaultGroupName; }
std::int32_t Manager::CurrentOrder(Layer layer) { return rangeOf(layer).Current(); }

Ref<Node> Manager::Create(std::string_view path, const Options& options) {
  return Create(platform::Templates::get(path), options);
}

Ref<Node> Manager::Create(const Ref<Node>& original, const Options& options) {
  if (!original) return {};
  Ref<Node> parent = options.root ? options.root : state.root;
  Ref<Canvas> above = parent ? Canvas::nearest(*parent) : nullptr;
  // Below a canvas, orders count from that canvas, so the layer's own order plays no part.
  std::int32_t base = above ? above->sortingOrder() : rangeOf(options.layer).Current();

  Ref<Node> made = Node::copy(original, parent);
  std::string name = options.name.empty() ? made->name() : options.name;
  if (options.name.empty())
    for (std::size_t at; (at = name.find("(Clone)")) != std::string::npos;) name.erase(at, 7);
  made->setName(name);
  // Must come before sortInto, which passes this layer on to the particles.
  made->setLayer(platform::layerByName(ruleOf(options.layer).overlay ? "UIOverlay" : "UI"));
  auto highest = sortInto(*made, options.layer, base);
  // Objects under another parent get no group, and ClearGroup doesn't know them.
  if (parent != state.root) return made;

  auto group = made->add<Group>();
  group->label = options.group.empty() ? state.groupName : options.group;
  if (highest) {
    group->layer = options.layer;
    // If the highest order is 120, the group gets 125 and AddGroupUI sets the layer to 135, which
    // leaves a gap before the next object. Under a canvas the layer is left alone.
    group->order = *highest + 5;
  }
  AddGroupUI(group, !above);
  return made;
}

// Path and options are taken by value, since a coroutine can outlive the arguments of its call.
platform::Routine Manager::CreateAsync(platform::Callback<Ref<Node>> made, std::string path,
                                       Options options) {
  made(Create(path, options));  // templates are at hand at once
  co_return;
}

void Manager::ClearGroup(std::string_view group) {
  auto& list = state.groupList;
  // Runs backwards because removing a node can erase its entry through Group::destroy, which moves
  // only the entries behind it.
  for (std::size_t i = list.size(); i-- > 0;) {
    if (!list[i])
      list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
    else if (list[i]->label == group)
      list[i]->node().remove();
  }
}

void Manager::ClearGroupAll() {
  // The list is emptied first, so RemoveGroupUI finds no entry and returns at once, and the loop
  // runs over a list that nothing changes.
  for (auto& group : std::exchange(state.groupList, {}))
    if (group) group->node().remove();
}

void Manager::Clear() {
  if (!state.root) return;
  // Works on a copy, as removal changes the children.
  for (Node* child : std::vector(state.root->children())) child->remove();
}

void Manager::AddGroupUI(const Ref<Group>& group, bool addOrder) {
  if (std::ranges::find(state.groupList, group) != state.groupList.end()) return;
  if (group->layer != Layer::None && addOrder) rangeOf(group->layer).Set(group->order + 10);
  state.groupList.push_back(group);
}

void Manager::RemoveGroupUI(const Ref<Group>& group) {
  // A group that isn't listed, or was removed before, changes nothing.
  if (std::erase(state.groupList, group) == 0 || group->layer == Layer::None) return;
  std::optional<std::int32_t> highest;
  for (auto& other : state.groupList)
    if (other && other->layer == group->layer)
      highest = std::max(highest.value_or(other->order), other->order);
  if (highest)
    rangeOf(group->layer).Set(*highest + 1);
  else
    rangeOf(group->layer).Reset();
}

}  // namespace QRVFW::uGUI
