/*
 * Finds a sheet's files and hands them to the platform's CueSheets, whose record by name also
 * tells what is loaded. The downloaded way asks a replaceable lookup for each file, while the
 * others build the paths from a folder and leave it to CueSheets whether they can be used.
 */
#include "framework/sound/sheets.h"

#include "framework/assets/manager.h"
#include "platform/audio/cue_sheet.h"
#include "platform/core/log.h"

namespace QRVFW::CRI::Sound {

using platform::CueSheets;

std::function<std::filesystem::path(const std::string&, bool)> Sheets::downloaded =
    [](const std::string& name, bool check) -> std::filesystem::path {
  auto entry = Ab::Manager::GetData(name);
  if (!entry) return {};
  if (check) Ab::Manager::CheckState(entry);
  // An entry that is neither gives an empty path, which load reads as missing.
  return entry->IsExists() || entry->IsLoaded() ? entry->StorageFullPath() : std::string();
};

bool Sheets::loaded(const std::string& name) { return CueSheets::find(name) != nullptr; }

bool Sheets::load(const std::string& name, bool bank) {
  if (loaded(name)) return true;
  auto table = downloaded(name + ".acb", true);
  auto waves = bank ? downloaded(name + ".awb", true) : std::filesystem::path();
  // A bank that was asked for and is missing fails the whole load: with just NAME.acb there,
  // load(NAME) is false, but load(NAME, false) goes on.
  if (!table.empty() && (!bank || !waves.empty())) return CueSheets::add(name, table, waves);
  platform::Log::warning("The sounds of " + name + " aren't on the device");
  return false;
}

bool Sheets::loadBuiltIn(const std::string& name, bool bank) { return loadFrom({}, name, bank); }

bool Sheets::loadFrom(const std::filesystem::path& folder, const std::string& name, bool bank) {
  if (loaded(name)) return true;
  return CueSheets::add(name, folder / (name + ".acb"),
                        bank ? folder / (name + ".awb") : std::filesystem::path());
}

}  // namespace QRVFW::CRI::Sound
