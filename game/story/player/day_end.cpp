/*
 * Sends the day's choice to the server at most once at a time, keeps the reply in resEnd, and
 * walks through the steps that show it and leave the story. EventResultHttp does the sending and
 * runs its callback when the reply has been applied. EventResultProc is a state machine driven
 * from update while isNowResultProc is set; server replies, the gains panel and the host move
 * resultInDramaMode on between frames. Both meet when the first step calls EventResultHttp, and
 * leaveStory is the last step of an ordinary day.
 */
#include "framework/scene/manager.h"
#include "game/api/play/chapter_end.h"
#include "game/data/auto_play.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/prize_data.h"
#include "game/data/tutorial.h"
#include "game/lesson/lesson_frame.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/gains.h"
#include "game/story/player/script_controller.h"
#include "game/story/script/skip_log.h"
#include "game/story/windows/choice_frame2.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/text_window.h"

// The end of a day: the server learns what the player decided, and what came of it is shown. After a lesson
// or a mini-game the script may go on then.

namespace Vexa::Scenes::Drama {

using ::HttpRequest::Adv::ChapterEndRequest;
using ::HttpRequest::Adv::ChapterEventEndRequest;
using Day = Training::Event::HandOver;
using Flags = QRVFW::Server::TutorialFlagDef;
using Scenes = QRVFW::Scene::Manager;
using SkipLogTool = SkipLog::ADVSkipLogTool;
using Tutorial = Vexa::Scenes::Tutorial::Manager;

// ---------------------------------------------------------------- what the server is told

void ScriptController::EventResultHttp(platform::Callback<> next) {
  // A story outside a chapter sends nothing: with this flag set, the second branch runs `next` at
  // once.
  if (isStoryMode) isAlreadyConnected = true;
  if (!isStoryMode && Day::eventEndResponse) {
    // A mini-game's result has told it.
    resEnd = Day::eventEndResponse;
    // sendEventEnd stores its reply in Day::eventEndResponse too, so as long as it stays there a
    // later call comes this way and applies the same reply again.
    finishEventEnd(next);
  } else if (isAlreadyConnected) {
    next();
  } else if (!isConnectServerNow) {
    // While this is set a further call does nothing and its `next` is dropped. The automatic timer
    // and the skipping in lateUpdate hold still as well.
    isConnectServerNow = true;
    sendEventEnd(std::move(next));
  }
}

void ScriptController::sendEventEnd(platform::Callback<> next) {
  auto request = ChapterEventEndRequest::Create();
  constexpr int kDecks = 6;
  request->choice_list = std::vector{m_ScriptEngine->textChoiceFrame->ChoiceID()};
  request->lesson_chara_id = m_ScriptEngine->lessonFrame ? m_ScriptEngine->lessonFrame->ChoiceCharaID() : -1;
  // Parentheses matter here: six entries of -1. With braces it would be a list of two, 6 and -1.
  request->deck = std::vector(kDecks, -1);
  Connection::Http::Request(request, {this, [this, next](auto& reply, int code, auto& message) {
                                        if (!reply) return leaveAfterFailure(code, message);
                                        resEnd = Day::eventEndResponse = reply;
                                        // A skipped day that is also the last one needs a second
                                        // request first. isConnectServerNow stays set across both,
                                        // as only finishEventEnd clears it.
                                        if (reply->is_skip && reply->is_end)
                                          sendChapterEnd(next);
                                        else
                                          finishEventEnd(next);
                                      }});
}

// A skipped day that ends the chapter ends it here: there is no result screen for it.
void ScriptController::sendChapterEnd(platform::Callback<> next) {
  auto request = ChapterEndRequest::Create();
  if (auto skipped = SkipLogTool::GetSkipLog()) request->skip_block = *skipped;
  Connection::Http::Request(request, {this, [this, next](auto& reply, int code, auto& message) {
                                        if (!reply) return leaveAfterFailure(code, message);
                                        // The log goes only after a good reply; when the request
                                        // fails it is still there.
                                        SkipLogTool::DeleteSkipLog();
                                        Tutorial::UpdateFromServer(reply->tuto_up);
                                        if (reply->user && reply->user->user)
                                          Context::data().userdata().userData = reply->user->user;
                                        PrizeData::add(reply->reward);
                                        if (reply->ap_up)
                                          Common::UI::Header::Manager::SetHeadStatusAP(reply->ap_up->ap);
                                        finishEventEnd(next);
                                      }});
}

// Needs resEnd to be set. `next` comes last because it may be SkipEnd, which moves the script on:
// by then the switches must be in the engine and the connection flags settled.
void ScriptController::finishEventEnd(const platform::Callback<>& next) {
  Tutorial::UpdateFromServer(resEnd->tuto_up);
  SetSwitchParam(resEnd->switch_param);
  isAlreadyConnected = true;
  isConnectServerNow = false;
  next();
}

// The calendar finds out what is still open. Until then nothing goes on by itself, here or there.
void ScriptController::leaveAfterFailure(int code, const std::string& message) {
  // This code only adds a line to the log; each failure leaves the story in the same way.
  constexpr int kNoItem = 30000;
  if (code == kNoItem) platform::Log::warning("アイテム不足");
  ResetPlayMode();
  Training::ADVAutoPlayManager::Instance().isAutoPlay = false;
  // Taps on the text and the conversation log are refused from here on.
  m_isDecide = true;
  setEnabled(false);
  m_ScriptEngine->setEnabled(false);
  auto window = Common::UI::TextWindow::View::Create(
      "お知らせ", message.empty() ? "この日を終えられませんでした。\nカレンダーに戻ります。" : message,
      {this, [this](int) {
         SetEnd();
         Scenes::ChangeSceneNoReturn("Training.Calendar");
       }});
  window->SetButtonDelegate(0, {}, true);
}

// ---------------------------------------------------------------- what came of it

void ScriptController::EventResultProc() {
  switch (resultInDramaMode) {
    case RESULT_IN_DRAMA_HTTP_START:
      // A mini-game still to be played leaves the story without telling the server. Back from it,
      // advCbType is MiniGame and the day takes the ordinary way.
      if (mg_id != 0 && advCbType == CallbackAdvType::None)
        resultInDramaMode = RESULT_IN_DRAMA_MINIGAME_SKIP;
      else if (isStoryMode)
        resultInDramaMode = RESULT_IN_DRAMA_NEXT_SCENE;
      else {
        // The waiting step is set before the call, since EventResultHttp may run its callback at
        // once. Set afterwards, it would overwrite VIEW1_START and the story would hang.
        resultInDramaMode = RESULT_IN_DRAMA_HTTP_WAIT;
        EventResultHttp({this, [this] { resultInDramaMode = RESULT_IN_DRAMA_VIEW1_START; }});
      }
      break;
    case RESULT_IN_DRAMA_VIEW1_START:
      PressMenuButton(false);
      // Set first for the same reason: ShowGains calls back at once when there is nothing to show.
      resultInDramaMode = RESULT_IN_DRAMA_VIEW1_WAIT;
      ShowGains(*m_ScriptEngine, *resEnd,
                {this, [this] { resultInDramaMode = RESULT_IN_DRAMA_VIEW2_START; }});
      break;
    case RESULT_IN_DRAMA_VIEW2_START:
      // A skipped day passes over the host's own result and the lesson check.
      resultInDramaMode = resEnd->is_skip ? RESULT_IN_DRAMA_NEXT_SCENE : RESULT_IN_DRAMA_VIEW2_WAIT;
      if (resEnd->is_skip) break;
      // The host calls SetNextResultMode, perhaps at once.
      if (m_ResultDramaCallbackFunc)
        ResultDrama();
      else
        SetNextResultMode();
      break;
    // SkipEnd leaves m_bTapSkip on when the script runs out; it is dropped here while the host
    // shows its result.
    case RESULT_IN_DRAMA_VIEW2_WAIT: m_bTapSkip = false; break;
    case RESULT_IN_DRAMA_LESSON_CHECK: goOnOrEnd(); break;
    case RESULT_IN_DRAMA_NEXT_SCENE:
      // Moved on before leaving, so that the next frame doesn't leave a second time.
      resultInDramaMode = RESULT_IN_DRAMA_NEXT_WAIT;
      leaveStory();
      break;
    case RESULT_IN_DRAMA_MINIGAME_SKIP:
      resultInDramaMode = RESULT_IN_DRAMA_NEXT_WAIT;
      SetSceneEndinDrama();
      break;
    // Clearing isNowResultProc makes update stop calling these steps.
    case RESULT_IN_DRAMA_NEXT_WAIT: m_bTapSkip = isNowResultProc = false; break;
    default: break;
  }
}

// A script may go on after its lesson or mini-game; then these steps come back at its end.
void ScriptController::goOnOrEnd() {
  if (m_ScriptEngine->IsSceneAllEnd() || resEnd->is_failure) {
    resultInDramaMode = RESULT_IN_DRAMA_NEXT_SCENE;
    return;
  }
  // Cleared before SkipEnd, which may set both again. resultInDramaMode stays at LESSON_CHECK, so
  // when the script runs out later this check comes first, and the request and the panels aren't
  // repeated.
  isNowResultProc = m_bTapSkip = false;
  // After a mini-game CallStartScene has left the script unstarted, so it is started here; after a
  // lesson it is already running and moves to its next scene.
  if (m_ScriptEngine->IsStarted())
    SkipEnd();
  else
    m_ScriptEngine->StartScene();
}

// An ordinary day fades to white and then calls the host. A skipped one changes the scene itself,
// so its fade has no callback; is_end decides between the calendar and clearing the tutorial step.
void ScriptController::leaveStory() {
  if (!resEnd || !resEnd->is_skip) return SetSceneEndinDrama();
  // The first run goes its own way.
  SetSceneEnd({});
  if (!resEnd->is_end) return Scenes::ChangeSceneNoReturn("Tutorial.CalendarSkip", true);
  // Refused, the next step is this one again.
  auto goOn = platform::Callback<>::always([] { Tutorial::ChangeNextTutorialScene(true); });
  Tutorial::RequestTutorialClear(Flags::STEP_ADV_PROLOGUE, goOn, 1, goOn);
}

}  // namespace Vexa::Scenes::Drama
