#include "platform/ui/graphic.h"

#include "platform/core/tree.h"
#include "platform/render/material.h"
#include "platform/ui/layout.h"
#include "platform/ui/roles.h"

KNOWN(platform::TouchArea)

namespace platform {

bool fromText(std::shared_ptr<Material>& material, std::string_view shader) {
  static std::map<std::string, std::weak_ptr<Material>, std::less<>> shared;
  auto& known = shared[std::string(shader)];
  material = known.lock();
  if (!material) known = material = std::make_shared<Material>(std::string(shader));
  return true;
}

Graphic::Graphic() { role_ = kGraphic; }
Graphic::~Graphic() = default;

void Graphic::setColor(Color color) {
  if (color == color_) return;
  color_ = color;
  markVertices();
}

void Graphic::markVertices() {
  meshDirty_ = true;
  onMeshDirty();
}

void Graphic::markAll() {
  markVertices();
  markLayout(node());
}

const Mesh& Graphic::mesh() {
  if (!std::exchange(meshDirty_, false) && !isOutdated()) return mesh_;
  mesh_.clear();
  guarded([&] { populate(mesh_); }, "the mesh", *this);
  for (auto& component : node().allComponents())
    if (component->role() == kMeshEffect && component->isActive())
      guarded([&] { static_cast<MeshEffect&>(*component).modify(mesh_); }, "the mesh effect", *component);
  guarded([&] { meshBuilt(mesh_); }, "the finished mesh", *this);
  return mesh_;
}

MeshEffect::MeshEffect() { role_ = kMeshEffect; }
Ref<Graphic> MeshEffect::graphic() const { return partOf<Graphic>(node(), kGraphic); }

void MeshEffect::refresh() {
  if (auto found = graphic()) found->markVertices();
}

}  // namespace platform
