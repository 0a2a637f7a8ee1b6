/*
 * Hands a component's switching and its routines to the Tree, with the component as the routines'
 * owner.
 */
#include "platform/core/component.h"

#include "platform/core/tree.h"

namespace platform {

void Component::setEnabled(bool enabled) {
  enabled_ = enabled;
  // Before awake only the flag changes; there is nothing to settle yet.
  if (awake_) Tree::settle(*this);
}

bool Component::isActive() const { return active_ && !removed_ && !node_->removed(); }

Ref<Running> Component::startRoutine(Routine routine) {
  if (!node_->activeInTree()) {
    Log::error("a routine can't start while its object is hidden: " + node_->path());
    return {};
  }
  return Tree::routines().start(this, std::move(routine));
}

void Component::stopRoutines() { Tree::routines().stopAll(this); }

}  // namespace platform
