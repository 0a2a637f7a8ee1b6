#pragma once

#include "game/api/player/shop.h"
#include "game/data/prize_data.h"
#include "platform/ui/controls/button.h"

// How an entry of a shop's catalogue becomes the player's, for diamonds or in exchange for something else.
namespace Vexa::Common::UI::Shop {

using Entry = platform::Shared<::HttpRequest::ItemShop::SvCatalogList>;

// No more of it can be had, for now or for good.
bool isUsedUp(const ::HttpRequest::ItemShop::SvCatalogList& entry);
// How often it can still be had; -1 without a limit.
int timesLeft(const ::HttpRequest::ItemShop::SvCatalogList& entry);
// How often and until when it can be had, as the shelves tell it.
std::string limitLine(const ::HttpRequest::ItemShop::SvCatalogList& entry);
// An amount behind the icon of diamonds, for texts that show icons.
std::string withDiamond(int count);

// Opens or closes the blue button of an entry. What is written on it stays legible.
void offer(platform::Button& button, bool isOffered);

// Shows what it is; `confirmed` runs when the player wants it.
void askToBuy(const Entry& entry, const std::string& question, platform::Callback<> confirmed);
// `bought` gets what came, which is the player's by then. `changed` runs when the shop isn't as it was shown
// any more, and the player has been told.
void buy(const Entry& entry, platform::Callback<const PrizeData::List&> bought, platform::Callback<> changed);
// What was bought, and then what photos brought that were there already.
void tellBought(const Entry& entry, const PrizeData::List& came, std::string text,
                platform::Callback<> closed);

}  // namespace Vexa::Common::UI::Shop
