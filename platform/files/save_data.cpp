/*
 * Keeps the values of each identifier in a file of that name in the "save" folder, and leaves the
 * format and the repair of damaged files to ValueFile.
 */
#include "platform/files/save_data.h"

#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/files/value_file.h"

namespace platform {
namespace {

std::filesystem::path fileOf(const std::string& identifier) {
  return Folders::persistent() / "save" / identifier;
}

}  // namespace

bool SaveData::exists(const std::string& identifier) { return Files::exists(fileOf(identifier)); }

StoredValues SaveData::loadAll(const std::string& identifier) { return ValueFile::read(fileOf(identifier)); }

bool SaveData::saveAll(const std::string& identifier, const StoredValues& values) {
  auto error = ValueFile::write(fileOf(identifier), values);
  if (error) Log::error("can't save " + identifier + ": " + error.message());
  return !error;
}

void SaveData::remove(const std::string& identifier) {
  if (auto error = Files::remove(fileOf(identifier)))
    Log::error("can't remove " + identifier + ": " + error.message());
}

// The load uses the member and not the parameter, which has been moved from by then; this works
// because identifier_ is declared before values_.
SaveData::Writer::Writer(std::string identifier)
    : identifier_(std::move(identifier)), values_(loadAll(identifier_)) {}
bool SaveData::Writer::commit() { return saveAll(identifier_, values_); }

}  // namespace platform
