#pragma once

#include <memory>
#include <string>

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
  virtual void connect(const std::string& consumerKey, const std::string& secretKey, const std::string& actionId) = 0;
  virtual void commit(const std::string& actionId) = 0;
  virtual void setUserId(const std::string& id) = 0;
  virtual std::string ownUserId() = 0;  // empty when it has none
  virtual bool hasOffers() = 0;
  virtual void showOffers(const std::string& userId, int orientation) = 0;
  virtual void showWidget(const std::string& userId, int orientation) = 0;
  virtual void requestWidgetStatus() = 0;
  virtual Vec2 bannerSize(int kind) = 0;
  virtual void showBanner(int kind, int effect, int x, int y) = 0;
  virtual void closeBanner() = 0;
  virtual void showRewards(int effect) = 0;
  virtual void askForReview() = 0;
  virtual void setDebugMode(bool on) = 0;
  virtual std::string lastError() = 0;
  virtual bool videoReady(const std::string& zone) = 0;
  virtual void playVideo(const std::string& zone) = 0;
};
using AdService = Service<AdKit>;

}  // namespace platform
