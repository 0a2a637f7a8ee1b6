#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/services/service.h"

namespace platform {

// Notices that the device shows while the app is closed.
class LocalNotifications {
 public:
  struct Notice {
    int id = 0;
    std::string message;
    std::int64_t time = 0;  // Unix time in milliseconds
    std::string sound;
    int badge = 0;
  };
  virtual ~LocalNotifications() = default;
  static std::unique_ptr<LocalNotifications> standIn();
  // Replaces one with the same id.
  virtual void add(Notice notice) = 0;
  virtual void remove(int id) = 0;
  virtual std::vector<Notice> planned() = 0;
};
using LocalNotificationService = Service<LocalNotifications>;

// Messages sent to the device from outside. Reports go to the named object: OnDeviceTokenReceived,
// OnDeviceTokenReceiveError, OnDeviceTokenRegistered, OnRemoteNotificationReceived, OnBelluDebugMessage.
class PushModule {
 public:
  virtual ~PushModule() = default;
  static std::unique_ptr<PushModule> standIn();
  virtual void reportTo(std::string object) = 0;
  virtual bool hidesNotifications() = 0;
  virtual void setHidesNotifications(bool hides) = 0;
  virtual void requestDeviceToken() = 0;
  virtual void registDevice(const std::string& token, const std::string& appId, const std::string& secretKey,
                            const std::string& account, const std::string& adId) = 0;
  virtual void unregistDevice() = 0;
  virtual void sendMessage(const std::string& from, const std::string& to, const std::string& message,
                           const std::string& launchOption) = 0;
  virtual void registTags(const std::string& tags, const std::string& account) = 0;
  // What not every module offers.
  enum class System { iOS = 1, Android, iOSAndAndroid, iOSKindle, iOSAndAndroidAndKindle };
  virtual void registTag(int /*tag*/, int /*index*/, const std::string& /*account*/) {}
  virtual void sendMessageToAdIds(const std::string& /*from*/, const std::string& /*to*/,
                                  const std::string& /*message*/, const std::string& /*launchOption*/) {}
  virtual void countMessage(const std::string& /*id*/) {}  // the player has opened it
  virtual void notifyAll(const std::string& /*message*/, System,
                         const std::map<std::string, std::string>& /*options*/) {}
  virtual std::string senderId() = 0;
};
using PushService = Service<PushModule>;

// There is no push network here: unless it is told a token, none is given.
class NoPush final : public PushModule {
 public:
  std::string token;
  std::vector<std::string> registrations;  // token, app, account and ad id, with blanks between them

  void reportTo(std::string object) override { object_ = std::move(object); }
  bool hidesNotifications() override { return hides_; }
  void setHidesNotifications(bool hides) override { hides_ = hides; }
  void requestDeviceToken() override {
    if (token.empty())
      platform::reportTo(object_, "OnDeviceTokenReceiveError", "not available");
    else
      platform::reportTo(object_, "OnDeviceTokenReceived", token);
  }
  void registDevice(const std::string& token, const std::string& appId, const std::string&,
                    const std::string& account, const std::string& adId) override {
    registrations.push_back(token + ' ' + appId + ' ' + account + ' ' + adId);
    platform::reportTo(object_, "OnDeviceTokenRegistered");
  }
  void unregistDevice() override {}
  void sendMessage(const std::string&, const std::string&, const std::string&, const std::string&) override {}
  void registTags(const std::string&, const std::string&) override {}
  std::string senderId() override { return {}; }

 private:
  std::string object_;
  bool hides_ = false;
};

}  // namespace platform
