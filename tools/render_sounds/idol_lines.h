#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace music {

// What each idol says, by her name and by occasion.
using IdolLines = std::map<std::string, std::map<std::string, std::string>>;

// From content/idols. Throws std::runtime_error.
IdolLines idolLines(const std::filesystem::path& idols);

// A sheet in which these idols speak, as `speakAll` reads it: a line without a speaker is said by each of
// them, what stands in brackets in her own words. Throws std::runtime_error when somebody has none.
//   say 1+4 hello_*: {greeting}     say 1 hello_a1 by a1: おはようございます。
//                                   say 5 hello_a2 by a2: やっほー！
std::string inOwnWords(const std::string& sheet, const IdolLines& idols);

}  // namespace music
