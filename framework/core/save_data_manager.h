#pragma once

#include "framework/core/singleton.h"
#include "framework/json/data.h"
#include "framework/json/record.h"
#include "platform/files/save_data.h"

// Named values in one file. Changes stay in memory until the app is paused or ends.
class SaveDataManager : public QRVFW::Common::Singleton<SaveDataManager> {
 public:
  template <class T>
  static void Write(const T& value, const std::string& tag) {
    Instance()->data_map.insert_or_assign(tag, platform::StoredValue(value));
    Instance()->is_update = true;
  }
  // A default value when there is none; throws when it is of another type.
  template <class T>
  static T Read(const std::string& tag) {
    auto found = Instance()->data_map.find(tag);
    if (found == Instance()->data_map.end()) return {};
    if (auto value = found->second.template get<T>()) return std::move(*value);
    throw std::bad_cast();
  }
  // The same for records.
  template <class T>
  static void WriteObject(const T& record, const std::string& tag) {
    Write(QRVFW::Common::Json::toJson(record), tag);
  }
  template <class T>
  static std::optional<T> ReadObject(const std::string& tag) {
    return QRVFW::Common::Json::ToObject<T>(Read<std::string>(tag));
  }
  static void Delete(const std::string& tag);
  static void Save();

  void pause(bool paused) override;

 protected:
  void OnSingletonAwake() override;
  void OnSingletonDestroy() override { save(); }

 private:
  void save();

  platform::StoredValues data_map;
  bool is_update = false;
};
