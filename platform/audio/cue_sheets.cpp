/*
 * Keeps the cue sheets in use under their names, read at once or by a background job. The job
 * itself just reads files; the function it posts then changes the entries. Caller, entry and job
 * share one Loading value, through which the caller learns how it ended.
 */
#include "platform/audio/cue_sheet.h"
#include "platform/core/loop.h"
#include "platform/core/outside.h"
#include "platform/files/background.h"
#include "platform/files/folders.h"

namespace platform {
namespace {

struct Entry {
  std::shared_ptr<const CueSheet> sheet;
  std::shared_ptr<CueSheets::Loading> loading;  // while it is being read
};
std::map<std::string, Entry, std::less<>>& entries() {
  static std::map<std::string, Entry, std::less<>> entries;
  return entries;
}

std::string placeOf(const std::string& file) {
  // An empty name stays empty, since the folder joined with it would pass for a bank that was
  // given.
  return file.empty() ? file : (Folders::sound() / file).string();  // an absolute one stays
}

[[maybe_unused]] const bool kReset = (Loop::atReset([] { entries().clear(); }), true);

}  // namespace

std::shared_ptr<const CueSheet> CueSheets::find(std::string_view name) {
  auto entry = entries().find(name);
  return entry == entries().end() ? nullptr : entry->second.sheet;
}

bool CueSheets::add(const std::string& name, const std::string& table, const std::string& bank) {
  // Done first, so a failed read leaves nothing under the name, not even the earlier sheet.
  remove(name);
  auto sheet = CueSheet::read(placeOf(table), placeOf(bank));
  if (sheet) entries()[name] = {sheet, nullptr};
  return sheet != nullptr;
}

void CueSheets::remove(std::string_view name) {
  auto entry = entries().find(name);
  if (entry == entries().end()) return;
  if (entry->second.loading) *entry->second.loading = Loading::Failed;
  entries().erase(entry);
}

std::shared_ptr<const CueSheets::Loading> CueSheets::addLater(const std::string& name,
                                                              const std::string& table,
                                                              const std::string& bank) {
  remove(name);
  auto loading = std::make_shared<Loading>(Loading::Underway);
  entries()[name] = {nullptr, loading};
  auto read = [name, loading, table = placeOf(table), bank = placeOf(bank), work = Outside::Work()] {
    auto sheet = CueSheet::read(table, bank, true);
    Outside::post([name, loading, sheet] {
      auto entry = entries().find(name);
      // The pointer tells this load from a later one under the same name, whose entry must be left
      // alone.
      if (entry == entries().end() || entry->second.loading != loading) return;
      *loading = sheet ? Loading::Ready : Loading::Failed;
      if (sheet)
        entry->second = {sheet, nullptr};
      else
        entries().erase(entry);
    });
  };
  Background::files().run(std::move(read));
  return loading;
}

}  // namespace platform
