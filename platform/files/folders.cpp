#include "platform/files/folders.h"

#include <cstdlib>

namespace platform {
namespace {

namespace fs = std::filesystem;

fs::path& contentFolder() {
  static fs::path folder = [] {
    std::error_code error;
    fs::path beside = fs::read_symlink("/proc/self/exe", error).parent_path() / "content";
    return fs::is_directory(beside, error) ? beside : fs::path("content");
  }();
  return folder;
}

fs::path& dataFolder() {
  static fs::path folder = [] {
    if (const char* home = std::getenv("XDG_DATA_HOME"); home && *home == '/')
      return fs::path(home) / "talvinn";
    const char* home = std::getenv("HOME");
    return fs::absolute(home ? home : ".") / ".local/share/talvinn";
  }();
  return folder;
}

}  // namespace

const fs::path& Folders::content() { return contentFolder(); }
void Folders::setContent(fs::path folder) { contentFolder() = std::move(folder); }
const fs::path& Folders::data() { return dataFolder(); }
void Folders::setData(fs::path folder) { dataFolder() = fs::absolute(folder).lexically_normal(); }

}  // namespace platform
