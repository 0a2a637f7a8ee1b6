/*
 * Chooses the packs that are worth fetching in place of single entries, and spreads a fetched pack
 * over its entries' files. Unpack lists the members that the device lacks, write checks and stores
 * them in the background, and finish, posted back, updates hashes and states before it calls done.
 * One Job goes through these steps and is used by one at a time.
 */
#include "framework/assets/packs.h"

#include <fstream>
#include <set>

#include "framework/assets/crc32.h"
#include "framework/assets/manager.h"
#include "platform/assets/file/bundle_file.h"
#include "platform/files/background.h"
#include "platform/values/squeeze.h"

namespace QRVFW::Ab {

namespace fs = std::filesystem;
using platform::Outside;

namespace {

struct Member {
  Entry entry;
  fs::path file;
  // The entry's hash when the job was made. write compares with this copy, and finish uses it to
  // notice an entry that has changed since.
  std::uint32_t hash;
  bool isKept = false;
};
struct Job {
  std::shared_ptr<const std::string> bytes;
  std::vector<Member> members;  // that the device lacks
  platform::Callback<> done;
};

// Without waiting for the disk: a file that doesn't survive is found by its size and hash.
bool keep(const fs::path& file, std::string_view bytes) {
  // The bytes go to a neighbouring file first and are renamed when complete, so a write that
  // breaks off leaves no half file under the final name.
  fs::path partial = file.native() + ".packed";
  bool written = static_cast<bool>(std::ofstream(partial, std::ios::binary)
                                       .write(bytes.data(), static_cast<std::streamsize>(bytes.size()))
                                       .flush());
  std::error_code error;
  if (written) fs::rename(partial, file, error);
  if (!written || error) fs::remove(partial, error);
  return written && !error;
}

// In the background.
void write(Job& job) {
  auto files = platform::unsqueeze(*job.bytes);
  auto pack = files ? platform::BundleFile::read(std::move(*files)) : nullptr;
  // No member is marked as kept then, but finish still runs and calls done.
  if (!pack) return;
  // These are views into the pack's items, so the pack has to outlive the map.
  std::map<std::string_view, std::string_view> bytes;
  for (auto& item : pack->items()) bytes[item.name] = item.bytes;
  for (Member& member : job.members) {
    auto found = bytes.find(member.entry->name);
    if (found != bytes.end() && CRC32::GetHashUint(found->second) == member.hash)
      member.isKept = keep(member.file, found->second);
  }
}

void finish(Job& job) {
  for (Member& member : job.members) {
    Data& entry = *member.entry;
    if (!member.isKept || entry.hash != member.hash) continue;
    Manager::SetHash(member.entry);
    // Other states stay, so an entry that was loaded meanwhile isn't set back.
    if (entry.IsUnknown() || entry.IsNeedDownload()) entry.state = Data::State::Exists;
  }
  job.done();
}

const bool kReset = (platform::Loop::atReset([] { platform::Background::files().finish(); }), true);

}  // namespace

Entries Packs::ThatBring(const Entries& wanted, Entries* rest) {
  std::set<Entry> missing(wanted.begin(), wanted.end());
  Entries found;
  for (auto& pack : Manager::GetDataCategory({CATEGORY})) {
    Entries brought = Manager::GetDataTag({pack->name});
    // What an earlier pack brings is no longer missing and doesn't count in favour of a later one.
    std::erase_if(brought, [&](auto& entry) { return !missing.contains(entry); });
    std::int64_t bytes = 0;
    for (auto& entry : brought) bytes += entry->size;
    constexpr int kTolerance = 16;  // music can't be squeezed
    // Entries of 1600 bytes together justify a pack of up to 1700. For a single entry a pack isn't
    // used.
    if (brought.size() < 2 || bytes + bytes / kTolerance < pack->size) continue;
    found.push_back(pack);
    for (auto& entry : brought) missing.erase(entry);
  }
  if (rest) {
    *rest = wanted;
    std::erase_if(*rest, [&](auto& entry) { return !missing.contains(entry); });
  }
  return found;
}

void Packs::Unpack(std::shared_ptr<const std::string> bytes, const Entry& pack, platform::Callback<> done) {
  auto job = std::make_shared<Job>(Job{std::move(bytes), {}, std::move(done)});
  for (auto& entry : Manager::GetDataTag({pack->name}))
    if (entry->isHashCheck && !Manager::Exists(entry))
      job->members.push_back({entry, entry->StorageFullPath(), entry->hash});
  std::error_code ignored;  // nothing can be written then
  if (!job->members.empty()) fs::create_directories(job->members.front().file.parent_path(), ignored);
  // What the job holds ends on the main thread.
  platform::Background::files().run([work = Outside::Work(), job]() mutable {
    write(*job);
    // The job is moved, since a copy left in this lambda could be the last one and end on the
    // background thread.
    Outside::post([job = std::move(job)] { finish(*job); });
  });
}

}  // namespace QRVFW::Ab
