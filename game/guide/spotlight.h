#pragma once

#include "platform/ui/graphic.h"

namespace Vexa::Scenes::Tutorial::GuideSystem::UI {

// Lets what a guide speaks about shine through the dim picture on the same object: it cuts a soft,
// round-cornered hole into it.
class Spotlight final : public platform::MeshEffect {
 public:
  // In the object's own coordinates. An empty one closes the hole.
  void SetHole(const platform::Box& hole);
  void modify(platform::Mesh& mesh) override;

 private:
  platform::Box hole_;
};

}  // namespace Vexa::Scenes::Tutorial::GuideSystem::UI
