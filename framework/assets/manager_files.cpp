/*
 * Decides whether an entry's file is on the device, and removes and writes such files. CheckState
 * works a state out only while it is unknown. For hash-checked entries it compares a CRC from
 * packData.hashDic, so that a file is read in full only when no usable CRC is known. readHashFile
 * fills that dictionary from a text file beside the assets, and SaveHashFile writes it back.
 */
#include <charconv>

#include "framework/assets/crc32.h"
#include "framework/assets/manager.h"
#include "platform/files/files.h"

// The files that the asset manager keeps on the device.

namespace QRVFW::Ab {

using State = Data::State;
using platform::Files;

constexpr const char* HASH_FILE = "hash_file.txt";

void Manager::CheckState(const Entry& entry) {
  if (!entry || !entry->IsUnknown()) return;
  if (entry->asset || entry->bytes) return void(entry->state = State::Loaded);
  if (entry->isBuiltIn) return void(entry->state = State::Exists);
  std::string file = entry->StorageFullPath();
  auto size = Files::size(file);
  if (!size) return void(entry->state = State::NotExists);
  // Without isHashCheck a file counts as present whatever its size is.
  if (entry->isHashCheck) {
    auto known = packData.hashDic.find(entry->name);
    // What is known of a file that has another size now isn't worth anything.
    if (known == packData.hashDic.end() || (entry->size > 0 && *size != entry->size))
      known = packData.hashDic.insert_or_assign(entry->name, CRC32::ComputeFileHash(file).value_or(0)).first;
    // An unreadable file was given the CRC 0 above, so it also lands here unless the entry's hash
    // is 0.
    if (known->second != entry->hash) return RemoveCacheFile(entry);
  }
  entry->state = State::Exists;
}

void Manager::CheckState(const Entries& entries) {
  for (auto& entry : entries) CheckState(entry);
}

bool Manager::Exists(const Entry& entry) {
  CheckState(entry);
  // Rests on the order of State: what comes from Exists on counts as present.
  return entry && entry->state >= State::Exists;
}

void Manager::RemoveCacheFile(const Entry& entry) {
  if (!entry) return;
  std::error_code error;
  std::string file = AssetPath() + entry->FullPath();
  if (std::filesystem::is_regular_file(file, error))
    error = Files::remove(file);
  else
    error.clear();
  if (error) onCachesError(Exception(Exception::Code::FileIO, error.message()));
  if (!entry->IsLoaded()) entry->state = State::NotExists;
  RemoveHash(entry);
}

void Manager::RemoveCacheFile(const Entries& entries) {
  // Walks a copy, so the loop holds even if the caller's list changes during a removal.
  for (auto& entry : Entries(entries)) RemoveCacheFile(entry);
}

void Manager::RemoveCaches() {
  if (auto error = Files::remove(AssetPath()))
    onCachesError(Exception(Exception::Code::FileIO, error.message()));
  for (auto& entry : DataList())
    if (!entry->IsLoaded()) entry->state = State::NotExists;
}

std::optional<Exception> Manager::Save(const Entry& entry, std::string_view bytes) {
  if (auto error = Files::write(AssetPath() + entry->FullPath(), bytes))
    return Exception(Exception::Code::FileIO, error.message());
  return {};
}

// ---------------------------------------------------------------- the hash file: "NAME:CRC" a line

void Manager::readHashFile() {
  auto text = Files::read(AssetPath() + HASH_FILE);
  if (!text) return;
  for (std::string_view rest = *text; !rest.empty();) {
    std::string_view line = rest.substr(0, rest.find('\n'));
    // The last line may have no line break; the minimum keeps the cut inside the text.
    rest.remove_prefix(std::min(line.size() + 1, rest.size()));
    if (line.ends_with('\r')) line.remove_suffix(1);
    std::size_t colon = line.find(':');
    if (colon == std::string_view::npos || line.find(':', colon + 1) != std::string_view::npos) continue;
    std::uint32_t hash;
    auto [end, error] = std::from_chars(line.data() + colon + 1, line.data() + line.size(), hash, 16);
    // The digits must reach to the line's end: "a:1F" gives 31, while "a:1G" and "a:" are skipped.
    // A name that is already known keeps its hash.
    if (error == std::errc() && end == line.data() + line.size())
      packData.hashDic.try_emplace(std::string(line.substr(0, colon)), hash);
  }
}

void Manager::SaveHashFile() {
  if (!initialized) return;
  std::string text;
  for (auto& [name, hash] : packData.hashDic) {
    // A 32-bit hash has at most 8 hex digits and to_chars adds no closing zero, so this is enough.
    char digits[8];
    char* end = std::to_chars(digits, digits + sizeof digits, hash, 16).ptr;
    std::transform(digits, end, digits, [](char c) { return std::toupper(c); });
    text.append(name).append(":").append(digits, end).append("\n");
  }
  std::string file = AssetPath() + HASH_FILE;
  if (auto error = Files::write(file, text))
    onFailedWrite(file, nullptr, Exception(Exception::Code::FileIO, error.message()));
}

}  // namespace QRVFW::Ab
