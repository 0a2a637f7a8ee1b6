#pragma once

#include "framework/assets/loader.h"

namespace QRVFW::Ab {

// Fetches the catalogue and hands its lines to the asset manager. One serves one initialisation.
class Initializer : public std::enable_shared_from_this<Initializer> {
 public:
  platform::Callback<> onCompleted;  // also after an error
  platform::Callback<const std::string&, const Exception&> onError;

  void Load(Language language, bool redownload, bool isBuiltIn);

 private:
  void Request(bool redownload, bool isBuiltIn);
  void Parse(const Entry& catalogue, bool redownload, bool isBuiltIn);

  platform::Ref<Loader> loader_;
  Language language_ = Language::ja;
};

}  // namespace QRVFW::Ab
