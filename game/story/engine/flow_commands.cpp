/*
 * Decides which block comes next, mostly by setting scene_num_next, which SetScene has already
 * pointed at the following block. Jumps and switches settle it while the block runs. Answers and
 * lessons open a frame and raise m_bChoiceEnable; WaitChoiceInput is then asked until the player
 * has chosen, and takes the result. In the album, lessons and mini-games are skipped with a
 * message, and switches become a choice of route. A mini-game leaves the story through the scene's
 * end callback.
 */
#include "framework/scene/manager.h"
#include "game/chara/drawn/chara_model_base.h"
#include "game/data/adv_text_util.h"
#include "game/data/context.h"
#include "game/data/handover.h"
#include "game/lesson/lesson_frame.h"
#include "game/minigame/common/mg_context.h"
#include "game/story/engine/positions.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "game/story/stage/deho_bg_manager.h"
#include "game/story/windows/branch_point_view.h"
#include "game/story/windows/choice_frame.h"
#include "game/story/windows/choice_frame2.h"
#include "game/story/windows/choice_result.h"
#include "game/story/windows/day_panel.h"
#include "platform/values/strings.h"

// The way through the script: jumps, answers, and what leads out of the story.

namespace Vexa::Scenes::Drama {

using platform::Log;
using Day = Training::Event::HandOver;

// An unknown tag changes nothing, so the story goes on with the block that was already next.
bool ScriptEngine::goTo(const std::string& tag) {
  auto found = script_.sceneTagList.find(tag);
  if (found == script_.sceneTagList.end()) return false;
  scene_num_next = found->second;
  return true;
}

void ScriptEngine::wait(const ScriptLine& line) { waitLeft_ = readNumber(line, 1); }

void ScriptEngine::jump(const ScriptLine& line) {
  // An empty tag is passed over in silence; an unknown one is logged.
  if (!line[1].empty() && !goTo(line[1]))
    Log::warning("Script Error:[jump] scene_" + std::to_string(scene_num));
}

void ScriptEngine::showBranchPoint() { BranchPointView::Create(nullEventFrame, GroupName); }

// ---------------------------------------------------------------- answers

void ScriptEngine::choicetext(const ScriptLine& line) {
  ChoiceFrame2::ChoiceArg arg;
  choice_tag_map.clear();
  // Three cells make an answer: tag, text and number. The first is in cells 2 to 4, the next in 5
  // to 7, and an empty tag ends the list.
  for (std::size_t cell = 2; !line[cell].empty(); cell += 3) {
    arg.textList.push_back(AdvTextUtil::ReplacePlayerNames(AdvTextUtil::ReplaceLineBreak(line[cell + 1])));
    arg.idList.push_back(line.integer(cell + 2).value_or(0));
    // The first tag of a number stays. A missing number counts as 0.
    choice_tag_map.try_emplace(arg.idList.back(), line[cell]);
  }
  // The answers chosen before come from the day's data, or, in the album or without a day, from
  // the story block that was selected, if there is one.
  if (!isStoryMode() && Day::res && Day::res->data) {
    auto read = Day::res->data->read;
    if (read) arg.selectedIDs.assign(read->cho.begin(), read->cho.end());
    arg.isSudden = Day::res->data->sudden;
  } else if (auto block = m_ScriptController->storyBlockSelect) {
    arg.isStoryArchive = true;
    arg.selectedIDs.assign(block->choice_list.begin(), block->choice_list.end());
  }
  cardChoiceFrame->node().setActive(false);
  textChoiceFrame->node().setActive(true);
  textChoiceFrame->node().setLocalPosition({freeSide(), 0, 0});
  // The frame says whether there is something to wait for; only then does the icon go.
  m_bChoiceEnable = textChoiceFrame->SetChoiceFrames(arg);
  if (m_bChoiceEnable) window_.icon->setActive(false);
  // Keeps SetScene from closing the window and clearing the text at the block's end, so the
  // question stays readable.
  end_.keepsWindow = end_.hasText = true;
}

// Answers leave whoever asks in sight, and hide as few of the others as they can.
float ScriptEngine::freeSide() const {
  constexpr float kToTheRight = 500, kMiddle = 1;
  // The one who asks is taken from this block's log entry, so the text line has to come before the
  // answers. At x -300 she sends them to 500, at x 300 they stay at 0.
  auto asks = GetCharaModelBaseIdolId(end_.log.charaId);
  float x = asks ? asks->node().localPosition().x : 0;
  if (std::abs(x) > kMiddle) return x < 0 ? kToTheRight : 0;
  int left = 0, right = 0;
  for (auto& [name, model] : charaModelList) {
    if (!model || !model->isEnableDisp() || model->IsNowFadeOut()) continue;
    x = model->node().localPosition().x;
    // For an asker in the middle, or none, the others are counted; those within 1 of the middle
    // belong to neither side. Two on the left and one on the right give 500, a tie gives 0.
    left += x<-kMiddle, right += x> kMiddle;
  }
  return left > right ? kToTheRight : 0;
}

bool ScriptEngine::WaitChoiceInput(SELECT_EVENT_TYPE& kind) {
  kind = SELECT_EVENT_TYPE::NONE;
  if (lessonFrame && lessonFrame->IsOpen() && lessonFrame->IsChoiced()) {
    takeLesson();
    kind = SELECT_EVENT_TYPE::LESSON;
    return true;
  }
  if (cardChoiceResult->IsOpen()) {
    // While the card result is still moving there is no answer yet. Once it is done it closes, and
    // the text answers are looked at in the same call.
    if (!cardChoiceResult->IsAnimEnd()) return false;
    cardChoiceResult->Close();
  }
  if (!textChoiceFrame->IsOpen() || !textChoiceFrame->IsChoiced()) return false;

  TextLogData record{.type = TEXTTYPE::_SELECT};
  auto chosen = textChoiceFrame->ChoiceText();
  // Each answer goes into the log, marked by whether its text is the chosen one.
  for (auto& text : textChoiceFrame->Texts())
    record.selectTexts[text] = chosen && platform::equalIgnoringCase(text, *chosen);
  textLogDataList.push_back(std::move(record));
  textChoiceFrame->Close();

  // The number is read after Close, so the frame has to keep it when it shuts.
  auto tag = choice_tag_map.find(textChoiceFrame->ChoiceID());
  // A tag that leads nowhere is logged and the wait still ends, with the following block as next.
  // One answer alone is no branch, so the branch point is shown only for more.
  if (tag == choice_tag_map.end() || !goTo(tag->second))
    Log::warning("Script Error:[choice]");
  else if (choice_tag_map.size() > 1)
    showBranchPoint();
  m_bChoiceEnable = false;
  kind = SELECT_EVENT_TYPE::TEXT_CHOICE;
  return true;
}

// ---------------------------------------------------------------- lessons

void ScriptEngine::showHideButton(bool show) {
  if (auto button = node().find("hide")) button->setActive(show);
}

void ScriptEngine::lesson(const ScriptLine&) {
  if (isStoryMode()) return tell("ストーリーアルバムの為、\nレッスンをスキップします。");
  auto day = Day::res ? Day::res->data : nullptr;
  // From here on Day::res is known to exist, which the call to SetChoiceFrames relies on.
  if (!day || !day->lesson || !lessonFrame)
    return Log::error("サーバーからレッスンデータが取得できていません。");
  bool hasCalendar = Day::resChapHome && Day::resChapHome->calendar;
  m_bChoiceEnable = true;
  textChoiceFrame->node().setActive(false);
  lessonFrame->node().setActive(true);
  lessonFrame->SetHour(bgManager->shownBg());
  showHideButton(false);  // there is no picture to look at
  // Takes its type from the calendar's list, and stays empty when there is no calendar.
  decltype(Day::resChapHome->calendar->chara_list) idols;
  if (hasCalendar) idols = Day::resChapHome->calendar->chara_list;
  lessonFrame->SetChoiceFrames(day, idols, Day::res->mgm_border);
  constexpr int kLessonHelp = 13;
  if (auto panel = m_ScriptController->dayPanelView) panel->SetHelpAction({}, kLessonHelp);
  // Lets SetScene close the text window, even if an earlier line of the block asked to keep it.
  end_.keepsWindow = false;
}

void ScriptEngine::takeLesson() {
  auto idol = Context::data().basedata()->GetCharaBase(lessonFrame->ChoiceCharaID());
  textLogDataList.push_back(
      {.type = TEXTTYPE::_SYSTEM,
       .name = "レッスン",
       .text = "<color=blue>レッスン\n選択したアイドル:" + (idol ? idol->name : std::string()) +
               "</color>\n<color=red>" + lessonFrame->logText() + "</color>"});
  // Taken over before the frame is closed and ended.
  if (auto day = lessonFrame->getGetChapterEvent(); day && day->lesson)
    lessonCharaSelect = day->lesson->chara_list;
  lessonFrame->Close();
  lessonFrame->End();
  paintStage();
  showHideButton(true);
  m_bChoiceEnable = false;
}

// ---------------------------------------------------------------- switches

void ScriptEngine::switchto(const ScriptLine& line) {
  SwitchTable table;
  // Four cells make a row: key, tag, value and number, so the first row is in cells 1 to 4 and the
  // second in 5 to 8. Rows with the same key are gathered, and of two with the same value the
  // first stays.
  for (std::size_t cell = 1; !line[cell].empty(); cell += 4) {
    auto& rows = table[line[cell]];
    const std::string& value = line[cell + 2];
    if (!rows.contains(value)) rows[value] = {value, line[cell + 1], line.integer(cell + 3).value_or(0)};
  }
  if (isStoryMode()) return chooseRoute(table);
  // Keys are tried in the table's order, and the first that has a fitting row ends the search.
  for (auto& [key, rows] : table)
    if (SetSwitchJump(key, rows)) break;
  showBranchPoint();
}

bool ScriptEngine::SetSwitchJump(const std::string& key, const SwitchRows& rows) {
  auto param = SwitchParamList.find(key);
  const SwitchData* row = nullptr;
  // A known key takes the row of its present value: if it holds "2", the row for "2", and if there
  // is none, the next key gets its turn. "Else" takes its first row whatever the value. Any other
  // key falls back on the row without a value.
  if (param != SwitchParamList.end()) {
    row = rows.find(param->second);
  } else if (platform::equalIgnoringCase(key, "Else")) {
    row = &rows.begin()->second;
  } else {
    Log::warning("Script Error:[swich] unknown param " + key);
    row = rows.find("");
  }
  if (!row) return false;
  // Even with an unknown tag the row counts as found, so no later key is tried and the following
  // block stays next.
  if (!goTo(row->tag)) Log::warning("Script Error:[swich] unknown tag " + row->tag);
  return true;
}

// In the album readers choose their way among those that they know.
void ScriptEngine::chooseRoute(const SwitchTable& table) {
  namespace Dialog = UI::RouteSelectDialog;
  std::vector<int> read;
  if (auto block = m_ScriptController->storyBlockSelect)
    read.assign(block->switch_list.begin(), block->switch_list.end());
  // Readers choose through the callback, which sets the next block and ends the wait. If there is
  // no route to select, or no dialog, the next block becomes SceneNumMax, as it does for a
  // mini-game.
  auto dialog = Dialog::View::Create();
  if (dialog)
    dialog->Setup(table, read, {this, [this](const std::string& tag) {
                                  goTo(tag);
                                  m_bChoiceEnable = false;
                                }});
  if (dialog && dialog->hasSelectableRoute()) {
    m_bChoiceEnable = true;
    return dialog->OpenWindow();
  }
  scene_num_next = SceneNumMax();
  if (dialog) dialog->Dispose();
}

// ---------------------------------------------------------------- mini-games

void ScriptEngine::minigame(const ScriptLine&) {
  if (isStoryMode()) {
    for (auto& [name, model] : charaModelList)
      if (model && model->isEnableDisp()) SetDispChara(name, false, Change::Fade);
    return tell("ストーリーアルバムの為、\nアイドル活動をスキップします。");
  }
  if (m_ScriptController->mg_id == 0) return Log::error("サーバーからミニゲーム情報を取得していません。");
  // No block is to follow and no earlier wait is to hold things up; the game itself starts only
  // when the scene's end callback runs.
  scene_num_next = SceneNumMax();
  waitLeft_ = 0;
  m_ScriptController->m_SceneEndCallbackFunc = {m_ScriptController.get(), [this] { toMinigame(); }};
}

// The day waits until the game is over, and comes back behind it.
void ScriptEngine::toMinigame() {
  auto& games = MGContext::data();
  // The callback holds the day itself and nothing of this engine, whose scene has been left by
  // then. It puts the day back and marks where it comes from before it changes to the event scene.
  games.SetAdvFlg(true, platform::Callback<>::always([day = Day::res] {
                    Day::res = day;
                    Day::cbType = CallbackAdvType::MiniGame;
                    QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.Event");
                  }),
                  Day::res && Day::res->data && Day::res->data->sudden);
  // The game's number and the way back must both be set before the scene changes.
  games.SetGameId(m_ScriptController->mg_id);
  QRVFW::Scene::Manager::ChangeSceneNoReturn("MiniGame.MGAdvToMg");
}

}  // namespace Vexa::Scenes::Drama
