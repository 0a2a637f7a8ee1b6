#pragma once

#include <vector>

#include "game/api/play/event_end.h"
#include "platform/core/node.h"

namespace Vexa::Scenes::Drama::UI::SkillAppealGet {

// Skills that an idol has learned or mastered, one after the other.
class View final : public platform::Component {
 public:
  using Skill = platform::Shared<::HttpRequest::Chara::SvCharaSkillGet>;
  using Target = platform::Shared<::HttpRequest::Adv::SvAdvCharaSkillTarget>;

  // One target for each skill; it may be none. No view when there is no such template; callers go on without
  // it.
  static platform::Ref<View> Create([[maybe_unused]] const std::vector<Skill>& skills,
                                    [[maybe_unused]] const std::vector<Target>& targets,
                                    [[maybe_unused]] platform::Callback<> closed) {
    return {};
  }
  void Play() {}
};

}  // namespace Vexa::Scenes::Drama::UI::SkillAppealGet
