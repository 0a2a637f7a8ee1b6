/*
 * Keeps shader values as short lists of names and values, one list for each material and one that
 * all share. Setting a name again replaces its value in place, so names stay unique and keep their
 * order.
 */
#include "platform/render/material.h"

#include <algorithm>

#include "platform/core/loop.h"

namespace platform {

const std::shared_ptr<Material>& Material::standard() {
  static const auto& material = *new std::shared_ptr(std::make_shared<Material>());
  return material;
}

namespace {

void put(Material::Values& values, std::string_view name, Material::Value value) {
  auto found = std::ranges::find(values, name, &std::pair<std::string, Material::Value>::first);
  if (found != values.end())
    found->second = std::move(value);
  else
    values.emplace_back(name, std::move(value));
}

Material::Values& shared() {
  static auto& values = *new Material::Values;
  return values;
}
// Registered while the program starts, so that global values don't outlive a reset of the loop.
const bool kReset = (Loop::atReset([] { shared().clear(); }), true);

}  // namespace

void Material::set(std::string_view name, Value value) { put(values_, name, std::move(value)); }
void Material::setGlobal(std::string_view name, Value value) { put(shared(), name, std::move(value)); }
const Material::Values& Material::globals() { return shared(); }

const Material::Value* Material::value(std::string_view name) const {
  auto found = std::ranges::find(values_, name, &std::pair<std::string, Value>::first);
  // Points into the list, so a later set that adds a name can make it invalid.
  return found == values_.end() ? nullptr : &found->second;
}

}  // namespace platform
