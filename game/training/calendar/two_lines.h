#pragma once

#include <string>

namespace Vexa::Scenes::Training::Calendar {

// Parts a text that is longer than `oneLine` characters where a reader would: behind a comma, or before a
// word, near its middle. One that has line feeds already stays as it is.
std::string InTwoLines(const std::string& text, int oneLine);

}  // namespace Vexa::Scenes::Training::Calendar
