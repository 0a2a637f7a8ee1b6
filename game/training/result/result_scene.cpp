/*
 * Reports the end of a chapter to the server, takes over the reply and leads on to the next
 * screen. OnStartScene enters Connect; when the reply arrives, take() updates the player's data
 * and chooses between showing the result and leaving at once. NextMode moves through the states in
 * between, and Exit_Init picks the destination. The reply in resChapterEnd is what the later steps
 * read, so they may run only after take().
 */
#include "game/training/result/result_scene.h"

#include "framework/scene/manager.h"
#include "framework/sound/voice_player.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "game/data/chara_data.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/story/script/skip_log.h"
#include "game/training/chapters/category/category_scene.h"
#include "game/training/result/prizes.h"
#include "game/ui/screen/header.h"
#include "platform/core/classes.h"

KNOWN(Vexa::Scenes::Training::ChapterResult::Scene)

namespace Vexa::Scenes::Training::ChapterResult {

using Loader = Util::Loader::Manager;
using Scenes = QRVFW::Scene::Manager;
using SkipLog = Drama::SkipLog::ADVSkipLogTool;
using Voices = QRVFW::CRI::Sound::Voice::Player;

// ---------------------------------------------------------------- the scene

void Scene::OnStartScene() {
  // The scene may be started more than once, but the chapter must be reported only once.
  if (!std::exchange(isStarted, true)) mode_.set(State::Connect);
}

void Scene::OnDestroyScene() {
  // The list is emptied before the loop, so a callback that erases a name during the cancelling
  // doesn't touch the list being walked.
  for (auto& name : std::exchange(dl_voice_cue, {}))
    for (const char* file : {".acb", ".awb"}) Loader::CancelDownload(name + file);
  for (auto& name : std::exchange(voice_cue, {})) Voices::RemoveCueSheet(name);
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Loader::UnloadUnusedAsset();
}

void Scene::NextMode() {
  // The next state is the next number, so the order of the values in State is the order of the
  // scene. Exit is the end and stays.
  if (mode_.get() != State::Exit) mode_.set(static_cast<State>(static_cast<std::int32_t>(mode_.get()) + 1));
}

void Scene::setSkipAction(platform::Callback<> act) {
  if (!_mask) _mask = Calendar::UI::MaskView::Create({}, GroupName);
  if (_mask)
    _mask->tapEvent = {this, [this, act = std::move(act)] {
                         act();
                         deleteSkipAction();
                       }};
}

void Scene::deleteSkipAction() {
  if (_mask) std::exchange(_mask, nullptr)->Destroy();
}

// `act` is taken by value so that it lives in the coroutine until the wait is over.
platform::Routine Scene::WaitCorutine(float seconds, platform::Callback<> act) {
  co_yield platform::Wait{seconds};
  act();
}

// ---------------------------------------------------------------- the server

void Scene::Connect_Init() {
  ADVAutoPlayManager::Instance().isAutoPlay = false;
  platform::Array<int> skipped;
  // Without a log an empty list is sent.
  if (auto log = SkipLog::GetSkipLog()) skipped = *log;
  Connection::Http::Request(
      ::HttpRequest::Adv::ChapterEndRequest::Create(skipped),
      {this, [this](auto& reply, int, auto&) { reply ? take(reply) : Scenes::ChangeSceneNoReturn("Home"); }},
      true, true);
}

// From here on all of it is the player's, however much of the result is seen.
void Scene::take(const std::shared_ptr<Reply>& reply) {
  SkipLog::DeleteSkipLog();
  resChapterEnd = reply;
  Tutorial::Manager::UpdateFromServer(reply->tuto_up);
  updateUserData(reply->user);
  CharaData::update(reply->chara_up);
  PrizeData::add(reply->reward);
  if (reply->ap_up) Vexa::Common::UI::Header::Manager::SetHeadStatusAP(reply->ap_up->ap);
  // Comes last: hasNews reads the stored reply, and the next state should find the player's data
  // up to date.
  mode_.set(hasNews() ? State::ViewSetting : State::Exit);
}

bool Scene::hasNews() const {
  if (resChapterEnd->clear_rank != 0 || !reward().chara_skill.empty() || !OtherPrizes(reward()).empty() ||
      !OtherAppeals(reward()).empty())
    return true;
  // Even with rank 0 and no prizes, a single parameter that gained experience is worth showing.
  for (auto& up : resChapterEnd->chara_up)
    for (auto& param : up->param)
      if (param && param->add_exp > 0) return true;
  return false;
}

const Scene::Reward& Scene::reward() const {
  // Static because a reference to it is returned. It spares the callers a check for a reply
  // without rewards.
  static const Reward kNothing;
  return resChapterEnd->reward ? *resChapterEnd->reward : kNothing;
}

// More photos in a deck: those that are saved get empty places.
void Scene::updateUserData(const platform::Shared<::HttpRequest::User::SvUserUp>& up) {
  if (!up || !up->user) return;
  auto& player = Context::data().userdata();
  player.userData = up->user;
  if (auto& shown = Vexa::Common::UI::Header::Manager::GetHomeHeader()) shown->user = up->user;
  int size = up->user->deck_card;
  // Decks are only ever extended. Growing from 3 to 5 places, a deck of 11, 12, 13 becomes 11, 12,
  // 13, 0, 0, and one that held just 11 becomes 11, 0, 0, 0, 0.
  if (up->old_deck_card >= size) return;
  for (auto& decks : player.chapter_deck)
    for (auto& deck : decks->deck_list) {
      platform::Array<int> cards;
      for (int i = 0; i < size; ++i)
        cards.push_back(i < up->old_deck_card && i < static_cast<int>(deck->card_id_list.size())
                            ? deck->card_id_list[static_cast<std::size_t>(i)]
                            : 0);
      deck->card_id_list = cards;
    }
}

// ---------------------------------------------------------------- the way on

void Scene::Exit_Init() {
  // The tutorial decides before all else; if it has no next scene, the way leads home.
  if (Tutorial::Manager::IsTutorial()) {
    if (!Tutorial::Manager::ChangeNextTutorialScene(true)) Scenes::ChangeSceneNoReturn("Home");
    return;
  }
  // An event has a screen of its own.
  int event = resChapterEnd->end_event;
  // A chapter the player has chosen outranks the event.
  if (!chosenChapter && event > 0) {
    Scenes::ClearStack();
    return Scenes::ChangeSceneNoReturn("EventTop", platform::Array<int>{event, 0, 0, 0});
  }
  // 0 means that nothing was chosen, and the way leads back to the chapter just finished.
  int chapter = chosenChapter ? chosenChapter : resChapterEnd->chapter_id;
  Scenes::ChangeSceneNoReturn(
      "ChapterSelect.Category",
      std::make_shared<Vexa::Scenes::ChapterSelect::Category::Argument>(chapter, false));
}

// ---------------------------------------------------------------- voices

void Scene::PlayClearVoice(int idol, int rank) {
  // Indexed by rank: 5 plays "_0001" and 2 plays "_0004". Rank 1, 0 and anything out of range stay
  // silent.
  static constexpr const char* kSuffix[] = {nullptr, nullptr, "_0004", "_0003", "_0002", "_0001"};
  if (rank > 0 && rank < static_cast<int>(std::size(kSuffix)) && kSuffix[rank])
    PlayVoice(idol, kSuffix[rank]);
}

void Scene::PlayVoice(int idol, const char* suffix) {
  auto base = Context::data().basedata()->GetCharaBase(idol);
  if (!base) return;
  std::string name = "resultvoice_" + base->alias + suffix;
  dl_voice_cue.push_back(name);
  // Holds only the name and not the scene, so a download that ends late doesn't reach into a scene
  // that is gone.
  auto arrived = [name] {
    std::erase(dl_voice_cue, name);
    Voices::AddCueSheet(name);
    // Listed once however often it is played, so OnDestroyScene removes each cue sheet once.
    if (std::ranges::find(voice_cue, name) == voice_cue.end()) voice_cue.push_back(name);
    // The voice before it is cut off, so that two don't overlap.
    Voices::Stop();
    Voices::Play(name, 0);
  };
  Loader::DownloadSound(name, platform::Callback<>::always(arrived),
                        platform::Callback<>::always([name] { std::erase(dl_voice_cue, name); }));
}

}  // namespace Vexa::Scenes::Training::ChapterResult
