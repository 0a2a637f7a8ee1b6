#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace music {

// What the stories say aloud. A row `voice SHEET CUE IDOL ...` of a script speaks the words of its block, so
// they stand there only. Returns the sheets by their names, as `speakAll` reads them. Throws
// std::runtime_error.
std::map<std::string, std::string> storyLines(const std::filesystem::path& scripts);

}  // namespace music
