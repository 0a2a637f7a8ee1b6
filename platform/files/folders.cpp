/*
 * Decides where the content and data folders lie and claims the latter for one process. Each path
 * is worked out at first use and kept in a function's static variable, which the setters replace
 * through the returned reference.
 */
#include "platform/files/folders.h"

#include <fcntl.h>
#include <sys/file.h>

#include <cerrno>
#include <cstdlib>

namespace platform {
namespace {

namespace fs = std::filesystem;

fs::path& contentFolder() {
  static fs::path folder = [] {
    std::error_code error;
    fs::path beside = fs::read_symlink("/proc/self/exe", error).parent_path() / "content";
    return fs::is_directory(beside, error) ? beside : fs::absolute("content");
  }();
  return folder;
}

fs::path& dataFolder() {
  static fs::path folder = [] {
    // A relative XDG_DATA_HOME is ignored, and HOME is used instead.
    if (const char* home = std::getenv("XDG_DATA_HOME"); home && *home == '/')
      return fs::path(home) / "talvinn";
    const char* home = std::getenv("HOME");
    return fs::absolute(home ? home : ".") / ".local/share/talvinn";
  }();
  return folder;
}

}  // namespace

const fs::path& Folders::content() { return contentFolder(); }
void Folders::setContent(fs::path folder) { contentFolder() = fs::absolute(folder); }
const fs::path& Folders::data() { return dataFolder(); }
void Folders::setData(fs::path folder) { dataFolder() = fs::absolute(folder).lexically_normal(); }

// The lock ends with the process, however that ends. A folder that can't be written is for others to report.
bool Folders::claimData() {
  std::error_code error;
  fs::create_directories(data(), error);
  int file = ::open((data() / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
  // The descriptor stays open on purpose, since closing it would give up the lock. Only a lock
  // held elsewhere gives false; other failures count as claimed.
  return file < 0 || ::flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

}  // namespace platform
