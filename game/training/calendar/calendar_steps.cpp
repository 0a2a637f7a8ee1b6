/*
 * Holds the steps that the calendar takes by itself: guides, a talk, a sudden event, and AUTO's
 * choice of a day. The first three get a `done` that can move the scene on, so a branch that shows
 * nothing has to call it, or the calendar would stop there. Where a sudden event begins, `done` is
 * dropped and the scene changes instead. AUTO starts a day by clicking its block button, so the
 * day takes the same way as after a player's tap.
 */
#include "framework/scene/manager.h"
#include "game/data/connection.h"
#include "game/data/handover.h"
#include "game/guide/free_guide.h"
#include "game/training/calendar/autoplay/auto_driver.h"
#include "game/training/calendar/bonus_cutins.h"
#include "game/training/calendar/calendar_util.h"
#include "game/training/calendar/calendar_view.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/values/random.h"

// What happens on the calendar before the player can choose a day, and when AUTO chooses it.

namespace Vexa::Scenes::Training::Calendar {

using Def = QRVFW::Server::TutorialFlagDef;
using Driver = ADVAutoPlayUIManager;
using Guide = Tutorial::GuideSystem::Manager;
using Tutorials = Tutorial::Manager;
using platform::Callback;

// ---------------------------------------------------------------- guides

void View2::CheckTutorial(Callback<> done) {
  if (Tutorials::IsTutorial()) return startFirstRunGuide(std::move(done));
  // A quick tap has begun the day already, and its screen must not find a guide of this one.
  auto ways = scheduleView->autoPlayBlockItemList();
  if (std::ranges::any_of(ways, [](auto& day) { return day->isBeginning(); })) return done();
  // Status 0 marks a guide as still due. The first one that fits returns, so a call brings at most
  // one of the three.
  if (response->enable_auto && Tutorials::CheckTutorialStatus(Def::FREE_WINDOW_AUTOPLAY) == 0)
    return ShowFreeGuide(Def::FREE_WINDOW_AUTOPLAY, std::move(done));
  bool isAuto = ADVAutoPlayManager::Instance().isAutoPlay;
  if (ways.size() > 1 && !isAuto && Tutorials::CheckTutorialStatus(Def::FREE_CALENDAR_WAYS) == 0)
    return ShowFreeGuide(Def::FREE_CALENDAR_WAYS, std::move(done),
                         {this, [day = ways[0]->node().componentAbove<ScheduleCell>()] {
                            Guide::SetTargetTransform("arrow1", &day->node());
                          }});
  // The test for an empty list comes first and guards the [0]. The first idol alone decides: if
  // its card list is empty, the guide is left out.
  bool hasPhotos = !calendar().chara_list.empty() && !calendar().chara_list[0]->card.empty();
  if (!HasFreeGuides(calendar().id) || !hasPhotos) return done();
  ShowFreeGuide(Def::FREE_ADV_CHAPTER_SP_CAL_2, std::move(done),
                {this, [this] { Guide::SetTargetTransform("arrow1", nullGoalInfoObj); }});
}

void View2::startFirstRunGuide(Callback<> done) {
  auto next = scheduleView->autoNextBlockItem();
  bool isDue = Tutorials::CheckTutorialStatus(Def::STEP_ADV_CHAPTER_CAL) == 0;
  // Guide::Create comes last, so that no guide is made when the step is done already or a target
  // is missing.
  if (!isDue || !next || !bottomNextEvent || !Guide::Create(Def::STEP_ADV_CHAPTER_CAL)) return done();
  auto button = bottomNextEvent->button();
  Guide::SetTargetTransform("arrow2", &next->node());
  Guide::SetTargetTransform("arrow1", &button->node());
  Guide::SetOnClickButton("button1", button);
  Guide::SetEndFunc({this, [this, next, done] {
                       // Stays up while the server is asked; `begin` takes it away before the
                       // click.
                       auto mask = UI::MaskView::Create({}, GroupName);
                       Callback<> begin{this, [next, mask, done] {
                                          if (mask) mask->Destroy();
                                          next->blockButton()->click();
                                          done();
                                        }};
                       // The day begins also when the server refuses: the next button waits for this step.
                       Tutorials::RequestTutorialClear(Def::STEP_ADV_CHAPTER_CAL, begin, 1, begin);
                     }});
  Guide::Start();
}

// ---------------------------------------------------------------- what the day brings by itself

void View2::StartCalendarTalk(Callback<> done) {
  auto& talk = response->cal_talk;
  if (!talk || Tutorials::IsTutorial()) return done();
  talkView = UI::Talk::View::Create(GroupName, nullScheduleTalkObj);
  if (!talkView) return done();
  talkView->SetText(talk->chara_id, talk->text);
  talkView->Entry(std::move(done));
}

void View2::StartBonusCutin(Callback<> done) {
  constexpr int kBonusEpisode = 0, kIdolAction = 1;
  auto& sudden = calendar().sudden_info;
  Callback<> begin{this, [this, done] { beginSuddenEvent(done); }};
  if (sudden && sudden->eff_type == kIdolAction) {
    auto cutin = UI::BonusIdolActionCutin::View::Create({}, GroupName);
    // If the cut-in can't be made, the event begins without it; calling `done` here would lead on
    // to Main and pass the event over.
    if (!cutin) return begin();
    cutin->Set(*sudden);
    return cutin->Entry(begin);
  }
  if (sudden && sudden->eff_type == kBonusEpisode) {
    auto cutin = UI::BonusEpisodeCutin::View::Create({}, GroupName);
    if (!cutin) return begin();
    // The guide sits between cut-in and event, so `begin` is handed on to it.
    return cutin->Entry(Callback<>::always([begin] { ShowFreeGuide(Def::FREE_WINDOW_BONUSEP, begin); }));
  }
  // Reached without a sudden event, or with an eff_type other than 0 and 1.
  done();
}

// It is under way already. The server may refuse to tell it; then `done` is called.
void View2::beginSuddenEvent(const Callback<>& done) {
  Connection::Http::Request(::HttpRequest::Adv::ChapterEventInfoRequest::Create(),
                            {this, [done](auto& reply, int, auto&) {
                               if (!reply || !reply->data) {
                                 // AUTO is stopped before `done` leads to Main, where it could
                                 // pick a day.
                                 Driver::Stop();
                                 return done();
                               }
                               // Stored before the scene changes, so that it is there when the
                               // event scene starts.
                               Event::HandOver::res = CalendarUtil::getEventStartResponse(*reply);
                               QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.Event");
                             }});
}

// ---------------------------------------------------------------- AUTO

bool View2::StartAutoPlayEvent() {
  auto days = scheduleView->autoPlayBlockItemList();
  if (days.empty()) {
    Driver::Stop();
    namespace Dialog = Vexa::Scenes::Dialog;
    Dialog::Open({.title = "AUTOプレイ",
                  .msg = "未読のため、AUTO機能がOFFになりました。",
                  .size = Dialog::Size::S,
                  .buttons = Dialog::Button::Close(),
                  .layer = QRVFW::uGUI::Layer::System});
    return false;
  }
  // At a parting of the ways the player may want to decide.
  using Type = ADVAutoPlayManager::AutoPlayType;
  if (days.size() > 1 && !ADVAutoPlayManager::Instance().isAutoPlayType(Type::AUTO_ROUTE)) {
    Driver::LetChoose("タップしてルートを選ぶ");
    return false;
  }
  // The upper bound must be exclusive: three days give range(0, 3) and need an index from 0 to 2.
  // The list isn't empty here, as that case returned above.
  days[platform::Random::range(0, static_cast<int>(days.size()))]->blockButton()->click();
  return true;
}

}  // namespace Vexa::Scenes::Training::Calendar
