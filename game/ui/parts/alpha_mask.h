#pragma once

#include <memory>

#include "platform/render/material.h"
#include "platform/ui/image.h"

// Lets the colour of an image spread by a mask: 0 shows nothing of it, 1 all.
class uGUIImageAlphaMask final : public platform::Component {
 public:
  static constexpr const char *MASK_TEX = "_MaskTex", *MASK_RANGE = "_Range";
  void SetRange(float param) { range = param; }
  float GetRange() const { return range; }
  void SetMaskTexture(std::shared_ptr<platform::Texture> tex);
  void UpdateMaterialParam();

  void awake() override;
  void update() override { UpdateMaterialParam(); }

 private:
  float range = 0;
  std::shared_ptr<platform::Material> material;
};
