#pragma once

#include <stdlib.h>

#include "platform/files/background.h"
#include "platform/files/folders.h"

namespace platform {

// An empty data folder for one test.
class ScratchData {
 public:
  ScratchData() : before_(Folders::data()) {
    std::string folder = (std::filesystem::temp_directory_path() / "talvinn_test_XXXXXX").string();
    if (!::mkdtemp(folder.data())) throw std::runtime_error("no folder for the test");
    Folders::setData(folder);
  }
  ScratchData(const ScratchData&) = delete;
  ~ScratchData() {
    std::filesystem::path folder = Folders::data();
    Folders::setData(before_);
    Background::files().finish();  // or it would write to what is being removed
    std::filesystem::remove_all(folder);
  }

 private:
  std::filesystem::path before_;
};

}  // namespace platform
