#pragma once

#include "game/common/loader.h"
#include "platform/assets/asset.h"
#include "platform/values/strings.h"

namespace Vexa {

// A picture, a template or a text from wherever it is: from a bundle when the catalogue lists a file of that
// name, else what the game brings along.
//   MGCommonLoad<Texture>("img_sd_a1_l_00_0.png", {}, {this, [this](const auto& picture) { show(picture);
//   }});
// Nobody is called when there is none.
template <class T>
void MGCommonLoad(const std::string& name, const std::string& group,
                  platform::Callback<platform::Asset::Pointer<T>> act) {
  using Loader = Util::Loader::Manager;
  auto entry = Loader::Store::GetData(platform::lowerCase(name.substr(name.rfind('/') + 1)));
  if (!entry) {
    if (auto found = platform::Asset::builtIn(name)->template as<T>()) act(found);
    return;
  }
  auto arrived = [act](const Util::Loader::Entry& loaded) {
    if (auto found = Loader::Store::LoadAsset<T>(loaded)) act(found);
  };
  Loader::Load(entry, group, Util::Loader::Completed::always(arrived));
}

}  // namespace Vexa
