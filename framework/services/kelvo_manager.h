#pragma once

#include <string>

#include "framework/account/login_manager.h"
#include "framework/core/mode.h"
#include "framework/core/verbose.h"
#include "framework/services/endpoints.h"

namespace QRVFW::YelkPass::Kelvo {

// Turns the links with which the app was opened (invitations, campaigns) into rewards: sends each one to the
// server, and forgets it once the server has no more use for it.
class Manager final : public Common::Singleton<Manager> {
 public:
  STATES(State, None, Init, WaitAnalyze, SendURLScheme)
  struct Verbose : Common::Verbose<Verbose> {};

  using Granted = platform::Callback<const std::shared_ptr<HttpRequest::Kelvo::KelvoRewardResponse>&>;
  // Sends the links that begin with the scheme, now and whenever the app comes back.
  void StartInitialize(std::string customScheme, Login::HttpRequestDelegate http, Granted success,
                       platform::Callback<int, const std::string&> failure);
  // The player's own invitation link; empty when there is none.
  void RequestInviteUrl(platform::Callback<const std::string&> finished);
  bool IsReady() const;

  void update() override { mode_.proc(); }
  void pause(bool paused) override {
    if (!paused && !isRequestBusy_) mode_.set(State::Init);
  }
  void Init_Proc() { mode_.set(State::WaitAnalyze); }
  void WaitAnalyze_Proc();
  void SendURLScheme_Proc();

 protected:
  void OnSingletonAwake() override { Verbose::Enabled = true; }

 private:
  void finish(const std::string& link, const std::shared_ptr<Http::Response>& reply, int code,
              const std::string& message);

  Common::Mode<State> mode_{*this};
  std::string customScheme_;
  Login::HttpRequestDelegate http_;
  Granted success_;
  platform::Callback<int, const std::string&> failure_;
  bool isRequestBusy_ = false;
};

}  // namespace QRVFW::YelkPass::Kelvo
