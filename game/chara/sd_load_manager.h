#pragma once

#include <array>
#include <map>

#include "game/chara/sd_chara_data.h"

namespace Vexa::Common {

// Loads the small 3D idols of a stage and knows who stands where.
class SDLoadManager : public platform::Component {
 public:
  using Idol = platform::Ref<SDCharacter>;

  // `_act` comes once all have been shown, or have gone before that; at once for an empty list.
  void GroupLoadData(const std::vector<CharaModelData>& _modelDataList, platform::Callback<> _act = {});
  // She takes the place of whoever stands there.
  virtual void SoloLoadData(const CharaModelData& model, platform::Callback<const Idol&> loaded = {});

  static inline int LoadingCount = 0;       // all that are on their way, wherever
  std::map<int, Idol> CurrentCharDataList;  // by position
  std::array<PositionData, 5> posDataBuff;  // of the last group, in its order

 protected:
  // Counted in LoadingCount until she is shown or gone.
  static Idol load(const CharaModelData& model, platform::Callback<const Idol&> shown);
};

}  // namespace Vexa::Common
