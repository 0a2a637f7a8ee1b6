/*
 * Decides which loading views are up, from the figures that the loader passes to show. The whole
 * screen, the panel and the corner mark are handled in that order, because the mark's part reads
 * what the panel's part has just set. The enable flags say what may appear and the active flags
 * what is up now. A whole screen is created first, waits in a routine until its picture is
 * settled, and only then appears and lets the caller's download start. It ends with the figures or
 * through EndDownloadScene.
 */
#include "game/ui/loading/loader_screens.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/ui/window/dialog_scene.h"

namespace Vexa::Util::Loader {

using platform::Callback;
using platform::Wait;
using QRVFW::uGUI::Layer;
using UI = QRVFW::uGUI::Manager;

// Runs before main and makes these screens the loader's views. The comma expression is only there
// to give the constant a value.
static const bool kInUse = (currentViews() = std::make_unique<Screens>(), true);
static constexpr const char* kScreenGroup = "DownLoadScene";

// Resets the flags only; views that exist are kept.
void Screens::reset() {
  enableDownloadView = enableLoadingView = true;
  activeDownloadView = activeLoadingView = activeDownloadScene = closeDownloadScene = false;
}

// ---------------------------------------------------------------- each frame

void Screens::show(const LoadFigures& figures) {
  showScreen(figures);
  showDownload(figures);
  showLoading(figures);
}

void Screens::showScreen(const LoadFigures& figures) {
  // Set once the screen has entered, so figures that are finished before that can't close it.
  if (!activeDownloadScene) return;
  if (first_download_scene)
    first_download_scene->DownloadView()->SetStatus(figures.all, figures.speed, figures.name);
  if (!figures.finished) return;
  // Cleared first, so the end is handled once. Without closeDownloadScene the screen stays up
  // until the caller ends it.
  activeDownloadScene = false;
  if (closeDownloadScene) Manager::EndDownloadScene();
}

void Screens::showDownload(const LoadFigures& figures) {
  if (enableDownloadView && !activeDownloadView && figures.downloads) {
    activeDownloadView = true;
    if (_view_download) _view_download->Entry();
    // The panel takes over from the mark within the same call. As activeDownloadView is already
    // true, showLoading doesn't bring the mark back.
    if (std::exchange(activeLoadingView, false)) loadingDisp(false);
  }
  if (!activeDownloadView) return;
  if (_view_download && enableDownloadView)
    _view_download->SetStatus(figures.all, figures.category, figures.part, figures.parts, figures.speed,
                              figures.name);
  // Once up, the panel stays until the figures are finished, even if downloads turns false in
  // between. If it is disabled, it leaves at once.
  if (enableDownloadView && !figures.finished) return;
  activeDownloadView = false;
  if (_view_download) _view_download->Out();
}

void Screens::showLoading(const LoadFigures& figures) {
  // Busy is needed to start the mark but not to keep it: with busy false and finished false a mark
  // that is up stays, which spares it from flickering between two files.
  bool wanted =
      enableLoadingView && !figures.finished && (activeLoadingView || (figures.busy && !activeDownloadView));
  // exchange gives the old state, so the animation is started on a change and not on each call.
  if (std::exchange(activeLoadingView, wanted) != wanted) loadingDisp(wanted);
}

void Screens::loadingDisp(bool shown) {
  if (!_view_loading) return;
  if (shown)
    _view_loading->Entry();
  else
    _view_loading->Out();
  if (auto mask = _view_loading->node().find("mask")) mask->setActive(shown);
}

// ---------------------------------------------------------------- whole screens

void Screens::SetupDownloadView() {
  // Made once and used again on later calls, which then only turn both views back on.
  if (!_view_loading)
    _view_loading =
        UI::Create<Common::UI::SimpleAnimView>("Prefabs/UI/Loading/ui_loading", {.layer = Layer::Overlay});
  if (!_view_download)
    _view_download = UI::Create<Common::UI::Download::View>("Prefabs/UI/Loading/ui_loading_dl_showing",
                                                            {.layer = Layer::Overlay});
  enableDownloadView = enableLoadingView = true;
}

// Takes the screen and the callback by value, since the routine outlives the call that starts it.
// If the screen goes away during the wait, nothing enters and the callback isn't run.
template <class Screen>
static platform::Routine enterWhenReady(platform::Ref<Screen> screen, Callback<> entered) {
  while (screen && !screen->IsInitialized()) co_yield Wait{};
  if (!screen) co_return;
  screen->Entry();
  entered();
}

Callback<> Screens::entered(Callback<> start, bool close) {
  return Callback<>::always([=, this] {
    // Both are set before start runs, so a download that begins inside it already belongs to the
    // screen.
    activeDownloadScene = true;
    closeDownloadScene = close;
    start();
  });
}

void Screens::StartDownloadScene(Callback<> start, bool close, int loadingType) {
  first_download_scene = {};
  // A screen kept by EndDownloadScene(false) is used again and moves on to another tip.
  if (!download_scene) {
    download_scene = UI::Create<Common::UI::DownloadFull::View>("Prefabs/UI/Loading/ui_loading_full_screen",
                                                                {.group = kScreenGroup});
    enableDownloadView = enableLoadingView = true;
  }
  // Has to come before the routine, which waits for the picture that this call asks for.
  download_scene->SetStatus(loadingType);
  Manager::Instance()->startRoutine(enterWhenReady(download_scene, entered(std::move(start), close)));
}

void Screens::StartFirstDownloadScene(Callback<> start, bool close) {
  download_scene = {};
  if (!first_download_scene) {
    first_download_scene = UI::Create<Common::UI::DownloadFirst::View>(
        "Prefabs/UI/Loading/ui_loading_first_full_screen", {.group = kScreenGroup});
    enableDownloadView = enableLoadingView = false;  // it has figures of its own
  }
  first_download_scene->SetStatus();
  Manager::Instance()->startRoutine(enterWhenReady(first_download_scene, entered(std::move(start), close)));
}

void Screens::EndDownloadScene(bool release) {
  if (first_download_scene)
    first_download_scene->Out();
  else if (download_scene)
    download_scene->Out();
  if (release) RelaeaseDownloadScene();
  activeDownloadScene = false;
  // Gives the panel and the mark back after the first screen, which had turned them off.
  enableDownloadView = enableLoadingView = true;
}

void Screens::RelaeaseDownloadScene() {
  // The references go first, then the nodes, and the assets last, as those still in use wouldn't
  // count as unused.
  first_download_scene = {};
  download_scene = {};
  UI::ClearGroup(kScreenGroup);
  Manager::UnloadUnusedAsset();
}

// ---------------------------------------------------------------- questions

static void ask(Scenes::Dialog::Argument question, Callback<bool> answer) {
  question.size = Scenes::Dialog::Size::S;
  // Button 0 means yes and any other number no, so each set of buttons used below needs the
  // agreeing one first.
  question.closed = Callback<int>::always([answer](int button) { answer(button == 0); });
  Scenes::Dialog::Open(std::move(question));
}

void Screens::askRetry(const std::string& message, Callback<bool> again) {
  ask({.msg = message, .buttons = Scenes::Dialog::Button::RetryTitle()}, std::move(again));
}

void Screens::askDownload(const std::string& message, bool mustLoad, Callback<bool> answer) {
  using Button = Scenes::Dialog::Button;
  ask({.title = "ダウンロード確認",
       .msg = message,
       .buttons = mustLoad ? Button::StartTitle() : Button::StartCancel()},
      std::move(answer));
}

}  // namespace Vexa::Util::Loader
