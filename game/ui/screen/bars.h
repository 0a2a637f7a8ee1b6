#pragma once

#include <string_view>

#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"

// Footer, header and title bar, as the screens behind the main menu have them.
namespace Vexa::Common::UI::Bars {

// Lets all three come in, with the simple header. A title without a back action goes back to the screen
// before.
void Show(Footer::Manager::NowTab tab, HeadTitle::Content title);
// When the screen is destroyed: takes them away, with all that was made in its group.
void End(std::string_view group);

}  // namespace Vexa::Common::UI::Bars
