/*
 * Declares the ad kit's answers as types, and the singleton that receives them. The kit calls the
 * operations by name with a JSON text, and the private methods pass it to handOn together with the
 * event it belongs to. The manager listens to these events and never sees the JSON.
 */
#pragma once

#include <string>

#include "framework/core/singleton.h"

namespace QRVFW::YelkPass::Yelk {

// How the ad kit answers.
enum class Result : std::int32_t {
  // These values are not the kit's own numbers, which run from 600 to 904; toResult translates
  // them.
  CommitOver,
  LackOfPoint,
  Mismatching,
  // The manager also uses this for "no answer yet".
  Unconnected,
  Success,
  Failure,
  Ok,
  Close,
  Change
};
enum class Video : std::int32_t {
  // Also stands for a zone that nothing has been heard of.
  VideoIsNotRadey,
  VideoIsRadey,
  VideoStartPlay,
  VideoFinish,
  // The two reward values tell whether the player gets something for watching.
  VideoRewardSuccess,
  VideoRewardNotSuccess
};

// Takes the ad kit's reports and hands them on with types. What can't be read is ignored.
class Handler final : public Common::Singleton<Handler> {
 public:
  // These names are the link to the kit: renaming a method here cuts off its reports.
  OPERATIONS(On15minutes, OnCommit, OnConnect, OnDelete, OnGUID, OnBannerView, OnReview, OnRewardView,
             OnOffer, OnWidgetStatus, OnWidget, OnWidgetAppOrientation, OnZarvidVideoAvailabilityChange,
             OnZarvidVideoPlay, OnZarvidVideoReward)

  using Report = platform::Event<Result, const std::string&>;      // with a message
  using VideoReport = platform::Event<Video, const std::string&>;  // with the video's zone
  // Of these, only OnCommitCompleted ever carries a message, the action's id.
  Report OnConnectCompleted, OnCommitCompleted, OnBannerViewCompleted, OnReviewCompleted, OnSetGUIDCompleted,
      OnOfferCompleted, OnRewardCompleted, OnDeleteCompleted, OnWidgetCompleted;
  // Both flags are false unless the result is Success.
  platform::Event<Result, bool, bool> OnWidgetStatusCompleted;  // available, updated
  // A reward report has no zone, so its second value is empty; the manager fills in the zone
  // itself.
  VideoReport OnZarvidAvailabilityCompleted, OnZarvidVideoPlayCompleted, OnZarvidVideoRewardCompleted;
  platform::Event<> On15minutesPaased;

 protected:
  void OnSingletonAwake() override;

 private:
  using Text = const std::string&;
  // Static, since they work only on the report and the event passed in.
  static void handOn(Text report, const Report& event, const char* messageKey = nullptr);
  static void handOn(Text report, const VideoReport& event, bool hasZone);

  void On15minutes() { On15minutesPaased(); }
  void OnConnect(Text report) { handOn(report, OnConnectCompleted); }
  void OnCommit(Text report) { handOn(report, OnCommitCompleted, "action_id"); }
  void OnDelete(Text report) { handOn(report, OnDeleteCompleted); }
  void OnGUID(Text report) { handOn(report, OnSetGUIDCompleted); }
  void OnBannerView(Text report) { handOn(report, OnBannerViewCompleted); }
  void OnReview(Text report) { handOn(report, OnReviewCompleted); }
  void OnRewardView(Text report) { handOn(report, OnRewardCompleted); }
  void OnOffer(Text report) { handOn(report, OnOfferCompleted); }
  void OnWidget(Text report) { handOn(report, OnWidgetCompleted); }
  void OnWidgetStatus(Text report);
  // Raises no event; it answers the kit directly.
  void OnWidgetAppOrientation();
  void OnZarvidVideoAvailabilityChange(Text report) { handOn(report, OnZarvidAvailabilityCompleted, true); }
  void OnZarvidVideoPlay(Text report) { handOn(report, OnZarvidVideoPlayCompleted, true); }
  // Read without a zone, so a report that lacks one is not thrown away.
  void OnZarvidVideoReward(Text report) { handOn(report, OnZarvidVideoRewardCompleted, false); }
};

}  // namespace QRVFW::YelkPass::Yelk
