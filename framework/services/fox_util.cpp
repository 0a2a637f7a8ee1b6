/*
 * Asks the game for the player through a hook and passes id and level to the tracking service.
 */
#include "framework/services/fox_util.h"

#include "platform/values/format.h"

FoxUtil::Hooks& FoxUtil::hooks() {
  // Made on first use, so it can be replaced at any time, as a test does.
  static Hooks hooks;
  return hooks;
}

void FoxUtil::setUserInfo() {
  Player player = hooks().player();
  platform::TrackingService::get().setUserInfo(
      platform::format(R"({{"buid":"{0}", "level":{1}}})", player.user_id, player.lv));
}

void FoxUtil::trackEvent(platform::Tracking::Event event) {
  event.buid = std::to_string(hooks().player().user_id);
  platform::TrackingService::get().track(event);
}
