#include "platform/render/material.h"

#include <algorithm>

namespace platform {

const std::shared_ptr<Material>& Material::standard() {
  static const auto& material = *new std::shared_ptr(std::make_shared<Material>());
  return material;
}

void Material::set(std::string_view name, Value value) {
  auto found = std::ranges::find(values_, name, &std::pair<std::string, Value>::first);
  if (found != values_.end())
    found->second = std::move(value);
  else
    values_.emplace_back(name, std::move(value));
}

const Material::Value* Material::value(std::string_view name) const {
  auto found = std::ranges::find(values_, name, &std::pair<std::string, Value>::first);
  return found == values_.end() ? nullptr : &found->second;
}

}  // namespace platform
