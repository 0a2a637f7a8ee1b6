/*
 * Loads the stored values into memory when the manager wakes and writes the whole map back if
 * something has changed. Saving on request, on pause and at the end share one path, so an
 * unchanged map costs no write.
 */
#include "framework/core/save_data_manager.h"

KNOWN(SaveDataManager)

namespace {

constexpr const char *FILE_NAME = "SAVE_DATA.dat", *DICT_NAME = "DICT";

}  // namespace

void SaveDataManager::OnSingletonAwake() {
  auto tags = platform::SaveData::loadAll(FILE_NAME);
  if (auto dict = tags.find(DICT_NAME); dict != tags.end())
    data_map = dict->second.get<platform::StoredValues>().value_or(platform::StoredValues());
}

void SaveDataManager::Delete(const std::string& tag) {
  Instance()->data_map.erase(tag);
  // Set even when the tag didn't exist, so the next save writes regardless.
  Instance()->is_update = true;
}

void SaveDataManager::Save() { Instance()->save(); }

void SaveDataManager::pause(bool paused) {
  if (paused) save();
}

// What can't be written is tried again at the next chance.
void SaveDataManager::save() {
  if (!is_update) return;
  platform::SaveData::Writer writer(FILE_NAME);
  writer.write(DICT_NAME, data_map);
  is_update = !writer.commit();
}
