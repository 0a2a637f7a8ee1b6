/*
 * Draws a model's mesh with objects as its bones. drawBody() turns the bones' matrices into rows
 * for the renderer, draws the parts that belong to the pass and then, if the camera is near
 * enough, their outlines. Materials come from the model until ownMaterial() or setMaterial() puts
 * one in the solid's own list, and material() decides between the two for reading and drawing
 * alike.
 */
#include "platform/models/solid.h"

#include "platform/models/light.h"
#include "platform/render/camera.h"
#include "platform/render/material.h"
#include "platform/render/renderer.h"
#include "platform/render/shape.h"

KNOWN(platform::Solid)

namespace platform {

// Copies the materials themselves, not the pointers, so a copied figure can be repainted alone.
// Null stays null and still means the model's.
void OwnMaterials::copy(const OwnMaterials& from, const Remap&) {
  list.clear();
  for (auto& material : from.list) list.push_back(material ? std::make_shared<Material>(*material) : nullptr);
}

Solid::Solid() { setTouchable(false); }

void Solid::setModel(std::shared_ptr<const Model> model) {
  model_ = std::move(model);
  bones_.clear();
  materials_.list.clear();
}

// ---------------------------------------------------------------- materials

const Material& Solid::material(std::size_t index) const {
  auto& own = materials_.list;
  // Needs a model unless there is an own material; at() throws for an index that the model doesn't
  // have.
  return index < own.size() && own[index] ? *own[index] : *model_->materials.at(index);
}

Material& Solid::ownMaterial(std::size_t index) {
  // The reference is to the material, not to its slot in the list, so it outlives the resize
  // below.
  const Material& now = material(index);
  auto& own = materials_.list;
  if (own.size() <= index) own.resize(index + 1);
  if (!own[index]) own[index] = std::make_shared<Material>(now);
  return *own[index];
}

Material* Solid::ownMaterial(std::string_view name) {
  for (std::size_t i = 0; i < materialCount(); ++i)
    if (material(i).name == name) return &ownMaterial(i);
  return nullptr;
}

void Solid::setMaterial(std::size_t index, std::shared_ptr<Material> material) {
  // An index past the model's materials is ignored. A null material brings back the model's.
  if (index >= materialCount()) return;
  if (materials_.list.size() <= index) materials_.list.resize(index + 1);
  materials_.list[index] = std::move(material);
}

// ---------------------------------------------------------------- drawing

const Mat4& Solid::placeOf(std::size_t bone) const {
  return bone < bones_.size() && bones_[bone] ? bones_[bone]->matrix() : node().matrix();
}

void Solid::drawBody(Pass pass, const Camera& camera) {
  if (!model_) return;
  auto isDrawn = [&](std::size_t part) { return material(part).seeThrough == (pass == Pass::SeeThrough); };
  std::size_t parts = materialCount(), first = 0;
  while (first < parts && !isDrawn(first)) ++first;
  if (first == parts) return;

  std::array<Vec4, 96> rows;
  // Three rows for each bone, so at most 96 / 3 = 32 bones are passed on.
  std::size_t bones = std::min(model_->bones.size(), rows.size() / 3);
  for (std::size_t i = 0; i < bones; ++i) {
    // toBone takes a corner into the bone's space, and the bone's matrix from there to the world.
    // Transposed, its rows can be copied as vectors; the fourth is always 0 0 0 1 and is left out.
    Mat4 moved = glm::transpose(placeOf(i) * model_->bones[i].toBone);
    for (int row = 0; row < 3; ++row) rows[i * 3 + row] = moved[row];
  }
  std::span<const Vec4> placed(rows.data(), bones * 3);
  bool shineEdges = Light::shineOn(node().layer(), camera);
  for (std::size_t part = first; part < parts; ++part)
    if (isDrawn(part)) Renderer::draw(*model_->shape, static_cast<int>(part), material(part), placed);
  // Far away lines would be thick, and edges that shine need them only near by. The parts of a figure are
  // about as far, however small they are.
  const float kFar = shineEdges ? 1.9f : 2.6f;  // the height of what the camera sees there
  float distance = camera.worldToViewport(node().position()).z;
  // At 60 degrees and a distance of 2 the camera sees a height of about 2.3: lines are drawn, but
  // not when edges shine.
  if (!camera.orthographic() && 2 * distance * std::tan(glm::radians(camera.fieldOfView()) / 2) > kFar)
    return;
  for (std::size_t part = first; part < parts; ++part)
    if (isDrawn(part) && material(part).outline > 0)
      Renderer::draw(*model_->shape, static_cast<int>(part), material(part), placed, material(part).outline);
}

void Solid::tellReach(std::vector<Vec4>& places) const {
  if (!model_) return;
  for (std::size_t i = 0; i < model_->bones.size(); ++i) {
    const Vec4& own = model_->bones[i].reach;
    // A bone without a radius has no reach to tell.
    if (own.w <= 0) continue;
    places.push_back(moved(own, placeOf(i)));
  }
}

}  // namespace platform
