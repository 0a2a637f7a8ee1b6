#pragma once

#include <string_view>

#include "platform/core/log.h"

namespace QRVFW::Common {

// A module's switch for its debug messages. Each module declares one of its own,
//   struct Verbose : QRVFW::Common::Verbose<Verbose> {};
// and writes through it: VERBOSE(Verbose, info, "changes to " + id). Without the symbol QRVFW_DEBUG_LOG such
// a line is compiled away, its text included.
template <class Module>
struct Verbose {
  static constexpr std::string_view CONDITION_SWITCH = "QRVFW_DEBUG_LOG";
  static inline bool Enabled = false;
};

#ifdef QRVFW_DEBUG_LOG
#define VERBOSE(Switch, kind, ...) (Switch::Enabled ? ::platform::Log::kind(__VA_ARGS__) : void())
#else
#define VERBOSE(Switch, kind, ...) void()
#endif

}  // namespace QRVFW::Common
