/*
 * Puts up the title bar of a page and wraps its back button, so that the cancel sound comes before
 * the page's own step.
 */
#include "game/styling/parts/page_title.h"

#include "game/common/sound.h"
#include "game/ui/screen/head_title.h"

namespace Vexa::Scenes::Styling {

void ShowTitle(const TitleTextKey& title, platform::Callback<> back) {
  using Bar = Common::UI::HeadTitle::Manager;
  // The wrapper keeps its own copy of `back`, as the button is pressed long after this returns. An
  // empty `back` makes the button do nothing, without a sound.
  Bar::Create({.title = title.header, .info = title.description, .back = platform::Callback<>::always([back] {
                                                                   if (!back) return;
                                                                   Util::Sound::Player::PlayCancel();
                                                                   back();
                                                                 })});
  Bar::Start();
}

}  // namespace Vexa::Scenes::Styling
