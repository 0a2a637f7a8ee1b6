#pragma once

#include <map>
#include <string>
#include <vector>

#include "framework/account/login_manager.h"
#include "framework/core/mode.h"
#include "framework/core/verbose.h"
#include "framework/services/endpoints.h"
#include "framework/services/yelk_handler.h"

namespace QRVFW::YelkPass::Yelk {

enum class Orientation : std::int32_t {
  Landscape,
  Portrait,
  ReverseLandscape,
  ReversePortrait,
  SensorLandscape,
  SensorPortrait,
  Sensor
};
enum class Effect : std::int32_t { EffectUp, EffectDown };  // the edge that a banner or a view comes from

// The outside kit for banners, offers and rewards. It connects with a few attempts, tells the kit who plays,
// and the server what the kit calls the player. Nothing here ever fails the game: without a connection the
// operations do nothing.
class Manager final : public Common::Singleton<Manager> {
 public:
  STATES(State, None, Init, WaitSetGUID)
  FIELDS(YELK_DEBUG_FLAG, connectRetryMax, commitRetryMax, connectRetryInterval, commitRetryInterval,
         isWebView)
  struct Verbose : Common::Verbose<Verbose> {};

  // Only the first call counts.
  void StartInitialize(std::string consumerKey, std::string secretKey, std::string actionId,
                       Orientation orientation, Effect bannerEffect, Effect rewardEffect);
  // Who plays, as soon as that is known. Does nothing before the connection stands.
  using Registered = platform::Callback<const std::shared_ptr<HttpRequest::Yelk::RegistYelkIdResponse>&>;
  void StartInitializeReward(std::string accountId, Login::HttpRequestDelegate http, Registered success,
                             platform::Callback<int, const std::string&> failure);

  bool Connected() const { return ConnectResultState == Result::Success; }
  bool IsReady() const { return Connected(); }
  bool HasSetGUID() const { return !GUID.empty() && IsRewardReady(); }
  bool IsRewardReady() const { return SetGUIDResultState == Result::Success; }
  bool IsYelkUnavailable() const { return unavailable_; }  // the connection was given up
  bool IsConnectFinished() const { return Connected() || IsYelkUnavailable(); }
  bool IsBannerDisplayed() const {
    return BannerResultState == Result::Success || BannerResultState == Result::Change;
  }
  bool IsOfferEnable() const;
  bool IsWidgetEnable() const { return Connected() && HasSetGUID() && isWidgetAvailable_; }
  static bool IsDebugMode() { return debugMode; }
  // What the kit calls the player; empty when it doesn't.
  std::string YelkID() const;

  void Connect();
  void Commit();
  void Commit(const std::string& actionId);
  void OpenBanner();
  void CloseBanner();
  void Offer();
  void ShowWidget();
  void GetWidgetStatus();
  void ShowRewardView();
  void LeadReview();
  void ShowAdIDDialog();
  static void SetDebugMode(bool on);

  void StartInitializeVideoAds(const std::string& appId, const std::vector<std::string>& zones);
  bool IsReadyVideoAds(const std::string& zone) const;
  void ShowRewardVideo(const std::string& zone);
  Video GetVideoPlayState(const std::string& zone) const { return stateOf(playStates_, zone); }
  bool IsVideoRewardSucceeded(const std::string& zone) const {
    return stateOf(rewardStates_, zone) == Video::VideoRewardSuccess;
  }

  std::string GUID;  // who plays, as the kit is told
  // How each operation ended last.
  Result ConnectResultState{}, CommitResultState{}, BannerResultState{}, ReviewResultState{},
      SetGUIDResultState{}, OfferResultState{}, RewardViewResultState{}, DeleteResultState{},
      WidgetResultState{}, WidgetState{};
  platform::Event<Result> OnConnectCompleted, OnCommitCompleted, OnBannerViewCompleted, OnReviewCompleted,
      OnSetGUIDCompleted, OnOfferCompleted, OnRewardCompleted, OnDeleteCompleted, OnWidgetCompleted;
  platform::Event<Result, bool, bool> OnWidgetStatusCompleted;  // available, updated
  platform::Event<Video, const std::string&> OnZarvidAvailavilityCompleted, OnZarvidVideoPlayCompleted,
      OnZarvidVideoRewardCompleted;

  void update() override { mode_.proc(); }
  void pause(bool paused) override;
  void Init_Proc();

 protected:
  void OnSingletonAwake() override;
  void OnSingletonDestroy() override;

 private:
  using VideoStates = std::map<std::string, Video>;
  static Video stateOf(const VideoStates& states, const std::string& zone);
  void listen();
  void listen(Handler::Report& report, Result& state, platform::Event<Result>& forward,
              void (Manager::*then)() = nullptr);
  void connected();
  void committed();
  void setGUID();
  void guidSet();
  void reset();
  platform::Routine again(double time, void (Manager::*attempt)());
  int bannerKind() const;

  bool YELK_DEBUG_FLAG = false, isWebView = false;
  int connectRetryMax = 3, commitRetryMax = 3;
  float connectRetryInterval = 10, commitRetryInterval = 10;

  static inline bool debugMode = false;
  Common::Mode<State> mode_{*this};
  std::string consumerKey_, secretKey_, actionId_, toldGUID_, currentZone_;
  Orientation orientation_{};
  Effect bannerEffect_ = Effect::EffectUp, rewardEffect_ = Effect::EffectDown;
  bool started_ = false, listens_ = false, unavailable_ = false, isWidgetAvailable_ = false;
  int connectCount_ = 0, commitCount_ = 0;
  double lastConnectTime_ = 0, lastCommitTime_ = 0;
  platform::Ref<platform::Running> connectRetry_, commitRetry_;
  VideoStates playStates_, rewardStates_;
  Login::HttpRequestDelegate http_;
  Registered success_;
  platform::Callback<int, const std::string&> failure_;
};

}  // namespace QRVFW::YelkPass::Yelk
