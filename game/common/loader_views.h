#pragma once

#include "framework/assets/data.h"
#include "platform/core/callback.h"

namespace Vexa::Util::Loader {

using QRVFW::Ab::Entries;
using QRVFW::Ab::Entry;

// How far the loader is in one frame.
struct LoadFigures {
  float all = 0, category = 0;  // 0 to 1
  int part = 0, parts = 0;      // entries of the category
  float speed = 1;
  std::string name;        // what is being fetched
  bool busy = false;       // the asset manager works
  bool downloads = false;  // and fetches something from the server
  bool finished = false;   // all that was asked for is there
};

// What the player sees of the loader and is asked by it. Without views it works unseen, and nobody minds a
// download.
class Views {
 public:
  virtual ~Views() = default;
  virtual void reset() {}
  virtual void show(const LoadFigures&) {}  // once a frame

  virtual void SetupDownloadView() {}
  virtual void EnableDownloadView(bool) {}
  virtual void EnableLoadingView(bool) {}
  virtual void StartDownloadScene(platform::Callback<> start, bool, int) { start(); }
  virtual void StartFirstDownloadScene(platform::Callback<> start, bool) { start(); }
  virtual void EndDownloadScene(bool) {}
  virtual void RelaeaseDownloadScene() {}

  // `again` gets false when the player would rather go back to the title.
  virtual void askRetry(const std::string&, platform::Callback<bool> again) { again(false); }
  // The same for a download of that size; `mustLoad` says that the game can't go on without it.
  virtual void askDownload(const std::string&, bool, platform::Callback<bool> answer) { answer(true); }
};

// The views in use. Harmless ones stand here until game/ui/loading puts its own in their place.
std::unique_ptr<Views>& currentViews();
inline Views& views() { return *currentViews(); }

}  // namespace Vexa::Util::Loader
