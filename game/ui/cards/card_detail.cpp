/*
 * Opens a photo's details through one shared, replaceable hook; its default shows the picture
 * alone and returns no window.
 */
#include "game/ui/cards/card_detail.h"

#include "game/ui/cards/card_view.h"

namespace Vexa::Scenes::CardDetail {

Hooks::Window Hooks::showPhoto(const CardData::Ref& card, const Options& options) {
  Common::UI::CardView::View::Create(card, false, {}, options.closed);
  return {};
}

Hooks& hooks() {
  static Hooks all;
  return all;
}

}  // namespace Vexa::Scenes::CardDetail
