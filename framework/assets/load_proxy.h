#pragma once

#include "framework/assets/data.h"

namespace QRVFW::Ab {

// What a component carries that wants an asset which others may want, too.
class LoadProxy : public platform::Component {
 public:
  using Asset = std::shared_ptr<platform::Asset>;
  enum class State : std::int32_t { None, Running };

  // One asset, once for all that asked for it.
  struct Wrap {
    Asset obj;
    std::vector<LoadProxy*> proxies;  // the latest first
    State state = State::None;
    void Complete();
  };

  platform::Callback<const Asset&, LoadProxy&> onLoaded;

  // Joins those who want this asset, and leaves others.
  void Insert(const std::shared_ptr<Wrap>& wrap);
  void Remove();
  ~LoadProxy() override { Remove(); }

 private:
  std::shared_ptr<Wrap> wrap_;
};

}  // namespace QRVFW::Ab
