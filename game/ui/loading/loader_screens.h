#pragma once

#include "game/common/loader_views.h"
#include "game/ui/loading/first_screen.h"
#include "game/ui/loading/full_screen.h"

namespace Vexa::Util::Loader {

// What the loader shows while it works: a mark in the corner while files are read, a panel with figures while
// they are fetched, and for long downloads a whole screen behind that. Its questions open over the current
// scene.
class Screens final : public Views {
 public:
  void reset() override;
  void show(const LoadFigures& figures) override;
  void SetupDownloadView() override;
  void EnableDownloadView(bool enable) override { enableDownloadView = enable; }
  void EnableLoadingView(bool enable) override { enableLoadingView = enable; }
  void StartDownloadScene(platform::Callback<> start, bool close, int loadingType) override;
  void StartFirstDownloadScene(platform::Callback<> start, bool close) override;
  void EndDownloadScene(bool release) override;
  void RelaeaseDownloadScene() override;
  void askRetry(const std::string& message, platform::Callback<bool> again) override;
  void askDownload(const std::string& message, bool mustLoad, platform::Callback<bool> answer) override;

 private:
  void showScreen(const LoadFigures& figures);
  void showDownload(const LoadFigures& figures);
  void showLoading(const LoadFigures& figures);
  void loadingDisp(bool shown);
  platform::Callback<> entered(platform::Callback<> start, bool close);

  platform::Ref<Common::UI::SimpleAnimView> _view_loading;
  platform::Ref<Common::UI::Download::View> _view_download;
  // One of them at a time.
  platform::Ref<Common::UI::DownloadFull::View> download_scene;
  platform::Ref<Common::UI::DownloadFirst::View> first_download_scene;

  bool enableDownloadView = true, activeDownloadView = false;
  bool enableLoadingView = true, activeLoadingView = false;
  bool activeDownloadScene = false, closeDownloadScene = false;
};

}  // namespace Vexa::Util::Loader
