/*
 * Sends stored links to the server one at a time, driven by the mode. Init leads to WaitAnalyze,
 * which waits until the links can be read, and then to SendURLScheme. That state sends one link
 * and goes quiet; finish() starts it again for the next link, until none is left.
 */
#include "framework/services/kelvo_manager.h"

#include "framework/device/native_plugin.h"
#include "framework/http/define.h"
#include "framework/services/yelk_manager.h"

KNOWN(QRVFW::YelkPass::Kelvo::Manager)

namespace QRVFW::YelkPass::Kelvo {

using namespace HttpRequest::Kelvo;
using Common::NativePlugin::CustomScheme;

namespace {

// Whether the server will never grant anything for the link.
bool isUseless(int code) {
  using Code = Common::Server::ResCode;
  // Relies on the Kelvo codes lying next to each other in ResCode. A full gift box is left out,
  // since the player can make room and the link may still pay.
  return code >= Code::KELVO_SERVER_PARAMETER_NG && code <= Code::KELVO_REWARD_INVITE_MAX &&
         code != Code::KELVO_REWARD_GIFTBOX_FULL;
}

}  // namespace

void Manager::StartInitialize(std::string customScheme, Login::HttpRequestDelegate http, Granted success,
                              platform::Callback<int, const std::string&> failure) {
  customScheme_ = std::move(customScheme);
  http_ = std::move(http);
  success_ = std::move(success);
  failure_ = std::move(failure);
  isRequestBusy_ = false;
  mode_.set(State::Init);
}

bool Manager::IsReady() const { return CustomScheme::IsReady(); }

void Manager::WaitAnalyze_Proc() {
  if (IsReady()) mode_.set(State::SendURLScheme);
}

void Manager::SendURLScheme_Proc() {
  // Set before anything else, so that the next update doesn't send the same link again while the
  // answer is on its way.
  mode_.set(State::None);
  // The scheme is still empty if the app comes back before StartInitialize; then nothing is looked
  // for.
  auto link = customScheme_.empty() ? std::nullopt : CustomScheme::FindURLScheme(customScheme_);
  if (!link) return;
  // Keeps pause() from starting the mode again while a request is under way.
  isRequestBusy_ = true;
  auto yelk = Yelk::Manager::Instance();
  http_(
      KelvoRewardRequest::Create(*link, Common::Server::Define::PLATFORM_ANDROID, yelk ? yelk->YelkID() : ""),
      {this, [this, link = *link](const auto& reply, int code,
                                  const std::string& message) { finish(link, reply, code, message); }},
      false, false);
}

void Manager::finish(const std::string& link, const std::shared_ptr<Http::Response>& reply, int code,
                     const std::string& message) {
  isRequestBusy_ = false;
  if (code == 0) success_(std::static_pointer_cast<KelvoRewardResponse>(reply));
  // After any other error the link stays and the mode remains None; it is tried again when the app
  // next comes back.
  if (code == 0 || isUseless(code)) {
    CustomScheme::EraseURLScheme(link);
    mode_.set(State::SendURLScheme);  // the next one
  }
  if (code != 0) failure_(code, message);
}

void Manager::RequestInviteUrl(platform::Callback<const std::string&> finished) {
  http_(KelvoInviteRequest::Create(),
        Login::HttpFinished::always([finished](const auto& reply, int, const std::string&) {
          // A missing reply, or one of another type, ends up as an empty address, so the caller
          // always gets an answer.
          auto invitation = std::dynamic_pointer_cast<KelvoInviteResponse>(reply);
          finished(invitation ? invitation->invite_url : "");
        }),
        false, false);
}

}  // namespace QRVFW::YelkPass::Kelvo
