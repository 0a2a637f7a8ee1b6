/*
 * Plays the start of the game over and over while a request, a file on the device or the download
 * is broken, and checks that the player is told and gets through once it is mended. The fixture
 * wraps the answer of each server route, so that breakRequest can spoil one path at a time and an
 * empty fault heals it. The function plays taps its way on until a scene or a button has come, and
 * playsAndTaps then taps that button. Files outlast switchOff, so a later switchOn starts with the
 * account and the data of the one before.
 */
#include <fstream>

#include "app/testing/whole_game.h"
#include "framework/account/login_manager.h"
#include "framework/debug/testing/scripted_gui.h"
#include "framework/ui/manager.h"
#include "game/boot/init_scene.h"
#include "game/boot/server_select.h"
#include "game/home/home_scene.h"
#include "game/ui/window/text_window.h"
#include "platform/files/files.h"
#include "platform/services/billing.h"
#include "server/route.h"

namespace {

namespace fs = std::filesystem;

// A new player's way to the home screen, with a server that can be made to fail.
class StartTest : public WholeGame {
 protected:
  // Keeps each route's answer twice, in own_ for the destructor and in the lambda that takes its
  // place. The lambda looks up the fault once per request, so path and code belong together. Code
  // 0 means no answer at all, while another code, such as 102 for Login.do, gives a reply with the
  // common members and nothing else.
  StartTest() {
    hasDownloads = false;
    for (auto& [path, route] : server::routes())
      route.answer = [this, path = path, own = own_[path] = route.answer](auto& fields, auto& caller) {
        Fault fault = brokenRequest();
        if (path != fault.path) return own(fields, caller);
        if (fault.code == 0) throw server::Unavailable();
        QRVFW::Http::Response reply;
        reply.res_code = fault.code;
        return "{" + server::commonMembers(reply) + "}";
      };
  }
  // The game is ended first, so that it no longer asks while the answers are put back. The routes
  // outlive the fixture, and the wrapped answers point to it.
  ~StartTest() override {
    end();
    for (auto& [path, route] : server::routes()) route.answer = own_[path];
  }

  // Taps whatever leads on, until the scene has come or there is an object that is left to the test.
  static bool plays(const std::string& until, const std::string& stopAt = {}) {
    // The button to stop at is looked for before anything is tapped, so it may be one of those
    // that lead on: with "text:開始" the wait ends while that button is still untouched.
    return waitsFor(until + stopAt, [&] {
      if ((!stopAt.empty() && Driver::tappable(stopAt)) || scene() == until) return true;
      for (const char* what : {"picture", "text:はじめから", "text:同意する", "text:開始"})
        if (Driver::tappable(what)) taps({what});
      return false;
    });
  }
  // No scene is called "none", so only the button can end the wait.
  static bool playsAndTaps(const char* what) { return plays("none", what) && taps({what}); }

  // From now on the server has no answer for this request, or only a code. None for "".
  struct Fault {
    std::string path;
    int code = 0;
  };
  // Replaces the fault before it, so one path at most is broken. It can be called while the game
  // runs.
  void breakRequest(Fault fault) {
    std::lock_guard lock(mutex_);
    fault_ = std::move(fault);
  }

 private:
  Fault brokenRequest() {
    std::lock_guard lock(mutex_);
    return fault_;
  }

  std::map<std::string, decltype(server::Route::answer)> own_;
  std::mutex mutex_;  // guards what the server's thread sees
  Fault fault_;
};

TEST_F(StartTest, AsksAgainWhereverTheServerIsSilent) {
  struct {
    const char* path;
    bool isNewDevice = false;
    int code = 0;  // that the screens must react to themselves
  } const requests[] = {{"common/GetUrl.do"},
                        {"PreLoad.do"},
                        {"RegistAccount.do", true},
                        {"Login.do"},
                        {"GetBaseData.do", true},
                        {"CharacterList.do"},
                        {"CardList.do"},
                        {"ItemList.do"},
                        {"UserData.do"},
                        {"TutorialStatus.do"},
                        {"Home.do"},
                        {"common/GetUrl.do", false, 104},
                        {"PreLoad.do", false, 104},
                        {"RegistAccount.do", true, 104},
                        {"Login.do", false, 104},
                        {"GetBaseData.do", true, 104},
                        {"CardList.do", false, 104},
                        {"TutorialStatus.do", false, 104}};
  bool beginsAgain = false;  // every other time
  for (auto& [path, isNewDevice, code] : requests) {
    SCOPED_TRACE(path);
    // Without files the game has to register and fetch the base data again, which it wouldn't ask
    // for with an account in place.
    if (isNewDevice) fs::remove_all(files());
    breakRequest({path, code});
    switchOn();
    ASSERT_TRUE(playsAndTaps("text:リトライ"));
    // The server is still broken, so the first retry must lead to the same question again. That
    // window also has to be open for the look at its buttons below.
    ASSERT_TRUE(plays("none", "text:リトライ"));
    breakRequest({});
    // Takes the way by the title if the last round didn't and the window offers it. Where it
    // doesn't, the flag stays false and the next round tries again.
    beginsAgain = !beginsAgain && Driver::tappable("text:タイトルへ");
    ASSERT_TRUE(playsAndTaps(beginsAgain ? "text:タイトルへ" : "text:リトライ"));
    ASSERT_TRUE(plays("Home"));
    switchOff();
  }
}

TEST_F(StartTest, SaysWhenTheServiceHasEndedOrTheGameIsTooOld) {
  breakRequest({"common/GetUrl.do", -8});
  switchOn();
  EXPECT_TRUE(plays("none", "text:ストアへ"));
  switchOff();

  breakRequest({"Login.do", 10035});
  switchOn();
  EXPECT_TRUE(plays("Closed"));
}

TEST_F(StartTest, ARefusedAccountCanBeLeft) {
  using Login = QRVFW::Login::Manager;
  switchOn();
  ASSERT_TRUE(plays("Home"));
  std::string refused = Login::Account();
  switchOff();

  breakRequest({"Login.do", 102});
  switchOn();
  ASSERT_TRUE(playsAndTaps("text:タイトルへ"));
  breakRequest({});
  // The server is well again, yet the game asks once more. Retry isn't among the buttons that
  // plays taps by itself, so the way home leads over a new account.
  ASSERT_TRUE(plays("none", "text:リトライ"));
  ASSERT_TRUE(plays("Home"));  // by "はじめから"
  EXPECT_NE(Login::Account(), refused);
  // The refused account is no longer in use, but its name must still be found in the file.
  EXPECT_NE(platform::Files::read(files() / "files/preferences")->find(refused), std::string::npos);
}

// From a game that runs, by the developers' menu. A server that isn't there can be left again.
TEST_F(StartTest, DevelopersChooseAnotherServer) {
  using QRVFW::Http::Manager;
  hasDownloads = true;
  switchOn();
  ASSERT_TRUE(plays("Home"));
  std::string right = Manager::ServerRoot("root");
  // First an address where nobody answers, then the right one. The second round begins at the
  // refusal, so the menu has to work from there too.
  for (std::string url : {std::string("https://127.0.0.1:9/"), right}) {
    QRVFW::Common::ScriptedGui gui;
    platform::InputFeed::middleButton();
    for (const char* text : {"ツール", "サーバーを選ぶ"}) {
      // The menu needs a few frames to be drawn before the entry with this text can be pressed.
      frames(3);
      gui.pressed = text;
    }
    ASSERT_TRUE(waitsFor("a choice", [] { return Driver::tappable("text:接続する"); }));
    shot("server_select");
    QRVFW::uGUI::Manager::Root()->componentBelow<Vexa::DebugMenu::DebugServerSelect>()->Url(url);
    ASSERT_TRUE(taps({"text:接続する"}));
    if (url != right) {
      ASSERT_TRUE(waitsFor("a refusal", [] { return Driver::tappable("text:リトライ"); }));
    }
  }
  EXPECT_TRUE(plays("Home"));
}

// Something was paid for, and the server can't credit it now.
TEST_F(StartTest, APurchaseThatIsRefusedAgainAndAgainKeepsNobodyOut) {
  // Looked up anew each time, as the service may be another one after a restart. A store of
  // another kind gives null, which the check below catches.
  auto store = [] { return dynamic_cast<platform::ScriptedStore*>(&platform::BillingService::get()); };
  switchOn();
  ASSERT_TRUE(plays("Home"));
  ASSERT_TRUE(store());
  // The purchase is made in the first round, after the request was broken. The same one must still
  // be pending after all three starts, hence 1 each time, and is credited at the first start with
  // a healthy server.
  for (int code : {0, -2, 50001}) {
    SCOPED_TRACE(code);
    breakRequest({"iap/CompleteIapPurchaseGooglePromo.do", code});
    if (code == 0) store()->detectPurchase("jp.talvinn.promo.lantern");
    switchOff();
    switchOn();
    ASSERT_TRUE(plays("Home"));
    EXPECT_EQ(store()->pendingCount(), 1);
  }
  breakRequest({});
  switchOff();
  switchOn();
  ASSERT_TRUE(plays("Home"));
  EXPECT_EQ(store()->pendingCount(), 0);
}

TEST_F(StartTest, NobodyPlaysOnWhileTheDeviceFailsToKeepTheAccount) {
  fs::path preferences = files() / "files/preferences";
  // Folders in the place of files can neither be read nor written.
  for (const fs::path& inTheWay : {fs::path(preferences.native() + ".new"), preferences}) {
    SCOPED_TRACE(inTheWay);
    // Begins as a new device, then puts a folder where a file belongs, together with the folders
    // above it.
    fs::remove_all(files());
    fs::create_directories(inTheWay);
    switchOn();
    ASSERT_TRUE(plays("Home", "text:リトライ"));
    // The wait above ends at the home screen as well as at the question, so this tells the two
    // apart.
    EXPECT_NE(scene(), "Home");
    // Removes an empty folder only, and throws if the game has put something into it.
    fs::remove(inTheWay);
    ASSERT_TRUE(playsAndTaps("text:リトライ"));
    ASSERT_TRUE(plays("Home"));
    switchOff();
  }
}

TEST_F(StartTest, FetchesAgainWhatIsDamagedOnTheDevice) {
  switchOn();
  ASSERT_TRUE(plays("Home"));
  switchOff();

  std::map<fs::path, std::string> kept;
  for (const char* folder : {"cache", "files/.AssetBundle"})
    for (auto& entry : fs::recursive_directory_iterator(files() / folder))
      if (entry.is_regular_file() && entry.path().filename() != "hash_file.txt")
        kept[entry.path()] = platform::Files::read(entry.path()).value();
  // Guards against a comparison that passes because hardly any files were found.
  ASSERT_GT(kept.size(), 50u);
  std::ofstream(files() / "files/.AssetBundle/hash_file.txt") << "?";
  // A file of 100 bytes keeps its first 50 and gets a question mark. The list of hashes was spoilt
  // too, so it can't vouch for the files either.
  for (auto& [file, bytes] : kept)
    std::ofstream(file, std::ios::binary) << bytes.substr(0, bytes.size() / 2) << "?";
  switchOn();
  ASSERT_TRUE(plays("Home"));
  // A missing file is read as empty and so differs from what was kept, unless that was empty too.
  for (auto& [file, bytes] : kept) EXPECT_EQ(platform::Files::read(file).value_or(""), bytes) << file;
}

TEST_F(StartTest, GoesOnWithTheDownloadWhereItFailed) {
  fs::path store = files() / "files/.AssetBundle/assets";
  offer(false);
  switchOn();
  ASSERT_TRUE(plays("Home", "text:リトライ")) << "no catalogue";
  offer(true);
  ASSERT_TRUE(playsAndTaps("text:リトライ"));

  // Stops before the download is agreed to. The catalogue has come by then, so what fails next are
  // the files themselves.
  ASSERT_TRUE(plays("none", "text:開始"));
  offer(false);
  ASSERT_TRUE(playsAndTaps("text:開始"));
  ASSERT_TRUE(plays("Home", "text:リトライ")) << "no files";
  EXPECT_NE(scene(), "Home");
  offer(true);

  fs::remove_all(store);
  // A file in the place of the folder keeps the game from creating anything below it.
  std::ofstream(store) << "no file can be written below this";
  ASSERT_TRUE(playsAndTaps("text:リトライ"));
  ASSERT_TRUE(plays("Home", "text:リトライ")) << "no room";
  EXPECT_NE(scene(), "Home");
  fs::remove(store);
  ASSERT_TRUE(playsAndTaps("text:リトライ"));
  ASSERT_TRUE(plays("Home"));
}

// From every moment of the start, and from the home screen. What the earlier start has asked for may still
// come.
TEST_F(StartTest, BeginsAgainFromAnywhere) {
  switchOn();
  ASSERT_TRUE(playsAndTaps("text:開始"));
  ASSERT_TRUE(comes("AssetDownload"));
  Vexa::Scenes::Init::Scene::ReBoot();
  ASSERT_TRUE(plays("Home"));
  std::size_t objects = 0;
  // Restarts after 1, 5, 9 and so on up to 117 frames, to hit the start at many different moments.
  for (int length = 1; length < 120; length += 4) {
    SCOPED_TRACE(length);
    Vexa::Scenes::Init::Scene::ReBoot();
    ASSERT_FALSE(Vexa::Scenes::Home::Scene::LocalHomeResponse) << "it may be another player's";
    for (int i = 0; i < length; ++i) {
      frames(1);
      if (auto picture = Driver::tappable("picture")) platform::InputFeed::tap(*picture);
    }
    Vexa::Scenes::Init::Scene::ReBoot();
    // Notes each change of scene over 60 frames without a tap. It must end with "Init Title ", so
    // a late answer to the earlier start mustn't carry the game any further.
    std::string way;
    for (int i = 0; i < 60; ++i, frames(1))
      if (!way.ends_with(scene() + " ")) way += scene() + " ";
    EXPECT_TRUE(way.ends_with("Init Title ")) << way;
    // Lengths that divide by 3, from 9 to 117, go on to the home screen, ten rounds in all.
    if (length % 3 != 0) continue;
    ASSERT_TRUE(plays("Home"));
    frames(60);
    // The first of these sets the mark for all later ones, so a small leak adds up: three objects
    // more each time would pass the 20 allowed.
    if (objects == 0) objects = platform::Tree::count();
    EXPECT_LE(platform::Tree::count(), objects + 20);
  }
}

TEST_F(StartTest, TheBackKeyAsksWhetherToLeaveWhereverThePictureCanBeTapped) {
  // Holds the key for one frame. The 40 frames on both sides let windows finish opening or
  // closing, as the answer is read from the cancel button.
  auto asks = [] {
    frames(40);
    platform::InputFeed::escape(true);
    frames(1);
    platform::InputFeed::escape(false);
    frames(40);
    return Driver::tappable("text:キャンセル").has_value();
  };
  switchOn();
  ASSERT_TRUE(plays("Title"));
  EXPECT_TRUE(asks());
  ASSERT_TRUE(playsAndTaps("text:キャンセル"));
  frames(40);
  // Players tap where the words tell them to.
  platform::InputFeed::tap(
      platform::EventSystem::screenPoint(*platform::Node::any("ui_main_title")->find("tap")));
  // The tap has opened a question of its own, so the key has to close that one and not ask about
  // leaving.
  EXPECT_FALSE(asks());
  EXPECT_TRUE(Driver::tappable("picture")) << "the question about the first run has closed";

  ASSERT_TRUE(plays("Home"));
  ASSERT_TRUE(playsAndTaps("text:閉じる"));
  EXPECT_TRUE(asks());
}

TEST_F(StartTest, WindowsLeaveNothingBehind) {
  switchOn();
  ASSERT_TRUE(plays("Home"));
  ASSERT_TRUE(playsAndTaps("text:閉じる"));  // the page of the day
  frames(60);
  std::size_t objects = platform::Tree::count();
  for (int i = 0; i < 1000; ++i) {
    auto window = Vexa::Common::UI::TextWindow::View::Create("お知らせ", "今日も一日がんばりましょう。");
    // Every other window is disposed of in the frame in which it was made, before it could be set
    // up or drawn. The others live for one frame.
    if (i % 2) frames(1);
    window->Dispose();
    frames(1);
  }
  frames(30);
  EXPECT_EQ(platform::Tree::count(), objects);
  EXPECT_TRUE(Driver::tappable("Menu4/button")) << "touches are still locked";
}

}  // namespace
