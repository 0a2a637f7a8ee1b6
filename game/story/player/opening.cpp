/*
 * Takes the script and the day's data from the host, opens the story out of white and closes it
 * into white. AwakeStoryScene covers the screen and sets start_wait; update then polls the engine
 * and calls SetBeginAnim once loading is done, and the end of that fade runs CallStartScene.
 * SetSceneEnd is the way back, with a callback when the screen is white. m_isDecide is on during
 * both fades, so taps on the text are ignored.
 */
#include "framework/account/master_records.h"
#include "game/data/auto_play.h"
#include "game/data/context.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "game/story/script/skip_log.h"
#include "game/story/windows/day_panel.h"
#include "game/ui/parts/fade_canvas.h"
#include "game/ui/training/common_menu_btn.h"
#include "platform/animation/tween.h"
#include "platform/assets/asset.h"

// How a story comes and goes: what its host hands over, the script, and the white fades around it.

namespace Vexa::Scenes::Drama {

using AutoPlay = Training::ADVAutoPlayManager;
using Day = Training::Event::HandOver;

namespace {
constexpr float kOpening = 1, kClosing = 0.8f, kSignOut = 0.2f;
constexpr platform::Color kWhite{1, 1, 1, 1}, kClear{1, 1, 1, 0};
}  // namespace

// ---------------------------------------------------------------- what it is given

void ScriptController::SetEventData(std::shared_ptr<QRVFW::HttpRequest::Vexa::CalendarEvent> event) {
  m_ScriptEngine->NowEventData(std::move(event));
}

void ScriptController::SetSwitchParam(
    const ::HttpRequest::Records<::HttpRequest::Util::SvKV_StrStr>& params) {
  // Empty entries are skipped; the others reach the engine in the order of the list.
  for (auto& param : params)
    if (param) SetSwitchParam(param->k, param->v);
}
void ScriptController::SetSwitchParam(const std::string& key, const std::string& value) {
  m_ScriptEngine->SetSwitchParam(key, value);
}

void ScriptController::SetDateView(
    const ::HttpRequest::Adv::SvAdvCalendar& calendar,
    const platform::Shared<::HttpRequest::Adv::ChapterEventStartResponse>& evtStart,
    const platform::Shared<::HttpRequest::Adv::SvAdvCalendarBlock>& block) {
  // Without a day panel there is nothing to label.
  if (!dayPanelView) return;
  dayPanelView->onClick().add({this, [this] { ResetPlayMode(); }});
  dayPanelView->node().setActive(true);
  dayPanelView->day(calendar.name);
  auto& master = *Context::data().basedata();
  auto event = evtStart ? evtStart->data : nullptr;
  // The first match wins: mini-game, lesson, sudden event, then the block's subtitle. An unknown
  // mini-game, or a sudden event of another type, leaves the label as it was, while an unknown
  // lesson type empties it.
  if (event && event->minigame_id > 0) {
    auto game = master.GetMinigameBase(event->minigame_id);
    auto type = game ? master.GetMinigameTypeBase(game->type) : nullptr;
    if (type) dayPanelView->evnt(type->name);
  } else if (event && event->lesson) {
    auto type = master.GetLessonTypeBase(event->lesson->type);
    dayPanelView->evnt(type ? type->name : std::string());
  } else if (calendar.sudden_info) {
    if (calendar.sudden_info->eff_type == 0) dayPanelView->evnt("ボーナスエピソード");
  } else {
    dayPanelView->evnt(block ? block->sub_text : std::string());
  }
}

void ScriptController::SetLoadAsset(const std::string& script) {
  m_ScriptEngine->Init();
  m_ScriptEngine->SetScript(script, SCRIPTDATATYPE::_TSV);
}

void ScriptController::LoadScript(const std::string& name) {
  // Init runs here and once more in SetLoadAsset, when the text has been read.
  m_ScriptEngine->Init();
  startRoutine(loadResource(name));
}

// The name is taken by value because the routine outlives its caller. AwakeStoryScene passes a
// temporary, and a reference to it would dangle after the first wait.
platform::Routine ScriptController::loadResource(std::string name) {
  constexpr float kBefore = 0.1f;
  auto read = [](const std::string& path) { return platform::Asset::builtIn(path)->as<const std::string>(); };
  auto script = read(name);
  co_yield platform::Wait{kBefore};
  if (!script) {
    platform::Log::error("Drama Script File Not Found : " + name);
    script = read("scripts/script_notfound.txt");
  }
  SetLoadAsset(script ? *script : std::string());
}

// ---------------------------------------------------------------- the opening

void ScriptController::AwakeStoryScene() {
  node().setActive(true);
  m_ScriptEngine->SetAwake();
  if (MenuBtn)
    MenuBtn->component<Training::Common::CommonMenuBtn>()->menuBtn()->onClick().add(
        {this, [this] { ResetPlayMode(); }});
  // Comes before the loading, so the screen is already white while the script is read.
  SetBeginAnimWait();
  // The name is emptied as it is used, so waking again doesn't load the same script again.
  if (!preset_script_name.empty()) LoadScript(std::exchange(preset_script_name, {}));
}

void ScriptController::SetBeginAnimWait() {
  FadeMaskFull->node().setActive(true);
  // Callbacks from an earlier fade would otherwise run when the opening ends.
  FadeMaskFull->RemoveAllDoneEvent();
  FadeMaskFull->SetColor(kWhite);
  showSign(1);
  // From now on update does nothing but ask whether loading has finished.
  start_wait = true;
}

void ScriptController::SetBeginAnim() {
  m_isDecide = true;
  // Added before Run, so the end of the fade can't be missed.
  FadeMaskFull->AddDoneEvent({this, [this] { CallStartScene(); }});
  FadeMaskFull->Run(kWhite, kClear, kOpening);
  // The sign is gone after 0.2 seconds, well before the white, which takes a full second.
  platform::Tween::value(waitingSign, 1, 0, {.seconds = kSignOut},
                         {this, [this](float alpha) { showSign(alpha); }});
}

void ScriptController::showSign(float alpha) {
  waitingSign->component<platform::Image>()->setColor({1, 1, 1, alpha});
  // At zero the node is switched off altogether, not just drawn clear.
  waitingSign->setActive(alpha > 0);
}

void ScriptController::CallStartScene() {
  FadeMaskFull->node().setActive(false);
  m_bDispOff = m_isDecide = false;
  showMenuBtn(m_bEnableMenuBtn);
  // Back from the mini-game, its result comes before the script goes on.
  if (advCbType == CallbackAdvType::MiniGame)
    isNowResultProc = true;
  else
    m_ScriptEngine->StartScene();
  // Done after the start, as the modes act on the running text. Skipping wins if both are set, and
  // PressSkipMode then clears isAutoStory.
  auto& autoPlay = AutoPlay::Instance();
  if (autoPlay.isAutoPlayType(AutoPlay::AutoPlayType::AUTO_SKIP_DRAMA))
    PressSkipMode(true);
  else if (autoPlay.isAutoStory)
    PressAutoMode(true);
}

// Skipped days are logged for the chapter's end.
void ScriptController::SaveSkipLogData() const {
  auto calendar = Day::resChapHome ? Day::resChapHome->calendar : nullptr;
  // Only a regular calendar day has a block to log: stories outside a chapter and sudden events
  // are left out.
  if (isStoryMode || !calendar || calendar->sudden_info || !Day::svAdvCalendarBlk) return;
  SkipLog::ADVSkipLogTool::SaveSkipLog(calendar->id, Day::svAdvCalendarBlk->id, true);
}

// ---------------------------------------------------------------- the closing

void ScriptController::SetSceneEnd(platform::Callback<> done) {
  m_isDecide = true;
  // Not ResetPlayMode: that would clear isAutoStory too, and the next story would no longer begin
  // in automatic mode.
  setModes(false, false);
  m_ScriptEngine->EndScene();
  FadeMaskFull->node().setActive(true);
  // CallStartScene was added for the opening; if it is still listed, it would start the script
  // again at the end of this fade.
  FadeMaskFull->RemoveAllDoneEvent();
  FadeMaskFull->AddDoneEvent(std::move(done));
  FadeMaskFull->Run(kClear, kWhite, kClosing);
}

void ScriptController::SetSceneEndinDrama() {
  SetSceneEnd({this, [this] {
                 // The engine is disposed of only behind full white, so the player doesn't see the
                 // stage vanish. The host is called last.
                 m_ScriptEngine->Dispose();
                 m_SceneEndCallbackFunc();
               }});
}

// Hides everything at once, without a fade or a call to the host.
void ScriptController::SetEnd() {
  m_isDecide = true;
  FadeMaskFull->node().setActive(false);
  node().setActive(false);
}

}  // namespace Vexa::Scenes::Drama
