#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/classes.h"
#include "platform/core/component.h"
#include "platform/core/math.h"
#include "platform/core/tracked.h"

namespace platform {

class Rect;

// An object of the one tree that holds the whole world, UI and 3D alike, measured in UI units. It has a
// place, children and components. The tree owns it; everyone else holds a Ref.
class Node final : public Tracked {
 public:
  // ---- making and removing

  // An empty object below `parent`, or at the top.
  static Ref<Node> create(std::string name, const Ref<Node>& parent = {});
  // A copy of a live object or of a template, below `parent` at the original's local place. References
  // that pointed inside the original point inside the copy. It is named with "(Clone)".
  static Ref<Node> copy(const Ref<Node>& original, const Ref<Node>& parent = {});
  ~Node() override;

  // Leaves its parent's children and all look-ups at once; goes at the end of the frame.
  void remove();
  // Removed, or below a removed object.
  bool removed() const { return removed_; }

  // ---- what it is

  const std::string& name() const { return name_; }
  void setName(std::string name) { name_ = std::move(name); }
  bool active() const { return active_; }                          // its own flag
  bool activeInTree() const { return inWorld_ && activeInTree_; }  // and that of all above it
  void setActive(bool active);
  int layer() const { return layer_; }
  void setLayer(int layer) { layer_ = layer; }
  std::string tag;
  // "Top/Window/Title", for messages.
  std::string path() const;

  // ---- parent and children

  Ref<Node> parent() const;
  // Keeps its place in the world when `keepWorld` is set, else its local one.
  void setParent(const Ref<Node>& parent, bool keepWorld = true);
  const std::vector<Node*>& children() const { return children_; }  // take a copy to change them in a loop
  int siblingIndex() const;
  void setSiblingIndex(int index);
  void setAsLast();
  void setAsFirst() { setSiblingIndex(0); }
  bool isBelow(const Node& other) const;  // or the same

  // ---- its place

  Vec3 localPosition() const;
  void setLocalPosition(Vec3 position);
  Vec3 localEuler() const { return euler_; }  // in degrees, as it was set
  void setLocalEuler(Vec3 degrees);
  Quat localRotation() const { return rotation_; }
  void setLocalRotation(Quat rotation);
  Vec3 localScale() const { return scale_; }
  void setLocalScale(Vec3 scale);
  Vec3 position() const;
  void setPosition(Vec3 position);
  Quat rotation() const;
  void setRotation(Quat rotation);
  Vec3 scale() const;
  const Mat4& matrix() const;  // local to world
  Vec3 toWorld(Vec3 local) const { return Vec3(matrix() * Vec4(local, 1)); }
  Vec3 toLocal(Vec3 world) const { return Vec3(glm::inverse(matrix()) * Vec4(world, 1)); }
  void takePlace(const Node& other);  // the other's local position, rotation and scale
  // Rises whenever its place in the world may have changed.
  std::uint32_t placeVersion() const { return matrix(), placeVersion_; }
  // The rectangle of a UI object; none for others.
  Rect* rect() const { return rect_; }

  // ---- look-ups; hidden objects are found too, removed ones never

  Ref<Node> find(std::string_view path) const;  // "a/b/c", below this object
  Ref<Node> descendant(std::string_view name) const;
  static Ref<Node> any(std::string_view name);  // any live object of the tree

  // ---- components

  template <class T>
  Ref<T> add() {
    auto component = Component::make<T>();
    T* added = component.get();
    attach(std::move(component));
    return added;
  }
  Ref<Component> add(std::string_view className);  // none, with a log line, when it isn't known
  Ref<Component> add(const ClassInfo& info);
  template <class T>
  Ref<T> component() const {
    for (auto& component : components_)
      if (!component->removed())
        if (auto* found = as<T>(component.get())) return refTo<T>(component.get(), found);
    return {};
  }
  template <class T>
  std::vector<Ref<T>> components() const {
    std::vector<Ref<T>> found;
    collect<T>(found, true, false);
    return found;
  }
  // On itself or below, depth first. Only on active objects unless `hidden` is set.
  template <class T>
  Ref<T> componentBelow(bool hidden = false) const {
    if (!hidden && !activeInTree()) return {};
    if (auto own = component<T>()) return own;
    for (Node* child : children_)
      if (auto found = child->componentBelow<T>(hidden)) return found;
    return {};
  }
  template <class T>
  std::vector<Ref<T>> componentsBelow(bool hidden = false) const {
    std::vector<Ref<T>> found;
    collect<T>(found, hidden, true);
    return found;
  }
  // On itself or the nearest above.
  template <class T>
  Ref<T> componentAbove() const {
    for (const Node* node = this; node; node = node->parent_)
      if (auto found = node->component<T>()) return found;
    return {};
  }
  const std::vector<std::unique_ptr<Component>>& allComponents() const { return components_; }

  // Calls the operation on each own component that has it. False when none has.
  bool call(std::string_view operation, const Argument& argument = {});

 private:
  friend class Tree;
  friend class Component;
  friend class Rect;

  explicit Node(std::string name) : name_(std::move(name)) {}
  void link(Node* parent);
  void unlink();
  void enterWorld(bool inWorld);
  void attach(std::unique_ptr<Component> component);
  void moved() const;  // its matrix and those below must be computed anew
  void refresh() const;
  void markRemoved(bool removed);

  template <class T>
  static T* as(Component* component) {
    return dynamic_cast<T*>(component);
  }
  template <class T>
  static Ref<T> refTo(Component* component, T* found) {
    if constexpr (std::convertible_to<T*, const Tracked*>)
      return found;
    else
      return Ref<Component>(component).template as<T>();
  }
  template <class T>
  void collect(std::vector<Ref<T>>& found, bool hidden, bool below) const {
    if (!hidden && !activeInTree()) return;
    for (auto& component : components_)
      if (!component->removed())
        if (auto* match = as<T>(component.get())) found.push_back(refTo<T>(component.get(), match));
    if (below)
      for (Node* child : children_) child->collect<T>(found, hidden, true);
  }

  std::string name_;
  Node* parent_ = nullptr;
  std::vector<Node*> children_;
  std::vector<std::unique_ptr<Component>> components_;
  Rect* rect_ = nullptr;
  int layer_ = 0;
  bool active_ = true, activeInTree_ = false, removed_ = false;
  bool inWorld_ = true;  // false for templates, which no hook and no look-up reaches
  bool joined_ = false;  // its components are among those that the frames reach

  mutable Vec3 position_{0};
  Vec3 euler_{0}, scale_{1};
  Quat rotation_{1, 0, 0, 0};
  mutable Mat4 matrix_{1};
  mutable bool dirty_ = true;
  mutable std::uint32_t placeVersion_ = 0;
};

// The numbers of the layers that have a name: "UI", "UIOverlay".
int layerByName(std::string_view name);

template <class T>
Ref<T> Component::component() const {
  return node_->component<T>();
}
template <class T>
Ref<T> Component::componentBelow(bool hidden) const {
  return node_->componentBelow<T>(hidden);
}
template <class T>
Ref<T> Component::componentAbove() const {
  return node_->componentAbove<T>();
}

template <class T>
Ref<T> takeFrom(const Ref<Node>& node) {
  if constexpr (std::is_same_v<std::remove_const_t<T>, Node>)
    return node;
  else
    return node ? node->component<T>() : Ref<T>();
}

}  // namespace platform
