#pragma once

#include "framework/assets/data.h"

namespace QRVFW::Ab {

// The entries that a loader's routines share out among themselves, in the order of asking.
class LoadData {
 public:
  LoadData() = default;
  LoadData(const LoadData&) = delete;
  ~LoadData() { Clear(); }

  const Entries& DataList() const { return dataList_; }
  int Count() const { return static_cast<int>(dataList_.size()); }
  // Whether the entry waits or is being worked on.
  bool Contains(const Entry& entry) const {
    return std::ranges::any_of(entry->requests, [this](auto& request) { return request.queue == this; });
  }
  void Add(const Entry& entry) {
    if (entry) dataList_.push_back(entry);
  }
  // The next one; none when all have been handed out.
  Entry Get() { return index_ < dataList_.size() ? dataList_[index_++] : nullptr; }
  void Clear() {
    DropRequests();
    dataList_.clear();
    index_ = 0;
  }
  // Nobody here waits for it any more.
  void DropRequests(Data& entry) {
    std::erase_if(entry.requests, [this](auto& request) { return request.queue == this; });
  }
  void DropRequests() {
    for (auto& entry : dataList_) DropRequests(*entry);
  }

 private:
  Entries dataList_;
  std::size_t index_ = 0;
};

}  // namespace QRVFW::Ab
