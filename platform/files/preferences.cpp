/*
 * Keeps the settings in memory in one Store, which loads them when first asked. Writing changes
 * the map and sets a flag; at the end of the frame the flag leads to a save in the background.
 * flush() and a reset save at once on the calling thread, after the background work is done. A
 * change of data folder saves to the old file and loads from the new one.
 */
#include "platform/files/preferences.h"

#include <atomic>

#include "platform/files/background.h"
#include "platform/files/folders.h"
#include "platform/files/value_file.h"

namespace platform {
namespace {

class Store {
 public:
  // The store of the present data folder.
  static Store& get() {
    Store& store = only();
    if (store.folder_ != Folders::data().native()) {
      // Comes before file_ changes, because it still saves to the old folder's file.
      store.forget();
      store.folder_ = Folders::data().native();
      store.file_ = Folders::persistent() / "preferences";
      store.load();
    }
    return store;
  }
  static bool hasChanged() { return changed_; }

  const StoredValues& values() const { return values_; }
  template <class T>
  T read(const std::string& key, const T& absent) const {
    auto value = values_.find(key);
    return value == values_.end() ? absent : value->second.get<T>().value_or(absent);
  }
  template <class T>
  void write(const std::string& key, const T& value) {
    StoredValue stored(value);
    StoredValue& old = values_[key];
    // Writing the same value again leaves changed_ alone and so costs no save.
    if (old == stored) return;
    old = std::move(stored);
    changed_ = true;
  }
  void remove(const std::string& key) { changed_ |= values_.erase(key) > 0; }
  void clear() { changed_ |= !std::exchange(values_, {}).empty(); }

  // What has been written meanwhile is newer than what the file holds.
  bool load() {
    std::error_code error;
    StoredValues held = ValueFile::read(file_, &error);
    // merge adds only keys that are absent here: with "volume" 2 in memory and 1 in the file, 2
    // stays.
    values_.merge(held);
    return isWhole_ = !error;
  }
  bool isWhole() { return isWhole_ || load(); }

  void saveLater() {
    isWhole();
    // Cleared before the job runs, so a write made meanwhile sets it again and is saved at a later
    // frame.
    changed_ = false;
    // Works on copies, so the main thread may go on changing the map.
    Background::files().run([file = file_, values = values_] {
      auto error = ValueFile::write(file, values);
      failed_ = static_cast<bool>(error);
      if (error) Outside::post([error] { report(error); });
    });
  }
  std::error_code save() {
    // Must come first: a job still waiting holds older values and would write them over the newer
    // ones. failed_ is also settled only then.
    Background::files().finish();
    if (!changed_ && !failed_) return {};
    isWhole();
    auto error = ValueFile::write(file_, values_);
    changed_ = false;
    failed_ = static_cast<bool>(error);
    return error;
  }
  static void report(std::error_code error) {
    Log::error("the preferences can't be written: " + error.message());
  }
  static void reset() {
    // Without this check a reset would create the store just to empty it.
    if (used_) only().forget();
  }

 private:
  static Store& only() {
    static Store store;
    return store;
  }
  // The file is read again when something is asked next.
  void forget() {
    if (auto error = save()) report(error);
    folder_.clear();
    values_.clear();
    failed_ = false;
  }
  Store() {
    Background::files();  // then outlives it
    used_ = true;
  }
  // Still needs the files thread, which is destroyed later because its construction ended before
  // the store's.
  ~Store() { save(); }

  std::string folder_;
  std::filesystem::path file_;
  StoredValues values_;
  bool isWhole_ = false;  // holds what the file does
  // Static, so that hasChanged() can be asked each frame without creating the store or loading its
  // file.
  static inline bool used_ = false, changed_ = false;
  static inline std::atomic<bool> failed_ = false;  // the disk holds older values
};

const LoopStep kFrameEnd(Phase::FrameEnd, 100, [] {
  if (Store::hasChanged()) Store::get().saveLater();
});
// The comma gives the constant a value; what counts is the registration, done when the program
// starts.
const bool kReset = (Loop::atReset(Store::reset), true);

}  // namespace

bool Preferences::exists(const std::string& key) { return Store::get().values().contains(key); }
int Preferences::read(const std::string& key, int absent) { return Store::get().read(key, absent); }
float Preferences::read(const std::string& key, float absent) { return Store::get().read(key, absent); }
std::string Preferences::read(const std::string& key, const std::string& absent) {
  return Store::get().read(key, absent);
}
void Preferences::write(const std::string& key, int value) { Store::get().write(key, value); }
void Preferences::write(const std::string& key, float value) { Store::get().write(key, value); }
void Preferences::write(const std::string& key, const std::string& value) { Store::get().write(key, value); }
void Preferences::remove(const std::string& key) { Store::get().remove(key); }
void Preferences::removeAll() { Store::get().clear(); }

bool Preferences::areReadable() { return Store::get().isWhole(); }

bool Preferences::flush() {
  auto error = Store::get().save();
  if (error) Store::report(error);
  return !error;
}

}  // namespace platform
