#pragma once

#include "platform/core/component.h"

namespace platform {

// Beside an `InputField` whose text one rather replaces, like a name: the first tap selects all of it.
class SelectsAll final : public Component {};

}  // namespace platform
