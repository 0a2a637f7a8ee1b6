#pragma once

#include "game/api/play/event_end.h"
#include "platform/core/callback.h"

namespace Vexa::Scenes::Drama {

class ScriptEngine;

// Shows over the story how the idols have grown, but for the one whose lesson has just shown it. `done` comes
// when the player has seen it; at once when there is nothing to tell. A photo that helped, by its id in the
// master data, flashes up before.
void ShowGains(ScriptEngine& engine, const ::HttpRequest::Adv::ChapterEventEndResponse& day,
               platform::Callback<> done, int choiceCard = 0);

}  // namespace Vexa::Scenes::Drama
