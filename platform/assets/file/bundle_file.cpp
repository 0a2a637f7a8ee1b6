/*
 * Reads and writes the bundle format, a list of names and sizes followed by the bytes of the
 * files. read() keeps the whole text and cuts the items out of it as views, so they depend on the
 * BundleFile; pack() writes what read() takes. find() picks the item that fits a name best.
 */
#include "platform/assets/file/bundle_file.h"

#include <charconv>

namespace platform {
namespace {

// One file a line, "NAME SIZE", up to an empty line; the files follow in this order.
constexpr std::string_view kMark = "bundle 1\n";

bool sameText(std::string_view a, std::string_view b) {
  return std::ranges::equal(
      a, b, [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); });
}

}  // namespace

std::shared_ptr<const BundleFile> BundleFile::read(std::string bytes) {
  auto file = std::make_shared<BundleFile>();
  file->bytes_ = std::move(bytes);
  // Taken after the move, because views into the parameter could end with it.
  std::string_view rest = file->bytes_;
  std::size_t end = rest.find("\n\n");
  if (!rest.starts_with(kMark) || end == std::string_view::npos) return {};
  // Keeps the newline of the last line, so each line can be removed together with its end. Without
  // files only the mark is left, and the list is empty.
  std::string_view list = rest.substr(0, end + 1);
  list.remove_prefix(kMark.size());
  rest.remove_prefix(end + 2);

  while (!list.empty()) {
    std::string_view line = list.substr(0, list.find('\n'));
    list.remove_prefix(line.size() + 1);
    // The last blank divides the line, so names may contain blanks: "a b.txt 4" is "a b.txt" with
    // 4 bytes.
    std::size_t blank = line.rfind(' '), size = 0;
    if (blank == std::string_view::npos) return {};
    auto [last, error] = std::from_chars(line.data() + blank + 1, line.data() + line.size(), size);
    // The size has to be digits up to the end of the line and no more than the bytes that are
    // left.
    if (error != std::errc() || last != line.data() + line.size() || size > rest.size()) return {};
    file->items_.push_back({std::string(line.substr(0, blank)), rest.substr(0, size)});
    rest.remove_prefix(size);
  }
  return file;
}

std::string BundleFile::pack(const std::vector<std::pair<std::string, std::string>>& files) {
  std::string packed(kMark);
  for (auto& [name, bytes] : files) packed += name + ' ' + std::to_string(bytes.size()) + '\n';
  packed += '\n';
  for (auto& [name, bytes] : files) packed += bytes;
  return packed;
}

const BundleFile::Item* BundleFile::find(std::string_view name, std::string_view extension) const {
  const Item* found = nullptr;
  int best = 0;
  for (const Item& item : items_) {
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole name is taken.
    std::string_view whole = item.name, last = whole.substr(whole.rfind('/') + 1);
    std::string_view stem = last.substr(0, last.rfind('.'));
    if (!extension.empty() && !(last.size() >= extension.size() &&
                                sameText(last.substr(last.size() - extension.size()), extension)))
      continue;
    // For "Models/door.prefab" the whole name scores 3, "door.prefab" 2 and "door" 1. Among equals
    // the first item stays, as only a higher score replaces it.
    int fits = sameText(whole, name) ? 3 : sameText(last, name) ? 2 : sameText(stem, name) ? 1 : 0;
    if (fits > best) best = fits, found = &item;
  }
  return found;
}

}  // namespace platform
