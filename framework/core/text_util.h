#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

// Plain text files in UTF-8. Nothing here fails loudly.
namespace QRVFW::Common::TextUtil {

// With the mark by which other programs recognise the encoding, unless told otherwise. False when it can't be
// written.
bool WriteText(const std::filesystem::path& path, std::string_view text, bool marked = true);
// Also to a file that isn't there yet.
bool AppendText(const std::filesystem::path& path, std::string_view text);
// Without that mark. Empty when it can't be read.
std::string ReadText(const std::filesystem::path& path);
// Without their ends, up to a line that begins with a zero character.
std::vector<std::string> ReadLines(const std::filesystem::path& path);

}  // namespace QRVFW::Common::TextUtil
