#pragma once

#include "game/common/load_template.h"

// Where the stage's things lie.
constexpr const char* kStageFolder =
    "Assets/DownloadAssets/AssetBundle/Prefabs/Models/Minigame/MG00/MG00Stage/";
constexpr const char* kStageTimelines =
    "Assets/DownloadAssets/AssetBundle/Prefabs/Models/Minigame/MG00/MG00Timeline/";
constexpr const char* kStageEffects = "Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/";

// A template of the stage by its file: from a bundle, else from Prefabs/Stage, which the game brings along.
// None when there is neither. `act` may come inside the call.
inline void LoadStageAsset(const std::string& file, const std::string& group,
                           platform::Callback<platform::Ref<platform::Node>> act) {
  std::string name = file.substr(file.rfind('/') + 1);
  LoadTemplate(file, "Prefabs/Stage/" + name.substr(0, name.rfind('.')), group, std::move(act));
}

// The same for a timeline, which is called as its object. The game's own are shows.
inline void LoadStageTimeline(const std::string& name, const std::string& group,
                              platform::Callback<platform::Ref<platform::Node>> act) {
  LoadTemplate(kStageTimelines + name + "_p.playable", "shows/" + platform::lowerCase(name), group,
               std::move(act));
}
