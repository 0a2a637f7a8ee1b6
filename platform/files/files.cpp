/*
 * Reads, replaces and removes whole files, and tells of failures by error codes or empty results.
 * write() fills a locked temporary file beside the target and renames it over the target, so a
 * reader meets the old bytes or the new ones. readLater() runs read() on the single files thread
 * and posts the result back. remove() resolves links before it compares a path with the data
 * folder. The two name checks look at the text alone and don't touch the disk.
 */
#include "platform/files/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>

#include "platform/files/background.h"
#include "platform/files/folders.h"

namespace platform {
namespace {

namespace fs = std::filesystem;

std::error_code lastError() { return {errno, std::generic_category()}; }

class Descriptor {
 public:
  explicit Descriptor(int file) : file_(file) {}
  // Leaves -1 behind, so that one owner alone closes the file.
  Descriptor(Descriptor&& other) : file_(std::exchange(other.file_, -1)) {}
  ~Descriptor() {
    if (file_ >= 0) ::close(file_);
  }
  explicit operator bool() const { return file_ >= 0; }
  operator int() const { return file_; }

 private:
  int file_;
};

// Opens the temporary file for one writer alone: others of the same file, also in other processes, wait here.
Descriptor openTemporary(const char* name, mode_t mode) {
  // Say A and B both open "x.new" and B waits for the lock. A renames it to "x", and B then holds
  // the lock on the finished file, which it would truncate. The numbers of inode and device differ
  // from what "x.new" names now, or nothing has that name, so B closes it and opens anew.
  for (;;) {
    Descriptor file(::open(name, O_CREAT | O_WRONLY | O_CLOEXEC | O_NOFOLLOW, mode));
    if (!file || ::flock(file, LOCK_EX) != 0) return Descriptor(-1);
    struct stat ours, named;
    if (::fstat(file, &ours) != 0) return Descriptor(-1);
    // The writer before may have given the file its final name.
    if (::stat(name, &named) == 0 && named.st_ino == ours.st_ino && named.st_dev == ours.st_dev) return file;
  }
}

// A write may take fewer bytes than asked: if 4 of 10 are taken, the next call starts at the
// fifth.
bool writeAll(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    ssize_t written = ::write(file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written < 0) return false;
    bytes.remove_prefix(static_cast<std::size_t>(written));
  }
  return true;
}

}  // namespace

bool Files::exists(const fs::path& file) {
  std::error_code error;
  return fs::exists(file, error);
}

std::optional<std::int64_t> Files::size(const fs::path& file) {
  std::error_code error;
  auto size = fs::file_size(file, error);
  return error ? std::nullopt : std::optional(static_cast<std::int64_t>(size));
}

std::optional<std::string> Files::read(const fs::path& path, std::error_code* error) {
  auto failed = [error] {
    if (error) *error = lastError();
    return std::nullopt;
  };
  Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
  struct stat status;
  if (!file || ::fstat(file, &status) != 0) return failed();
  std::string bytes;
  // For a file of 10 bytes the buffer gets 11: the first read fills 10, the second finds the end
  // without growing it. A file that reports size 0, as many in /proc do, starts with 1 byte and
  // doubles from there.
  std::size_t filled = 0;
  for (;;) {
    // One more than its size, so that the next read finds the end.
    if (filled == bytes.size())
      bytes.resize(std::max(static_cast<std::size_t>(status.st_size) + 1, filled * 2));
    ssize_t count = ::read(file, bytes.data() + filled, bytes.size() - filled);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return failed();
    if (count == 0) break;
    filled += static_cast<std::size_t>(count);
  }
  bytes.resize(filled);
  return bytes;
}

void Files::readLater(fs::path file, Callback<std::optional<std::string>&> done) {
  // The callback may only end on the main thread, so it moves along and is never copied.
  auto run = std::make_shared<Callback<std::optional<std::string>&>>(std::move(done));
  // Mutable, so that `run` is really moved out below. From a const capture it would be copied, and
  // the job's share could be the last one, ending the callback on the background thread.
  Background::files().run([work = Outside::Work(), file = std::move(file), run = std::move(run)]() mutable {
    // A file that can't be read gives an empty optional, and `done` is called all the same.
    auto bytes = std::make_shared<std::optional<std::string>>(read(file));
    Outside::post([run = std::move(run), bytes = std::move(bytes)] { (*run)(*bytes); });
  });
}

// The order matters: fsync comes before the rename, else a power cut could leave the final name on
// incomplete bytes. The lock lasts until `output` is closed at the return, so it also covers the
// rename and the clean-up.
std::error_code Files::write(const fs::path& file, std::string_view bytes, Readers readers) {
  std::error_code error;
  // A bare name such as "a.txt" has an empty parent path, which could be neither created nor
  // opened.
  fs::path folder = file.has_parent_path() ? file.parent_path() : ".";
  fs::create_directories(folder, error);
  if (error) return error;
  // In the same folder as the target, because rename can't move a file to another file system.
  std::string temporary = file.string() + ".new";
  Descriptor output = openTemporary(temporary.c_str(), readers == Readers::Everyone ? 0644 : 0600);
  if (!output) return lastError();
  // What a killed process has left there goes first.
  if (::ftruncate(output, 0) != 0 || !writeAll(output, bytes) || ::fsync(output) != 0 ||
      ::rename(temporary.c_str(), file.c_str()) != 0) {
    // Taken before unlink, which may change errno.
    error = lastError();
    ::unlink(temporary.c_str());
    return error;
  }
  // Makes the new name last, too.
  if (Descriptor names(::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)); names) ::fsync(names);
  return {};
}

std::error_code Files::remove(const fs::path& path) {
  fs::path target = path.has_filename() ? path : path.parent_path();  // "folder/" is the folder
  fs::path name = target.filename();
  std::error_code error;
  // Links on the way are followed, one at the end is removed itself.
  fs::path folder = fs::weakly_canonical(target.parent_path().empty() ? "." : target.parent_path(), error);
  if (error) return error;
  fs::path data = fs::weakly_canonical(Folders::data(), error);
  if (error) return error;
  // Compares part by part, not by characters: "/d/talvinn_outside" differs from "/d/talvinn" in
  // its last part, though it starts with the same text.
  bool inside = std::ranges::mismatch(data, folder).in1 == data.end();
  // The folder alone doesn't decide: "cache/.." has a parent inside the data folder, yet leads to
  // the data folder itself.
  if (name.empty() || name == "." || name == ".." || name == "/" || !inside)
    return std::make_error_code(std::errc::operation_not_permitted);
  fs::remove_all(folder / name, error);
  return error;
}

bool Files::isSafeName(std::string_view name) {
  if (name.empty() || name.front() == '/') return false;
  for (char c : name)
    if (static_cast<unsigned char>(c) < 0x20 || c == 0x7f || c == '\\') return false;
  // Only a whole part ".." is refused, so "..a/b.." passes. In "a/" the last part is empty and
  // starts at 2, the size; `start` then becomes 3 and the loop ends before substr could throw.
  for (std::size_t start = 0; start <= name.size();) {
    std::size_t end = std::min(name.find('/', start), name.size());
    if (name.substr(start, end - start) == "..") return false;
    start = end + 1;
  }
  return true;
}

bool Files::isPlainName(std::string_view name) {
  return !name.empty() &&
         std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

}  // namespace platform
