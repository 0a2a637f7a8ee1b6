#pragma once

#include "platform/core/node.h"

namespace QRVFW::Common {

// Sets the layer of an object and of all below it.
inline void SetLayerRecrusively(platform::Node& object, int layer) {
  object.setLayer(layer);
  for (platform::Node* child : object.children()) SetLayerRecrusively(*child, layer);
}

}  // namespace QRVFW::Common
