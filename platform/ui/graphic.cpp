/*
 * Keeps a graphic's mesh until something marks it, and rebuilds it when it is next asked for.
 * Setters and mesh effects only set a flag through markVertices; mesh() then runs populate, the
 * active effects and meshBuilt in that order, and measures a ball around the result. tellReach
 * moves that ball into the world. Materials named by the same shader text are shared for as long
 * as someone holds them.
 */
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
  // The map holds only weak pointers, so a material goes with its last user and is made anew when
  // its shader is named again.
  if (!material) known = material = std::make_shared<Material>(std::string(shader));
  return true;
}

Vec4 moved(const Vec4& ball, const Mat4& matrix) {
  // The largest of the three axis scales is used, so that the ball still holds everything under
  // uneven scaling: radius 2 scaled by (1, 3, 1) becomes 6.
  float size =
      std::max({glm::length(Vec3(matrix[0])), glm::length(Vec3(matrix[1])), glm::length(Vec3(matrix[2]))});
  return {Vec3(matrix * Vec4(Vec3(ball), 1)), ball.w * size};
}

namespace {

Vec4 around(const Mesh& mesh) {
  if (mesh.vertices.empty()) return Vec4(0);
  Vec3 low = mesh.vertices[0].place, high = low;
  for (const Vertex& vertex : mesh.vertices)
    low = glm::min(low, vertex.place), high = glm::max(high, vertex.place);
  // Half the diagonal of the bounding box reaches its corners: a flat mesh 6 by 8 gets radius 5.
  return {(low + high) / 2.f, glm::length(high - low) / 2};
}

}  // namespace

Graphic::Graphic() { role_ = kGraphic; }
Graphic::~Graphic() = default;

void Graphic::setColor(Color color) {
  // This also ends the recursion when an onMeshDirty handler sets the same colour again.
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
  // The flag is cleared before building, so a mark made during the build stays and leads to
  // another build at the next call.
  if (!std::exchange(meshDirty_, false) && !isOutdated()) return mesh_;
  mesh_.clear();
  guarded([&] { populate(mesh_); }, "the mesh", *this);
  for (auto& component : node().allComponents())
    if (component->role() == kMeshEffect && component->isActive())
      guarded([&] { static_cast<MeshEffect&>(*component).modify(mesh_); }, "the mesh effect", *component);
  guarded([&] { meshBuilt(mesh_); }, "the finished mesh", *this);
  reach_ = around(mesh_);
  return mesh_;
}

// Uses the ball of the last build; a mark alone doesn't change it until mesh() runs again.
void Graphic::tellReach(std::vector<Vec4>& places) const { places.push_back(moved(reach_, node().matrix())); }

MeshEffect::MeshEffect() { role_ = kMeshEffect; }
Ref<Graphic> MeshEffect::graphic() const { return partOf<Graphic>(node(), kGraphic); }

void MeshEffect::refresh() {
  if (auto found = graphic()) found->markVertices();
}

}  // namespace platform
