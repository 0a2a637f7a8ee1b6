#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/core/math.h"
#include "platform/services/service.h"

namespace platform {

// The kit for banners, offers and rewards. It answers by operations of the named object, each with a JSON
// text: OnConnect, OnCommit, OnGUID, OnWidgetStatus, OnBannerView, OnOffer, OnRewardView, OnReview, OnDelete,
// OnWidget, OnZarvidVideoAvailabilityChange, OnZarvidVideoPlay, OnZarvidVideoReward.
class AdKit {
 public:
  virtual ~AdKit() = default;
  static std::unique_ptr<AdKit> standIn();
  virtual void reportTo(std::string object) = 0;
  virtual void suspend() = 0;
  virtual void resume() = 0;
  virtual void close() = 0;
  virtual void connect(const std::string& consumerKey, const std::string& secretKey,
                       const std::string& actionId) = 0;
  virtual void commit(const std::string& actionId) = 0;
  virtual void setUserId(const std::string& id) = 0;
  virtual std::string ownUserId() = 0;  // empty when it has none
  virtual bool hasOffers() = 0;
  virtual void showOffers(const std::string& userId, int orientation) = 0;
  virtual void showWidget(const std::string& userId, int orientation) = 0;
  virtual void requestWidgetStatus() = 0;
  virtual void resetWidgetOrientation() = 0;
  virtual Vec2 bannerSize(int kind) = 0;
  virtual void showBanner(int kind, int effect, int x, int y) = 0;
  virtual void closeBanner() = 0;
  virtual void showRewards(int effect) = 0;
  virtual void askForReview() = 0;
  virtual void setDebugMode(bool on) = 0;
  virtual void showAdIdNotice() = 0;
  virtual std::string lastError() = 0;
  virtual void setUpVideos(const std::string& userId, const std::string& appId,
                           const std::vector<std::string>& zones) = 0;
  virtual bool videoReady(const std::string& zone) = 0;
  virtual void playVideo(const std::string& zone) = 0;
};
using AdService = Service<AdKit>;

// Stands in for the kit: connects, but has no offers and no videos, and gives the player no id. It can be
// told to fail, and to give one.
class NoAds final : public AdKit {
 public:
  enum : int { kUnconnected = 800, kSuccess = 900, kFailure = 901 };
  int connectResult = kSuccess, commitResult = kSuccess;
  std::string givenId;
  int connections = 0;  // that were tried

  void reportTo(std::string object) override { object_ = std::move(object); }
  void suspend() override {}
  void resume() override {}
  void close() override {}
  void connect(const std::string&, const std::string&, const std::string&) override {
    ++connections;
    answer("OnConnect", connectResult);
  }
  void commit(const std::string&) override { answer("OnCommit", commitResult); }
  void setUserId(const std::string&) override { answer("OnGUID", kSuccess); }
  std::string ownUserId() override { return givenId; }
  bool hasOffers() override { return false; }
  void showOffers(const std::string&, int) override { answer("OnOffer", kFailure); }
  void showWidget(const std::string&, int) override { answer("OnWidget", kFailure); }
  void requestWidgetStatus() override { answer("OnWidgetStatus", kFailure); }
  void resetWidgetOrientation() override {}
  Vec2 bannerSize(int) override { return {320, 50}; }
  void showBanner(int, int, int, int) override { answer("OnBannerView", kFailure); }
  void closeBanner() override {}
  void showRewards(int) override { answer("OnRewardView", kFailure); }
  void askForReview() override { answer("OnReview", kFailure); }
  void setDebugMode(bool) override {}
  void showAdIdNotice() override {}
  std::string lastError() override { return {}; }
  void setUpVideos(const std::string&, const std::string&, const std::vector<std::string>&) override {}
  bool videoReady(const std::string&) override { return false; }
  void playVideo(const std::string&) override {}

 private:
  void answer(std::string operation, int result) {
    platform::reportTo(object_, std::move(operation), R"({"result":")" + std::to_string(result) + "\"}");
  }
  std::string object_;
};

}  // namespace platform
