/*
 * Adds up what a download of the given entries and their dependencies has to fetch, and what has
 * been fetched so far. States are refreshed before they are asked, so the sums follow the files on
 * the device.
 */
#include "framework/assets/utility.h"

#include <unordered_set>

namespace QRVFW::Ab {

Utility::DownloadInfo Utility::GetDownloadInfo(const Entries& entries) {
  DownloadInfo info;
  std::unordered_set<const Data*> seen;
  for (auto& given : entries) {
    if (!given) continue;
    std::size_t before = info.totalDatas.size();
    Entries group = Manager::GetDependencyData(given);
    group.insert(group.begin(), given);
    for (auto& entry : group) {
      // Two entries that share a dependency of 100 bytes add 100, not 200.
      if (!seen.insert(entry.get()).second) continue;
      Manager::CheckState(entry);
      if (!entry->IsNeedDownload()) continue;
      info.totalDatas.push_back(entry);
      info.totalSize += entry->size;
    }
    if (info.totalDatas.size() > before) info.datas.push_back(given);
  }
  return info;
}

std::int64_t Utility::GetDownloadedFileSize(const Entries& entries) {
  std::int64_t sum = 0;
  for (auto& entry : entries)
    if (entry) sum += entry->DownloadedSize();
  return sum;
}

}  // namespace QRVFW::Ab
