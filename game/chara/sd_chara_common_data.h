#pragma once

#include <vector>

#include "platform/core/node.h"

namespace Vexa::Common {

class SDCharacter;

// The small 3D idols that go along from one screen of a mini-game to the next.
class SDCharaCommonData {
 public:
  using Idol = platform::Ref<SDCharacter>;

  // None for an empty place or a wrong number.
  Idol operator[](int position) const {
    return position >= 0 && position < static_cast<int>(SDCharaDataAry.size()) ? SDCharaDataAry[position]
                                                                               : Idol();
  }
  void SetSDCharData(std::vector<Idol> _charaDataAry);
  // Back from the stage that they stood on.
  void ResetPearent();
  void ActiveAll();
  void ChangeEmotionAll(int _type);
  void ChangeLowTension(bool _onLowTension);
  void Dispose();

  std::vector<Idol> SDCharaDataAry;
  platform::Ref<platform::Node> SDCharaModelBase;  // they are below it
};

}  // namespace Vexa::Common
