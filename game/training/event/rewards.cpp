/*
 * Books what a day has earned and shows it in a chain of windows. Show sorts the skills into three
 * lists and opens the item panel; when a window closes it calls next, which takes from the first
 * list that isn't empty. Once all three are empty, next runs the callback that Show was given. A
 * window that can't be created is passed over by calling next directly, so the chain goes on.
 */
#include "game/training/event/rewards.h"

#include "game/data/context.h"
#include "game/lesson/daily_result_view.h"
#include "game/ui/screen/header.h"

namespace Vexa::Scenes::Training::Event {

using Drama::DailyResultView;

void Rewards::Show(const platform::Shared<::HttpRequest::Adv::SvAdvEventRewardPack>& reward, bool hasBonus,
                   platform::Callback<> done) {
  if (!reward) return done();
  reward_ = reward;
  done_ = std::move(done);
  for (auto& skill : reward->adv_chara_skill) {
    if (!skill || !skill->skill) continue;
    // The old level is tested first: a skill that goes from 0 straight to its highest level counts
    // as learned, not mastered. From 2 to 5 of 5 is mastered, from 2 to 3 of 5 has risen.
    if (skill->old_lv == 0)
      learned_.push_back(skill);
    else if (skill->skill->lv == skill->skill->max_lv)
      mastered_.push_back(skill);
    else
      risen_.push_back(skill);
  }
  auto prizes = PrizeData::add(reward);
  // The prizes are booked above even when there are no items; only the panel is left out.
  auto panel = reward->item.empty() ? nullptr : DailyResultView::Create(true);
  if (!panel) return next();
  panel->SetData(prizes);
  panel->isBonus(hasBonus);
  panel->StartEntry({this, [this, panel] {
                       panel->node().remove();
                       Vexa::Common::UI::Header::Manager::ResetHeadStatus();
                       next();
                     }});
}

void Rewards::next() {
  // New skills share one window, while mastered ones get a window each. Each is taken off its list
  // before it is shown, or next would show it again.
  if (!learned_.empty()) return showSkills(std::exchange(learned_, {}));
  if (!mastered_.empty()) {
    Skill skill = mastered_.front();
    mastered_.pop_front();
    return showSkills({skill});
  }
  if (!risen_.empty()) return showRisen();
  // The callback is emptied before it runs, so it may itself start another Show.
  std::exchange(done_, nullptr)();
}

void Rewards::showSkills(std::vector<Skill> skills) {
  std::vector<SkillView::Target> targets;
  // Targets match skills by position, so a skill without a target still adds an empty one.
  for (auto& skill : skills) targets.push_back(targetOf(skill));
  auto window = SkillView::Create(skills, targets, {this, [this] {
                                                      background_->node().remove();
                                                      next();
                                                    }});
  // Tested before the background is made, so there is none to take away on this path.
  if (!window) return next();
  background_ = Vexa::Common::UI::SystemBG::View::CreateSimple("Event");
  window->Play();
}

void Rewards::showRisen() {
  DailyResultView::Skills page;
  // What doesn't fit on this page stays in the list, and next comes back here for it.
  while (!risen_.empty() && page.size() < DailyResultView::IDOLSKILLUP_MAX) {
    page.push_back(risen_.front());
    risen_.pop_front();
  }
  auto panel = DailyResultView::Create(false);
  if (!panel) return next();
  panel->SetData(page);
  panel->StartEntry({this, [this, panel] {
                       panel->node().remove();
                       next();
                     }});
}

// The cards that the skill's pack acts on; none when the master data doesn't know it.
Rewards::SkillView::Target Rewards::targetOf(const Skill& skill) const {
  auto& master = *Context::data().basedata();
  for (auto& target : reward_->chara_skill_tgt) {
    // Both the skill and the idol must match, and the first match wins.
    auto pack = target ? master.GetCharaSkillPackBase(target->id) : nullptr;
    if (pack && pack->skill == skill->skill->id && pack->chara == skill->skill->chara_id) return target;
  }
  return {};
}

}  // namespace Vexa::Scenes::Training::Event
