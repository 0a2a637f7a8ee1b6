/*
 * Moves UTF-8 text between strings and files, putting the three mark bytes in front on writing
 * unless told not to, and taking them off on reading. ReadLines splits what ReadText gives, so its
 * first line is free of the mark too.
 */
#include "framework/core/text_util.h"

#include <fstream>
#include <sstream>

#include "platform/files/files.h"

namespace QRVFW::Common::TextUtil {

static constexpr std::string_view kMark = "\xEF\xBB\xBF";

bool WriteText(const std::filesystem::path& path, std::string_view text, bool marked) {
  return !platform::Files::write(path, std::string(marked ? kMark : "") + std::string(text));
}

bool AppendText(const std::filesystem::path& path, std::string_view text) {
  std::ofstream file(path, std::ios::binary | std::ios::app);
  // The flush comes before the test, so a failure that shows only when the buffer empties still
  // gives false.
  return bool(file.write(text.data(), static_cast<std::streamsize>(text.size())).flush());
}

std::string ReadText(const std::filesystem::path& path) {
  std::string text = platform::Files::read(path).value_or("");
  return text.starts_with(kMark) ? text.substr(kMark.size()) : text;
}

std::vector<std::string> ReadLines(const std::filesystem::path& path) {
  std::vector<std::string> lines;
  std::istringstream text(ReadText(path));
  // An empty line doesn't begin with a zero byte and is kept: "a\n\nb\n\0c" gives "a", "" and "b".
  for (std::string line; std::getline(text, line) && !line.starts_with('\0');) {
    if (line.ends_with('\r')) line.pop_back();
    lines.push_back(std::move(line));
  }
  return lines;
}

}  // namespace QRVFW::Common::TextUtil
