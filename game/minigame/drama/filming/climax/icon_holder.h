#pragma once

#include "game/minigame/common/icons/icon_bar.h"

namespace Vexa::Scenes::MiniGame::MG01 {
class MGActionManager;
}

namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

// A place for an idol's icon.
class CharIcon final : public platform::Component {
 public:
  FIELDS(iconRoot)
  void OnSetIcon(const platform::Ref<platform::Node>& icon);

 private:
  platform::Ref<platform::Node> iconRoot;
};

// Holds the icons of the unit while their passion pours into the gauges of the climax.
class CharIconManager final : public platform::Component {
 public:
  FIELDS(charIconList, anim)
  OPERATIONS(OnEntryEnd)

  void OnInit(const platform::Ref<Common::MGCharaIconManager>& icons);
  void OnCloseCharIcon();
  void OnStartCheckEntryEnd();
  void OnEntryEnd();

  bool IsEntryEnd = false, IsCloseEnd = false;
  platform::Callback<> onEntryEnd;
  platform::Ref<MGActionManager> actionManager;

 private:
  platform::Routine watch(std::string state, platform::Callback<> ended);
  std::vector<platform::Ref<CharIcon>> charIconList;  // by the place where she stands
  platform::Ref<platform::Animator> anim;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax
