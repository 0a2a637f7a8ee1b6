#pragma once

#include "platform/ui/text.h"

namespace Vexa::Scenes::PhotoGrowth {

// What growing takes of one thing, beside how much of it the player has.
class CostLine final : public platform::Component {
 public:
  FIELDS(need, have, less, enough, tooFew)
  // Without a cost there is only a dash.
  void Show(std::optional<int> cost, int held);

 private:
  platform::Ref<platform::Text> need, have;
  platform::Ref<platform::Node> less;  // says that it isn't enough
  platform::Color enough, tooFew;      // of `have`
};

}  // namespace Vexa::Scenes::PhotoGrowth
