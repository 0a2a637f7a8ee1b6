#pragma once

#include "platform/animation/animator.h"
#include "platform/core/node.h"

namespace Vexa::Scenes::Drama {

// Shows for a moment that the story takes another way.
class BranchPointView final : public platform::Component {
 public:
  FIELDS(animator)
  // It goes by itself.
  static platform::Ref<BranchPointView> Create(const platform::Ref<platform::Node>& root,
                                               const std::string& group);

 private:
  platform::Ref<platform::Animator> animator;
};

}  // namespace Vexa::Scenes::Drama
