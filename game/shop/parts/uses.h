#pragma once

#include <string>

#include "game/api/player/shop.h"

namespace Vexa::Common::UI::Shop {

// AP is for stories, SP for mini-games. The server knows them by these numbers.
enum class Stamina : std::int32_t { AP = 1, SP = 2 };

// How many uses of an option make sense.
struct Uses {
  int toMax = 1;    // until the gauge is full
  int overMax = 1;  // until nothing more fits: SP may go beyond the gauge

  using Option = ::HttpRequest::Recovery::SvShopRecoveryList;
  using Gauge = ::HttpRequest::User::SvUserAp;
  static constexpr int kMostSp = 50;
  static Uses of(const Option& option, const Gauge& gauge, Stamina mode);
};

// What one use gives.
int recoveredPoints(const Uses::Option& option, const Uses::Gauge& gauge);
bool isForDiamonds(const Uses::Option& option);
// As the player knows it: items have their name from the master data.
std::string nameOf(const Uses::Option& option);
// What is used up: "ダイヤで回復" takes "ダイヤ".
std::string wordFor(const Uses::Option& option);

}  // namespace Vexa::Common::UI::Shop
