/*
 * Works out the present points from the home header's `mgm_stm` gauge.
 */
#include "game/minigame/common/stamina.h"

#include "game/data/hooks.h"

int MGStaminaPoint::GetNowSp() {
  auto header = Vexa::dataHooks().homeHeader();
  return header && header->mgm_stm ? GetNow(*header->mgm_stm) : 0;
}
