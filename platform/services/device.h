#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/math.h"
#include "platform/services/service.h"

namespace platform {

// What the device itself offers beside its screen, sound and touches.
class Device {
 public:
  virtual ~Device() = default;
  static std::unique_ptr<Device> standIn();

  virtual std::string clipboard() = 0;
  virtual void setClipboard(std::string text) = 0;

  // The links that the app was opened with since the last call.
  virtual std::vector<std::string> takeLaunchLinks() = 0;

  virtual std::string locale() = 0;   // "ja_JP"
  virtual std::string country() = 0;  // "JP"
  virtual std::string region() = 0;

  // In bytes.
  virtual std::int64_t totalMemory() = 0;
  virtual std::int64_t freeMemory() = 0;
  virtual std::int64_t usedMemory() = 0;

  // The display and the part that the app may use, in pixels from the upper left corner.
  virtual Vec2 displaySize() = 0;
  virtual Box displayArea() = 0;

  virtual float batteryLevel() = 0;  // 0 to 1, negative when there is none
  virtual bool charging() = 0;
  virtual void keepAwake(bool awake) = 0;
  // Whether the picture turns when the device is turned; else it stays as it is now.
  virtual void turnPicture(bool) {}

  // Opens a page in the browser. Only http and https; false for anything else and where there is no browser.
  virtual bool openAddress(const std::string& address) = 0;
  // Asks the player for a review in the store. The listener hears what was chosen, in a later frame.
  struct ReviewQuestion {
    std::string title, message, reviewButton, cancelButton, address;
  };
  virtual void openReview(const ReviewQuestion& question) = 0;
  std::function<void(const std::string&)> onReviewAnswer;

  // Keeps what the device has written to its own log, for support.
  virtual void saveLogs() {}

  virtual std::string packageId() = 0;
  virtual std::string version() = 0;
  virtual std::string installer() { return {}; }  // the store that installed the app
};

using DeviceService = Service<Device>;

// Links given on the command line count as launches.
void addLaunchLink(std::string link);

// On a phone the installed package tells these. On a desktop the program does, before anything asks.
void setPackage(std::string id, std::string version);

}  // namespace platform
