#pragma once

#include "platform/core/node.h"

// What the framework offers for objects beside their own operations.
namespace QRVFW::Common {

using Object = platform::Node;

// ---- all below an object, depth first, itself included

template <class Action>
void DoActionRecrusively(Object& object, const Action& action) {
  action(object);
  for (Object* child : std::vector(object.children())) DoActionRecrusively(*child, action);
}
inline void SetLayerRecrusively(Object& object, int layer) {
  DoActionRecrusively(object, [layer](Object& each) { each.setLayer(layer); });
}
inline std::vector<Object*> GetChildListRecursively(Object& object) {
  std::vector<Object*> all;
  DoActionRecrusively(object, [&all](Object& each) { all.push_back(&each); });
  return all;
}
// Of what is below it.
inline std::vector<std::string> GetNamesInChildren(Object& object, bool recursively) {
  std::vector<std::string> names;
  for (Object* child : object.children()) {
    names.push_back(child->name());
    if (!recursively) continue;
    for (std::string& name : GetNamesInChildren(*child, true)) names.push_back(std::move(name));
  }
  return names;
}

// ---- components

template <class T>
bool HasComponent(const Object& object) {
  return bool(object.component<T>());
}
template <class T>
platform::Ref<T> AddComponentOnce(Object& object) {
  auto own = object.component<T>();
  return own ? own : object.add<T>();
}
// The same for a class that content names. None, with a log line, when there is no such class.
inline platform::Ref<platform::Component> AddcomponentOnce(Object& object, std::string_view className) {
  for (auto& component : object.allComponents())
    if (!component->removed() && platform::className(typeid(*component)) == className) return component.get();
  return object.add(className);
}
// On itself or the nearest above; on hidden ones only with `includeInactive`.
template <class T>
platform::Ref<T> GetComponentInParent(Object& object, bool includeInactive) {
  for (platform::Ref<Object> at = &object; at; at = at->parent())
    if (auto found = includeInactive || at->active() ? at->component<T>() : platform::Ref<T>()) return found;
  return {};
}
// All of them, the nearest first.
template <class T>
std::vector<platform::Ref<T>> GetComponentsInParent(Object& object) {
  std::vector<platform::Ref<T>> found;
  for (platform::Ref<Object> at = &object; at; at = at->parent())
    if (auto own = at->component<T>()) found.push_back(own);
  return found;
}

// ---- its place in the tree

inline bool HasChild(const Object& object) { return !object.children().empty(); }
inline bool IsRoot(const Object& object) { return !object.parent(); }
inline bool HasParent(const Object& object) { return !IsRoot(object); }
inline int GetChildCount(const Object& object) { return static_cast<int>(object.children().size()); }
// None for a wrong index.
inline platform::Ref<Object> GetChildObject(const Object& object, int index) {
  return index >= 0 && index < GetChildCount(object) ? object.children()[index] : nullptr;
}
inline Object& GetRootObject(Object& object) {
  Object* root = &object;
  while (auto above = root->parent()) root = above.get();
  return *root;
}

// ---- where it stands

inline void ResetLocalTransform(Object& object) {
  object.setLocalPosition(platform::Vec3(0));
  object.setLocalRotation({1, 0, 0, 0});
  object.setLocalScale(platform::Vec3(1));
}
// As another object stands in its own parent.
inline void SetLocalTransform(Object& object, const Object& other) {
  object.setLocalPosition(other.localPosition());
  object.setLocalScale(other.localScale());
  object.setLocalRotation(other.localRotation());
}
inline platform::Ref<Object> AddEmptyChild(Object& object, const std::string& name) {
  auto child = Object::create(name, &object);
  ResetLocalTransform(*child);
  return child;
}
// One coordinate, 0 to 2 for x, y and z; the others stay.
inline void SetLocalPosition(Object& object, int axis, float value) {
  auto place = object.localPosition();
  place[axis] = value;
  object.setLocalPosition(place);
}
inline void SetPosition(Object& object, int axis, float value) {
  auto place = object.position();
  place[axis] = value;
  object.setPosition(place);
}

}  // namespace QRVFW::Common
