#pragma once

#include "platform/models/model.h"
#include "platform/ui/graphic.h"

namespace platform {

// The materials that one solid has for itself; the others are the model's.
struct OwnMaterials {
  std::vector<std::shared_ptr<Material>> list;  // null: the model's
  void read(FieldSource&, std::string_view) {}
  void copy(const OwnMaterials& from, const Remap& remap);
};

// Shows a mesh of a model file. Its bones are objects: whoever moves them moves the mesh.
class Solid final : public Graphic {
 public:
  Solid();
  MEMBERS_AFTER(Graphic, model, bones, materials)

  const std::shared_ptr<const Model>& model() const { return model_; }
  // With its own bones, or none; materials are forgotten.
  void setModel(std::shared_ptr<const Model> model);

  // In the model's order. One that is missing stands where this object is.
  const std::vector<Ref<Node>>& bones() const { return bones_; }
  void setBones(std::vector<Ref<Node>> bones) { bones_ = std::move(bones); }

  std::size_t materialCount() const { return model_ ? model_->materials.size() : 0; }
  // What it is painted with now, for reading.
  const Material& material(std::size_t index) const;
  // Its own, from the first call on: what is set there changes no other figure.
  Material& ownMaterial(std::size_t index);
  // The first of that name; none: null.
  Material* ownMaterial(std::string_view name);
  void setMaterial(std::size_t index, std::shared_ptr<Material> material);

  void populate(Mesh&) override {}
  bool hasBody() const override { return true; }
  void drawBody(Pass pass, const Camera& camera) override;
  void tellReach(std::vector<Vec4>& places) const override;

 private:
  const Mat4& placeOf(std::size_t bone) const;

  std::shared_ptr<const Model> model_;
  std::vector<Ref<Node>> bones_;
  OwnMaterials materials_;
};

}  // namespace platform
