/*
 * Takes the prologue from wherever it stands on the server to its next playable day, then hands
 * over to the loading scene. The states run in order: ChapStart if the chapter has not begun,
 * Connect1 for the chapter's data, three states that load, fetch and save its scripts, and Main,
 * which picks the day. Connect1 fills chapHomeRes, on which the later states rely without a check.
 * A request of ask that brings no reply ends in giveUp, and what the next scene needs is left in
 * Today.
 */
#include "game/firstrun/prologue.h"

#include "framework/http/define_game.h"
#include "framework/scene/manager.h"
#include "game/api/play/chapter_end.h"
#include "game/boot/init_scene.h"
#include "game/common/loader.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/handover.h"
#include "game/data/tutorial.h"
#include "game/firstrun/next_step.h"
#include "game/story/script/script_manager.h"
#include "game/ui/window/dialog_scene.h"

KNOWN(Vexa::Scenes::Tutorial::CalendarSkip::Scene)

namespace Vexa::Scenes::Tutorial::CalendarSkip {

using namespace ::HttpRequest::Adv;
using Drama::ScriptManager;
using QRVFW::Server::GameDef;
using Step = QRVFW::Server::TutorialFlagDef;
using Today = Training::Event::HandOver;

namespace {

// The last one that can be begun; 0 when there is none.
int prologueOf(const ChapterListResponse& list) {
  int found = 0;
  for (auto& group : list.group_list) {
    // Groups that are locked or outside tab 1 are skipped. A later group with an open prologue
    // overwrites an earlier find, so the last one wins.
    if (group->is_lock || group->tab != 1) continue;
    auto isPrologue = [](auto& chapter) {
      // chapBase may be null, so it is tested before is_prologue is read.
      return chapter->is_open && chapter->chapBase() && chapter->chapBase()->is_prologue;
    };
    auto chapter = std::ranges::find_if(group->chapter_list, isPrologue);
    if (chapter != group->chapter_list.end()) found = (*chapter)->chapter_id;
  }
  return found;
}

}  // namespace

void Scene::OnStartScene() {
  if (std::exchange(onStartSceneOnce, true)) return;
  // Either sign is enough: the scene's argument is looked at first, then the recorded step.
  bool isStarted = isStartedChapter || Manager::CheckTutorialStatus(Step::STEP_ADV_PROLOGUE_START) != 0;
  mode_.set(isStarted ? State::Connect1 : State::ChapStart);
}

// take runs only with a reply, so the callers need no null check of their own; they name the
// request type and pass its values.
template <class Request, class Take, class... Values>
void Scene::ask(Take take, const Values&... values) {
  Connection::Http::Request(Request::Create(values...), {this, [this, take](auto& reply, int, auto&) {
                                                           reply ? take(reply) : giveUp();
                                                         }});
}

// The title leads back here.
void Scene::giveUp() {
  mode_.set(State::None);
  Dialog::Open({.msg = "プロローグを始められませんでした。\nタイトルに戻ります。",
                .size = Dialog::Size::S,
                .closed = platform::Callback<int>::always([](int) { Init::Scene::ReBoot(); }),
                .buttons = Dialog::Button::Title()});
}

// ---------------------------------------------------------------- the chapter

void Scene::ChapStart_Init() {
  Connection::Http::Request(ChapterListRequest::Create(),
                            {this,
                             [this](auto& reply, int, auto&) {
                               if (!reply) return giveUp();
                               Manager::UpdateFromServer(reply->tuto_up);
                               // The game was closed before the server heard of the step.
                               if (reply->restart) return markStarted();
                               int chapter = prologueOf(*reply);
                               chapter ? start(chapter) : giveUp();
                             }},
                            false);
}

void Scene::start(int chapter) {
  ask<ChapterStartRequest>(
      [this](auto& reply) {
        Manager::UpdateFromServer(reply->tuto_up);
        markStarted();
      },
      chapter);
}

// The chapter counts, the mark only spares the question next time: without it the story goes on, too.
void Scene::markStarted() {
  platform::Callback<> goOn(this, [this] { mode_.set(State::Connect1); });
  Manager::RequestTutorialClear(Step::STEP_ADV_PROLOGUE_START, goOn, 1, goOn);
}

void Scene::Connect1_Init() {
  ask<ChapterHomeRequest>([this](auto& reply) {
    if (!reply->calendar) return giveUp();
    // Kept twice: chapHomeRes for the later states, resChapHome for use beyond this scene.
    Today::resChapHome = chapHomeRes = reply;
    // After a new start of the game nobody has chosen it yet.
    Context::data().userdata().SetCurrentChapter(reply->calendar->id);
    mode_.set(State::ScriptCheck);
  });
}

// ---------------------------------------------------------------- its scripts

void Scene::ScriptCheck_Init() { ScriptManager::Get()->load(chapHomeRes->calendar->id); }
void Scene::ScriptCheck_Proc() {
  // Polled until the load has finished, since the hash sent by the next state comes from the same
  // ScriptManager.
  if (!ScriptManager::Get()->isRunning()) mode_.set(State::DownloadScript);
}

void Scene::DownloadScript_Init() {
  // The hash held by ScriptManager goes with the request, or empty text when it has none.
  ask<ChapterScriptContainerRequest>(
      [this](auto& reply) {
        ScriptManager::Get()->save(chapHomeRes->calendar->id, reply->script_container);
        mode_.set(State::ScriptLoad);
      },
      ScriptManager::Get()->hash().value_or(""));
}

void Scene::ScriptLoad_Proc() {
  // Waits for the save begun in DownloadScript, because Main may leave the scene.
  if (!ScriptManager::Get()->isRunning()) mode_.set(State::Main);
}

// ---------------------------------------------------------------- its next day

void Scene::Main_Init() {
  auto& days = chapHomeRes->calendar->block_list;
  // The first block that is allowed or running is taken, so the order of block_list decides.
  auto day = std::ranges::find_if(days, [](auto& day) {
    return day->state == GameDef::CHAPTER_BLOCK_STATE_ALLOWED ||
           day->state == GameDef::CHAPTER_BLOCK_STATE_RUNNING;
  });
  // Finding no such day is a failure unless the chapter is marked as ended.
  if (day == days.end()) return chapHomeRes->is_end ? end() : giveUp();
  // Holds its own copy of the day's pointer, because the reply comes after Main_Init has returned.
  auto play = [day = *day](auto& reply) {
    Today::res = reply;
    Today::svAdvCalendarBlk = day;
    QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.ChapterLoading");
  };
  if ((*day)->state == GameDef::CHAPTER_BLOCK_STATE_ALLOWED)
    return ask<ChapterEventStartRequest>(play, (*day)->id);
  // A running day is asked about, not started again. Its info is put into a start response, so
  // that play serves both cases.
  ask<ChapterEventInfoRequest>([play](auto& reply) {
    auto begun = std::make_shared<ChapterEventStartResponse>();
    begun->data = reply->data;
    begun->mission_info = reply->mission_info;
    play(begun);
  });
}

// The game was closed after the last day, and before its end was told.
void Scene::end() {
  ask<ChapterEndRequest>([](auto& reply) {
    Manager::UpdateFromServer(reply->tuto_up);
    finishStep(Step::STEP_ADV_PROLOGUE);
  });
}

void Scene::OnDestroyScene() {
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::Tutorial::CalendarSkip
