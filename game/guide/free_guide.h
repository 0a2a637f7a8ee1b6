#pragma once

#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"

namespace Vexa::Scenes::Training {

// The prologue and the chapter of the first days explain themselves.
inline bool HasFreeGuides(int chapter) { return chapter != 100100 && chapter != 100199; }

// Shows the guide when the player meets its topic for the first time, and remembers it. `done` is called in
// any case; at once when there is nothing to show. `prepare` may tell the guide what it points at.
inline void ShowFreeGuide(int flag, platform::Callback<> done, platform::Callback<> prepare = {}) {
  using Guide = Tutorial::GuideSystem::Manager;
  if (Tutorial::Manager::CheckTutorialStatus(flag) != 0 || !Guide::Create(flag)) return done();
  prepare();
  Guide::SetEndFunc(platform::Callback<>::always([flag, done] {
    Tutorial::Manager::RequestTutorialClear(flag, {});
    done();  // whatever the server says
  }));
  Guide::Start();
}

}  // namespace Vexa::Scenes::Training
