/*
 * Keeps the connection to the ad kit and everything that depends on it. A report from the handler
 * passes through listen(), which stores the result, runs the next step and then tells the game:
 * connecting leads to a commit, and an accepted user id to its registration with the server.
 * Beside that, the mode waits in Init until there is both a connection and a player. Going to the
 * background clears the results, and coming back connects from the start. StartInitialize comes
 * first, and StartInitializeReward only once connected.
 */
#include "framework/services/yelk_manager.h"

#include "framework/device/native_plugin.h"
#include "platform/services/ads.h"

KNOWN(QRVFW::YelkPass::Yelk::Manager)

namespace QRVFW::YelkPass::Yelk {

namespace {

platform::AdKit& kit() { return platform::AdService::get(); }

}  // namespace

// ---------------------------------------------------------------- connection

void Manager::OnSingletonAwake() {
  Verbose::Enabled = true;
  debugMode = YELK_DEBUG_FLAG;
}

void Manager::OnSingletonDestroy() {
  kit().suspend();
  kit().close();
}

void Manager::StartInitialize(std::string consumerKey, std::string secretKey, std::string actionId,
                              Orientation orientation, Effect bannerEffect, Effect rewardEffect) {
  // Later calls change nothing: the first keys stay, and the handler's events get their listeners
  // only once.
  if (std::exchange(started_, true)) return;
  consumerKey_ = std::move(consumerKey), secretKey_ = std::move(secretKey), actionId_ = std::move(actionId);
  orientation_ = orientation, bannerEffect_ = bannerEffect, rewardEffect_ = rewardEffect;
  reset();
  // Must come before Connect(), or an early answer would be missed.
  listen();
  kit().resume();
  kit().setDebugMode(debugMode);
  Connect();
  mode_.set(State::Init);
}

void Manager::reset() {
  for (Result* state :
       {&ConnectResultState, &CommitResultState, &BannerResultState, &ReviewResultState, &SetGUIDResultState,
        &OfferResultState, &RewardViewResultState, &DeleteResultState, &WidgetResultState, &WidgetState})
    *state = Result::Unconnected;
  unavailable_ = false;
  connectCount_ = commitCount_ = 0;
  // Otherwise an attempt planned before a pause would connect once more beside the new connection.
  stopRoutines();  // attempts that were still to come
}

void Manager::pause(bool paused) {
  if (!started_) return;
  if (paused) {
    kit().closeBanner();
    kit().suspend();
  }
  // Answers that arrive while the app is away belong to the closed session, so they are dropped.
  listens_ = !paused;
  // Done both on leaving and on coming back. The counters start at 0 again, so each return gets
  // its full number of attempts. The player's GUID is kept.
  reset();
  if (paused) return;
  kit().resume();
  Connect();
  // Once connected, Init_Proc tells the kit again who plays, without any help from the game.
  mode_.set(State::Init);
}

void Manager::Connect() {
  unavailable_ = false;
  // The count and the time are what connected() uses to decide whether and when to try again.
  ++connectCount_;
  lastConnectTime_ = platform::Clock::time();
  kit().connect(consumerKey_, secretKey_, actionId_);
}

void Manager::Commit() {
  ++commitCount_;
  lastCommitTime_ = platform::Clock::time();
  kit().commit(actionId_);
}

// Waits for a point in time, not for a span. The callers count it from the start of the last
// attempt: begun at 10 s with an interval of 5 s, the next one starts at 15 s, even if the failure
// came at 12 s.
platform::Routine Manager::again(double time, void (Manager::*attempt)()) {
  while (platform::Clock::time() < time) co_yield platform::Wait{};
  (this->*attempt)();
}

void Manager::connected() {
  VERBOSE(Verbose, info, "Yelk Connect Result:" + std::to_string(static_cast<int>(ConnectResultState)));
  VERBOSE(Verbose, info, "Yelk Connect Msg:" + kit().lastError());
  if (Connected()) return Commit();
  // Other answers, such as Mismatching, are not tried again.
  if (ConnectResultState != Result::Unconnected && ConnectResultState != Result::Failure) return;
  platform::Routines::stop(connectRetry_);
  // The first attempt counts too. With a maximum of 3, the third failure gives up, and the kit
  // stays unavailable until the app comes back.
  if (connectCount_ >= connectRetryMax) return void(unavailable_ = true);
  connectRetry_ = startRoutine(again(lastConnectTime_ + connectRetryInterval, &Manager::Connect));
}

void Manager::committed() {
  // A failed commit is repeated while attempts are left. When they run out, the code goes on as
  // after a success, so a lost commit doesn't hold up the user id.
  if (CommitResultState == Result::Failure) {
    platform::Routines::stop(commitRetry_);
    if (commitCount_ < commitRetryMax) {
      commitRetry_ = startRoutine(again(lastCommitTime_ + commitRetryInterval, &Manager::Commit));
      return;
    }
  } else if (CommitResultState != Result::Success) {
    return;
  }
  if (HasSetGUID()) setGUID();
}

// ---------------------------------------------------------------- who plays

void Manager::StartInitializeReward(std::string accountId, Login::HttpRequestDelegate http,
                                    Registered success, platform::Callback<int, const std::string&> failure) {
  // Without a connection nothing is stored, not even the callbacks, so the caller has to come
  // again later.
  if (!Connected()) return;
  http_ = std::move(http);
  success_ = std::move(success);
  failure_ = std::move(failure);
  GUID = std::move(accountId);
  // The same player needs no new round, but the new callbacks are in place by now.
  if (GUID == toldGUID_) return;
  SetGUIDResultState = Result::Unconnected;  // that was someone else
  mode_.set(State::Init);
}

void Manager::Init_Proc() {
  // Giving up ends the wait. The two checks that return without changing the mode leave it in
  // Init, so they are made again: one until the kit is connected, one until a player is known.
  if (unavailable_) return mode_.set(State::None);
  if (!Connected()) return;
  if (HasSetGUID()) return mode_.set(State::None);
  if (GUID.empty()) return;
  setGUID();
  mode_.set(State::WaitSetGUID);
}

void Manager::setGUID() {
  // The id is remembered as it is sent, so that StartInitializeReward can tell a new player from
  // the same one.
  if (started_ && Connected()) kit().setUserId(toldGUID_ = GUID);
}

void Manager::guidSet() {
  // Unconnected goes back to Init for another try; any other answer ends the wait.
  mode_.set(SetGUIDResultState == Result::Unconnected ? State::Init : State::None);
  std::string id = YelkID();
  // The server wants the kit's own id for this device, not the GUID, and there is nothing to
  // register while it is empty.
  if (SetGUIDResultState != Result::Success || id.empty()) return;
  http_(HttpRequest::Yelk::RegistYelkIdRequest::Create(id),
        {this,
         [this](const auto& reply, int code, const std::string& message) {
           if (code == 0)
             success_(std::static_pointer_cast<HttpRequest::Yelk::RegistYelkIdResponse>(reply));
           else
             failure_(code, message);
         }},
        false, false);
}

// Empty after giving up, even if the kit could still name an id.
std::string Manager::YelkID() const { return unavailable_ ? "" : kit().ownUserId(); }

// ---------------------------------------------------------------- the kit's reports

void Manager::listen(Handler::Report& report, Result& state, platform::Event<Result>& forward,
                     void (Manager::*then)()) {
  // `state` and `forward` are held by reference. That works because the callers pass members of
  // this manager; a local variable would be gone when the report comes.
  report.add({this, [=, this, &state, &forward](Result result, const std::string&) {
                if (!listens_) return;
                state = result;
                // The order matters: the next step reads the stored state, and the game hears of
                // the result last, when the manager has already acted on it.
                if (then) (this->*then)();
                forward(result);
              }});
}

void Manager::listen() {
  listens_ = true;
  // The handler must exist by now. The local name hides the function kit() in this method.
  Handler& kit = *Handler::Instance();
  listen(kit.OnConnectCompleted, ConnectResultState, OnConnectCompleted, &Manager::connected);
  listen(kit.OnCommitCompleted, CommitResultState, OnCommitCompleted, &Manager::committed);
  listen(kit.OnSetGUIDCompleted, SetGUIDResultState, OnSetGUIDCompleted, &Manager::guidSet);
  // From here on results are only stored and forwarded, with no next step.
  listen(kit.OnBannerViewCompleted, BannerResultState, OnBannerViewCompleted);
  listen(kit.OnReviewCompleted, ReviewResultState, OnReviewCompleted);
  listen(kit.OnOfferCompleted, OfferResultState, OnOfferCompleted);
  listen(kit.OnRewardCompleted, RewardViewResultState, OnRewardCompleted);
  listen(kit.OnDeleteCompleted, DeleteResultState, OnDeleteCompleted);
  listen(kit.OnWidgetCompleted, WidgetResultState, OnWidgetCompleted);
  // Has its own listener because the event carries two flags instead of a message.
  kit.OnWidgetStatusCompleted.add({this, [this](Result result, bool available, bool updated) {
                                     if (!listens_) return;
                                     WidgetState = result;
                                     isWidgetAvailable_ = available;
                                     OnWidgetStatusCompleted(result, available, updated);
                                   }});
  kit.OnZarvidAvailabilityCompleted.add({this, [this](Video video, const std::string& zone) {
                                           // Not stored: IsReadyVideoAds asks the kit itself.
                                           if (listens_) OnZarvidAvailavilityCompleted(video, zone);
                                         }});
  kit.OnZarvidVideoPlayCompleted.add({this, [this](Video video, const std::string& zone) {
                                        if (!listens_) return;
                                        // A report with an empty zone is still forwarded, but
                                        // leaves no state behind.
                                        if (!zone.empty()) playStates_[zone] = video;
                                        if (!zone.empty() && video == Video::VideoStartPlay) {
                                          currentZone_ = zone;
                                          // Clears the result of an earlier showing, so that an
                                          // old reward isn't taken for this one.
                                          rewardStates_[zone] = Video::VideoIsNotRadey;
                                        }
                                        OnZarvidVideoPlayCompleted(video, zone);
                                      }});
  // The kit doesn't say which video a reward is for.
  kit.OnZarvidVideoRewardCompleted.add({this, [this](Video video, const std::string&) {
                                          if (!listens_) return;
                                          // Credits the video that started last: if "a" played and
                                          // then "b" started, the reward goes to "b".
                                          if (!currentZone_.empty()) rewardStates_[currentZone_] = video;
                                          OnZarvidVideoRewardCompleted(video, currentZone_);
                                        }});
}

// ---------------------------------------------------------------- what the game shows

void Manager::Commit(const std::string& actionId) {
  // For the game's own actions. Unlike Commit() without an id, it doesn't count as an attempt.
  if (Connected()) kit().commit(actionId);
}
// Offers are tied to a player, so a connection alone is not enough.
bool Manager::IsOfferEnable() const { return Connected() && HasSetGUID() && kit().hasOffers(); }
void Manager::Offer() {
  if (IsOfferEnable()) kit().showOffers(GUID, static_cast<int>(orientation_));
}
void Manager::ShowWidget() {
  if (IsWidgetEnable()) kit().showWidget(GUID, static_cast<int>(orientation_));
}
void Manager::GetWidgetStatus() {
  if (Connected()) kit().requestWidgetStatus();
}
void Manager::ShowRewardView() {
  if (Connected()) kit().showRewards(static_cast<int>(rewardEffect_));
}
void Manager::LeadReview() {
  if (Connected()) kit().askForReview();
}
void Manager::ShowAdIDDialog() { kit().showAdIdNotice(); }
// Remembered as well, because StartInitialize passes debugMode to the kit.
void Manager::SetDebugMode(bool on) { kit().setDebugMode(debugMode = on); }

int Manager::bannerKind() const {
  // The values run from 10 to 13 and go to the kit as they are, so neither the order nor the start
  // may change.
  enum : int { SizeStandard = 10, SizeStandard2x, SizeWide, SizeWide2x };
  platform::Vec2 display = Common::NativePlugin::ScreenInfo::GetNativeSize();
  bool turns = orientation_ == Orientation::Sensor;
  // Sensor names no side, so the shape of the screen decides; the other orientations decide by
  // themselves.
  bool portrait = turns ? display.x < display.y
                        : orientation_ == Orientation::Portrait ||
                              orientation_ == Orientation::ReversePortrait ||
                              orientation_ == Orientation::SensorPortrait;
  int normal = portrait ? SizeStandard : SizeWide, fine = portrait ? SizeStandard2x : SizeWide2x;
  // The finer banner is taken only if the screen is wide enough. In portrait, if it is 640 wide, a
  // screen of 1080 gives 11 and one of 600 gives 10.
  return display.x >= kit().bannerSize(fine).x ? fine : normal;
}

void Manager::OpenBanner() {
  if (isWebView || !Connected()) return;
  int kind = bannerKind();
  platform::Vec2 size = kit().bannerSize(kind);
  platform::Box area = Common::NativePlugin::ScreenInfo::GetNativeSafeArea();
  // EffectUp puts the banner at the far end of the safe area, other effects at its start. With y
  // 40, height 1800 and a banner 100 high, that is 1740 or 40.
  float y = bannerEffect_ == Effect::EffectUp ? area.y + (area.height - size.y) : area.y;
  kit().showBanner(kind, static_cast<int>(bannerEffect_),
                   static_cast<int>(area.x + (area.width - size.x) * 0.5f), static_cast<int>(y));
}
void Manager::CloseBanner() {
  if (IsBannerDisplayed()) kit().closeBanner();
}

// ---------------------------------------------------------------- videos

Video Manager::stateOf(const VideoStates& states, const std::string& zone) {
  // Looks without adding, so asking about an unknown zone leaves the map as it was.
  auto found = states.find(zone);
  return found == states.end() ? Video::VideoIsNotRadey : found->second;
}
void Manager::StartInitializeVideoAds(const std::string& appId, const std::vector<std::string>& zones) {
  // The GUID is passed as it stands now, so the player should be known before this call.
  if (!appId.empty() && !zones.empty()) kit().setUpVideos(GUID, appId, zones);
}
bool Manager::IsReadyVideoAds(const std::string& zone) const { return kit().videoReady(zone); }
void Manager::ShowRewardVideo(const std::string& zone) {
  // Asks the kit at the moment of playing, since an earlier report may be out of date. If the
  // video isn't ready, nothing happens and no event is raised here.
  if (IsReadyVideoAds(zone)) kit().playVideo(zone);
}

}  // namespace QRVFW::YelkPass::Yelk
