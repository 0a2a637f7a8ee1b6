/*
 * Answers what an entry's requests, state and place mean for loading, and reads two of its
 * catalogue columns.
 */
#include "framework/assets/data.h"

#include <charconv>

#include "platform/core/enum_names.h"

namespace QRVFW::Ab {

bool Data::IsDownloadOnly() const {
  // all_of is true for an empty list, so an entry without requests is excluded first.
  return !requests.empty() && std::ranges::all_of(requests, &Request::downloadOnly);
}

std::string Data::StorageFullPath() const {
  return isBuiltIn ? Location::BuiltInAssetsPath(language) + DownloadPath()
                   : Location::AssetPath() + FullPath();
}

std::int32_t Data::DownloadedSize() const {
  if (state == State::Downloading)
    return static_cast<std::int32_t>(static_cast<double>(downloadProgress) * size);
  // Relies on the order of State: Loading and Loaded also count as fully downloaded.
  return state >= State::Exists ? size : 0;
}

void Data::SetType(std::string_view text) {
  if (text == "None")
    type = EntryType::None;
  else
    type = platform::enumValue<EntryType>(text).value_or(type);
}

void Data::SetSave(std::string_view text) {
  std::int32_t value;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // "0" gives false and "1" true; "1x" leaves save as it was.
  if (error == std::errc() && end == text.data() + text.size()) save = value != 0;
}

}  // namespace QRVFW::Ab
