/*
 * Makes the seven motions of an idol by joining a fixed table of occasions with what IdolWays
 * knows of her, and keeps them for later calls. The camera offset is read from IdolWays each time.
 */
#include "framework/living/acting.h"
#include "game/data/idol_ways.h"
#include "game/idols/portrait.h"
#include "platform/values/format.h"

// How each idol meets the player on her page.

namespace Vexa::Scenes::IdolInfo::UI {

namespace {

struct Tap {
  const char *occasion, *cue;
};
constexpr Tap kTaps[] = {
    {"tap_greeting", "general_greeting_{0}_0001"}, {"tap_glad", "general_feeling_{0}_0001"},
    {"tap_startled", "general_feeling_{0}_0002"},  {"tap_shy", "general_feeling_{0}_0003"},
    {"tap_day", "general_character_{0}_0001"},     {"tap_clothes", "general_character_{0}_0002"},
    {"tap_goodbye", "general_character_{0}_0003"},
};

}  // namespace

const Portrait::Motions& Portrait::GetMotions(int idol) {
  // Entries of a map stay where they are when others are added, so the references handed out
  // remain valid.
  static std::map<int, Motions> known;
  auto [found, isNew] = known.try_emplace(idol);
  if (!isNew) return found->second;
  // Writes one motion for each row without a check of the size: rows and the length of Motions
  // must stay equal.
  std::ranges::transform(kTaps, found->second.begin(), [idol](const Tap& tap) {
    auto& act = IdolWays::of(idol).when(tap.occasion);
    return Motion{act.pose, QRVFW::Living::Acting::get().number(act.expression),
                  platform::format(tap.cue, IdolCodes::of(idol))};
  });
  return found->second;
}

platform::Vec2 Portrait::GetOffsetCamera(int idol) { return {0, IdolWays::of(idol).page_camera}; }

}  // namespace Vexa::Scenes::IdolInfo::UI
