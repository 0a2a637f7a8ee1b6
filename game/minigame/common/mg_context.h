#pragma once

#include "framework/core/singleton.h"
#include "game/minigame/common/mini_game_data_manager.h"

namespace Vexa {

// Lives as long as the game, whatever screens come and go.
class MGContext final : public QRVFW::Common::Singleton<MGContext> {
 public:
  // Always the same one.
  static MiniGameDataManager& data();
  // For what must go on when its own object is hidden.
  static platform::Ref<MGContext> Get();
};

}  // namespace Vexa
