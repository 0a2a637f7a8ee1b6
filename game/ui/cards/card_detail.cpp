#include "game/ui/cards/card_detail.h"

namespace Vexa::Scenes::CardDetail {

Hooks& hooks() {
  static Hooks all;
  return all;
}

}  // namespace Vexa::Scenes::CardDetail
