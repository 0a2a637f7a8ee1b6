/*
 * Brings the game from its start, or a restart, to the title. The mode leads to Boot_Init,
 * directly or by way of the server choice, and from there GetUrl, PreLoad and enterTitle follow
 * one another, each set off by the success of the one before. A failure on the way ends in
 * askAgain, whose dialog calls ReBoot; that clears the shared data and changes to this scene
 * again. The number raised there lets late work notice that its start is over.
 */
#include "game/boot/init_scene.h"

#include "framework/account/login_manager.h"
#include "framework/assets/manager.h"
#include "framework/core/build_info.h"
#include "framework/core/settings.h"
#include "framework/http/connection.h"
#include "framework/services/yelk_manager.h"
#include "framework/ui/manager.h"
#include "game/api/player/home.h"
#include "game/boot/server_select.h"
#include "game/common/loader.h"
#include "game/common/transition.h"
#include "game/data/card_data.h"
#include "game/data/chara_data.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/ends_with_start.h"
#include "game/data/item_data.h"
#include "game/data/skill_data.h"
#include "game/guide/guide_manager.h"
#include "game/ui/window/dialog_scene.h"
#include "game/ui/window/indicator.h"
#include "platform/files/preferences.h"
#include "platform/services/sharing.h"

KNOWN(Vexa::Scenes::Init::Scene)

namespace Vexa::Scenes::Init {

using QRVFW::Common::Settings;
using Http = QRVFW::Http::Manager;
using Loader = Util::Loader::Manager;
using Login = QRVFW::Login::Manager;
using Scenes = QRVFW::Scene::Manager;
namespace Yelk = QRVFW::YelkPass::Yelk;

void Scene::OnInitScene() {
  constexpr int kLockedFrames = 10;
  Context::EnableInputEventSystem(true, 0, true);
  Http::SetUserAgent("sim", "ORVO Web Client for Mobile");
  Http::SetUserAgent("chat", "ORVO Web Client for Mobile CHAT");
  QRVFW::Http::Verbose::Enabled = true;
  platform::TrackingService::get().start();
  Context::EnableInputEventSystem(false, kLockedFrames);
  // The flag is taken back as it is read, so the choice of a server holds for one start and the
  // next goes straight to Boot unless it is set again.
  mode_.set(std::exchange(SelectsServer, false) ? State::SelectServer : State::Boot);
}

void Scene::SelectServer_Init() {
  auto screen = QRVFW::uGUI::Manager::Create<DebugMenu::DebugServerSelect>("Debug/DebugServerSelect",
                                                                           {.group = "Init"});
  screen->Url(Http::ServerRoot("root"));
  screen->onClickSelectServer = {this, [this](auto& url) { connectTo(url); }};
  screen->onClickFree = {this, [this, screen] { connectTo(screen->Url()); }};
}

// Without an address it stays the present one.
void Scene::connectTo(const std::string& server) {
  if (!server.empty()) Http::SetServerRoot("root", server);
  QRVFW::uGUI::Manager::ClearGroup("Init");
  mode_.set(State::Boot);
}

void Scene::Boot_Init() {
  // This comes before the other check because trying again is no help here: the dialog it opens
  // ends the game.
  if (!Problem.empty()) return tellProblem();
  // With nothing read the player would seem to be a new one.
  if (!platform::Preferences::areReadable())
    return askAgain("端末の保存データを読み込めませんでした\nもう一度お試しください");
  // The scene before has gone by now, and what it has asked for to the last is of no use.
  Http::Clear();
  // The keys have to be in place before GetUrl below sends its request.
  Http::DefaultEncryptKey = Settings::get("default_key");
  Http::AccountEncryptKey = Settings::get("account_placeholder");
  QRVFW::Http::Connection::EncryptPad = Settings::get("key_pad");
  Yelk::Manager::Instance()->StartInitialize(
      Settings::get("ad_consumer_key"), Settings::get("ad_secret_key"), Settings::get("ad_action_id"),
      Yelk::Orientation::SensorLandscape, Yelk::Effect::EffectUp, Yelk::Effect::EffectDown);
  GetUrl();
}

void Scene::GetUrl() {
  constexpr int kServerLanguage = 0, kAssetLanguage = 0, kPlatform = 2;
  // A code of 0 is success and leads on to PreLoad; another one ends this start with the message
  // that came along.
  Login::Instance()->GetUrl(Connection::Http::Send,
                            {this, [this](int code, auto& message) { code ? askAgain(message) : PreLoad(); }},
                            BuildTime::BUILD_VERSION, kServerLanguage, kAssetLanguage, kPlatform);
}

void Scene::PreLoad() {
  Connection::Http::Request(HttpRequest::Home::PreLoadRequest::Create(Login::Account()),
                            {this, [](auto& reply, int, auto& message) {
                               // A missing reply is what counts as failure here; the code isn't
                               // looked at. The addresses and the switch are stored before the
                               // title is entered, so it finds them set.
                               if (!reply) return askAgain(message);
                               Context::data().basedata()->mergeUrl(reply->url);
                               Context::isYelkEnable = reply->is_yelk_enable;
                               enterTitle();
                             }});
}

// There is nothing to fade out.
void Scene::enterTitle() {
  // The fade may not exist yet, hence the test.
  if (auto fade = Transition::Manager::Get(Transition::TYPE::FADE).as<Transition::Fade>()) fade->Close();
  auto change = QRVFW::Scene::Attribute::NoReturn();
  change->currentEndAnim = false;
  Scenes::ChangeSceneAttribute("Title", std::move(change));
}

// Nothing is on the screen yet, so a start that can't go on says why and offers to begin again.
void Scene::askAgain(const std::string& message) {
  // An empty message is replaced by a general one, so the dialog has something to say. Closing it
  // repeats the whole start, not just the failed step: when PreLoad fails, the server's address is
  // asked for again too.
  platform::Log::error(message);
  Dialog::Open({.msg = message.empty() ? "サーバーに接続できませんでした" : message,
                .size = Dialog::Size::S,
                .closed = platform::Callback<int>::always([](int) { ReBoot(); }),
                .buttons = Dialog::Button::Retry()});
}

// Whichever way the dialog closes, the game quits, so the start goes no further than this.
void Scene::tellProblem() {
  Dialog::Open({.msg = Problem,
                .size = Dialog::Size::S,
                .closed = platform::Callback<int>::always([](int) { platform::Loop::quit(); }),
                .buttons = Dialog::Button::OK()});
}

void Scene::OnDestroyScene() {
  QRVFW::uGUI::Manager::ClearGroup("Init");
  Loader::UnloadUnusedAsset(1);
}

void Scene::ReBoot() {
  // The number goes up before the clearing, so whatever the lines below set off already belongs to
  // an earlier start. A rest download begun under number 0, for example, finds 1 at its next
  // comparison and stops.
  ++number_;
  Yelk::Manager::Instance()->GUID.clear();
  Tutorial::GuideSystem::Manager::Dispose();
  EndMiniGame();
  Loader::Abort();
  Loader::Initialize();
  Loader::UnloadUnusedAsset(1);
  QRVFW::Ab::Manager::Clear();
  // The requests are dropped before the indicator is, so none of them is left waiting for it.
  Http::Clear();
  Common::UI::Indicator::Dispose();  // for the requests that were dropped
  QRVFW::uGUI::Manager::ClearGroup(QRVFW::uGUI::Manager::DefaultGroupName);
  Context::data().Clear();
  CardData::DataClear();
  CharaData::DataClear();
  CharaSkillData::DataClear();
  ItemData::DataClear();
  LinkSkillData::DataClear();
  EndsWithStart::endAll();
  Scenes::ModeReset();
  // The change is asked for last, when the data of the earlier start has been cleared, so the new
  // start can't pick up any of it.
  Scenes::ChangeSceneNoReturn("Init");
}

}  // namespace Vexa::Scenes::Init
