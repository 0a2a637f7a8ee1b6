/*
 * Answers questions about the device with fixed empty or zero values, except for the screen, the
 * battery and the charging, which come from fields that a test may set.
 */
#pragma once

#include "platform/services/device.h"

namespace platform {

// A device for tests, with whatever a test gives it. It opens nothing.
struct Phone : Device {
  // `area` doesn't follow `display`: a test that changes one sets both if they are to agree.
  Vec2 display{1334, 750};
  Box area{0, 0, 1334, 750};
  float battery = -1;
  bool charges = false;

  std::string clipboard() override { return {}; }
  void setClipboard(std::string) override {}
  std::vector<std::string> takeLaunchLinks() override { return {}; }
  std::string locale() override { return {}; }
  std::string country() override { return {}; }
  std::string region() override { return {}; }
  std::int64_t totalMemory() override { return 0; }
  std::int64_t freeMemory() override { return 0; }
  std::int64_t usedMemory() override { return 0; }
  Vec2 displaySize() override { return display; }
  Box displayArea() override { return area; }
  float batteryLevel() override { return battery; }
  bool charging() override { return charges; }
  void keepAwake(bool) override {}
  bool openAddress(const std::string&) override { return false; }
  // No answer comes by itself; a test that needs one calls onReviewAnswer.
  void openReview(const ReviewQuestion&) override {}
  std::string packageId() override { return {}; }
  std::string version() override { return {}; }
};

}  // namespace platform
