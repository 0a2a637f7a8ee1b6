/*
 * Checks the references of a template and puts numbers into texts for the parts of the styling
 * screen.
 */
#include "game/styling/parts/styles.h"

#include "platform/core/log.h"

namespace Vexa::Scenes::Styling {

bool lacks(std::initializer_list<std::pair<const char*, bool>> references) {
  bool isIncomplete = false;
  for (auto& [name, isThere] : references) {
    // Goes on after the first gap, so the log names every missing reference.
    if (isThere) continue;
    platform::Log::error(std::string("Not found '") + name + "'.");
    isIncomplete = true;
  }
  return isIncomplete;
}

std::string withNumber(std::string text, int number) {
  constexpr std::string_view kPlace = "[a]";
  // Only the first place is filled: "Lv[a]" with 2 gives "Lv2". A text without one comes back
  // unchanged.
  if (auto at = text.find(kPlace); at != std::string::npos)
    text.replace(at, kPlace.size(), std::to_string(number));
  return text;
}

}  // namespace Vexa::Scenes::Styling
