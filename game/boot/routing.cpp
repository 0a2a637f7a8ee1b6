#include "framework/assets/manager.h"
#include "framework/core/time.h"
#include "framework/services/fox_util.h"
#include "framework/sound/se_player.h"
#include "game/api/player/home.h"
#include "game/boot/asset_download.h"
#include "game/boot/init_scene.h"
#include "game/boot/title_scene.h"
#include "game/common/loader.h"
#include "game/data/connection.h"
#include "game/guide/tutorial.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/dialog_scene.h"

// The way from the title to the first screen. It goes on when the title has gone.

namespace Vexa::Scenes::Title {

using HttpRequest::Home::GetHomeInfoRequest;
using Loader = Util::Loader::Manager;
using QRVFW::Scene::Manager;
using Time = QRVFW::Common::Time::Manager;
using Tutorial = Scenes::Tutorial::Manager;
template <class... Args>
using Callback = platform::Callback<Args...>;

namespace {

void openCatalogue();

void askCatalogueAgain(const std::string& path, const QRVFW::Ab::Exception& error) {
  platform::Log::error("the catalogue of the assets: " + path + ": " + error.what());
  Manager::AddScene("Dialog",
                    Dialog::Argument{.msg = std::string("ファイルデータダウンロードエラー\n") + error.what(),
                                     .size = Dialog::Size::S,
                                     .closed = Callback<int>::always([](int button) {
                                       button == 0 ? openCatalogue() : Init::Scene::ReBoot();
                                     }),
                                     .buttons = Dialog::Button::RetryTitle()});
}

// The tutorial goes on where the player left it.
void enterTutorial() {
  float asked = Time::realtimeSinceLaunch();
  Connection::Http::Request(
      GetHomeInfoRequest::Create(),
      Callback<const std::shared_ptr<GetHomeInfoRequest::ReplyRecord>&, int, const std::string&>::always(
          [asked](auto& reply, int, auto&) {
            if (!reply) return Init::Scene::ReBoot();
            Time::AddResponseTime(reply->server_time, Time::realtimeSinceLaunch() - asked);
            Common::UI::Header::Manager::SetHeadStatus(reply->head);
            Common::UI::Footer::Manager::SetFootStatus(reply->foot);
            Tutorial::ChangeNextTutorialScene(true);
          }));
}

void CheckAndChangeNextScene() {
  QRVFW::CRI::Sound::SE::Player::AddCueSheet("se_minigame");
  if (!Tutorial::ChangeNextTutorialScene(false)) return Manager::ChangeSceneNoReturn("Home");
  if (Tutorial::NowTutorialID == QRVFW::Server::TutorialFlagDef::STEP_NAMEENTRY) {
    enterTutorial();
    FoxUtil::setUserInfo();
    return FoxUtil::trackEvent({.name = "Talvinn!_Android_チュートリ開始", .id = 2});
  }
  Manager::AddScene("Dialog", Dialog::Argument{.msg = "チュートリアルを再開します",
                                               .size = Dialog::Size::S,
                                               .closed = Callback<int>::always([](int) { enterTutorial(); }),
                                               .buttons = Dialog::Button::OK()});
}

void downloadFirst() {
  using Download = AssetDownload::Scene;
  Loader::is_ab_manager_initialized = true;
  bool isTutorial = Tutorial::ChangeNextTutorialScene(false);
  Download::ActNextScene = Callback<>::always([] { CheckAndChangeNextScene(); });
  Download::NextSceneName.clear();
  Download::FirstDownload = true;
  Download::OpenCheckDialg = true;
  Download::SetDownloadTag("first_load");
  if (!isTutorial) Download::SetDownloadTag("init_load");
  Manager::ChangeSceneNoReturn("AssetDownload");
}

void openCatalogue() {
  Loader::is_ab_manager_initialized = false;
  // It is also said to be complete after an error, and when the game has begun anew meanwhile.
  auto failed = std::make_shared<bool>(false);
  int start = Init::Scene::Number();
  QRVFW::Ab::Manager::LoadInitializeData(
      true, false, Callback<>::always([failed, start] {
        if (!*failed && start == Init::Scene::Number()) downloadFirst();
      }),
      Callback<const std::string&, const QRVFW::Ab::Exception&>::always([failed](auto& path, auto& error) {
        *failed = true;
        askCatalogueAgain(path, error);
      }));
}

}  // namespace

void ChangeAssetDownloadScene() { openCatalogue(); }

}  // namespace Vexa::Scenes::Title
