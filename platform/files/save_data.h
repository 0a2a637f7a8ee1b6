#pragma once

#include <string>

#include "platform/files/stored_value.h"

namespace platform {

// What the game keeps for the player. Each identifier is a file of its own that holds values by tag.
//
//   SaveData::save("DECK", toggles);                            // one value is all there is to keep
//   auto toggles = SaveData::load<std::map<int, bool>>("DECK");
class SaveData {
 public:
  static bool exists(const std::string& identifier);
  // All tags; none when nothing has been saved.
  static StoredValues loadAll(const std::string& identifier);

  // Changes take effect at the commit, all together; those without one are lost when the writer goes.
  class Writer {
   public:
    explicit Writer(std::string identifier);
    template <class T>
    void write(const std::string& tag, const T& value) {
      values_.insert_or_assign(tag, StoredValue(value));
    }
    void remove(const std::string& tag) { values_.erase(tag); }
    // False when it can't be written: what was saved before stays.
    bool commit();

   private:
    std::string identifier_;
    StoredValues values_;
  };

  template <class T>
  static bool save(const std::string& identifier, const T& value) {
    return saveAll(identifier, {{kOnly, StoredValue(value)}});
  }
  // None when there is none of this type.
  template <class T>
  static std::optional<T> load(const std::string& identifier) {
    StoredValues values = loadAll(identifier);
    auto value = values.find(kOnly);
    return value == values.end() ? std::nullopt : value->second.get<T>();
  }
  static void remove(const std::string& identifier);

 private:
  static constexpr const char* kOnly = "value";
  static bool saveAll(const std::string& identifier, const StoredValues& values);
};

}  // namespace platform
