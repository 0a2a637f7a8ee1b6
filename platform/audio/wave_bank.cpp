/*
 * Reads and writes a bank: the mark, a text list of names and sizes, then the waves end to end.
 * Places aren't stored; open adds up the sizes in list order, so pack writes list and waves in the
 * same order.
 */
#include "platform/audio/wave_bank.h"

#include <charconv>

namespace platform {
namespace {

// The list is text, one wave a line, "NAME SIZE", and ends with an empty line; the waves follow in its order.
constexpr std::int64_t kLongestList = 1 << 20;

}  // namespace

std::optional<WaveBank> WaveBank::open(const Bytes& bytes) {
  std::string list = bytes.part(0, kLongestList).readAll();
  std::size_t end = list.find("\n\n");
  if (!list.starts_with(kMark) || end == std::string::npos) return {};
  // Keeps the last line's newline, so each line ends with one and the loop can drop it.
  std::string_view lines = std::string_view(list).substr(0, end + 1);
  lines.remove_prefix(kMark.size());

  WaveBank bank;
  auto at = static_cast<std::int64_t>(end) + 2;
  while (!lines.empty()) {
    std::string_view line = lines.substr(0, lines.find('\n'));
    lines.remove_prefix(line.size() + 1);
    // The last blank parts name and size, so a name may hold blanks.
    std::size_t blank = line.rfind(' ');
    if (blank == std::string_view::npos) return {};
    std::int64_t size = -1;
    auto [rest, error] = std::from_chars(line.data() + blank + 1, line.data() + line.size(), size);
    // Comparing with what is left, not adding to `at`, can't overflow.
    if (error != std::errc() || rest != line.data() + line.size() || size < 0 || size > bytes.size() - at)
      return {};
    bank.waves_.emplace(line.substr(0, blank), bytes.part(at, size));
    at += size;
  }
  return bank;
}

const Bytes* WaveBank::find(std::string_view name) const {
  auto wave = waves_.find(name);
  return wave == waves_.end() ? nullptr : &wave->second;
}

std::string WaveBank::pack(const std::vector<std::pair<std::string, std::string>>& waves) {
  std::string bank(kMark);
  for (auto& [name, wave] : waves) bank += name + ' ' + std::to_string(wave.size()) + '\n';
  bank += '\n';
  for (auto& [name, wave] : waves) bank += wave;
  return bank;
}

}  // namespace platform
