/*
 * Gathers what a push registration needs and sends it when the last piece arrives. The handler's
 * delegates bring the token, StartInitialize brings the keys and the account, and the ad manager
 * brings its id. These may come in any order, because update() keeps asking IsReady(). A new token
 * clears registered_, so the next update registers again.
 */
#include "framework/services/bellu_manager.h"

#include "framework/services/bellu_handler.h"
#include "framework/services/yelk_manager.h"
#include "platform/services/notifications.h"

KNOWN(Orvo::BelluBinding::BelluHandler)
KNOWN(QRVFW::YelkPass::Bellu::Manager)

namespace {

platform::PushModule& module() { return platform::PushService::get(); }

}  // namespace

void Orvo::BelluBinding::BelluHandler::start() {
  // The receiver must be named before the token is asked for, or the answer would have nowhere to
  // go.
  module().reportTo(node().name());
  module().requestDeviceToken();
}

namespace QRVFW::YelkPass::Bellu {

using Orvo::BelluBinding::BelluHandler;

void Manager::start() {
  BelluHandler::deviceTokenReceivedDelegate = {this, [this](const std::string& token) {
                                                 // Stored first, so that a listener of
                                                 // onDeviceTokenReceived already finds the manager up
                                                 // to date.
                                                 deviceToken_ = token;
                                                 onDeviceTokenReceived(token);
                                                 registered_ = false;
                                               }};
  BelluHandler::deviceTokenRegisteredDelegate = {
      this, [this](const std::string& response) { onDeviceTokenRegistered(deviceToken_, response); }};
}

void Manager::StartInitialize(std::string appId, std::string secretKey, std::string accountId) {
  appId_ = std::move(appId);
  secretKey_ = std::move(secretKey);
  guid_ = std::move(accountId);
  RequestDeviceToken();
}

void Manager::RequestDeviceToken() {
  // Only the first call asks; later ones do nothing until pause() clears the flag.
  if (!std::exchange(tokenRequested_, true)) module().requestDeviceToken();
}

bool Manager::IsReady() const {
  // The ad manager may not exist, and its id is only worth sending once its connection is settled.
  auto ads = Yelk::Manager::Instance();
  return !deviceToken_.empty() && !appId_.empty() && !secretKey_.empty() && !guid_.empty() && ads &&
         ads->IsConnectFinished();
}

void Manager::update() {
  if (registered_ || !IsReady()) return;
  module().registDevice(deviceToken_, appId_, secretKey_, guid_, Yelk::Manager::Instance()->YelkID());
  // Means that the registration was sent, not that it was answered. Without it, every update would
  // send another.
  registered_ = true;
}

void Manager::pause(bool paused) {
  SetHideNotification(!paused);
  // Coming back asks for the token anew, but only if it was asked for before: the flag goes from
  // true to false, and RequestDeviceToken sets it again. Before StartInitialize nothing is asked
  // here.
  if (!paused && std::exchange(tokenRequested_, false)) RequestDeviceToken();
}

std::string Manager::SenderID() const { return module().senderId(); }
bool Manager::HideNotification() const { return module().hidesNotifications(); }
void Manager::SetHideNotification(bool hide) { module().setHidesNotifications(hide); }

void Manager::RegisterLocalPush(int id, std::string message, std::int64_t time, std::string sound,
                                int badge) {
  platform::LocalNotificationService::get().add({id, std::move(message), time, std::move(sound), badge});
}
void Manager::UnregisterLocalPush(int id) { platform::LocalNotificationService::get().remove(id); }

}  // namespace QRVFW::YelkPass::Bellu
