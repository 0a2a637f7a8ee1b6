/*
 * Runs the screen between choosing a mini-game and playing it. begin() creates the deck manager
 * and takes one of three ways: ask the server for an interrupted play, go on with a restart
 * already received, or request a new deck. The first two end at the choice of items, the third at
 * the full deck with its panels. When the deck manager reports onToGame, toGame() sends the items
 * and, on a good reply, changes to the game's scene. The flags in MGContext outlive this scene and
 * decide which way the next entry takes.
 */
#include "game/minigame/deck/deck_scene.h"

#include "framework/scene/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/auto_play.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/handover.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/front_view.h"
#include "game/minigame/deck/middle_view.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"
#include "game/ui/training/auto_overlay.h"
#include "game/ui/window/dialog_scene.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::Scene)

namespace Vexa::Scenes::MiniGame::MGDeck {

using namespace HttpRequest::Minigame;
using platform::Callback;
using Maker = QRVFW::uGUI::Manager;
using Scenes = QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;
using Vexa::Common::UI::Header::Manager;
using Title = Vexa::Common::UI::HeadTitle::Manager;
using Overlay = Training::Calendar::AutoPlayOverlay;

// The Once guard keeps a repeated start from creating a second deck manager and sending a second
// request.
void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] { begin(); });
}

void Scene::DataInit_Init() { Sound::PlayBGM(Util::Sound::BGM_ID::bgm_02_0039); }

void Scene::OnDestroyScene() {
  // It is null when begin() didn't run or the prefab couldn't be created.
  if (deckManager) deckManager->node().remove();
  Maker::ClearGroup(GroupName);
  Title::Dispose();
  Manager::Dispose();
  Util::Loader::Manager::UnloadUnusedAsset(1);
  Overlay::DestroyAutoPlayOverlayUI();
  MiniGameDataManager::RemoveCueSheet();
}

// ---------------------------------------------------------------- the three ways in

void Scene::begin() {
  enableBack = false;
  deckManager =
      Maker::Create<MGDeckManager>("Prefabs/Scenes/MiniGame/MGDeck/MGDeckScene", {.group = GroupName});
  if (!deckManager) return;
  // Initialize comes before the choice below, because newDeck() sends the manager's CurrentGameId
  // and IsAdv.
  deckManager->Initialize();
  MGContext::data().FetchSounds();
  deckManager->onToGame = {this, [this] { toGame(); }};
  bg = Vexa::Common::UI::SystemBG::View::Create(GroupName);
  deckManager->baseView =
      Maker::Create<BaseUI::View>("Prefabs/Scenes/MiniGame/MGDeck/BaseUI", {.group = GroupName});
  auto& play = MGContext::data();
  // The reboot flag is tested first. When a restarted play is refused for its items, IsRestart is
  // still true, and testing that first would reuse the old stored reply instead of asking the
  // server again.
  if (play.IsDeckReboot)
    askRestart();
  else if (play.IsRestart)
    toItems();
  else
    newDeck();
}

// Both ways call this before the deck's set-up, and the guide in deckCame() takes its target from
// the front view.
void Scene::createLayers() {
  deckManager->middleView = Maker::Create<MiddleUI::View>(
      "Prefabs/Scenes/MiniGame/MGDeck/UI/MiddleUI/MiddleUI", {.group = GroupName});
  deckManager->frontView =
      Maker::Create<FrontUI::View>("Prefabs/Scenes/MiniGame/MGDeck/UI/FrontUI/FrontUI", {.group = GroupName});
}

void Scene::newDeck() {
  // A missing reply means failure; the server's message is then handed to the dialog.
  auto answered = [this](const std::shared_ptr<MinigameDeckSelectResponse>& reply, int, auto& message) {
    reply ? deckCame(reply) : noDeck(message);
  };
  Connection::Http::Request(MinigameDeckSelectRequest::Create(deckManager->CurrentGameId, deckManager->IsAdv),
                            {this, answered});
}

// SetResData has to fill the slots before CheckCharaSet can judge them. A chapter deck with a gap
// is refused before any panel is created.
void Scene::deckCame(const platform::Shared<MinigameDeckSelectResponse>& reply) {
  deckManager->SetResData(reply);
  // In a chapter nobody else can be asked.
  if (deckManager->IsAdv && !deckManager->CheckCharaSet()) return noDeck({});
  createLayers();
  // Outside a chapter the header, with its way back, waits until the idols are loaded. The
  // callback is set before OnSetUp so that the end of loading can't be missed. A chapter's header
  // has no way back and comes at once.
  if (!deckManager->IsAdv)
    deckManager->onModelLoaded = {this, [this] { createHeader(); }};
  else
    createHeader();

  using Type = Training::ADVAutoPlayManager::AutoPlayType;
  auto& settings = Training::ADVAutoPlayManager::Instance();
  // The overlay needs a chapter and automatic skills. If use_max_sp is 0 that is enough; if it is
  // 3, AUTO_MG_SP0 must be on as well.
  if (deckManager->IsAdv && settings.isAutoPlayType(Type::AUTO_MG_SKILL) &&
      (reply->use_max_sp < 1 || settings.isAutoPlayType(Type::AUTO_MG_SP0)))
    Overlay::CreateAutoPlayOverlayUI({}, Overlay::DispType::_type01);
  deckManager->OnSetUp();

  using Guides = Tutorial::Manager;
  using Guide = Tutorial::GuideSystem::Manager;
  constexpr int kGuide = QRVFW::Server::TutorialFlagDef::FREE_ADV_CHAPTER_SP_MG_DECK;
  // The guide starts while its status is still 0. Its end asks the server to clear it, with a
  // callback that captures nothing of this scene.
  if (Guides::CheckTutorialStatus(kGuide) == 0 && Guide::Create(kGuide)) {
    Guide::SetTargetTransform("arrow1", &deckManager->frontView->ScoreCheck()->ParamInfo()->node());
    Guide::SetEndFunc(Callback<>::always([] { Guides::RequestTutorialClear(kGuide, {}); }));
    Guide::Start();
  }
  mode_.set(State::Load);
}

// The play that couldn't begin waits on the server, and belongs to no chapter any more.
void Scene::askRestart() {
  auto answered = [this](const std::shared_ptr<MinigameRestartResponse>& reply, int, auto& message) {
    auto& play = MGContext::data();
    // The flag is dropped before the reply is looked at, so a failed request isn't repeated on
    // each later entry.
    play.IsDeckReboot = false;
    if (!reply) return noDeck(message);
    play.SetAdvFlg(false, {}, false);
    play.SetGameId(reply->minigame_id);
    play.IsRestart = true;
    play.ResRestartData = reply;
    // begin() already initialised the manager, but with the game known then. It has to be done
    // again now that the reply has set the id and ended the chapter.
    deckManager->Initialize();
    toItems();
  };
  Connection::Http::Request(MinigameRestartRequest::Create(1), {this, answered}, false);
}

// Needs ResRestartData to be set. The title gets no back action here, since the deck is settled
// and just the items are left to choose.
void Scene::toItems() {
  Title::Create({.title = "サポートアイテム選択",
                 .info = "使用したいアイテムを選択",
                 .help_id = deckManager->helpPage()});
  Title::Start();
  createLayers();
  deckManager->SetResData(MGContext::data().ResRestartData);
  deckManager->SetUpRestart();
  mode_.set(State::Load);
}

// An empty message is replaced by a general one. Closing the dialog leaves the scene, and as this
// is static it needs nothing from the scene object.
void Scene::noDeck(const std::string& message) {
  Dialog::Open({.msg = message.empty() ? "チームの情報を受け取れませんでした。" : message,
                .size = Dialog::Size::S,
                .closed = Callback<int>::always([](int) { leaveWithoutDeck(); })});
}

// Back to where a game is chosen. A chapter's day can be begun again from the title. The next deck is a new
// one: what was interrupted waits on the server.
void Scene::leaveWithoutDeck() {
  auto& play = MGContext::data();
  // Without clearing these two, the next entry would go straight to the items of the old play.
  play.IsRestart = false;
  play.ResRestartData = nullptr;
  if (play.GetAdvFlg())
    Scenes::ChangeSceneNoReturn("Title");
  else
    Scenes::ChangeSceneNoReturn("MiniGame.MGModeSelect", play.GetGameId());
}

// ---------------------------------------------------------------- header and way back

void Scene::createHeader() {
  Manager::Create(Vexa::Common::UI::Header::TYPE::SIMPLE);
  Manager::HidePlayer();  // the programme stands there
  Manager::Start();
  // The shop button may be missing from this header, so both pointers are tested.
  if (auto* shop = Manager::GetShopButtonAction(); shop && shop->btn) shop->btn->setInteractable(false);
  // The day's data may be absent too; the title is then empty.
  auto& day = Training::Event::HandOver::resChapHome;
  if (deckManager->IsAdv)
    Title::Create({.title = day && day->calendar ? day->calendar->name : "",
                   .info = deckManager->GameTypeName,
                   .help_id = deckManager->helpPage()});
  else
    Title::Create({.title = "チーム編成",
                   .info = "アイドルとスキルを設定",
                   .back = {this, [this] { back(); }},
                   .help_id = deckManager->helpPage()});
  Title::Start();
}

void Scene::back() {
  // The order matters: a tap during loading returns before isLeaving_ is set, so a later tap still
  // works. After that, exchange lets just the first tap through.
  if (MiniGameDataManager::LoadingCount > 0 || std::exchange(isLeaving_, true)) return;
  Sound::PlayCancel();
  // The idols' models are held in MGContext, not by this scene, so they are disposed of
  // explicitly.
  MGContext::data().SDCharaData().Dispose();
  leaveWithoutDeck();
}

// ---------------------------------------------------------------- to the game

void Scene::toGame() {
  Sound::BgmStop(false);
  int gameId = 0;
  std::vector<std::int64_t> items;
  bool isAdv = false;
  deckManager->SetItemData(gameId, items, isAdv);
  auto answered = [this, gameId](const std::shared_ptr<MinigamePreStartResponse>& reply, int, auto&) {
    // A null reply is treated as an expired item. Nothing in the shared data has been changed by
    // the reply at that point, and IsRestart keeps its value.
    if (!reply) return expired();
    auto& play = MGContext::data();
    int type = play.GetGameType();
    auto listed = [](auto& values) { return std::vector<int>(values.begin(), values.end()); };
    // Other types leave DramaWaitingData as it was.
    if (type == Kind::Drama)
      play.DramaWaitingData = MGDramaWaitingRandData{.actionCnt = reply->default_command_value,
                                                     .addAction = listed(reply->up_value_list),
                                                     .status = listed(reply->status),
                                                     .supportCommond = listed(reply->command)};
    auto idols = play.GetMGUseCharDataList();
    // The condition is an index into the reply's list: condition 2 takes the third value. An idol
    // whose condition lies outside the list keeps the passion she had.
    for (auto& idol : idols)
      if (idol.condition >= 0 && idol.condition < static_cast<int>(reply->passion_list.size()))
        idol.passion = reply->passion_list[idol.condition];
    // The loop worked on a copy of the list, so it has to be stored again before the scene
    // changes.
    play.SetMGUseCharDataList(std::move(idols));
    play.UseSp = reply->use_sp;
    // Cleared once the play has really begun; the next visit then gets a new deck.
    play.IsRestart = false;
    Scenes::ChangeSceneNoReturn(Kind::of(type).scene);
  };
  Connection::Http::Request(MinigamePreStartRequest::Create(
                                gameId, HttpRequest::Array<std::int64_t>(items.begin(), items.end()), isAdv),
                            {this, answered});
  // The answer reads this list back to add the passions, so the deck must be stored before the
  // reply is handled.
  MGContext::data().SetMGUseCharDataList(deckManager->SelectCharaList);
}

void Scene::expired() {
  // Makes the next begin() ask the server for the waiting play. The same scene is then entered
  // afresh, after the old models are disposed of.
  MGContext::data().IsDeckReboot = true;
  auto again = [](int) {
    MGContext::data().SDCharaData().Dispose();
    Scenes::ChangeSceneNoReturn("MiniGame.MGDeck");
  };
  Dialog::Open({.msg = "期限が切れたアイテムがセットされていたため、\nアイテム選択画面に戻ります。",
                .size = Dialog::Size::S,
                .closed = Callback<int>::always(again)});
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck
