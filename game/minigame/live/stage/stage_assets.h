#pragma once

#include "game/common/common_load.h"
#include "platform/templates/templates.h"

// Where the stage's things lie.
constexpr const char* kStageFolder = "Assets/DownloadAssets/AssetBundle/Prefabs/Models/Minigame/MG00/MG00Stage/";
constexpr const char* kStageTimelines =
    "Assets/DownloadAssets/AssetBundle/Prefabs/Models/Minigame/MG00/MG00Timeline/";
constexpr const char* kStageEffects = "Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/";

// A template of the stage by its file: from a bundle, else from Prefabs/Stage, which the game brings along. None when
// there is neither. `act` may come inside the call.
inline void LoadStageAsset(const std::string& file, const std::string& group,
                           platform::Callback<platform::Ref<platform::Node>> act) {
  std::string name = file.substr(file.rfind('/') + 1);
  auto own = [path = "Prefabs/Stage/" + name.substr(0, name.rfind('.')), act] {
    act(platform::Templates::exists(path) ? platform::Templates::get(path) : nullptr);
  };
  Vexa::MGCommonLoad<platform::Node>(file, group, act, platform::Callback<>::always(own));
}

// The same for a timeline, which is called as its object. The game's own are shows.
inline void LoadStageTimeline(const std::string& name, const std::string& group,
                              platform::Callback<platform::Ref<platform::Node>> act) {
  auto own = [path = "shows/" + platform::lowerCase(name), act] {
    act(platform::Templates::exists(path) ? platform::Templates::get(path) : nullptr);
  };
  Vexa::MGCommonLoad<platform::Node>(kStageTimelines + name + "_p.playable", group, act,
                                     platform::Callback<>::always(own));
}

// What is still under way. Each callback takes `one()` along, which goes with it in every case: answered, failed, given up.
class Underway {
 public:
  std::shared_ptr<void> one() const { return all_; }
  bool any() const { return all_.use_count() > 1; }

 private:
  std::shared_ptr<void> all_ = std::make_shared<char>();
};
