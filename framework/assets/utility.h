#pragma once

#include "framework/assets/manager.h"

namespace QRVFW::Ab {

// How much a download will be.
class Utility {
 public:
  struct DownloadInfo {
    std::int64_t totalSize = 0;
    Entries datas;       // the given entries that need something, themselves or what they depend on
    Entries totalDatas;  // every entry to fetch, once
  };
  static DownloadInfo GetDownloadInfo(const std::vector<std::string>& names) {
    return GetDownloadInfo(Manager::GetData(names));
  }
  static DownloadInfo GetDownloadInfo(const Entries& entries);
  static std::int64_t GetDownloadedFileSize(const Entries& entries);
};

}  // namespace QRVFW::Ab
