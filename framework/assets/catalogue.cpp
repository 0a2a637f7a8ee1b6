/*
 * Turns the text of a catalogue into entries and joins them to those already known. The
 * constructor cuts off the version and keeps views of the remaining text, so the caller's text
 * must outlive the Catalogue. read makes an Entry from each line, whose dependencies still count
 * lines. Pack::merge then turns these into places in dataList, which stay valid because merge only
 * appends to that list.
 */
#include "framework/assets/catalogue.h"

#include <charconv>

#include "platform/core/enum_names.h"
#include "platform/files/files.h"

namespace QRVFW::Ab {
namespace {

constexpr std::string_view kEnd = "[EOF]";

// Takes the first part off `text`, up to one of the separators.
std::string_view take(std::string_view& text, char separator) {
  // Without a separator, find gives npos and the whole rest is the part. "a,b" yields "a" and
  // leaves "b"; "a," yields "a" and leaves nothing, so a trailing comma adds no empty part.
  std::string_view part = text.substr(0, text.find(separator));
  text.remove_prefix(std::min(part.size() + 1, text.size()));
  return part;
}

std::string_view takeLine(std::string_view& text) {
  std::string_view line = text.substr(0, text.find_first_of("\r\n"));
  text.remove_prefix(line.size());
  // "\r\n" counts as one line end; the minimum covers a last line without any.
  text.remove_prefix(text.starts_with("\r\n") ? 2 : std::min<std::size_t>(text.size(), 1));
  return line;
}

// Succeeds only if the whole text is a number, apart from spaces around it, which from_chars
// wouldn't skip. Otherwise `value` keeps what it had.
template <class T>
bool toNumber(std::string_view text, T& value, int base = 10) {
  while (text.starts_with(' ')) text.remove_prefix(1);
  while (text.ends_with(' ')) text.remove_suffix(1);
  T number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  return value = number, true;
}

// The order of the take calls is the order of the columns. A missing column reads as empty.
Entry readLine(std::string_view line) {
  auto entry = std::make_shared<Data>();
  entry->name = take(line, '\t');
  entry->SetSave(take(line, '\t'));
  entry->SetType(take(line, '\t'));
  entry->category = take(line, '\t');
  for (std::string_view tags = take(line, '\t'); !tags.empty();) entry->tags.emplace_back(take(tags, ','));
  toNumber(take(line, '\t'), entry->size);
  // An entry whose CRC doesn't read is taken without a check.
  entry->isHashCheck = toNumber(take(line, '\t'), entry->hash, 16);
  for (std::string_view numbers = take(line, '\t'); !numbers.empty();)
    toNumber(take(numbers, ','), entry->dependencies.emplace_back(0));
  std::string_view language = take(line, '\t');
  entry->language = language == "All"
                        ? Language::All
                        : platform::enumValue<Language>(language).value_or(Location::CurrentLanguage());
  return entry;
}

}  // namespace

Catalogue::Catalogue(std::string_view text)
    : whole_(text.ends_with("[EOF]\n") || text.ends_with("[EOF]\r\n")) {
  // A byte order mark would otherwise become part of the version and spoil its comparison.
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  version_ = takeLine(text);
  lines_ = text;
}

std::optional<Entries> Catalogue::read(bool isBuiltIn) const {
  Entries entries;
  for (std::string_view rest = lines_; !rest.empty();) {
    std::string_view line = takeLine(rest);
    if (line.starts_with(kEnd)) break;
    if (line.empty()) continue;
    const Entry& entry = entries.emplace_back(readLine(line));
    // One refused name rejects the whole catalogue, not just its line.
    if (!entry->name.empty() && !platform::Files::isSafeName(entry->name)) return {};
    entry->isBuiltIn = isBuiltIn;
    if (isBuiltIn) entry->state = Data::State::Exists;
  }
  return entries;
}

void Pack::merge(const Entries& lines) {
  std::vector<std::int32_t> indexes;  // of the entry that each line stands for
  std::vector<std::pair<Data*, const Data*>> changed;
  dataDic.reserve(dataDic.size() + lines.size());
  for (const Entry& line : lines) {
    // A new line's object becomes the entry itself; for a known name the old object stays, since
    // others hold it.
    auto [known, isNew] = dataDic.try_emplace(line->name, line);
    Data& entry = *known->second;
    if (isNew) {
      entry.index = static_cast<std::int32_t>(dataList.size());
      dataList.push_back(line);
      if (!entry.category.empty()) categoryDic[entry.category].push_back(line);
      for (auto& tag : entry.tags)
        if (!tag.empty()) tagDic[tag].push_back(line);
    } else if (entry.hash != line->hash) {
      entry.hash = line->hash;
      entry.isHashCheck = line->isHashCheck;
      entry.type = line->type;
      entry.size = line->size;
      entry.isBuiltIn = line->isBuiltIn;
      entry.language = line->language;
      // One under way is checked against the new CRC when it ends.
      if (!entry.IsDownloading() && !entry.IsLoading()) entry.state = Data::State::Unknown;
    } else {
      // The same CRC leaves the entry untouched, but its place is still noted, as other lines may
      // refer to it by number.
      indexes.push_back(entry.index);
      continue;
    }
    indexes.push_back(entry.index);
    if (!line->dependencies.empty() || !entry.dependencies.empty()) changed.emplace_back(&entry, line.get());
  }

  // An entry may itself be a line, so all are read before any is written.
  std::vector<std::vector<std::int32_t>> resolved;
  for (auto& [entry, line] : changed) {
    auto& places = resolved.emplace_back();
    for (std::int32_t number : line->dependencies) {
      if (number < 0 || number >= static_cast<std::int32_t>(indexes.size()))
        platform::Log::error("the catalogue has no line " + std::to_string(number) + ", which " +
                             entry->name + " needs");
      else if (indexes[number] != entry->index && std::ranges::find(places, indexes[number]) == places.end())
        places.push_back(indexes[number]);
    }
  }
  for (std::size_t i = 0; i < changed.size(); ++i) changed[i].first->dependencies = std::move(resolved[i]);
}

Entry Pack::find(const std::string& name) const {
  auto found = dataDic.find(name);
  return found == dataDic.end() ? nullptr : found->second;
}

}  // namespace QRVFW::Ab
