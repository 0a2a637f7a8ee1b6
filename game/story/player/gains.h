#pragma once

#include "game/api/play/event_end.h"
#include "platform/core/callback.h"

namespace Vexa::Scenes::Drama {

class ScriptEngine;

// Shows over the story how the idols have grown. `done` comes when the player has seen it; at once when
// nothing rose.
void ShowGains(ScriptEngine& engine, const ::HttpRequest::Adv::ChapterEventEndResponse& day,
               platform::Callback<> done);

}  // namespace Vexa::Scenes::Drama
