#include "platform/files/folders.h"

#include <cstdlib>

namespace platform {
namespace {

std::filesystem::path besideProgram() {
  std::error_code error;
  return std::filesystem::read_symlink("/proc/self/exe", error).parent_path() / "content";
}

std::filesystem::path userData() {
  const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
  std::filesystem::path base = data && *data ? data : std::filesystem::path(home ? home : ".") / ".local/share";
  return base / "talvinn";
}

std::filesystem::path& contentFolder() {
  static std::filesystem::path folder = besideProgram();
  return folder;
}
std::filesystem::path& dataFolder() {
  static std::filesystem::path folder = userData();
  return folder;
}

}  // namespace

const std::filesystem::path& Folders::content() { return contentFolder(); }
void Folders::setContent(std::filesystem::path folder) { contentFolder() = std::move(folder); }
const std::filesystem::path& Folders::data() { return dataFolder(); }
void Folders::setData(std::filesystem::path folder) { dataFolder() = std::move(folder); }

}  // namespace platform
