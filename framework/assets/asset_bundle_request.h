#pragma once

#include "platform/assets/bundle.h"

namespace QRVFW::Ab {

// Reading assets without holding up the frame. A routine waits for it:
//   while (request->keepWaiting()) co_yield Wait{};
class AssetBundleRequest {
 public:
  using Asset = std::shared_ptr<platform::Asset>;

  virtual ~AssetBundleRequest() = default;
  bool keepWaiting() const { return !isDone(); }
  virtual std::vector<Asset> allAssets() const = 0;
  virtual Asset asset() const = 0;  // none when there is none
  virtual bool isDone() const = 0;
  virtual float progress() const = 0;
  // Kept for the asker; all are read in the order of asking.
  int priority = 0;
};

class AssetBundleRequestEngine : public AssetBundleRequest {
 public:
  explicit AssetBundleRequestEngine(std::vector<Asset> assets) : request_(std::move(assets)) {}
  std::vector<Asset> allAssets() const override { return request_.allAssets(); }
  Asset asset() const override { return request_.asset(); }
  bool isDone() const override { return request_.isDone(); }
  float progress() const override { return request_.progress(); }

 private:
  platform::AssetRequest request_;
};

// Stands in when no bundle is loaded: takes a moment, and gives what it was made with.
class AssetBundleRequestMock : public AssetBundleRequest {
 public:
  static constexpr double LOAD_TIME = 0.1;
  explicit AssetBundleRequestMock(std::vector<Asset> assets = {}) : assets_(std::move(assets)) {}
  std::vector<Asset> allAssets() const override { return assets_; }
  Asset asset() const override { return assets_.empty() ? nullptr : assets_.front(); }
  bool isDone() const override { return platform::Clock::real() - startTime_ > LOAD_TIME; }
  float progress() const override {
    return std::clamp(static_cast<float>((platform::Clock::real() - startTime_) / LOAD_TIME), 0.f, 1.f);
  }

 private:
  std::vector<Asset> assets_;
  double startTime_ = platform::Clock::real();
};

}  // namespace QRVFW::Ab
