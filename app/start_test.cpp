#include <gtest/gtest.h>

#include <fstream>

#include "app/driver.h"
#include "framework/http/manager.h"
#include "framework/scene/manager.h"
#include "game/boot/init_scene.h"
#include "game/data/context.h"
#include "game/ui/window/text_window.h"
#include "platform/core/core.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/input/input_feed.h"
#include "platform/net/http_client.h"
#include "platform/render/bitmap.h"
#include "platform/render/window.h"
#include "platform/templates/templates.h"
#include "platform/ui/look.h"
#include "server/game_server.h"
#include "server/route.h"

namespace {

using QRVFW::Scene::Manager;
namespace fs = std::filesystem;

// The whole game on a new device, with a server that can be made to fail.
class StartTest : public testing::Test {
 protected:
  StartTest() : folder_(fs::temp_directory_path() / ("start_test_" + std::to_string(getpid()))) {
    fs::remove_all(folder_);
    fs::create_directories(folder_);
    fs::create_directory_symlink(fs::absolute(platform::Folders::content() / "bundles"), assets());
    for (auto& [path, route] : server::routes())
      route.answer = [this, path = path, own = own_[path] = route.answer](auto& fields, auto& caller) {
        if (path == fault().path) return failure();
        return own(fields, caller);
      };
    platform::Loop::reset();
    platform::Clock::stepReal(true);
    EXPECT_TRUE(platform::Window::openHeadless());
    platform::Window::setDrawing(false);
    platform::Look::read();
    server_ = std::make_unique<server::GameServer>(folder_ / "server", assets());
    platform::HttpClient::trust(server_->authority());
    QRVFW::Http::Manager::SetServerRoot("root", server_->url());
  }
  ~StartTest() override {
    switchOff();
    platform::HttpClient::trust({});
    server_.reset();
    for (auto& [path, route] : server::routes()) route.answer = own_[path];
    fs::remove_all(folder_);
  }

  void switchOn() {
    platform::Folders::setData(device());
    Vexa::Context::firstScene = "Init";
    platform::Templates::create("Boot");
  }
  static void switchOff() {
    platform::Tree::quit();
    platform::Loop::reset();
    platform::HttpClient::clearCookies();
  }
  static void frame() {
    platform::Outside::waitForWork(1 / 30.);
    platform::Loop::frame(1 / 30.f);
  }
  static std::string scene() {
    auto current = Manager::CurrentScene();
    return current ? current->sceneId->text() : "";
  }
  static bool isIn(const std::string& id) {
    return scene() == id && !Manager::NextScene() && !Manager::NextAddScene();
  }

  // Plays until the scene has come or an object can be seen that is to be left to the test.
  // A newcomer's way, with all that may have to be tapped on it.
  bool plays(const std::string& until, const std::string& stopAt = {}) {
    for (int i = 0; i < 3000; ++i, frame()) {
      if (!stopAt.empty() && Driver::tappable(stopAt)) return true;
      if (!until.empty() && isIn(until)) return true;
      for (const char* what : {"picture", "text:はじめから", "text:同意する", "text:開始"})
        if (auto point = Driver::tappable(what)) {
          platform::InputFeed::tap(*point);
          for (int j = 0; j < 4; ++j) frame();
        }
    }
    ADD_FAILURE() << "stuck in the scene " << scene() << " on the way to " << until << stopAt;
    fs::create_directories("build/pictures");
    platform::Window::picture()->write("build/pictures/start_failed.png");
    return false;
  }
  bool taps(const std::string& what) {
    if (!plays({}, what)) return false;
    platform::InputFeed::tap(*Driver::tappable(what));
    for (int j = 0; j < 4; ++j) frame();
    return true;
  }

  // From now on the server has no answer for this request, or only a code. None for "".
  struct Fault {
    std::string path;
    int code = 0;
  };
  void breakRequest(Fault fault) {
    std::lock_guard lock(mutex_);
    fault_ = std::move(fault);
  }

  fs::path assets() const { return folder_ / "assets"; }
  fs::path device() const { return folder_ / "device"; }

 private:
  Fault fault() {
    std::lock_guard lock(mutex_);
    return fault_;
  }
  std::string failure() {
    QRVFW::Http::Response reply;
    reply.res_code = fault().code;
    if (reply.res_code == 0) throw server::Unavailable();
    return "{" + server::commonMembers(reply) + "}";
  }

  fs::path folder_;
  std::map<std::string, decltype(server::Route::answer)> own_;
  std::mutex mutex_;  // guards what the server's thread sees
  Fault fault_;
  std::unique_ptr<server::GameServer> server_;
};

TEST_F(StartTest, AsksAgainWhereverTheServerIsSilent) {
  struct {
    const char* path;
    bool isNewDevice = false;
    int code = 0;  // that the screens must react to themselves
  } const requests[] = {{"common/GetUrl.do"},  {"PreLoad.do"},         {"RegistAccount.do", true}, {"Login.do"},
                        {"GetBaseData.do", true}, {"CharacterList.do"}, {"CardList.do"},            {"ItemList.do"},
                        {"UserData.do"},       {"TutorialStatus.do"},  {"Home.do"},
                        {"common/GetUrl.do", false, 104}, {"PreLoad.do", false, 104},
                        {"RegistAccount.do", true, 104}, {"Login.do", false, 104},
                        {"GetBaseData.do", true, 104}, {"CardList.do", false, 104}, {"TutorialStatus.do", false, 104}};
  bool beginsAgain = false;  // every other time
  for (auto& [path, isNewDevice, code] : requests) {
    SCOPED_TRACE(path);
    if (isNewDevice) fs::remove_all(device());
    breakRequest({path, code});
    switchOn();
    ASSERT_TRUE(taps("text:リトライ"));
    ASSERT_TRUE(plays({}, "text:リトライ"));
    breakRequest({});
    beginsAgain = !beginsAgain && Driver::tappable("text:タイトルへ");
    ASSERT_TRUE(taps(beginsAgain ? "text:タイトルへ" : "text:リトライ"));
    ASSERT_TRUE(plays("Home"));
    switchOff();
  }
}

TEST_F(StartTest, SaysWhenTheServiceHasEndedOrTheGameIsTooOld) {
  breakRequest({"common/GetUrl.do", -8});
  switchOn();
  EXPECT_TRUE(plays({}, "text:ストアへ"));
  switchOff();

  breakRequest({"Login.do", 10035});
  switchOn();
  EXPECT_TRUE(plays("Closed"));
}

TEST_F(StartTest, FetchesAgainWhatIsDamagedOnTheDevice) {
  switchOn();
  ASSERT_TRUE(plays("Home"));
  switchOff();

  std::map<fs::path, std::string> kept;
  for (const char* folder : {"cache", "files/.AssetBundle"})
    for (auto& entry : fs::recursive_directory_iterator(device() / folder))
      if (entry.is_regular_file() && entry.path().filename() != "hash_file.txt") kept[entry.path()] = platform::Files::read(entry.path()).value();
  ASSERT_GT(kept.size(), 50u);
  std::ofstream(device() / "files/.AssetBundle/hash_file.txt") << "?";
  for (auto& [file, bytes] : kept) std::ofstream(file, std::ios::binary) << bytes.substr(0, bytes.size() / 2) << "?";
  switchOn();
  ASSERT_TRUE(plays("Home"));
  for (auto& [file, bytes] : kept) EXPECT_EQ(platform::Files::read(file).value_or(""), bytes) << file;
}

TEST_F(StartTest, GoesOnWithTheDownloadWhereItFailed) {
  fs::path offered = fs::read_symlink(assets()), store = device() / "files/.AssetBundle/assets";
  auto offer = [&](bool on) { on ? fs::create_directory_symlink(offered, assets()) : void(fs::remove(assets())); };
  offer(false);
  switchOn();
  ASSERT_TRUE(plays("Home", "text:リトライ")) << "no catalogue";
  offer(true);
  ASSERT_TRUE(taps("text:リトライ"));

  ASSERT_TRUE(plays({}, "text:開始"));
  offer(false);
  ASSERT_TRUE(taps("text:開始"));
  ASSERT_TRUE(plays("Home", "text:リトライ")) << "no files";
  EXPECT_NE(scene(), "Home");
  offer(true);

  fs::remove_all(store);
  std::ofstream(store) << "no file can be written below this";
  ASSERT_TRUE(taps("text:リトライ"));
  ASSERT_TRUE(plays("Home", "text:リトライ")) << "no room";
  EXPECT_NE(scene(), "Home");
  fs::remove(store);
  ASSERT_TRUE(taps("text:リトライ"));
  ASSERT_TRUE(plays("Home"));
}

// From every moment of the start, and from the home screen. What the earlier start has asked for may still come.
TEST_F(StartTest, BeginsAgainFromAnywhere) {
  switchOn();
  ASSERT_TRUE(taps("text:開始"));
  for (int i = 0; i < 60; ++i) frame();
  ASSERT_TRUE(isIn("AssetDownload"));
  Vexa::Scenes::Init::Scene::ReBoot();
  ASSERT_TRUE(plays("Home"));
  std::size_t objects = 0;
  for (int length = 1; length < 120; length += 4) {
    SCOPED_TRACE(length);
    Vexa::Scenes::Init::Scene::ReBoot();
    for (int i = 0; i < length; ++i) {
      frame();
      if (auto picture = Driver::tappable("picture")) platform::InputFeed::tap(*picture);
    }
    Vexa::Scenes::Init::Scene::ReBoot();
    std::string way;
    for (int i = 0; i < 60; ++i, frame())
      if (!way.ends_with(scene() + " ")) way += scene() + " ";
    EXPECT_TRUE(way.ends_with("Init Title ")) << way;
    if (length % 3 != 0) continue;
    ASSERT_TRUE(plays("Home"));
    for (int i = 0; i < 60; ++i) frame();
    if (objects == 0) objects = platform::Tree::count();
    EXPECT_LE(platform::Tree::count(), objects + 20);
  }
}

TEST_F(StartTest, TheBackKeyAsksWhetherToLeaveWhereverThePictureCanBeTapped) {
  auto asks = [] {
    for (int i = 0; i < 40; ++i) frame();
    platform::InputFeed::escape(true);
    frame();
    platform::InputFeed::escape(false);
    for (int i = 0; i < 40; ++i) frame();
    return Driver::tappable("text:キャンセル").has_value();
  };
  switchOn();
  ASSERT_TRUE(plays("Title"));
  EXPECT_TRUE(asks());
  ASSERT_TRUE(taps("text:キャンセル"));
  for (int i = 0; i < 40; ++i) frame();
  platform::InputFeed::tap(*Driver::tappable("picture"));
  EXPECT_FALSE(asks());
  EXPECT_TRUE(Driver::tappable("text:はじめから"));
}

TEST_F(StartTest, WindowsLeaveNothingBehind) {
  switchOn();
  ASSERT_TRUE(plays("Home"));
  ASSERT_TRUE(taps("text:閉じる"));  // the page of the day
  for (int i = 0; i < 60; ++i) frame();
  std::size_t objects = platform::Tree::count();
  for (int i = 0; i < 1000; ++i) {
    auto window = Vexa::Common::UI::TextWindow::View::Create("お知らせ", "今日も一日がんばりましょう。");
    if (i % 2) frame();
    window->Dispose();
    frame();
  }
  for (int i = 0; i < 30; ++i) frame();
  EXPECT_EQ(platform::Tree::count(), objects);
  EXPECT_TRUE(Driver::tappable("Menu1/button")) << "touches are still locked";
}

}  // namespace
