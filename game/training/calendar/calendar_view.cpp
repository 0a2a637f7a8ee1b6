/*
 * Builds the chapter calendar from the server's reply and brings it on screen. Once the background
 * has loaded, the title, days, next-day button, goal panel and header are set up behind a mask;
 * then the background and the days play their entry one after the other, and the last step frees
 * the controls. Later replies go through ResetUI, which refreshes only what changes from day to
 * day. The reply must be set before start runs, since nearly everything here reads from it.
 */
#include "game/training/calendar/calendar_view.h"

#include <algorithm>

#include "framework/scene/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/tutorial.h"
#include "game/training/calendar/autoplay/auto_driver.h"
#include "game/training/unit/member_produce_view.h"
#include "game/ui/parts/amount.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::Training::Calendar::View2)

namespace Vexa::Scenes::Training::Calendar {

using Drama::Lesson::GoalParam::View;
using HeadTitle = Vexa::Common::UI::HeadTitle::Manager;
using QRVFW::uGUI::Layer;
using QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;
using Vexa::Common::UI::CommonButton::SpButtonView;

platform::Ref<View2> View2::Create() {
  return Manager::Create<View2>("Prefabs/Scenes/Training/Calendar/UI/ui_chapter_schedule",
                                {.group = GroupName});
}

void View2::start() {
  if (!response) return;  // nobody has told it what to show
  bgView = ScheduleBgView::Create(&node());
  // As the first sibling it is drawn behind everything else in the view.
  bgView->node().setAsFirst();
  bgView->SetDoodle(calendar().id);
  // The rest is built only when the background is there, so nothing appears over an empty screen.
  bgView->LoadBg(calendar().bg, {this, [this] { InitUI(); }});
}

// ---------------------------------------------------------------- building it

void View2::InitUI() {
  mask = UI::MaskView::Create({}, GroupName, Layer::System);
  InitMenu();
  SetActiveMenu(false);
  HeadTitle::Create(title());
  showTitle();
  SetLastGoalText();
  scheduleView->Create(calendar(), GroupName);
  // Has to follow the creation of the days, because it asks scheduleView which one comes next.
  SetNextButton();
  SetGoalInfo();
  addHeader();
  PlayBGM();
  if (ADVAutoPlayManager::Instance().isAutoPlay) UI::ScheduleButtonHeader::ShowAutoOverlay();
  enter();
}

// The server names the day, so it changes with each of them.
Vexa::Common::UI::HeadTitle::Content View2::title() const {
  constexpr int kHelp = 12;
  constexpr float kWidth = 548;
  return {.title = calendar().name,
          .info = calendar().sub,
          .back = {this,
                   [] {
                     // In the tutorial the button still gives its sound, but the player stays
                     // here.
                     Sound::PlayCancel();
                     if (!Tutorial::Manager::IsTutorial()) QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
                   }},
          .help_id = kHelp,
          .width = kWidth};
}

void View2::showTitle() {
  bgView->titleText->setText(calendar().name);
  bgView->nameText->setText(calendar().sub);
  // A third row of days needs their place.
  constexpr int kThirdRow = 2;
  // Rows count from 0, so y = 2 is the third. A calendar with days in rows 0 and 1 keeps the
  // decorations, and a single day at y = 2 hides both. Empty slots in the list are skipped.
  bool isFree =
      std::ranges::none_of(calendar().block_list, [](auto& day) { return day && day->y >= kThirdRow; });
  for (const char* decoration : {"photo", "name"}) bgView->node().find(decoration)->setActive(isFree);
  HeadTitle::Reset(title(), false);
}

void View2::addHeader() {
  header_ = UI::ScheduleButtonHeader::Create(GroupName, Layer::UI);
  if (!header_) return;
  header_->InitUI(response->enable_auto);
  header_->InitActiveSkillBtn(response->boost);
  // Stays hidden until entered() shows it, so it can't be used during the entry.
  header_->node().setActive(false);
}

void View2::PlayBGM() const {
  Sound::PlayBGM(calendar().bgm);
  MemberProduce::View::setCalenderBGM(calendar().bgm);
}

void View2::SetLastGoalText() {
  goalCountObj->setActive(!calendar().sudden_info);
  // One day left gives "1DAY"; any other number, 0 included, takes "DAYS".
  int days = calendar().rest_count;
  goalCountTxt->setText("ゴールまであと" + std::to_string(days) + (days == 1 ? "DAY" : "DAYS"));
}

void View2::SetNextButton() {
  // Runs again for every new reply, so the button is made only once and its action isn't
  // registered twice. The lines below the block refresh it each time.
  if (!bottomNextEvent) {
    bottomNextEvent =
        Manager::Create<SpButtonView>("Prefabs/UI/Common/ui_btn_sp_blue", {.root = nullNextBtnObj});
    if (!bottomNextEvent) return;
    bottomNextEvent->node().rect()->stretch();
    bottomNextEvent->SetOneLineLabel("進む");
    bottomNextEvent->SetAct(platform::Callback<>{this, [this] { beginNextDay(); }});
  }
  // With no next day the button is disabled and both texts are emptied. The column x counts from
  // 0, so x = 4 reads "DAY 5".
  auto& next = scheduleView->autoNextBlockData();
  bottomNextEvent->button()->setInteractable(next != nullptr);
  nextDayTxt->setText(next ? "DAY " + std::to_string(next->x + 1) : "");
  nextTitleTxt->setText(next ? next->sub_text : "");
}

// In the first run the guide leads.
void View2::beginNextDay() {
  using Def = QRVFW::Server::TutorialFlagDef;
  auto next = scheduleView->autoNextBlockItem();
  if (next && Tutorial::Manager::CheckTutorialStatus(Def::STEP_ADV_CHAPTER_CAL) != 0)
    next->blockButton()->click();
}

// ---------------------------------------------------------------- the goal

void View2::SetGoalInfo() {
  // The panel counts as open at first, so one toggle slides it out. The disabled button keeps it
  // closed, because update() opens the panel only while that button is interactable.
  if (!response->mgm_border) {
    toggleGoalInfo();
    return goalInfoDispButton->setInteractable(false);
  }
  goalInfoDispButton->onClick().add({this, [this] {
                                       Sound::Play(Vexa::Sound::SE::SE_00_0001);
                                       toggleGoalInfo();
                                     }});
  gauge_ = View::Create(nullGoalInfoObj);
  if (!gauge_) return;
  gauge_->SetSvData(response->mgm_border);
  gauge_->disableBaseScoreAll();
  showScore(View::getScore(*response->mgm_border));
  // The first callback moves the predicted score and the number beside it together; the second
  // only plays the gauge's animation. Each is bound to the object it works on.
  ADVAutoPlayUIManager::Instance()->setGaugeAction(
      {this,
       [this](int score) {
         gauge_->SetPredictScore(score);
         showScore(score);
       }},
      {gauge_.get(), [gauge = gauge_](int score) { gauge->StartScoreAnimation(score); }}, scoreTrans);
}

void View2::showScore(int score) {
  int goal = response->mgm_border->goal_score;
  goalScoreTxt->setText(amount(score));
  // A goal of 0 means there is none to show, so the text is left empty.
  goalTargetTxt->setText(goal ? "目標 " + amount(goal) : "");
}

void View2::toggleGoalInfo() {
  // The flag flips first, and the rest follows its new value. Closing an open panel clears a
  // waiting "entry", sets "out" and turns the ornament back to 0 degrees; without the reset, a
  // trigger not yet used could play afterwards.
  isOpenGoalInfo = !isOpenGoalInfo;
  goalInfoSlideInAnimator->resetTrigger(isOpenGoalInfo ? "out" : "entry");
  goalInfoSlideInAnimator->setTrigger(isOpenGoalInfo ? "entry" : "out");
  ornamentTrans->setLocalEuler({0, 0, isOpenGoalInfo ? 180.f : 0.f});
}

// A day that passes by itself shows there what it was worth.
void View2::update() {
  // Checked on every update, so in AUTO mode a panel closed by hand opens again.
  if (ADVAutoPlayManager::Instance().isAutoPlay && !isOpenGoalInfo && goalInfoDispButton->interactable())
    toggleGoalInfo();
}

// ---------------------------------------------------------------- coming in

void View2::enter() {
  // Only the start of a chapter plays the full entry. The days wait for the background's callback,
  // and entered() waits for theirs.
  const bool isSkip = !isChapterStart;
  bgView->EntryAnimation(isSkip, {this, [this, isSkip] {
                                    scheduleView->StartEntry(isSkip, {this, [this] { entered(); }});
                                    scheduleAnimator->setTrigger("entry");
                                    if (bottomNextEvent) bottomNextEvent->animator()->setTrigger("entry");
                                  }});
}

void View2::entered() {
  HeadTitle::Start();
  if (header_) header_->node().setActive(true);
  SetActiveMenu(true);
  onFinishEntryAnime();
  // The mask goes last, after the listener has been told.
  if (mask) mask->Destroy();
}

// Expects response to hold the new reply already. The days are updated before the button, which
// takes the next day from them.
void View2::ResetUI() {
  showTitle();
  scheduleView->UpdateBlockStatus(calendar());
  SetLastGoalText();
  SetNextButton();
}

}  // namespace Vexa::Scenes::Training::Calendar
