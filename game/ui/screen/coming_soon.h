#pragma once

#include "platform/ui/controls/button.h"

// Some screens come with a later version of the game. What leads to one looks closed and tells so when it is
// tapped; it opens by itself once the scene is there.

namespace Vexa::Common::UI::ComingSoon {

// By the scene's id, "Gacha.GachaTop".
bool IsThere(const std::string& scene);

// Closes a button that leads to a missing scene. Tells whether it is there. The note stands on the button's
// upper edge, or inside it where what sticks out would be cut.
enum class Note { OnEdge, Inside };
bool Check(const platform::Ref<platform::Button>& button, const std::string& scene, Note note = Note::OnEdge);
void Close(const platform::Ref<platform::Button>& button, Note note = Note::OnEdge);

// What a tap on something closed answers.
void Tell();

}  // namespace Vexa::Common::UI::ComingSoon
