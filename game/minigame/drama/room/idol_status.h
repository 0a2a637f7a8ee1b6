#pragma once

#include "game/minigame/drama/drama_types.h"
#include "game/minigame/drama/room/idol_marks.h"
#include "game/minigame/drama/room/idol_walk.h"

namespace Vexa::Scenes::MiniGame::MG01 {
class MGActionManager;
}

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

// What a support card does for an idol.
enum class eSupportResult : std::int32_t { Bad, Normal, Good, Excelent };

struct SupportActionEff {
  int skillRarity = 0;
  int state = 0;   // how she felt before, an eAbnormalState
  int result = 0;  // an eSupportResult
};

class CharBase;

// How an idol feels. Her figure stands below its object.
class CharStatus final : public platform::Component {
 public:
  void OnInitialize(const platform::Ref<CharBase>& owner, int position, eAbnormalState status);
  // A card is played. Returns the place of what she gains in PassionUpValueList; -1 when it doesn't help.
  int OnSupportAction(int card);
  eSupportResult ResultOf(int card) const;

  int posId = 0;
  platform::Ref<CharBase> charBase;
  platform::Ref<CharAnimationState> animationState;
  platform::Ref<CharUI> charUI;
  bool IsFever = false;
  eAbnormalState Status = eAbnormalState::Normal;
};

// All who wait, and what the cards do to them.
class CharBase final : public platform::Component {
 public:
  static constexpr int characterNum = 5;

  void OnSetUp(const platform::Ref<MGActionManager>& manager, const platform::Ref<CharUIManager>& marks);
  void OnInitialize(int);
  std::vector<SupportActionEff> GetSupportResult(int card) const;  // of each idol
  std::vector<int> GetSupportNavList(int card) const;              // the results alone, for all places
  void OnUpdateStatus(int card);

  std::vector<platform::Ref<CharStatus>> charStatusList;  // by the place where they stand
  platform::Ref<MGActionManager> actionManager;
  platform::Ref<CharUIManager> charUIManager;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
