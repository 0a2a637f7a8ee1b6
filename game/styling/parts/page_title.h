#pragma once

#include "game/styling/parts/styles.h"

namespace Vexa::Scenes::Styling {

// The title bar of a page, until the page disposes it. `back` comes after the button's sound.
void ShowTitle(const TitleTextKey& title, platform::Callback<> back);

}  // namespace Vexa::Scenes::Styling
