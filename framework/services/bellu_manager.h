#pragma once

#include <cstdint>
#include <string>

#include "framework/core/singleton.h"
#include "framework/core/verbose.h"

namespace QRVFW::YelkPass::Bellu {

// Registers the device for messages from outside, once it has a token, the game has said who plays, and the
// ad kit has made up its mind; and plans the notices that the device shows by itself.
class Manager final : public Common::Singleton<Manager> {
 public:
  struct Verbose : Common::Verbose<Verbose> {};

  void StartInitialize(std::string appId, std::string secretKey, std::string accountId);
  void RequestDeviceToken();
  bool IsReady() const;
  std::string SenderID() const;
  // Whether messages that arrive stay out of sight, as they do while the game is on the screen.
  bool HideNotification() const;
  void SetHideNotification(bool hide);

  // `time` in Unix milliseconds. Replaces a notice with the same id.
  void RegisterLocalPush(int id, std::string message, std::int64_t time, std::string sound = {},
                         int badge = 0);
  void UnregisterLocalPush(int id);

  platform::Callback<const std::string&> onDeviceTokenReceived;                        // token
  platform::Callback<const std::string&, const std::string&> onDeviceTokenRegistered;  // token, response

  void start() override;
  void update() override;
  void pause(bool paused) override;

 protected:
  void OnSingletonAwake() override { Verbose::Enabled = true; }

 private:
  std::string deviceToken_, appId_, secretKey_, guid_;
  bool registered_ = false, tokenRequested_ = false;
};

}  // namespace QRVFW::YelkPass::Bellu
