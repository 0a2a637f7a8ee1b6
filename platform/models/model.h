#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/math.h"

namespace platform {

class Material;
class Shape;

// A mesh of a model file with what it is painted with. All solids that show it share it.
struct Model {
  struct Bone {
    Mat4 toBone{1};  // from where a point rests to the bone's own coordinates
    Vec4 reach{0};   // the ball around all that hangs on it, in these; w is the radius
  };
  std::shared_ptr<Shape> shape;
  std::vector<std::shared_ptr<Material>> materials;  // of its parts
  std::vector<Bone> bones;                           // one, when it has no skeleton
  std::vector<Vec3> triangles;  // of one without a skeleton, three places each: where particles can begin

  // By the name of its file and its own: "models/ch_a1_0000100_bo/body". None when that hasn't been read.
  static std::shared_ptr<const Model> get(std::string_view name);
  // A level ground around its object, which hides what is below it and shows shadows.
  static std::shared_ptr<const Model> ground(Vec2 size, std::shared_ptr<Material> material);
};
bool fromText(std::shared_ptr<const Model>& model, std::string_view name);

}  // namespace platform
