#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>

#include "app/driver.h"
#include "app/testing/covered_button.h"
#include "framework/assets/catalogue.h"
#include "framework/core/build_info.h"
#include "framework/core/settings.h"
#include "framework/http/manager.h"
#include "framework/scene/manager.h"
#include "game/data/context.h"
#include "game/home/hooks.h"
#include "platform/core/core.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/input/input_feed.h"
#include "platform/net/http_client.h"
#include "platform/render/bitmap.h"
#include "platform/render/window.h"
#include "platform/services/device.h"
#include "platform/templates/templates.h"
#include "platform/ui/look.h"
#include "platform/ui/text.h"
#include "platform/values/format.h"
#include "platform/values/random.h"
#include "server/dice.h"
#include "server/game_server.h"
#include "server/testing/date.h"

// The whole game for one test, with a server of its own and a finger that taps what can be seen.
class WholeGame : public testing::Test {
 protected:
  WholeGame() : folder_(std::filesystem::temp_directory_path() / ("whole_game_" + std::to_string(getpid()))) {
    std::filesystem::remove_all(folder_);
    std::filesystem::create_directories(folder_);
    offer(true);
    platform::Loop::reset();
    install(Vexa::Context::BUNDLE_ID_JP_DEV);
    platform::Clock::stepReal(true);
    server::beginOnTestDay();
    server::dice.seed(7);  // chance takes the same turns in each run
    platform::Random::seed(7);
    EXPECT_TRUE(platform::Window::openHeadless());
    platform::Window::setDrawing(false);
    platform::Look::read();
    server_ = std::make_unique<server::GameServer>(folder_ / "server", folder_ / "offered");
    platform::HttpClient::trust(server_->authority());
    QRVFW::Http::Manager::SetServerRoot("root", server_->url());
  }
  ~WholeGame() override {
    end();
    std::filesystem::remove_all(folder_);
  }
  // The client and the server.
  void end() {
    switchOff();
    platform::HttpClient::trust({});
    server_.reset();
  }

  // Whether the server has files for download.
  void offer(bool on) const {
    std::filesystem::path link = folder_ / "offered";
    std::filesystem::remove(link);
    if (on)
      std::filesystem::create_directory_symlink(absolute(platform::Folders::content() / "bundles"), link);
  }

  // The game with the developers' tools, as most tests want it, or the product.
  static void install(const char* package) { platform::setPackage(package, BuildTime::BUILD_VERSION); }
  // Each device keeps its own files.
  std::filesystem::path files(const std::string& device = "device") const { return folder_ / device; }
  // A new device has downloaded everything but one small file: it asks as any other does, and nobody waits
  // for the rest. Tests of the downloads themselves set this to false.
  bool hasDownloads = true;
  // Most tests begin on the home screen, not with the cards of the day.
  bool hasLoginBonus = false;
  void switchOn(const std::string& device = "device") {
    namespace Home = Vexa::Scenes::Home;
    static const auto cards = Home::hooks().openLoginBonus;
    Home::hooks().openLoginBonus = hasLoginBonus ? cards : Home::Hooks().openLoginBonus;
    platform::Folders::setData(files(device));
    if (hasDownloads && !std::filesystem::exists(files(device))) download();
    Vexa::Context::firstScene = "Init";
    platform::Templates::create("Boot");
  }
  static void switchOff() {
    platform::Tree::quit();
    platform::Loop::reset();
    platform::HttpClient::clearCookies();
  }
  // A frame comes once what is under way has brought something: no test depends on how fast that is.
  static void frames(int count) {
    while (count-- > 0) {
      platform::Outside::waitForWork(1);
      platform::Loop::frame(1 / 30.f);
    }
  }

  // Waits for each of these and taps it, as Driver::tappable finds them.
  static bool taps(std::initializer_list<const char*> objects) {
    for (const char* what : objects) {
      if (!waitsFor(what, [&] { return Driver::tappable(what).has_value(); })) return false;
      EXPECT_EQ(coveredButton(), "") << "before the tap on " << what;
      platform::InputFeed::tap(*Driver::tappable(what));
      frames(4);
    }
    return true;
  }
  // The texts with this part that can be seen.
  static int count(const std::string& part) {
    auto texts = platform::Node::any("UI")->componentsBelow<platform::Text>();
    return static_cast<int>(std::ranges::count_if(
        texts, [&](auto& text) { return text->isActive() && text->text().find(part) != std::string::npos; }));
  }
  // Whether there is one, once the screen has settled.
  static bool shows(const std::string& part) {
    frames(30);
    return count(part) > 0;
  }
  // The device's back key; then so many frames pass.
  static void backKey(int rest = 30) {
    platform::InputFeed::escape(true);
    platform::InputFeed::escape(false);
    frames(rest);
  }
  static void types(const char* field, const std::string& text) {
    ASSERT_TRUE(taps({field}));
    platform::InputFeed::text(text);
    frames(2);
    platform::InputFeed::key({.key = platform::EditKey::Key::Enter});
    frames(2);
  }
  // The scene that has control.
  static std::string scene() {
    using QRVFW::Scene::Manager;
    auto current = Manager::CurrentScene();
    return current && !Manager::NextScene() && !Manager::NextAddScene() ? current->sceneId->text() : "";
  }
  static bool comes(const std::string& id) {
    return waitsFor(id, [&] { return scene() == id; });
  }
  static void shot(const std::string& name) {
    std::filesystem::create_directories("build/pictures");
    platform::Window::picture()->write("build/pictures/" + name + ".png");
  }
  template <class Condition>
  static bool waitsFor(const std::string& what, Condition&& isThere) {
    // A fast machine has drawn many frames before a large download is there, a slow one takes long for each.
    using Clock = std::chrono::steady_clock;
    constexpr int kFewest = 2000;
    auto end = Clock::now() + std::chrono::seconds(60);
    for (int i = 0; i < kFewest || Clock::now() < end; ++i, frames(1))
      if (isThere()) return true;
    shot("stuck");
    ADD_FAILURE() << "there was no " << what;
    return false;
  }

 private:
  // Links to what the server offers, as if it had been fetched.
  static void download() {
    using namespace QRVFW;
    auto offered = absolute(platform::Folders::content()) / "bundles/Android" /
                   Common::Settings::get("asset_version") / "ja";
    std::filesystem::path store = Ab::Location::AssetPath();
    std::filesystem::create_directories(store / "assets");
    std::ofstream hashes(store / "hash_file.txt");
    bool isLeft = false;
    auto listed = Ab::Catalogue(platform::Files::read(offered / "ab_list.txt").value_or("")).read(false);
    for (auto& entry : *listed) {
      bool isFirst = !entry->tags.empty() && entry->tags.front() == "first_load";
      if (!isFirst && (entry->tags.empty() || entry->tags.front() != "init_load")) continue;
      if (isFirst && !std::exchange(isLeft, true)) continue;
      std::filesystem::create_symlink(offered / entry->FullPath(), store / entry->FullPath());
      hashes << entry->name << ':' << platform::formatNumber(entry->hash, "X8") << '\n';
    }
  }

  std::filesystem::path folder_;
  std::unique_ptr<server::GameServer> server_;
};
