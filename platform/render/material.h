#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "platform/core/math.h"

namespace platform {

class Texture;

// How a graphic is painted: a shader, content/shaders/NAME.glsl, and the values that it reads by name.
// "ui" is the default, "additive" adds light.
class Material {
 public:
  using Value = std::variant<float, Vec2, Vec3, Vec4, std::shared_ptr<Texture>>;

  explicit Material(std::string shader = "ui") : shader_(std::move(shader)) {}
  // The one that draws whatever has no material of its own.
  static const std::shared_ptr<Material>& standard();

  std::string name;  // by which a model's parts are found
  // Parts of bodies that are drawn after the solid ones and hide nothing.
  bool seeThrough = false;
  float outline = 0;  // in pixels

  const std::string& shader() const { return shader_; }
  void setShader(std::string shader) { shader_ = std::move(shader); }
  void set(std::string_view name, Value value);
  void set(std::string_view name, const Color& color) { set(name, Vec4(color.r, color.g, color.b, color.a)); }
  // Null when it has none of that name.
  const Value* value(std::string_view name) const;
  using Values = std::vector<std::pair<std::string, Value>>;
  const Values& values() const { return values_; }

  // Values for all materials but the default one; a material's own come first.
  static void setGlobal(std::string_view name, Value value);
  static const Values& globals();

 private:
  std::string shader_;
  Values values_;
};

}  // namespace platform
