#pragma once

#include "game/chara/host_idol.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training::ChapterResult {

// The idol who stands beside the results. She says nothing.
class IdolView final : public platform::Component {
 public:
  FIELDS(commentObj, commentText, herself)
  // One who isn't the player's changes nothing.
  void SetIdol(int idol);
  // How the chapter ended, before she is shown.
  void SetClearRank(int rank) { clearRank_ = rank; }

 private:
  static constexpr int kFailed = 2, kBest = 5;  // up to it, and S
  platform::Ref<platform::Node> commentObj;
  platform::Ref<platform::Text> commentText;
  platform::Ref<Common::HostIdol> herself;
  int clearRank_ = kBest;
};

}  // namespace Vexa::Scenes::Training::ChapterResult
