/*
 * Shows the results of a day that AUTO let pass, one panel after another, and then moves on. From
 * showDay the path runs through showItems, showGrowth and showSkills to finish; showUnit is a
 * shorter way to the same end. A step with nothing to show, or whose panel can't be made, passes
 * straight to the next, so the chain doesn't stall. The callbacks capture `end` by value, which
 * keeps the day's result at hand until finish.
 */
#include <algorithm>

#include "framework/scene/manager.h"
#include "game/api/play/calendar.h"
#include "game/data/handover.h"
#include "game/lesson/daily_result_view.h"
#include "game/lesson/start_title.h"
#include "game/training/calendar/autoplay/auto_driver.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/common_canvas.h"

// What a day has brought that the AUTO mode let pass.

namespace Vexa::Scenes::Training::Calendar {

using Drama::DailyResultView;

namespace {

// Shows a panel, which `fill` has filled, and goes on when it has ended.
template <class Fill>
void showPanel(const platform::Tracked* owner, Fill fill, std::function<void()> next) {
  auto panel = DailyResultView::Create(false);
  if (!panel) return next();
  // `fill` is done with before this function returns, so callers let it capture locals by
  // reference. `next` outlives the call and must own what it uses.
  fill(*panel);
  panel->StartEntry({owner, [panel, next = std::move(next)] {
                       panel->node().remove();
                       next();
                     }});
}

}  // namespace

void ADVAutoPlayUIManager::removeMask() {
  if (commonMask) commonMask->Destroy();
  commonMask = {};
}

void ADVAutoPlayUIManager::finish(const End& end) {
  removeMask();
  if (!end->is_end && !end->is_failure) return resetCalendar();
  Event::HandOver::eventEndResponse = nullptr;
  QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.ChapterResult");
}

void ADVAutoPlayUIManager::showUnit(const End& end) {
  // showItems makes this call on the other path. showUnit doesn't pass through it, so the reward
  // is added once on either way.
  PrizeData::add(end->reward);
  std::vector<int> idols;
  for (auto& member : unit_) idols.push_back(member.idol);
  showPanel(this, [&](auto& panel) { panel.SetData(idols); }, [this, end] { finish(end); });
}

void ADVAutoPlayUIManager::showDay(const End& end) {
  using Banner = Drama::Lesson::LessonEndSimpleAnimView;
  auto canvas = Vexa::Common::UI::CommonCanvas::Create({}, "auto_day", QRVFW::uGUI::Layer::UI);
  auto banner =
      QRVFW::uGUI::Manager::Create<Banner>("Prefabs/UI/Lesson/ui_lesson_end_eff", {.root = &canvas->node()});
  if (!banner) {
    canvas->node().remove();
    return showItems(end);
  }
  // `x` counts from 0: the block at x = 4 is shown as DAY 5.
  banner->title()->setText("DAY " + std::to_string(block->x + 1) + " 完了");
  banner->SetSpeed(AUTO_DAYSKIPUI_SPEED);
  auto leave = platform::Callback<>{this, [this, banner, canvas, end, isLeft = std::make_shared<bool>()] {
                                      // A tap and the timer can both call this, and the copies of
                                      // `leave` share one flag. If the tap comes first, exchange
                                      // gives false and the banner goes; the timer then gets true
                                      // and returns, so showItems doesn't run twice.
                                      if (std::exchange(*isLeft, true)) return;
                                      banner->Out({this, [this, canvas, end] {
                                                     canvas->node().remove();
                                                     showItems(end);
                                                   }});
                                    }};
  // The sign below promises that a tap stops AUTO.
  if (commonMask)
    commonMask->tapEvent = {this, [leave] {
                              Stop();
                              leave();
                            }};
  banner->Entry({this, [this, leave] { startRoutine(callLater(leave, AUTO_DAYSKIP_WAIT)); }});
}

// `act` comes by value because a coroutine keeps its parameters in its own frame; a reference
// could dangle before the wait is over.
platform::Routine ADVAutoPlayUIManager::callLater(platform::Callback<> act, float wait) {
  co_yield platform::Wait{wait};
  act();
}

void ADVAutoPlayUIManager::showItems(const End& end) {
  auto prizes = PrizeData::add(end->reward);
  if (!end->reward || end->reward->item.empty()) return showGrowth(end);
  showPanel(
      this, [&](auto& panel) { panel.SetData(prizes); },
      [this, end] {
        Vexa::Common::UI::Header::Manager::ResetHeadStatus();
        showGrowth(end);
      });
}

void ADVAutoPlayUIManager::showGrowth(const End& end) {
  bool hasMoods =
      std::ranges::any_of(end->cond_list, [](auto& idol) { return idol && idol->old_cond != idol->cond; });
  if (end->up_param.empty() && !hasMoods) return showSkills(end, sortSkills(end));
  auto panel = DailyResultView::Create(false);
  if (!panel) return showSkills(end, sortSkills(end));
  panel->SetData(end->up_param, end->cond_list);
  panel->isBonus(Event::HandOver::HasBonusItem());
  if (end->mgm_border) panel->AddObj(scoreTrans);
  panel->StartEntry({this, [this, panel, end] {
                       // The counterpart of AddObj, under the same mgm_border test, and done
                       // before the panel's node is removed.
                       if (end->mgm_border) panel->ReturnItem();
                       panel->node().remove();
                       showSkills(end, sortSkills(end));
                     }});
  // A change of mood alone also opens the panel, but the gauge moves just when parameters rose and
  // there is a border.
  if (!end->mgm_border || end->up_param.empty()) return;
  int score = Drama::Lesson::GoalParam::View::getScore(*end->mgm_border);
  gaugeDefault(score);
  gaugeStart(score);
}

// Those that are new, those that have risen, and at last those that can't rise any further.
std::vector<ADVAutoPlayUIManager::Skill> ADVAutoPlayUIManager::sortSkills(const End& end) {
  std::vector<Skill> learned, risen, mastered;
  if (!end->reward) return {};
  for (auto& skill : end->reward->adv_chara_skill) {
    if (!skill || !skill->skill) continue;
    // A new skill counts as learned even at its top level: old_lv 0, lv 1, max_lv 1 goes to
    // `learned`, because old_lv is tested first.
    bool isMastered = skill->skill->lv == skill->skill->max_lv;
    (skill->old_lv == 0 ? learned : isMastered ? mastered : risen).push_back(skill);
  }
  std::ranges::stable_sort(risen, {}, [](auto& skill) { return skill->skill->lv; });
  learned.insert(learned.end(), risen.begin(), risen.end());
  learned.insert(learned.end(), mastered.begin(), mastered.end());
  return learned;
}

// Shows one page, then calls itself with the rest until none is left. If IDOLSKILLUP_MAX were 3,
// seven skills would come as 3, 3 and 1.
void ADVAutoPlayUIManager::showSkills(const End& end, std::vector<Skill> skills) {
  if (skills.empty()) return finish(end);
  auto cut =
      skills.begin() + static_cast<std::ptrdiff_t>(std::min(skills.size(), DailyResultView::IDOLSKILLUP_MAX));
  std::vector<Skill> page(skills.begin(), cut), rest(cut, skills.end());
  showPanel(this, [&](auto& panel) { panel.SetData(page); }, [this, end, rest] { showSkills(end, rest); });
}

}  // namespace Vexa::Scenes::Training::Calendar
