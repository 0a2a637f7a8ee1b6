#pragma once

#include <deque>
#include <map>

#include "game/api/play/event_end.h"
#include "game/lesson/skill_appeal_get.h"
#include "game/ui/screen/system_bg.h"

namespace Vexa::Scenes::Training::Event {

// Shows what a day has earned, one window after the other: the items, the skills that are new, each skill
// that has been mastered, and the others that have risen.
class Rewards final : public platform::Tracked {
 public:
  // Gives the player all of it. `done` is called at once when there is nothing to show.
  void Show(const platform::Shared<::HttpRequest::Adv::SvAdvEventRewardPack>& reward, bool hasBonus,
            platform::Callback<> done);

 private:
  using SkillView = Drama::UI::SkillAppealGet::View;
  using Skill = SkillView::Skill;

  void next();
  void showSkills(std::vector<Skill> skills);
  void showRisen();
  SkillView::Target targetOf(const Skill& skill) const;

  platform::Shared<::HttpRequest::Adv::SvAdvEventRewardPack> reward_;
  std::vector<Skill> learned_;
  std::deque<Skill> mastered_, risen_;
  platform::Ref<Vexa::Common::UI::SystemBG::View> background_;
  platform::Callback<> done_;
};

}  // namespace Vexa::Scenes::Training::Event
