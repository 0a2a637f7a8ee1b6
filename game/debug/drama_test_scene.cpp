/*
 * Plays stories and effects for testing, outside the normal course of the game. The scene moves
 * between three states: Load, Select with the browser, and Drama, which returns to Select when the
 * story ends. If the game was started right here, Load first logs in and fetches the asset
 * catalogue; otherwise it goes straight on to Select. An error during the login leads back to
 * Init.
 */
#include "game/debug/drama_test_scene.h"

#include "framework/account/login_manager.h"
#include "framework/account/master_records.h"
#include "framework/assets/manager.h"
#include "framework/core/build_info.h"
#include "framework/core/settings.h"
#include "framework/http/connection.h"
#include "framework/http/manager.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/debug/effect_viewer.h"
#include "game/debug/story_browser.h"
#include "game/story/player/script_controller.h"
#include "game/story/script/script_parser.h"

KNOWN(Vexa::Scenes::DramaTest::Scene)

namespace Vexa::Scenes::DramaTest {

using QRVFW::Common::Settings;
using Assets = QRVFW::Ab::Manager;
using Http = QRVFW::Http::Manager;
using Login = QRVFW::Login::Manager;

void Scene::OnStartScene() {
  // Only the first call starts the loading; a later one leaves the state alone.
  if (!std::exchange(isStarted, true)) mode_.set(State::Load);
}

void Scene::Load_Init() {
  view_ = QRVFW::uGUI::Manager::Create("Prefabs/Scenes/Drama/UI/DramaTest", {.group = GroupName});
  Util::Sound::Player::BgmStop(true);
  // Assets that aren't initialized mean that no other scene has logged in before. The answer is
  // kept, as it also decides where the back button leads.
  isFirstScene = !Assets::Initialized();
  if (isFirstScene)
    logIn();
  else
    mode_.set(State::Select);
}

void Scene::Select_Init() {
  view_->setActive(true);
  // This state is entered again after each story. The view is shown again, but the browser and its
  // callbacks must be added only once.
  if (browser_) return;
  browser_ = view_->add<DebugAdvViewer>();
  browser_->onClickStartDrama = {this, [this](bool isEffect) {
                                   // Set before the change of state, because Drama_Init reads it.
                                   isEffectMode = isEffect;
                                   mode_.set(State::Drama);
                                 }};
  browser_->onClickBackScene = {
      this, [this] { QRVFW::Scene::Manager::ChangeSceneNoReturn(isFirstScene ? "Init" : "Home"); }};
}

void Scene::OnBackScene() {
  // During a story the view is switched off, and going back must not move the browser behind it.
  if (browser_ && browser_->isActive()) browser_->Back();
}

// ---------------------------------------------------------------- a game that begins here

// Nobody has been at the title: the stories come from the server, and speak to the player by name.
void Scene::logIn() {
  constexpr int kServerLanguage = 0, kAssetLanguage = 0, kPlatform = 2;
  Http::DefaultEncryptKey = Settings::get("default_key");
  Http::AccountEncryptKey = Settings::get("account_placeholder");
  QRVFW::Http::Connection::EncryptPad = Settings::get("key_pad");
  auto user = std::make_shared<::HttpRequest::User::SvUser>();
  user->last_name = "汐見";
  user->first_name = "渚";
  user->nick_name = "プロデューサー";
  Context::data().userdata().userData = user;

  // The bool is ignored: a code of 0 means success, and any other one ends the attempt.
  platform::Callback<bool, int, const std::string&> loggedIn{
      this, [this](bool, int code, auto& message) { code ? beginAgain(message) : fetchCatalogue(); }};
  // The steps depend on each other: GetUrl, then Login, then the catalogue, and only then Select.
  Login::Instance()->GetUrl(Connection::Http::Send,
                            {this,
                             [this, loggedIn](int code, auto& message) {
                               if (code) return beginAgain(message);
                               Login::Instance()->Login(loggedIn, Settings::get("digest_salt"));
                             }},
                            BuildTime::BUILD_VERSION, kServerLanguage, kAssetLanguage, kPlatform);
}

void Scene::fetchCatalogue() {
  Assets::LoadInitializeData(
      true, false, {this, [this] { mode_.set(State::Select); }},
      platform::Callback<const std::string&, const QRVFW::Ab::Exception&>::always(
          [](auto& path, auto& error) { platform::Log::error(path + ": " + error.what()); }));
}

void Scene::beginAgain(const std::string& message) {
  platform::Log::error(message);
  QRVFW::Scene::Manager::ChangeSceneNoReturn("Init");
}

// ---------------------------------------------------------------- the story

namespace {

// As if a reader had been everywhere: all answers and routes can be taken.
auto everyWay(const std::string& script) {
  auto read = std::make_shared<::HttpRequest::Story::SvStoryMainBlockSelect>();
  for (auto& block : Drama::ScriptParser::ParseTSV(script).sceneData)
    for (auto& line : block)
      for (std::size_t cell = 1; cell < line.size() && (line.is("choicetext") || line.is("switch")); ++cell)
        if (auto id = line.integer(cell)) read->switch_list.push_back(*id), read->choice_list.push_back(*id);
  return read;
}

}  // namespace

// The controller gets its callback, event data and choices before AwakeStoryScene, and the script
// comes last.
void Scene::Drama_Init() {
  view_->setActive(false);
  dramaScriptController =
      QRVFW::uGUI::Manager::Create<Drama::ScriptController>("Prefabs/Scenes/Drama/DramaScene");
  goMainScene = &dramaScriptController->node();
  goMainScene->setActive(false);
  dramaScriptController->SetSceneEndCallback({this, [this] { DramaSceneEnd(); }});
  dramaScriptController->SetEventData(std::make_shared<QRVFW::HttpRequest::Vexa::CalendarEvent>());
  // The server isn't told anything, and the menu has a way out.
  dramaScriptController->isStoryMode = true;
  // Needs the browser even when script_filename names the story, so Select must have run before.
  dramaScriptController->storyBlockSelect = everyWay(browser_->script_data);
  dramaScriptController->AwakeStoryScene();
  // A file name goes first, then the text picked in the browser; the effect mode plays blank lines
  // instead.
  if (!script_filename.empty()) return dramaScriptController->LoadScript(script_filename);
  if (!isEffectMode) return dramaScriptController->SetLoadAsset(browser_->script_data);
  constexpr int kEmptyLines = 90;  // taps until it ends
  dramaScriptController->SetLoadAsset(std::string(kEmptyLines, '\n'));
  // Added to the story's own node, so that it goes when the story is removed.
  goMainScene->add<DebugEffectViewer>();
}

void Scene::DramaSceneEnd() {
  dramaScriptController->SetEnd();
  goMainScene->remove();
  // Select_Init then shows the view again, with the browser as it was left.
  mode_.set(State::Select);
}

void Scene::OnDestroyScene() {
  // The story was created without the group, so ClearGroup can't be relied on to remove it.
  if (goMainScene) goMainScene->remove();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  // Comes last, when the story and the view have let go of their assets.
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::DramaTest
