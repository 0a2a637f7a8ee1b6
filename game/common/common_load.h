#pragma once

#include "game/common/loader.h"
#include "platform/assets/asset.h"
#include "platform/values/strings.h"

namespace Vexa {

// Where a thing is looked for: in a bundle first, in one of both places only, or, for makers of content,
// among files that a game hasn't got.
enum class LoadType : std::int32_t { LoadAuto, LoadResources, LoadAssetBundle, LoadAssetAtPath };

// A picture, a template or a text from wherever it is: from a bundle when the catalogue lists a file of that
// name, else what the game brings along.
//   MGCommonLoad<Texture>("img_sd_a1_l_00_0.png", {}, {this, [this](const auto& picture) { show(picture);
//   }});
// One of the two calls comes, `failed` when there is none. Neither comes when all loads are given up.
template <class T>
void MGCommonLoad(const std::string& name, const std::string& group,
                  platform::Callback<platform::Asset::Pointer<T>> act, platform::Callback<> failed = {},
                  LoadType type = LoadType::LoadAuto) {
  using Loader = Util::Loader::Manager;
  auto answer = [act, failed](const platform::Asset::Pointer<T>& found) { found ? act(found) : failed(); };
  bool bundled = type == LoadType::LoadAuto || type == LoadType::LoadAssetBundle;
  auto entry =
      bundled ? Loader::Store::GetData(platform::lowerCase(name.substr(name.rfind('/') + 1))) : nullptr;
  if (!entry) {
    if (type == LoadType::LoadAssetAtPath) platform::Log::info(" Editor only. Don't Load ");
    if (type == LoadType::LoadAssetAtPath || type == LoadType::LoadAssetBundle) return failed();
    return answer(platform::Asset::builtIn(name)->template as<T>());
  }
  auto arrived = [answer](const Util::Loader::Entry& loaded) { answer(Loader::Store::LoadAsset<T>(loaded)); };
  Loader::Load(entry, group, Util::Loader::Completed::always(arrived), failed);
}

// All of them in one call, in their order; what can't be had is none.
template <class T>
void MGCommonLoad(const std::vector<std::string>& names, const std::string& group,
                  platform::Callback<const std::vector<platform::Asset::Pointer<T>>&> act,
                  LoadType type = LoadType::LoadAuto) {
  using Pointer = platform::Asset::Pointer<T>;
  struct Batch {
    std::vector<Pointer> found;
    std::size_t waiting;
  };
  auto batch = std::make_shared<Batch>(Batch{std::vector<Pointer>(names.size()), names.size()});
  if (names.empty()) return act(batch->found);
  for (std::size_t i = 0; i < names.size(); ++i) {
    auto answer = [batch, act, i](const Pointer& found) {
      batch->found[i] = found;
      if (--batch->waiting == 0) act(batch->found);
    };
    MGCommonLoad<T>(names[i], group, platform::Callback<Pointer>::always(answer),
                    platform::Callback<>::always([answer] { answer({}); }), type);
  }
}

}  // namespace Vexa
