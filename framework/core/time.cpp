#include "framework/core/time.h"

KNOWN(QRVFW::Common::Time::Manager)

namespace QRVFW::Common::Time {

void NetworkTime::AddResponseTime(std::int64_t serverTime, float responseInterval, float access) {
  infos_.push_back({serverTime, responseInterval, access});
  std::ranges::stable_sort(infos_, {}, [access](const ResponseTimeInfo& info) { return info.at(access); });
  if (infos_.size() >= NUM_INFOS + 2) {
    infos_.pop_back();
    infos_.erase(infos_.begin());
  }
  lead_ = infos_[infos_.size() / 2];
}

}  // namespace QRVFW::Common::Time
