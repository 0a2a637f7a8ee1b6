#pragma once

#include "platform/core/node.h"

namespace platform {

// What a component is to the toolkit, so that no frame has to cast for it.
enum Role : std::uint8_t {
  kGraphic = 1,
  kCanvas,
  kCanvasGroup,
  kMask,
  kMeshEffect,
  kLayoutGroup,
  kContentFitter,
  kLayoutElement
};

// The object's first component of that role that is switched on; it also serves hidden objects.
template <class T>
T* partOf(const Node& node, Role role) {
  for (auto& component : node.allComponents())
    if (component->role() == role && component->enabled() && !component->removed())
      return static_cast<T*>(component.get());
  return nullptr;
}

}  // namespace platform
