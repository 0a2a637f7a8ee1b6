#pragma once

#include <optional>
#include <unordered_map>

#include "framework/assets/data.h"

namespace QRVFW::Ab {

// The text of "ab_list.txt": the data version, a line for each entry, "[EOF]".
class Catalogue {
 public:
  explicit Catalogue(std::string_view text);
  // Whether it has come to its end.
  bool isWhole() const { return whole_; }
  std::string_view version() const { return version_; }
  // All lines in order. Their dependencies are still numbers of lines. None when a name would lead out of the
  // asset folder.
  std::optional<Entries> read(bool isBuiltIn) const;

 private:
  bool whole_;
  std::string_view version_, lines_;
};

// The entries that the catalogues have brought, with everything by which they are looked up.
struct Pack {
  template <class T>
  using ByName = std::unordered_map<std::string, T>;

  Entries dataList;
  ByName<Entry> dataDic;
  ByName<Entries> categoryDic, tagDic;
  ByName<std::uint32_t> hashDic;  // the CRC-32 of each file that has been checked

  // Joins a catalogue's lines: known entries are brought up to date, others are added.
  void merge(const Entries& lines);
  Entry find(const std::string& name) const;
};

}  // namespace QRVFW::Ab
