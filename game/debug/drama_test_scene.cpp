#include "game/debug/drama_test_scene.h"

#include <set>

#include "framework/account/master_records.h"
#include "framework/core/settings.h"
#include "framework/http/manager.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/debug/effect_viewer.h"
#include "game/story/player/script_controller.h"
#include "platform/files/folders.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/text.h"

KNOWN(Vexa::Scenes::DramaTest::Scene)
KNOWN(Vexa::Scenes::DramaTest::UI::View)

namespace Vexa::Scenes::DramaTest {

namespace fs = std::filesystem;

// ---------------------------------------------------------------- the list

void UI::View::show(const std::string& folder) {
  for (auto* old : std::vector(list->children())) old->remove();
  if (folder == kScripts) {
    add("Back", {this, [this] { onClickBackScene(); }});
    add("EffectMode", {this, [this] { onClickEffectViewer(); }});
  } else {
    add("..", {this, [this] { show(kScripts); }});
  }
  std::error_code error;
  std::set<fs::path> files;
  for (auto& file : fs::directory_iterator(platform::Folders::content() / folder, error))
    files.insert(file.path());
  for (auto& file : files) {
    std::string path = folder + "/" + file.filename().string();
    if (fs::is_directory(file))
      add(file.filename(), {this, [this, path] { show(path); }});
    else if (file.extension() == ".txt")
      add(file.stem(), {this, [this, path] { onClickStartDrama(path); }});
  }
}

void UI::View::add(const std::string& name, platform::Callback<> pressed) {
  auto button = platform::Node::copy(entry, list);
  button->setActive(true);
  button->find("txt")->component<platform::Text>()->setText(name);
  button->component<platform::Button>()->onClick().add(std::move(pressed));
}

// ---------------------------------------------------------------- the scene

void Scene::OnStartScene() {
  if (!std::exchange(isStarted, true)) mode_.set(State::Load);
}

void Scene::Load_Init() {
  view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/Drama/UI/DramaTest", {.group = GroupName});
  if (!QRVFW::Ab::Manager::Initialized()) fetchCatalogue();
  view_->onClickStartDrama = {this, [this](const std::string& file) {
                                script_filename = file;
                                isEffectMode = false;
                                mode_.set(State::Drama);
                              }};
  view_->onClickEffectViewer = {this, [this] {
                                  isEffectMode = true;
                                  mode_.set(State::Drama);
                                }};
  view_->onClickBackScene = {this, [] { QRVFW::Scene::Manager::ChangeSceneNoReturn("Home"); }};
  Util::Sound::Player::BgmStop(true);
  // The scripts speak to the player by name.
  auto& user = Context::data().userdata().userData;
  if (user) return;
  user = std::make_shared<::HttpRequest::User::SvUser>();
  user->last_name = "汐見";
  user->first_name = "渚";
  user->nick_name = "プロデューサー";
}

// What stories show is loaded as in a game, but nobody has to log in for it.
void Scene::fetchCatalogue() {
  using Assets = QRVFW::Ab::Manager;
  view_->node().setActive(false);
  QRVFW::Ab::Location::Initialize(QRVFW::Http::Manager::ServerRoot("root") + "assets/",
                                  QRVFW::Common::Settings::get("asset_version"), QRVFW::Ab::Language::ja);
  Assets::LoadInitializeData(
      true, false, {this, [this] { mode_.set(State::Select); }},
      platform::Callback<const std::string&, const QRVFW::Ab::Exception&>::always(
          [](auto& path, auto& error) { platform::Log::error(path + ": " + error.what()); }));
}

void Scene::Drama_Init() {
  view_->node().setActive(false);
  // The day counts as told, so the story asks no server.
  Training::Event::HandOver::eventEndResponse =
      std::make_shared<::HttpRequest::Adv::ChapterEventEndResponse>();
  dramaScriptController =
      QRVFW::uGUI::Manager::Create<Drama::ScriptController>("Prefabs/Scenes/Drama/DramaScene");
  goMainScene = &dramaScriptController->node();
  goMainScene->setActive(false);
  dramaScriptController->EnableMenuBtn(true);
  dramaScriptController->SetSceneEndCallback({this, [this] { DramaSceneEnd(); }});
  dramaScriptController->SetEventData(std::make_shared<QRVFW::HttpRequest::Vexa::CalendarEvent>());
  dramaScriptController->AwakeStoryScene();
  if (!isEffectMode) return dramaScriptController->LoadScript(script_filename);
  constexpr int kEmptyLines = 90;  // taps until it ends
  dramaScriptController->SetLoadAsset(std::string(kEmptyLines, '\n'));
  goMainScene->add<DebugEffectViewer>();
}

void Scene::DramaSceneEnd() {
  dramaScriptController->SetEnd();
  goMainScene->remove();
  mode_.set(State::Select);
}

void Scene::OnDestroyScene() {
  if (goMainScene) goMainScene->remove();
  Training::Event::HandOver::Clear();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::DramaTest
