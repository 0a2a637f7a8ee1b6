#pragma once

#include "game/api/play/calendar.h"
#include "game/training/calendar/days/schedule_view.h"
#include "game/training/calendar/schedule_bg.h"
#include "game/training/calendar/schedule_header.h"
#include "game/training/calendar/talk_board.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/training/common_menu_btn.h"
#include "game/ui/training/goal_gauge.h"

namespace Vexa::Scenes::Training::Calendar {

// The calendar of a chapter, with all that stands around its days. It builds itself from the server's reply
// and then comes in.
class View2 final : public platform::Component {
 public:
  FIELDS(scheduleView, scheduleAnimator, goalCountObj, goalCountTxt, goalInfoDispButton,
         goalInfoSlideInAnimator, ornamentTrans, nullGoalInfoObj, nullNextBtnObj, nextDayTxt, nextTitleTxt,
         goalScoreTxt, goalTargetTxt, nullScheduleTalkObj, scoreTrans, spEffectObj, spEffectRoot, nullMenuObj,
         sprManager)
  using Home = std::shared_ptr<::HttpRequest::Adv::ChapterHomeResponse>;
  static constexpr const char* GroupName = "Calendar";

  static platform::Ref<View2> Create();
  Home response;
  bool isChapterStart = false;  // then it opens page by page
  platform::Callback<> onFinishEntryAnime;

  // ---- what the scene lets it do, in this order

  void StartOpenRoute(platform::Callback<> done) { scheduleView->StartRouteOpenAnimation(std::move(done)); }
  void CheckTutorial(platform::Callback<> done);
  void StartCalendarTalk(platform::Callback<> done);
  // A sudden event leads to its story; `done` isn't called then.
  void StartBonusCutin(platform::Callback<> done);
  // Begins the next day in the player's place. False when there is nothing to begin.
  bool StartAutoPlayEvent();
  // After a day that passed here: shows the new reply.
  void ResetUI();
  void StartAutoScroll(platform::Callback<> done) { scheduleView->AutoScrollNextDay(std::move(done)); }

  void start() override;
  void update() override;

 private:
  const ::HttpRequest::Adv::SvAdvCalendar& calendar() const { return *response->calendar; }

  // ---- building it

  void InitUI();
  Vexa::Common::UI::HeadTitle::Content title() const;
  void showTitle();
  void addHeader();
  void PlayBGM() const;
  void SetLastGoalText();
  void SetNextButton();
  void beginNextDay();
  void SetGoalInfo();
  void showScore(int score);
  void toggleGoalInfo();
  void enter();
  void entered();

  // ---- calendar_menu.cpp

  void InitMenu();
  void SetActiveMenu(bool active);
  void addSpecialBonus();
  static Common::CommonMenu::Window askToEnd(platform::Callback<> closed);

  // ---- calendar_steps.cpp

  void startFirstRunGuide(platform::Callback<> done);
  void beginSuddenEvent(const platform::Callback<>& done);

  platform::Ref<ScheduleView> scheduleView;
  platform::Ref<platform::Animator> scheduleAnimator, goalInfoSlideInAnimator;
  platform::Ref<platform::Node> goalCountObj, ornamentTrans, nullGoalInfoObj, nullNextBtnObj,
      nullScheduleTalkObj, scoreTrans, spEffectObj, spEffectRoot, nullMenuObj;
  platform::Ref<platform::Text> goalCountTxt, nextDayTxt, nextTitleTxt, goalScoreTxt, goalTargetTxt;
  platform::Ref<platform::Button> goalInfoDispButton;
  platform::Ref<Vexa::Common::UI::SpriteManager> sprManager;

  platform::Ref<ScheduleBgView> bgView;
  platform::Ref<UI::ScheduleButtonHeader> header_;
  platform::Ref<Common::CommonMenuBtn> commonMenu;
  platform::Ref<UI::Talk::View> talkView;
  platform::Ref<Drama::Lesson::GoalParam::View> gauge_;
  platform::Ref<Vexa::Common::UI::CommonButton::SpButtonView> bottomNextEvent;
  platform::Ref<UI::MaskView> mask;  // until all is in its place
  bool isOpenGoalInfo = true;
};

}  // namespace Vexa::Scenes::Training::Calendar
