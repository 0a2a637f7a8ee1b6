/*
 * Leads from the title to the tutorial or to Home. Prepare begins to load the catalogue at once,
 * and Go says that the player wants to go on; the next step runs when both have happened, in
 * whichever order. After a good load that step is downloadFirst, which passes through the download
 * scene if something is missing and ends in CheckAndChangeNextScene; after a failure it is
 * askAgain. The callbacks hold the WayOn themselves, so it outlives the title.
 */
#include "framework/assets/manager.h"
#include "framework/core/time.h"
#include "framework/services/fox_util.h"
#include "framework/sound/se_player.h"
#include "game/api/player/home.h"
#include "game/boot/asset_download.h"
#include "game/boot/init_scene.h"
#include "game/boot/rest_download.h"
#include "game/boot/title_scene.h"
#include "game/common/loader.h"
#include "game/common/settings.h"
#include "game/data/connection.h"
#include "game/data/tutorial.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/dialog_scene.h"

// The way from the title to the first screen. It may go on when the title has gone.

namespace Vexa::Scenes::Title {

using HttpRequest::Home::GetHomeInfoRequest;
using Loader = Util::Loader::Manager;
using QRVFW::Scene::Manager;
using Time = QRVFW::Common::Time::Manager;
using Tutorial = Scenes::Tutorial::Manager;
template <class... Args>
using Callback = platform::Callback<Args...>;

namespace {

// The tutorial goes on where the player left it.
void enterTutorial() {
  // Taken before the request, so the time of the round trip goes along with the server's time:
  // asked at 12.0 and answered at 12.5, it is half a second.
  float asked = Time::realtimeSinceLaunch();
  Connection::Http::Request(
      GetHomeInfoRequest::Create(),
      Callback<const std::shared_ptr<GetHomeInfoRequest::ReplyRecord>&, int, const std::string&>::always(
          [asked](auto& reply, int, auto&) {
            // Without the reply there is nothing to fill header and footer with, so the game
            // starts anew.
            if (!reply) return Init::Scene::ReBoot();
            Time::AddResponseTime(reply->server_time, Time::realtimeSinceLaunch() - asked);
            Common::UI::Header::Manager::SetHeadStatus(reply->head);
            Common::UI::Footer::Manager::SetFootStatus(reply->foot);
            Tutorial::ChangeNextTutorialScene(true);
          }));
}

void CheckAndChangeNextScene() {
  QRVFW::CRI::Sound::SE::Player::AddCueSheet("se_minigame");
  // With false the call is used as a question. A no means that no tutorial is left, and the player
  // goes to Home.
  if (!Tutorial::ChangeNextTutorialScene(false)) return Manager::ChangeSceneNoReturn("Home");
  // Only players in the tutorial get here. For the others downloadFirst has already asked for
  // "init_load" in full.
  RestDownload::Begin();
  // At the name entry the tutorial has just begun, so it opens without the dialog about resuming
  // that the later steps get.
  if (Tutorial::NowTutorialID == QRVFW::Server::TutorialFlagDef::STEP_NAMEENTRY) {
    enterTutorial();
    FoxUtil::setUserInfo();
    return FoxUtil::trackEvent({.name = "Talvinn!_Android_チュートリ開始", .id = 2});
  }
  Dialog::Open({.msg = "チュートリアルを再開します",
                .size = Dialog::Size::S,
                .closed = Callback<int>::always([](int) { enterTutorial(); }),
                .buttons = Dialog::Button::OK()});
}

// As the player has chosen in the options. They come again when somebody speaks.
void clearVoices() {
  using Store = QRVFW::Ab::Manager;
  if (Util::UserSetting::Manager::AutoVoiceClear)
    Store::RemoveCacheFile(Store::GetDataCategory({"voice_adv", "voice_mg", "voice_system"}));
}

// What the first screens need.
void downloadFirst() {
  using Download = AssetDownload::Scene;
  // fetchCatalogue has set this to false; the catalogue is there now.
  Loader::is_ab_manager_initialized = true;
  clearVoices();
  // A player in the tutorial waits for the first tag alone, and the other one follows during play.
  // Without a tutorial both are fetched now.
  std::vector<std::string> tags{"first_load"};
  if (!Tutorial::ChangeNextTutorialScene(false)) tags.push_back("init_load");
  auto isMissing = [](const std::string& tag) {
    // Entries without save don't count, so they alone don't lead to the download scene.
    return std::ranges::any_of(Loader::CheckDownloadAsset("", tag), [](auto& entry) { return entry->save; });
  };
  if (std::ranges::none_of(tags, isMissing)) return CheckAndChangeNextScene();
  // These are static and may still hold the values of another download, so they are set anew. The
  // name is empty because the callback changes the scene itself.
  Download::ActNextScene = Callback<>::always([] { CheckAndChangeNextScene(); });
  Download::NextSceneName.clear();
  Download::FirstDownload = true;
  Download::OpenCheckDialg = true;
  // With two tags the sum is 0 and the usual question stays. With one, the text names the size of
  // the rest, while {0} is left for the scene to fill with what it downloads now.
  if (std::int64_t rest = tags.size() == 1 ? RestDownload::Size() : 0)
    Download::Question = "ゲームを始めるために\n{0}のデータを\nダウンロードする必要があります。\n\n残りの" +
                         Loader::ByteToString(rest) + "は、遊んでいる間に届きます。\nよろしいですか？";
  for (auto& tag : tags) Download::SetDownloadTag(tag);
  Manager::ChangeSceneNoReturn("AssetDownload");
}

}  // namespace

std::shared_ptr<WayOn> WayOn::Prepare() {
  auto way = std::make_shared<WayOn>();
  // The object has to know itself before fetchCatalogue, which takes its owning pointer from here.
  way->self_ = way;
  way->fetchCatalogue();
  return way;
}

void WayOn::Go() {
  mayGo_ = true;
  // The step is taken out before it runs, so it can't run twice, and one that is set meanwhile
  // isn't lost. If there is none yet, mayGo_ makes then() run it later.
  if (auto step = std::exchange(step_, {})) step();
}

// A step that comes before Go waits for it; one that comes after runs at once. mayGo_ stays true,
// so after a retry nobody has to press again.
void WayOn::then(std::function<void()> step) {
  step_ = std::move(step);
  if (mayGo_) Go();
}

void WayOn::fetchCatalogue() {
  Loader::is_ab_manager_initialized = false;
  // It is also said to be complete after an error, and when the game has begun anew meanwhile.
  auto failed = std::make_shared<bool>(false);
  // Remembered for the callback, which drops a catalogue that arrives after a restart.
  int start = Init::Scene::Number();
  auto self = self_.lock();  // the title may have gone when the player tries again
  QRVFW::Ab::Manager::LoadInitializeData(
      true, false, Callback<>::always([=] {
        if (!*failed && start == Init::Scene::Number()) self->then(downloadFirst);
      }),
      Callback<const std::string&, const QRVFW::Ab::Exception&>::always([=](auto& path, auto& error) {
        *failed = true;
        // The step is stored in the object itself, so it holds only a weak pointer; an owning one
        // would keep the object alive for as long as the step is stored.
        self->then([way = self->self_, path, text = std::string(error.what())] {
          way.lock()->askAgain(path, text);
        });
      }));
}

void WayOn::askAgain(const std::string& path, const std::string& error) {
  platform::Log::error("the catalogue of the assets: " + path + ": " + error);
  // The dialog's callback owns the object until the player has answered. Button 0 loads the
  // catalogue again, and another answer restarts the game.
  Dialog::Open({.msg = "ファイルデータダウンロードエラー\n" + error,
                .size = Dialog::Size::S,
                .closed = Callback<int>::always([self = self_.lock()](int button) {
                  button == 0 ? self->fetchCatalogue() : Init::Scene::ReBoot();
                }),
                .buttons = Dialog::Button::RetryTitle()});
}

}  // namespace Vexa::Scenes::Title
