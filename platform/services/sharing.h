#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/services/service.h"

namespace platform {

// Counts installs and what players do.
class Tracking {
 public:
  struct Event {
    std::string name;
    int id = 0;
    std::string buid;
    double price = 0;
    std::string currency, orderId, itemName, sku;
    int quantity = 0;
  };
  virtual ~Tracking() = default;
  static std::unique_ptr<Tracking> standIn();
  virtual void start() = 0;
  virtual void setUserInfo(const std::string& json) = 0;
  virtual void track(const Event& event) = 0;
  // What has been reported, the newest last. The stand-in sends nothing anywhere.
  virtual const std::vector<Event>& tracked() = 0;
};
using TrackingService = Service<Tracking>;

// Hands a text and a picture to other apps.
class Sharing {
 public:
  virtual ~Sharing() = default;
  static std::unique_ptr<Sharing> standIn();
  // False where nothing can be shared.
  virtual bool share(const std::string& text, const std::string& address, const std::string& picture) = 0;
};
using SharingService = Service<Sharing>;

// Signs the player in with an account of a social network.
class SocialLogin {
 public:
  struct Session {
    std::int64_t userId = 0;
    std::string token, secret;
  };
  virtual ~SocialLogin() = default;
  static std::unique_ptr<SocialLogin> standIn();
  virtual void start(const std::string& key, const std::string& secret) = 0;
  virtual const Session* session() = 0;  // null while nobody is signed in
  // Exactly one of the two is called, at the start of a frame.
  virtual void logIn(std::function<void(const Session&)> done,
                     std::function<void(int code, const std::string& message)> failed) = 0;
  virtual void logOut() = 0;
};
using SocialLoginService = Service<SocialLogin>;

}  // namespace platform
