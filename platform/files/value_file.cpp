/*
 * Stores values as text, one line of "name"=value for each, and a last line that proves the file
 * complete. Reading goes line by line, so damage costs just the lines it touches; the rest is
 * written back once the damaged file is kept aside. Files that failed to be read are remembered,
 * and write() refuses them until a later read() succeeds or finds no file.
 */
#include "platform/files/value_file.h"

#include <mutex>
#include <set>

#include "platform/files/files.h"

namespace platform {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view kEnd = "end\n";  // shows that nothing is missing

// False when there was something else between the values.
bool parse(std::string_view text, StoredValues& values) {
  // Without the end line the remaining lines are still read, but the result is false.
  bool sound = text.ends_with(kEnd);
  if (sound) text.remove_suffix(kEnd.size());
  while (!text.empty()) {
    std::string_view line = text.substr(0, text.find('\n'));
    // The last line may lack its line break; the minimum keeps this within the text.
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    std::string name;
    StoredValue value;
    if (StoredValue::take(line, name) && line.starts_with('=') && (line.remove_prefix(1), true) &&
        StoredValue::take(line, value) && line.empty())
      values.insert_or_assign(std::move(name), std::move(value));
    else
      sound = false;
  }
  return sound;
}

// Files whose values nobody knows. To write them would lose them.
class Unread {
 public:
  void set(const fs::path& file, bool unread) {
    std::lock_guard lock(mutex_);
    unread ? void(files_.insert(file)) : void(files_.erase(file));
  }
  bool has(const fs::path& file) {
    std::lock_guard lock(mutex_);
    return files_.contains(file);
  }

 private:
  std::mutex mutex_;
  std::set<fs::path> files_;
};
Unread& unread() {
  // Never deleted, so that it still works while static objects are destroyed at exit.
  static Unread& unread = *new Unread;
  return unread;
}

void keepAside(const fs::path& file) {
  fs::path aside = file.string() + ".damaged";
  std::error_code error;
  // A link can't be made over an existing file, so an older copy has to go first.
  fs::remove(aside, error);
  // As a second name, so that there is a file at any time.
  fs::create_hard_link(file, aside, error);
  if (error) fs::rename(file, aside, error);
}

}  // namespace

StoredValues ValueFile::read(const fs::path& file, std::error_code* failed) {
  StoredValues values;
  std::error_code error;
  auto text = Files::read(file, &error);
  if (error == std::errc::no_such_file_or_directory) error.clear();
  // Has to come before the write() below, which would refuse a file that is still marked from an
  // earlier read.
  unread().set(file, static_cast<bool>(error));
  if (failed) *failed = error;
  if (error) Log::error(file.string() + " can't be read: " + error.message());
  if (!text || parse(*text, values)) return values;
  Log::error(file.string() + " is damaged and was kept aside; what could be read of it: " +
             std::to_string(values.size()) + " values");
  keepAside(file);
  if (auto failed = write(file, values)) Log::error("can't write " + file.string() + ": " + failed.message());
  return values;
}

std::error_code ValueFile::write(const fs::path& file, const StoredValues& values) {
  // Refused before the file is touched, so its unknown contents stay.
  if (unread().has(file)) return std::make_error_code(std::errc::io_error);
  std::string text;
  for (auto& [name, value] : values) {
    StoredValue::put(text, name);
    text += '=';
    text += value.text();
    text += '\n';
  }
  text += kEnd;
  return Files::write(file, text);
}

}  // namespace platform
