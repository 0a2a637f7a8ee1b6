#pragma once

#include "game/common/loader.h"

namespace Vexa::Util::Loader {

// What the loader keeps from frame to frame. Only its own source files use it.
struct State {
  std::map<std::string, Entries, std::less<>> GroupDataList;
  platform::OrderedMap<std::string, LoadData> LoadDataList;
  // Entries for which the asset manager counts a load of ours, that is one unload.
  std::map<const QRVFW::Ab::Data*, Entry> taken;
  // The latest request for each image, while any is under way.
  std::map<const platform::RawImage*, int> pictures;
  int lastPicture = 0;
  // Pictures that are still unpacked; another count when all that is under way has been given up.
  std::shared_ptr<int> unpacking = std::make_shared<int>(0);

  bool dlPause = false, load_error = false;
  bool abort_wait = false;           // the next frame does nothing
  bool is_first_initialize = false;  // the listeners for errors are there
  int undload_delay = -1;            // frames; below 0 when nothing is to be released
  std::vector<platform::Callback<>> onAllLoadFinished;

  // The category that was handed over last, and how far it has come.
  std::string nowTypeText, nowRequestCategory;
  int dlPartNum = 0, dlPartNumMax = 0;
  float dlProgressOld = 0, dlSpeedPer = 1;
};
inline State state;

}  // namespace Vexa::Util::Loader
