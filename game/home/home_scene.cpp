/*
 * Runs a visit to the home screen, from the request to the server to the buttons, and guides a new
 * player through the first run. OnInitScene sends the request and puts the mode into Wait;
 * Wait_Proc goes on once the scene has started and the reply is there, by way of the login bonus
 * if there is one. Home_Init then builds the view, the footer and the header, and starts either
 * the guide or the popups. The steps share LocalHomeResponse, which requestHome replaces with each
 * reply it gets; Home_Init relies on its being set.
 */
#include "game/home/home_scene.h"

#include "framework/core/time.h"
#include "framework/scene/manager.h"
#include "framework/services/fox_util.h"
#include "framework/ui/manager.h"
#include "game/boot/asset_download.h"
#include "game/boot/init_scene.h"
#include "game/chara/sd_character.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/ui/cards/card_view.h"
#include "game/ui/loading/full_screen.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/files/preferences.h"

KNOWN(Vexa::Scenes::Home::Scene)

namespace Vexa::Scenes::Home {

using Footer = Common::UI::Footer::Manager;
using Header = Common::UI::Header::Manager;
using Loader = Util::Loader::Manager;
using QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;
using Time = QRVFW::Common::Time::Manager;
using Tutorial = Scenes::Tutorial::Manager;
using Step = QRVFW::Server::TutorialFlagDef;

namespace {

// Joined when the program starts, before there is any reply. The functions look at
// LocalHomeResponse each time they are asked, so they give an empty name or 0 until one has come,
// and the newest values afterwards.
[[maybe_unused]] const bool kJoined = [] {
  Util::Sound::musicHooks().homeMusic = [] {
    auto& reply = Scene::LocalHomeResponse;
    return reply && reply->body && !Tutorial::IsTutorial() ? reply->body->bgm_file : std::string();
  };
  Common::UI::SystemBG::hooks().homeBackground = [] {
    auto& reply = Scene::LocalHomeResponse;
    return reply && reply->body ? reply->body->bg_file : std::string();
  };
  Common::UI::DownloadFull::View::homeCard = [] {
    auto& reply = Scene::LocalHomeResponse;
    bool chosen = reply && reply->body && !reply->body->select_card.empty();
    return chosen ? reply->body->select_card[0]->base_id : 0;
  };
  return true;
}();

}  // namespace

Hooks& hooks() {
  static Hooks hooks;
  return hooks;
}

// ---------------------------------------------------------------- entering

void Scene::OnInitScene() {
  mode_.enabledChangeStateLog = true;
  // Kept to compare with the current number in Update: once the two differ, the game has begun
  // anew and this scene's mode stands still.
  start_ = Init::Scene::Number();
  enter();
  mode_.set(State::Wait);
}

// `take` hears whether there was a reply.
template <class Take>
void Scene::requestHome(Take take) {
  // Taken before sending, so that the clock is given the server's time together with how long the
  // request took.
  float asked = Time::realtimeSinceLaunch();
  Connection::Http::Request(::HttpRequest::Home::HomeRequest::Create(),
                            {this, [=](auto& reply, int, auto&) {
                               if (reply) {
                                 Time::AddResponseTime(reply->server_time,
                                                       Time::realtimeSinceLaunch() - asked);
                                 // Stored before `take` runs, which may therefore read it. On
                                 // failure the previous reply stays, and `take` hears false.
                                 LocalHomeResponse = reply;
                                 showStatus();
                               }
                               take(reply != nullptr);
                             }});
}

void Scene::enter() {
  requestHome([this](bool replied) {
    if (!replied) return askAgain();
    // Has to come before the flag: Wait_Proc asks IsTutorial as soon as the flag is set, and would
    // otherwise judge by an older state.
    Tutorial::UpdateFromServer(LocalHomeResponse->tuto_up);
    isFinishedRequest = true;
  });
}

void Scene::askAgain() {
  Manager::AddScene(
      "Dialog", Dialog::Argument{
                    .msg = "ホームの情報を取得できませんでした",
                    .size = Dialog::Size::S,
                    .closed = {this, [this](int button) { button == 0 ? enter() : Init::Scene::ReBoot(); }},
                    .buttons = Dialog::Button::RetryTitle()});
}

void Scene::OnStartScene() {
  // A repeated call does nothing, so the background isn't created twice. Wait_Proc waits for this
  // flag too.
  if (std::exchange(isStarted, true)) return;
  Common::UI::SystemBG::View::Create(GroupName);
  Common::SDCharacter::Dispose();  // nobody needs them here, and the screen that showed them has gone
}

void Scene::OnStopControl() {
  enableBack = false;
  stopVoice();
}

void Scene::Update() {
  // When the game begins anew it stays for a moment, and opens nothing more.
  if (state != Base::State::Destroy && start_ == Init::Scene::Number()) mode_.proc();
}

void Scene::OnDestroyScene() {
  stopVoice();
  // A visit may end before some of these windows were opened, so each is checked first.
  for (auto& window : {pict_view, info_view, pict_info_view})
    if (window) window->Dispose();
  hooks().closeLoginBonus();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Footer::Dispose();
  Header::Dispose();
  Loader::UnloadUnusedAsset(1);
}

void Scene::Wait_Proc() {
  if (!isStarted || !isFinishedRequest) return;
  auto& bonus = LocalHomeResponse->login_bonus;
  // During the tutorial a bonus is passed over even if the reply holds one.
  bool hasBonus = !Tutorial::IsTutorial() && bonus && !bonus->add_login_bonus.empty();
  mode_.set(hasBonus ? State::LoginBonus : State::Home);
  Sound::PlayHomeBGM();
}

void Scene::LoginBonus_Init() {
  OpenLoginBonusList({this, [this] { mode_.set(State::Home); }});
}

// ---------------------------------------------------------------- the home screen

void Scene::showStatus() {
  Header::SetHeadStatus(LocalHomeResponse->head);
  Footer::SetFootStatus(LocalHomeResponse->foot);
}

void Scene::Home_Init() {
  constexpr int kFirstCard = 110001;
  view_ = QRVFW::uGUI::Manager::Create<View>("Prefabs/UI/Home/ui_home_top", {.group = GroupName});
  // A reply without a body still gives a usable screen: an empty body stands in, and the card
  // falls back to kFirstCard.
  auto body = LocalHomeResponse->body ? LocalHomeResponse->body : std::make_shared<View::Body>();
  int chosen = body->select_card.empty() ? kFirstCard : body->select_card[0]->base_id;
  auto card = CardData::getByBaseId(chosen);
  // The lookup may find nothing for this id; a card is then made from the id alone, so that the
  // view has something to show.
  if (!card) card = CardData::create(chosen);
  view_->SetCardImage(card);

  bindButtons(card);
  view_->SetButtonStatus(body);
  view_->SetInfoBanner(body->top_banner);
  view_->SetEventBanner(body->btm_banner);
  view_->SetEventBanner2(body->btm_banner2);
  // Comes after the banners are set, because it looks at which of them are visible.
  view_->StartBanner();

  Footer::Create(Footer::NowTab::Home);
  Footer::Start();
  Header::Create(Common::UI::Header::TYPE::NORMAL);
  Header::Start();
  if (auto& head = LocalHomeResponse->head; head && head->user)
    Context::data().userdata().userData = head->user;
  // The last step, since the guide points at buttons of the view and of the footer, which must
  // exist by then.
  Tutorial::IsTutorial() ? startGuide() : openPopups();
}

void Scene::bindButtons(const CardData::Ref& card) {
  // Wraps an action so that the confirming sound comes first. The back key isn't wrapped, as
  // askExit plays the cancel sound itself.
  auto leads = [this](View::ButtonAction& button, auto run) {
    button.act = {this, [run] {
                    Sound::PlayOk();
                    run();
                  }};
  };
  // Both taps merely raise a flag; nothing is played from here.
  view_->btnCommentAction.act = view_->btnPhotoAction.act = {this, [this] { _is_photo_tap = true; }};
  view_->btnViewAction.act = {this, [this, card] { openCard(card); }};
  view_->btnBackKeyAction.act = {this, [] { askExit(); }};
  leads(view_->btnTrainAction, [this] { train(); });
  leads(view_->btnPresentAction, [this] { openPresents(); });
  leads(view_->btnInfoAction, [this] { OpenDailyInfoView({}, true); });
  leads(view_->btnMissionAction, [] { Manager::ChangeScene("Mission"); });
  leads(view_->btnPhotoChangeAction, [] { Manager::ChangeScene("UserProf", hooks().favouritePhotos()); });
}

void Scene::train() {
  if (!Tutorial::IsTutorial() || Tutorial::NowTutorialID != Step::STEP_HOME_1)
    return Manager::ChangeScene("ChapterSelect.Category");
  // The scene changes when the answer to this request comes, not at the tap. If the tutorial names
  // no next scene, the chapter list opens with no way back.
  Tutorial::RequestTutorialClear(Step::STEP_HOME_1,
                                 {this, [] {
                                    if (!Tutorial::ChangeNextTutorialScene(true))
                                      Manager::ChangeSceneNoReturn("Training.ChapterSelect");
                                  }});
}

void Scene::openPresents() {
  hooks().openPresents({this, [this](bool received) {
                          // Nothing was taken, so badges and bonus can't have changed through it
                          // and the request is spared.
                          if (!received) return;
                          requestHome([this](bool replied) {
                            // The reply comes later, when the view may be gone already.
                            if (!replied || !view_) return;
                            view_->SetButtonStatus(LocalHomeResponse->body);
                            OpenLoginBonusList({});  // a new day may have begun meanwhile
                          });
                        }});
}

void Scene::openCard(const CardData::Ref& card) {
  if (!card) return;
  Common::UI::CardView::View::Create(card, false);
  _photo_view_voice = card->base_data->hvoice;
  // The home voice is stopped only if the card brings a voice of its own and a slot is in use;
  // otherwise it goes on speaking.
  if (!_photo_view_voice.empty() && _voice_id >= 0) stopVoice();
}

void Scene::askExit() {
  Sound::PlayCancel();
  Dialog::Open({.msg = "アプリケーションを終了しますか？",
                .size = Dialog::Size::S,
                .closed = platform::Callback<int>::always([](int button) {
                  if (button == 0) platform::Loop::quit();
                }),
                .buttons = Dialog::Button::OkCancel()});
}

// ---------------------------------------------------------------- the first run

void Scene::startGuide() {
  using Guide = Scenes::Tutorial::GuideSystem::Manager;
  const int step = Tutorial::NowTutorialID;
  platform::Preferences::write(kNewsWaits, 1);
  // If the guide can't be created at this step, the screen simply stays usable: the train button
  // clears the step by itself.
  if (step == Step::STEP_HOME_1 && Guide::Create(step)) {
    auto& train = view_->btnTrainAction.btn;
    Guide::SetOnClickButton("button1", train);
    Guide::SetTargetTransform("arrow1", &train->node());
    Guide::Start();
  }
  if (step != Step::STEP_HOME_2) return;
  if (!Guide::Create(step)) return finishTutorial();  // nothing else would end the first run
  Guide::SetTargetTransform("arrow1", Footer::GetView()->node().find("bar/Menu5/button/icon"));
  Guide::SetTargetTransform("arrow2", view_->beginner_banner_base->find("btn"));
  Guide::SetTargetTransform("arrow3", &view_->btnTrainAction.btn->node());
  Guide::SetEndFunc({this, [] {
                       // Remembers for a later visit whether the player tapped the target, as 1 or
                       // 0. It is written before the tutorial is finished, which leaves this
                       // scene.
                       platform::Preferences::write(kShootWaits, Guide::IsTargetTapped() ? 1 : 0);
                       finishTutorial();
                     }});
  Guide::Start();
}

void Scene::finishTutorial() {
  using Download = AssetDownload::Scene;
  Tutorial::RequestTutorialClear(
      Step::STEP_HOME_2, platform::Callback<>::always([] {
        if (Tutorial::ChangeNextTutorialScene(true)) return;
        FoxUtil::setUserInfo();
        FoxUtil::trackEvent({.name = "Talvinn!_Android_チュートリ突破", .id = 3});
        // What follows the download is handed over through static members, so all of them must be
        // set before the scene changes. Home is then entered afresh, without a way back.
        Download::ActNextScene = platform::Callback<>::always([] { Manager::ChangeSceneNoReturn("Home"); });
        Download::NextSceneName.clear();
        Download::FirstDownload = Download::OpenCheckDialg = true;
        for (const char* tag : {"first_load", "init_load"}) Download::SetDownloadTag(tag);
        Manager::ChangeSceneNoReturn("AssetDownload");
      }));
}

}  // namespace Vexa::Scenes::Home
