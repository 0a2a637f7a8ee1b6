#pragma once

#include "platform/ui/mask.h"
#include "platform/ui/sprite.h"

namespace QRVFW::uGUI {

// A picture over its own rectangle. What is masked by it shows only where the picture is opaque, and follows
// it wherever it moves: there is nothing to refresh.
class AlphaMask final : public platform::Component {
 public:
  FIELDS(texture)
  void SetTexture(std::shared_ptr<platform::Texture> picture) { texture = std::move(picture); }
  // Masks the object and all below it.
  void Apply(platform::Node& item);
  platform::Clip within(const platform::Clip& outer) const;

 private:
  std::shared_ptr<platform::Texture> texture;
};

// Masks its object and all below it, by the nearest mask above when none is given.
class AlphaMaskItem final : public platform::RectMask {
 public:
  FIELDS(alphaMask)
  void SetAlphaMask(const platform::Ref<AlphaMask>& mask) { alphaMask = mask; }

  void start() override;
  platform::Clip within(const platform::Clip& outer) const override;
  bool clipsItself() const override { return true; }

 private:
  platform::Ref<AlphaMask> alphaMask;
};

}  // namespace QRVFW::uGUI
