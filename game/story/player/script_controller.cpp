/*
 * Turns taps, the automatic timer and the skip mode into steps of the script. update counts the
 * timer and drives the result steps; lateUpdate handles choices and carries out a skip or a tap
 * noted in m_bTapSkip. They all move on through SkipEnd, which starts the result steps when no
 * scene is left. Hidden text, a pending request or running result steps hold the automatic ways
 * back, so code that sets those flags must clear them again.
 */
#include "game/story/player/script_controller.h"

#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "game/story/engine/script_engine.h"
#include "game/story/script/skip_log.h"
#include "game/story/windows/text_log.h"
#include "game/ui/parts/fade_canvas.h"
#include "game/ui/training/common_menu_btn.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::Drama::ScriptController)

// Taps, the automatic mode and the skip mode.

namespace Vexa::Scenes::Drama {

using platform::Clock;
using AutoPlay = Training::ADVAutoPlayManager;

namespace {
constexpr float kAutoWait = 2, kAutoWaitAfterVoice = 0.5f;
}

void ScriptController::awake() { m_ScriptEngine = component<ScriptEngine>(); }

void ScriptController::destroy() {
  if (m_ScriptEngine) m_ScriptEngine->Dispose();
}

// ---------------------------------------------------------------- the frame

void ScriptController::update() {
  // Until loading has finished neither the timer nor the result steps run. SetBeginAnim is called
  // once, as start_wait is cleared before it.
  if (start_wait) {
    if (!m_ScriptEngine->IsPreLoadFinshed()) return;
    start_wait = false;
    m_ScriptEngine->PreStartScene();
    return SetBeginAnim();
  }
  countAutoTimer();
  if (isNowResultProc) EventResultProc();
}

void ScriptController::countAutoTimer() {
  if (!m_bAutoPlay || m_bDispOff) {
    auto_timer = kAutoWait;
    return;
  }
  auto& engine = *m_ScriptEngine;
  bool speaks = engine.IsVoiceActive();
  // Anything still going on sets the wait back to its full length, so it counts from the moment
  // the last of it has ended.
  if (speaks || engine.IsChoiceEnable() || engine.IsTextActive() || engine.IsFadeActive() ||
      engine.IsAnimActive() || engine.isScriptAutoSkip() || isConnectServerNow || isNowResultProc) {
    // A voice that ends last is followed by 0.5 seconds, a silent line by 2. If the text outlasts
    // its voice, the wait is 2 again.
    auto_timer = speaks ? kAutoWaitAfterVoice : kAutoWait;
    return;
  }
  auto_timer -= Clock::delta();
  if (auto_timer > 0) return;
  // Refilled before moving on, so that the next line gets its whole wait.
  auto_timer = kAutoWait;
  SkipEnd();
}

void ScriptController::lateUpdate() {
  if (start_wait || m_bDispOff || !m_ScriptEngine->IsStarted()) return;
  auto& engine = *m_ScriptEngine;
  if (engine.IsChoiceEnable()) {
    auto kind = ScriptEngine::SELECT_EVENT_TYPE::NONE;
    if (!engine.WaitChoiceInput(kind)) return;
    // The server must know the choice before the script goes on, so SkipEnd waits for the reply.
    // Outside a chapter it comes at once.
    if (kind == ScriptEngine::SELECT_EVENT_TYPE::TEXT_CHOICE) EventResultHttp({this, [this] { SkipEnd(); }});
    // A lesson doesn't go on here: the result steps do the sending and resume the script later.
    if (kind == ScriptEngine::SELECT_EVENT_TYPE::LESSON) isNowResultProc = true;
  } else if ((m_bAutoSkip || m_bTapSkip) && !engine.IsTextActive() && !engine.IsAnimActive() &&
             !isConnectServerNow && !isNowResultProc) {
    // In skip mode this moves on one step a frame, as soon as text and animation are at rest.
    SkipEnd();
  }
}

void ScriptController::SkipEnd() {
  // Cleared first, so one tap moves the script on only once.
  m_bTapSkip = false;
  m_ScriptEngine->SkipScene();
  if (m_ScriptEngine->SetNextScene()) return;
  // No scene is left, so update begins the result steps on its next run.
  m_bTapSkip = isNowResultProc = true;
  m_bAutoSkip = false;
}

// ---------------------------------------------------------------- what the player does

void ScriptController::TapTextArea() {
  // A tap does just one thing, by priority: bring back hidden text, end skipping, end automatic
  // play, finish the running text, or go on.
  if (m_isDecide) return;
  PressMenuButton(false);
  if (m_bDispOff) {
    m_bDispOff = false;
    m_ScriptEngine->DispTextArea(true);
    showMenuBtn(m_bEnableMenuBtn);
  } else if (m_bAutoSkip) {
    PressSkipMode(false);
  } else if (m_bAutoPlay) {
    PressAutoMode(false);
  } else if (m_ScriptEngine->IsChoiceEnable() || !m_ScriptEngine->isTapSkipEnable() || isConnectServerNow) {
    return;
  } else if (m_ScriptEngine->IsTextActive() || m_ScriptEngine->IsAnimActive()) {
    // The first tap completes the line and its animation; going on takes a second one.
    m_ScriptEngine->SkipText();
    m_ScriptEngine->SkipAnim();
  } else {
    // The late step of this frame goes on.
    m_bTapSkip = true;
    m_ScriptEngine->StopScriptAutoSkip();
  }
}

void ScriptController::PressAutoMode(bool on) {
  AutoPlay::Instance().isAutoStory = on;  // the next story begins like that
  setModes(on, false);
}

void ScriptController::PressSkipMode(bool on) {
  // Switching skip off returns to plain play, not to an automatic mode that was on before.
  setModes(false, on);
  if (!on) return;
  AutoPlay::Instance().isAutoStory = false;
  // Finishes the current line, as lateUpdate doesn't skip while text is active.
  m_ScriptEngine->SkipText();
  SaveSkipLogData();
}

// At most one is on. The toggles only show it: they call here themselves when they are tapped.
void ScriptController::setModes(bool autoPlay, bool skip) {
  m_bAutoPlay = autoPlay;
  m_bAutoSkip = skip;
  if (autoToggle) autoToggle->setOnSilently(autoPlay);
  if (skipToggle) skipToggle->setOnSilently(skip);
  m_ScriptEngine->SetPlayModeIcon(autoPlay ? "auto" : skip ? "skip" : "play");
  PressMenuButton(false);
}

// This ends skipping as well, since setModes gets false for both, and later stories begin in plain
// play.
void ScriptController::ResetPlayMode() { PressAutoMode(false); }

void ScriptController::PressMenuButton(bool open) {
  auto menu = MenuBtn ? MenuBtn->component<Training::Common::CommonMenuBtn>() : nullptr;
  if (!menu) return;
  open ? menu->Open() : menu->Close();
}

// m_bDispOff also stops the timer and lateUpdate. m_bEnableMenuBtn is left alone, so the tap that
// brings the text back restores the button as the host wanted it.
void ScriptController::PressDispOff() {
  m_bDispOff = true;
  showMenuBtn(false);
  m_ScriptEngine->DispTextArea(false);
}

void ScriptController::EnableMenuBtn(bool enable) {
  m_bEnableMenuBtn = enable;
  showMenuBtn(enable);
}

void ScriptController::showMenuBtn(bool show) {
  if (MenuBtn) MenuBtn->setActive(show);
}

// ---------------------------------------------------------------- the conversation log

void ScriptController::PressOpenTextLogList() {
  if (m_isDecide) return;
  // Keeps a second log from opening and taps from moving the story until PressCloseTextLogList.
  m_isDecide = true;
  textLogView = UI::TextLog::View::Create();
  textLogView->SetLogData(m_ScriptEngine->textLogDataList);
  // Closed by its own button, it takes the menu's entry along.
  textLogView->AddCloseWindowDelegate({this, [this, closed = textLogView] {
                                         // Does nothing if PressCloseTextLogList has already let
                                         // go of this window. Otherwise the menu's entry would be
                                         // closed a second time.
                                         if (textLogView != closed) return;
                                         textLogView = {};
                                         textLogMenu->CloseInvoke();
                                       }});
}

void ScriptController::PressCloseTextLogList() {
  m_isDecide = false;
  // The member is emptied before CloseWindow, so that the delegate above sees a different value
  // and stops.
  if (textLogView) std::exchange(textLogView, {})->CloseWindow();
}

}  // namespace Vexa::Scenes::Drama
