#pragma once

#include <string>
#include <vector>

#include "platform/animation/animator.h"
#include "platform/core/callback.h"
#include "platform/ui/image.h"

namespace Vexa::Common::UI {

// The special appeal of a deck: the mini-game that it is for, and its rarity. Without one it asks for a
// choice.
class SpAppealIcon final : public platform::Component {
 public:
  FIELDS(baseImage, anim, baseObj, rarityObjAry, iconObjAry, shadowObj)

  static platform::Ref<SpAppealIcon> Create(int id, const platform::Ref<platform::Node>& parent,
                                            platform::Callback<> btnAct = {});
  // Shows another link skill. An action replaces the one before; none keeps it.
  void SetData(int id, platform::Callback<> btnAct = {});

 private:
  using Nodes = std::vector<platform::Ref<platform::Node>>;
  void load(const std::string& picture);
  void setAction(platform::Callback<> act);

  platform::Ref<platform::RawImage> baseImage;
  platform::Ref<platform::Animator> anim;
  platform::Ref<platform::Node> baseObj, shadowObj;  // the button, and what lifts it off the ground
  Nodes rarityObjAry, iconObjAry;                    // by rarity, by type of mini-game; the first is for none
  std::string picture_;                              // asked for last
};

}  // namespace Vexa::Common::UI
