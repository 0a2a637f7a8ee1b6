#pragma once

#include "framework/ui/alpha_mask.h"
#include "platform/render/material.h"
#include "platform/ui/graphic.h"

namespace QRVFW::Art::GUI {

// While it is switched on, the graphics on and below its object are painted with other materials.
class MaterialChanger final : public platform::Component {
 public:
  struct MaterialPair {
    FIELDS(original, replacement)
    std::shared_ptr<platform::Material> original, replacement;  // no original stands for the default material
  };
  enum class Mode : std::int32_t { ReplaceByShaderName, ReplaceByMaterialName };  // what has to be the same
  FIELDS(mode, materials, color, alphaMask)
  Mode mode = Mode::ReplaceByShaderName;
  std::vector<MaterialPair> materials;
  platform::Color color;                     // the replacements read it as "_Color"
  platform::Ref<uGUI::AlphaMask> alphaMask;  // masks the object; none: the nearest above, if any

  void awake() override;
  void enable() override { replace(true); }
  void disable() override { replace(false); }

 private:
  void replace(bool useReplacement);
};

// Stretches the graphic on its object over the whole screen.
class Stretch final : public platform::MeshEffect {
 public:
  void Refresh() { refresh(); }
  void modify(platform::Mesh& mesh) override;
};

}  // namespace QRVFW::Art::GUI
