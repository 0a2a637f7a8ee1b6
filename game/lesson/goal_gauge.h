#pragma once

#include "game/api/records/chapter.h"
#include "platform/core/node.h"

namespace Vexa::Scenes::Drama::Lesson::GoalParam {

// How far the chapter's mini-game score has come towards its ranks.
class View final : public platform::Component {
 public:
  using Border = platform::Shared<::HttpRequest::Adv::SvAdvMinigameBorder>;
  void SetSvData([[maybe_unused]] const Border& border) {}
};

}  // namespace Vexa::Scenes::Drama::Lesson::GoalParam
