#pragma once

#include "game/api/play/event_start.h"
#include "platform/core/node.h"

namespace Vexa::Scenes::Drama::Result::EffectSkillList {

// The photo skills that worked in a lesson.
class View final : public platform::Component {
 public:
  using Candidates = ::HttpRequest::Records<::HttpRequest::Adv::SvAdvLessonCharaSelect>;
  static platform::Ref<View> Create([[maybe_unused]] const Candidates& candidates,
                                    [[maybe_unused]] platform::Callback<> closed,
                                    [[maybe_unused]] int charaId) {
    return {};
  }
};

}  // namespace Vexa::Scenes::Drama::Result::EffectSkillList
