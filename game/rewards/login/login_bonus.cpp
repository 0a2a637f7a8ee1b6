/*
 * Connects Home to the login cards by setting two of its hooks during static initialization.
 * Opening picks the card by kind and passes on Home's group and the callback for closing; only the
 * regular sheet also gets the background and the record.
 */
#include "game/home/home_scene.h"
#include "game/home/hooks.h"
#include "game/rewards/login/birthday_card.h"
#include "game/rewards/login/daily_sheet.h"
#include "game/rewards/login/stamp_card.h"

// Which card Home gets for which kind.

namespace Vexa::Common::UI::LoginBonus {

[[maybe_unused]] static const bool kOpensFromHome = [] {
  using Scenes::Home::Hooks;
  constexpr const char* kGroup = Scenes::Home::Scene::GroupName;
  Scenes::Home::hooks().openLoginBonus = [](Hooks::BonusCard kind, auto& bonus, auto& card, auto closed) {
    if (kind == Hooks::BonusCard::Regular)
      Regular::View::Create(card, bonus.background, bonus.recode_id, bonus.recode_num, bonus.recode_prize,
                            kGroup, std::move(closed));
    else if (kind == Hooks::BonusCard::Birth)
      Birth::View::Create(card, kGroup, std::move(closed));
    else
      Universal::View::Create(card, kGroup, std::move(closed));
  };
  // It isn't told which kind is open, so it clears the groups of all three.
  Scenes::Home::hooks().closeLoginBonus = [] {
    Regular::View::Dispose();
    Universal::View::Dispose();
    Birth::View::Dispose();
  };
  return true;
}();

}  // namespace Vexa::Common::UI::LoginBonus
