/*
 * Receives the push module's reports as operations called by name on its node, and passes each
 * text unchanged to a static delegate. Because the delegates are static, a manager can set them
 * without holding a handler. start() makes the node the receiver and asks for the token.
 */
#pragma once

#include <string>

#include "platform/core/component.h"

namespace Orvo::BelluBinding {

// Takes the push module's reports and hands them on.
class BelluHandler : public platform::Component {
 public:
  OPERATIONS(OnDeviceTokenReceived, OnDeviceTokenReceiveError, OnDeviceTokenRegistered,
             OnRemoteNotificationReceived, OnBelluDebugMessage)

  using Delegate = platform::Callback<const std::string&>;
  // One slot per kind of report, shared by all handlers: assigning a delegate replaces the one
  // before.
  static inline Delegate deviceTokenReceivedDelegate, deviceTokenReceiveErrorDelegate,
      deviceTokenRegisteredDelegate, remoteNotificationReceivedDelegate, belluDebugMessageDelegate;

  // Asks for the device's token.
  void start() override;

 private:
  using Text = const std::string&;
  void OnDeviceTokenReceived(Text token) { deviceTokenReceivedDelegate(token); }
  void OnDeviceTokenReceiveError(Text response) { deviceTokenReceiveErrorDelegate(response); }
  void OnDeviceTokenRegistered(Text response) { deviceTokenRegisteredDelegate(response); }
  void OnRemoteNotificationReceived(Text userInfoJson) { remoteNotificationReceivedDelegate(userInfoJson); }
  void OnBelluDebugMessage(Text response) { belluDebugMessageDelegate(response); }
};

}  // namespace Orvo::BelluBinding
