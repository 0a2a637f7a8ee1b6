#pragma once

#include "framework/http/define_game.h"
#include "game/api/player/home.h"
#include "platform/core/callback.h"

// How the lists of missions and achievements are kept.

namespace Vexa::Scenes::Rewards {

// What can be collected, what is under way, what has been collected; all else isn't shown.
template <class Goal>
::HttpRequest::Records<Goal> InOrder(const ::HttpRequest::Records<Goal>& goals) {
  using QRVFW::Server::GameDef;
  ::HttpRequest::Records<Goal> sorted(0);
  for (int state :
       {GameDef::MISSION_STATE_CLEARED, GameDef::MISSION_STATE_RUNTIME, GameDef::MISSION_STATE_COMPLETE})
    for (auto& goal : goals)
      if (goal && goal->state == state) sorted.push_back(goal);
  return sorted;
}

// Nothing was collected, because its time is over or it hasn't been reached: says so, then the screen asks
// anew. Other refusals have been told already.
void TellRefusal(int code, const std::string& message, platform::Callback<> reload);

}  // namespace Vexa::Scenes::Rewards
