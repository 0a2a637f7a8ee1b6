#pragma once

#include "platform/core/node.h"

namespace platform {

// Puts a part with a skeleton of its own (a face, hair) on a figure. Bones of the same name become one; what
// the part has beyond them moves over, with its meshes. The part itself goes.
void putOn(const Ref<Node>& figure, const Ref<Node>& part);

}  // namespace platform
