/*
 * Gives out templates and pictures while an instance is open, and nothing otherwise. Pictures are
 * kept by name in texDB, so rows built again get theirs at once; Close drops that store with the
 * instance.
 */
#include "game/ui/training/resource_db.h"

#include "game/common/loader.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::Training::Scene {

platform::Ref<platform::Node> ResourceDB::Load(const std::string& path) {
  if (!instance) return {};
  return platform::Templates::get(path);  // keeps it
}

void ResourceDB::LoadABTexure(const std::string& name, const platform::Ref<platform::RawImage>& image) {
  if (!instance) return;
  auto& known = instance->texDB;
  auto found = known.find(name);
  image->setEnabled(found != known.end());
  if (found != known.end()) return image->setTexture(found->second);
  Util::Loader::Manager::LoadTexture(name, {}, image,
                                     {instance.get(), [self = instance.get(), name](const auto& picture) {
                                        // Two requests for one name may both load before either is
                                        // stored; emplace then keeps the first. The raw pointer
                                        // holds only until Close, so the callback is tied to the
                                        // instance.
                                        self->texDB.emplace(name, picture);
                                      }});
}

}  // namespace Vexa::Scenes::Training::Scene
