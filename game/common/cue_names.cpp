/*
 * Looks up a cue's name in a table built at compile time for the ids 0 to kHighestCue, one table
 * per enumeration.
 */
#include "game/common/cue_names.h"

#include "platform/core/enum_names.h"

namespace Vexa::Sound {
namespace {

template <class Cue>
std::string_view nameOf(Cue cue) {
  static constexpr auto names = []<std::size_t... I>(std::index_sequence<I...>) {
    return std::array{platform::compilerName<static_cast<Cue>(I)>()...};
  }(std::make_index_sequence<kHighestCue + 1>());
  // A negative id becomes a huge unsigned number and so fails the range check.
  auto index = static_cast<std::size_t>(cue);
  return index < names.size() ? names[index] : std::string_view();
}

}  // namespace

std::string_view cueName(SE cue) { return nameOf(cue); }
std::string_view cueName(SE_MINIGAME cue) { return nameOf(cue); }
std::string_view cueName(SE_DRAMA cue) { return nameOf(cue); }

}  // namespace Vexa::Sound
