/*
 * Plays one calendar day: it looks up the day's script, hands it to a story player, and answers
 * that player's callbacks until the scene is left. The player's result callback shows the rewards,
 * and when those are done the player is moved on to its next result mode; its end callback leaves
 * for the chapter's result or the calendar. If there is no script, a message window takes the
 * story's place and leads straight to the calendar. Both ways pick the photos first, because the
 * way back to the calendar depends on whether there are some.
 */
#include "game/training/event/event_scene.h"

#include <algorithm>

#include "framework/account/master_records.h"
#include "framework/scene/manager.h"
#include "game/common/loader.h"
#include "game/common/transition.h"
#include "game/data/tutorial.h"
#include "game/story/player/script_controller.h"
#include "game/story/script/script_manager.h"
#include "game/training/calendar/idol_info_window.h"
#include "game/training/chapters/chapter_info_window.h"
#include "game/ui/window/text_window.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::Training::Event::Scene)

namespace Vexa::Scenes::Training::Event {

using Drama::ScriptController;
using Loader = Util::Loader::Manager;
using Scenes = QRVFW::Scene::Manager;

void Scene::OnStartScene() {
  // A second call does nothing, so the groups are not unloaded, nor the mode set, under a story
  // that already runs.
  if (std::exchange(isStarted, true)) return;
  Loader::UnLoadGroupAll();
  mode_.set(State::Drama);
}

void Scene::OnDestroyScene() {
  // Stays empty when no story was started, as after a failure or a missing script.
  if (goMainScene) goMainScene->remove();
  Clear();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Loader::UnloadUnusedAsset(1);
}

// ---------------------------------------------------------------- the story

void Scene::Drama_Init() {
  // A failed day goes to the result before a player is made, so no story callback can come.
  if (eventEndResponse && eventEndResponse->is_failure)
    return Scenes::ChangeSceneNoReturn("Training.ChapterResult");
  // Each lookup passes a null on to the next, so the one test of script below covers a missing
  // response, missing day data and an unknown script. Past that test both res and day are set.
  auto day = res ? res->data : nullptr;
  auto script = day ? Drama::ScriptManager::Get()->script(day->script_type, day->script_id, day->script_index)
                    : nullptr;
  if (!script) {
    platform::Log::error("not found script in scriptmanager.");
    return leaveWithoutStory();
  }
  makePlayer();
  dramaScriptController->mg_id = day->minigame_id;
  dramaScriptController->advCbType = cbType;
  // The first run shows what day it is only from its movie on.
  using QRVFW::Server::TutorialFlagDef;
  if (resChapHome && resChapHome->calendar &&
      Tutorial::Manager::CheckTutorialStatus(TutorialFlagDef::STEP_MOVIE) > 0)
    dramaScriptController->SetDateView(*resChapHome->calendar, res, svAdvCalendarBlk);
  dramaScriptController->SetSwitchParam(res->switch_param);
  dramaScriptController->AwakeStoryScene();
  dramaScriptController->SetLoadAsset(*script);
  choosePhotos();
}

void Scene::makePlayer() {
  dramaScriptController = QRVFW::uGUI::Manager::Create<ScriptController>("Prefabs/Scenes/Drama/DramaScene");
  goMainScene = &dramaScriptController->node();
  // The node is hidden while it gets its callbacks and data; nothing in this class shows it again,
  // that is left to the player.
  goMainScene->setActive(false);
  dramaScriptController->EnableMenuBtn(true);
  dramaScriptController->SetSceneEndCallback({this, [this] { DramaSceneEndinDrama(); }});
  // The rewards come in the middle of the player's run: this callback starts them, and their own
  // callback hands control back to the player.
  dramaScriptController->SetResultDramaCallback({this, [this] { RewardCheckAndStart(); }});
  dramaScriptController->SetEventData(std::make_shared<QRVFW::HttpRequest::Vexa::CalendarEvent>());
  dramaScriptController->openChapterInfo = openChapterInfo;
  dramaScriptController->openIdolInfo = openIdolInfo;
}

// Being static, it can read only the shared hand-over fields and not this scene. An empty
// reference means that there is no window to open.
platform::Ref<Scene::Window> Scene::openChapterInfo(platform::Callback<> closed) {
  namespace Info = DeckSelect::Menu::CapterInfo;
  if (!res || !resChapHome || !resChapHome->calendar) return {};
  int chapter = resChapHome->calendar->id;
  return Info::View::Create(AdvConditionInfo::Convert(res->mission_info, chapter), res->mgm_border,
                            std::move(closed), chapter);
}

platform::Ref<Scene::Window> Scene::openIdolInfo(platform::Callback<> closed) {
  if (!resChapHome) return {};
  return Calendar::Menu::IdolInfo::View::Create(resChapHome, std::move(closed), false);
}

void Scene::leaveWithoutStory() {
  choosePhotos();
  // Whichever button is pressed, the answer is ignored and the calendar follows.
  auto window = Vexa::Common::UI::TextWindow::View::Create(
      "お知らせ", "ストーリーを読み込めませんでした。\nカレンダーに戻ります。",
      {this, [this](int) { returnToCalendar(); }});
  window->SetButtonDelegate(0, {}, true);
}

// ---------------------------------------------------------------- its end

void Scene::RewardCheckAndStart() {
  // With no end response the reward is null; Rewards then calls back at once and the player goes
  // on without a window.
  rewards_.Show(eventEndResponse ? eventEndResponse->reward : nullptr, HasBonusItem(),
                {this, [this] { dramaScriptController->SetNextResultMode(); }});
}

void Scene::DramaSceneEndinDrama() {
  dramaScriptController->SetEnd();
  // Only an end or a failure leads to the result. A missing response counts as an ordinary day and
  // leads to the calendar.
  if (eventEndResponse && (eventEndResponse->is_end || eventEndResponse->is_failure))
    return Scenes::ChangeSceneNoReturn("Training.ChapterResult");
  returnToCalendar();
}

// Two of the idols who are there. They are fetched while the story is told, so that nobody waits for them.
void Scene::choosePhotos() {
  // Appends to photos_ without clearing it, so it is meant to run once for a scene; Drama_Init
  // reaches it by one of two ways, never both. Two idols with three cards each give six ids, which
  // are shuffled and cut to two.
  constexpr std::size_t kPhotos = 2;
  if (resChapHome && resChapHome->calendar)
    for (auto& idol : resChapHome->calendar->chara_list)
      if (idol) photos_.insert(photos_.end(), idol->card.begin(), idol->card.end());
  platform::Random::shuffle(photos_);
  // The minimum matters: resizing a list of one id to two would add an id of 0.
  photos_.resize(std::min(photos_.size(), kPhotos));
  for (int id : photos_)
    if (auto photo = CardData::getByBaseId(id)) Loader::Download(photo->icon_m() + ".png");
}

void Scene::returnToCalendar() {
  using Vexa::Transition::Manager;
  using Vexa::Transition::TYPE;
  // Without photos the plain transition is set and the scene changes right here.
  if (photos_.empty()) {
    Manager::SetTransitionOnce(TYPE::SCREEN_02);
    return Scenes::ChangeSceneNoReturn("Training.Calendar");
  }
  auto photos = std::make_shared<Vexa::Transition::ScreenPhoto::ArgPhoto>();
  photos->photoIds = photos_;
  // With photos the scene change waits in this callback, so that the calendar isn't opened before
  // the pictures have loaded.
  photos->onFinishedLoad = {this, [] { Scenes::ChangeSceneNoReturn("Training.Calendar"); }};
  Manager::SetTransitionOnce(TYPE::SCREEN_03);
  Manager::SetArg(photos);
}

}  // namespace Vexa::Scenes::Training::Event
