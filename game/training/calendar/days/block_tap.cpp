/*
 * Carries a tap on a calendar day through to the screen it leads to. OnClickButton picks the way
 * by the block's state: a day that can be begun or gone on with asks the server through connect,
 * and past, closed or unachieved days open the info window instead. An answer with a deck to edit
 * goes to produceMembers, and one without goes to the story, at times by way of an animation. What
 * the next scene needs is put into the hand-over objects and the user data before the scene
 * changes, and guides are shown in between. The auto play driver may skip a stage, and then no
 * scene is changed here.
 */
#include "framework/http/define_game.h"
#include "framework/scene/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/handover.h"
#include "game/guide/free_guide.h"
#include "game/training/calendar/autoplay/auto_driver.h"
#include "game/training/calendar/calendar_util.h"
#include "game/training/calendar/days/daily_info.h"
#include "game/training/calendar/days/schedule_item.h"

// What a tap on a day of the calendar leads to.

namespace Vexa::Scenes::Training::Calendar {

using QRVFW::Server::GameDef;
using QRVFW::Server::TutorialFlagDef;
using Driver = ADVAutoPlayUIManager;
using Sound = Util::Sound::Player;

namespace {
bool isAuto() { return ADVAutoPlayManager::Instance().isAutoPlay; }
}  // namespace

// While an earlier tap is still being answered, or before SetData has given the item a block, taps
// do nothing. Under auto play the driver is told that the day begins, and otherwise the confirming
// sound is played.
void ScheduleItem::OnClickButton() {
  if (nowConnecting || !blockData) return;
  switch (blockData->state) {
    case GameDef::CHAPTER_BLOCK_STATE_ALLOWED:
    case GameDef::CHAPTER_BLOCK_STATE_RUNNING:
      if (isAuto())
        Driver::Instance()->BeginDay();
      else
        Sound::PlayOk();
      // An allowed day has yet to be started on the server, while a running one only has its
      // information fetched, so that it isn't started a second time.
      return blockData->state == GameDef::CHAPTER_BLOCK_STATE_ALLOWED ? ConnectChapterEventStart(chapterID)
                                                                      : ConnectChapterEventInfo(chapterID);
    case GameDef::CHAPTER_BLOCK_STATE_UNACHIEVED:
    case GameDef::CHAPTER_BLOCK_STATE_PASS:
    case GameDef::CHAPTER_BLOCK_STATE_NO_ENTRY: return DailiyInfo();
    default: return;
  }
}

void ScheduleItem::DailiyInfo() const { UI::DailyInfo::View::Create(blockData); }

// ---------------------------------------------------------------- asking the server

template <class Request, class Take>
void ScheduleItem::connect(std::shared_ptr<Request> request, Take take) {
  // Both locks are set before the request goes out, so a second tap can't send another one. A
  // successful answer leaves them in place, because the item is on its way to another screen; only
  // stay() lifts them.
  nowConnecting = true;
  mask_ = UI::MaskView::Create({}, groupName);
  // An answer counts as a day when it holds story data or a deck to edit. A null reply, or one
  // with neither, ends in stay(), so `take` may rely on one of the two being there.
  Connection::Http::Request(std::move(request), {this, [this, take](auto& reply, int, auto&) {
                                                   bool isDay = reply && (reply->data || reply->deck_edit);
                                                   isDay ? take(reply) : stay();
                                                 }});
}

// The server has refused the day, and the player knows why.
void ScheduleItem::stay() {
  // Undoes what connect() set, so the day can be tapped again. Auto play has to be told too, since
  // nobody else would go on from here.
  nowConnecting = false;
  if (mask_) mask_->Destroy();
  if (isAuto()) Driver::Instance()->GiveUp();
}

void ScheduleItem::ConnectChapterEventStart(int chapter) {
  connect(::HttpRequest::Adv::ChapterEventStartRequest::Create(blockData->id),
          [this, chapter](const Reply& reply) {
            // With a deck to edit, the hand-over has to be begun before produceMembers, which may
            // change the scene.
            if (!reply->deck_edit) return playStory(reply);
            MemberProduce::HandOver::Begin(reply, chapter);
            produceMembers(reply, chapter);
          });
}

void ScheduleItem::ConnectChapterEventInfo(int chapter) {
  connect(::HttpRequest::Adv::ChapterEventInfoRequest::Create(), [this, chapter](const Reply& reply) {
    // The answer to the information request is turned into the form of a start answer, so both
    // ways share the steps below. The hand-over is resumed with the original reply.
    auto started = CalendarUtil::getEventStartResponse(*reply);
    if (!reply->deck_edit) return enterStory(started);
    MemberProduce::HandOver::Resume(reply, chapter);
    produceMembers(started, chapter);
  });
}

// ---------------------------------------------------------------- the day

void ScheduleItem::leave(const char* scene) const {
  Driver::DestroyAutoPlayOverlayUI();
  QRVFW::Scene::Manager::ChangeSceneNoReturn(scene);
}

// Needs a reply with deck_edit. The column and the free deck are stored before the guide and the
// scene change, so they are in the user data by the time either runs.
void ScheduleItem::produceMembers(const Reply& reply, int chapter) {
  auto& user = Context::data().userdata();
  user.SetChapterCharaColumn(reply->deck_edit->chara_column);
  user.SetChapterFreeDeck(reply->deck_edit->free_deck);
  TutorialCheckMemberProdece({this, [this, reply, chapter] {
                                if (!Driver::Instance()->SkipMemberProduce(reply, chapter))
                                  leave("Training.MemberProduce");
                              }});
}

// Compares the icon drawn by the server with the one on the calendar. With icon 3 on the calendar,
// an answer of 0 or 3 enters the story directly, while 5 first plays the change from one to the
// other.
void ScheduleItem::playStory(const Reply& reply) {
  int icon = reply->data->block_icon;
  if (icon == 0 || icon == blockData->icon) return enterStory(reply);
  Event::HandOver::res = reply;
  Event::HandOver::svAdvCalendarBlk = blockData;
  StartRandomLessonAnimation(reply);
}

// The hand-over is filled before the guide check, as that may call back at once and change the
// scene. The callback keeps its own hold on the reply, since a guide can delay it.
void ScheduleItem::enterStory(const Reply& reply) {
  Event::HandOver::res = reply;
  Event::HandOver::svAdvCalendarBlk = blockData;
  TutorialCheckDaily(reply, {this, [this, reply] {
                               if (!Driver::Instance()->SkipDrama(blockData, reply)) leave("Training.Event");
                             }});
}

// The day turns into the lesson that has been drawn. A tap shows the end at once.
void ScheduleItem::StartRandomLessonAnimation(const Reply& reply) {
  auto mask = UI::MaskView::Create({}, groupName);
  // Shared by the tap on the mask and the end of the animation, so both leave in the same way.
  auto end = [this, reply, mask] {
    eventRecv->Clean();
    if (mask) mask->Destroy();
    if (!Driver::Instance()->SkipDrama(blockData, reply)) leave("Training.Event");
  };
  if (mask) mask->tapEvent = {this, end};
  // Partway through the animation the item takes on the drawn lesson's name and icon. Without a
  // known lesson type the old name stays, but the icon still changes.
  eventRecv->onEvent = {this, [this, reply](int) {
                          auto& lesson = reply->data->lesson;
                          auto type =
                              lesson ? Context::data().basedata()->GetLessonTypeBase(lesson->type) : nullptr;
                          if (type) eventInfoText->setText(type->name);
                          SetLessonIcon(reply->data->block_icon);
                        }};
  eventRecv->onEnd = {this, [end](int) { end(); }};
  rootAnimator->speed = isAuto() ? Driver::AUTO_RANDOMLESSON_SPEED : 1;
  rootAnimator->setTrigger("randam_lesson_entry");
  Sound::Play(Vexa::Sound::SE::SE_00_0055);
}

// ---------------------------------------------------------------- guides

void ScheduleItem::TutorialCheckMemberProdece(platform::Callback<> done) const {
  // A chapter without free guides goes on at once; otherwise `done` is handed to the guide.
  if (!HasFreeGuides(chapterID)) return done();
  ShowFreeGuide(TutorialFlagDef::FREE_ADV_CHAPTER_SP_CAL_1, std::move(done));
}

void ScheduleItem::TutorialCheckDaily(const Reply& reply, platform::Callback<> done) const {
  // Reads reply->data, so it is meant for story answers only. The guide is about days with a
  // minigame, and an id of 0 means there is none.
  if (!HasFreeGuides(chapterID) || reply->data->minigame_id == 0) return done();
  ShowFreeGuide(TutorialFlagDef::FREE_ADV_CHAPTER_SP_CAL_3, std::move(done));
}

}  // namespace Vexa::Scenes::Training::Calendar
