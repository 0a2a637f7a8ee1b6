#pragma once

#include "game/data/stamina_point.h"

// The stamina that mini-games cost.
struct MGStaminaPoint {
  // 0 until the server has told it.
  static int GetNowSp();
  static int GetNow(const HttpRequest::User::SvUserAp& gauge, std::int64_t* remainder = nullptr) {
    return StaminaPoint::GetNow(gauge, remainder);
  }
};
