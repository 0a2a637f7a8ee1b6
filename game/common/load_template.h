#pragma once

#include "game/common/common_load.h"
#include "platform/templates/templates.h"

// A template by its file: from a bundle, else `own`, the path of one that the game brings along. None when
// there is neither. `act` may come inside the call.
inline void LoadTemplate(const std::string& file, const std::string& own, const std::string& group,
                         platform::Callback<platform::Ref<platform::Node>> act) {
  auto instead = [own, act] {
    act(platform::Templates::exists(own) ? platform::Templates::get(own) : nullptr);
  };
  Vexa::MGCommonLoad<platform::Node>(file, group, act, platform::Callback<>::always(instead));
}

// What is still under way. Each callback takes `one()` along, which goes with it in every case: answered,
// failed, given up.
class Underway {
 public:
  std::shared_ptr<void> one() const { return all_; }
  bool any() const { return all_.use_count() > 1; }

 private:
  std::shared_ptr<void> all_ = std::make_shared<char>();
};
