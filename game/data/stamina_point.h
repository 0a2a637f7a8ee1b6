#pragma once

#include <cstdint>

#include "game/api/records/player.h"

// The stamina of now: points come back one by one until the gauge is full.
struct StaminaPoint {
  // `remainder` gets the milliseconds until the next point, 0 when none comes.
  static int GetNow(const HttpRequest::User::SvUserAp& gauge, std::int64_t* remainder = nullptr);
  // Of the training's gauge; 0 until the server has told it.
  static int GetNowAp();
  static int GetMaxAp();
};
