#pragma once

#include <memory>

#include "platform/models/gltf.h"
#include "platform/models/model.h"
#include "platform/render/shape.h"

namespace platform::gltf {

struct Point {
  Vec3 place{0}, normal{0};
  Vec2 uv{0};
  std::array<std::uint8_t, 4> bones{}, weights{255, 0, 0, 0};
};
std::shared_ptr<Shape> makeShape(const std::vector<Point>& points, std::vector<std::uint16_t> corners,
                                 std::vector<Shape::Part> parts = {});

// What the shaders of models need when nobody says it.
void addStandardValues(Material& material);

// The mesh of a node with its materials; the bones are those of the node's skin. Throws Damage.
std::shared_ptr<const Model> readMesh(const tinygltf::Model& file, const tinygltf::Node& node,
                                      const std::string& name);

}  // namespace platform::gltf
