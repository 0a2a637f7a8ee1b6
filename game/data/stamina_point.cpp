/*
 * Works out the present stamina from the time at which the gauge will be full, so that no timer
 * has to count points.
 */
#include "game/data/stamina_point.h"

#include <algorithm>

#include "framework/core/time.h"
#include "game/data/hooks.h"

int StaminaPoint::GetNow(const HttpRequest::User::SvUserAp& gauge, std::int64_t* remainder) {
  std::int64_t rest = 0;
  std::int64_t& left = remainder ? *remainder : rest;
  left = 0;
  if (gauge.now >= gauge.max || gauge.span <= 0) return gauge.now;
  std::int64_t untilFull = gauge.max_time - QRVFW::Common::Time::Manager::clientTime();
  if (untilFull <= 0) return gauge.max;
  left = untilFull % gauge.span;
  // A point under way is still missing: with a maximum of 10, a span of 60000 and 150000 to go, 2
  // + 1 are missing and 7 are there.
  std::int64_t missing = untilFull / gauge.span + (left > 0);
  return static_cast<int>(std::clamp<std::int64_t>(gauge.max - missing, 0, gauge.max));
}

namespace {

platform::Shared<HttpRequest::User::SvUserAp> gauge() {
  auto header = Vexa::dataHooks().homeHeader();
  return header ? header->adv_stm : nullptr;
}

}  // namespace

int StaminaPoint::GetNowAp() {
  auto ap = gauge();
  return ap ? GetNow(*ap) : 0;
}
int StaminaPoint::GetMaxAp() {
  auto ap = gauge();
  return ap ? ap->max : 0;
}
