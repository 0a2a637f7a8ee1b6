/*
 * Starts the game client, runs it frame by frame and turns the outcome into the exit code. main
 * settles the options and the data folder first, since the local server keeps its files below that
 * folder; server, window and first scene come after it. The server starts on a thread of its own
 * and meets the first scene in the splashEnded hook, which answers whether the start is over, well
 * or badly. play then runs frames until the driver has a result or the loop quits.
 */
#include <malloc.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <future>

#include "app/driver.h"
#include "app/new_template.h"
#include "app/options.h"
#include "app/pace.h"
#include "framework/core/build_info.h"
#include "framework/http/manager.h"
#include "game/boot/init_scene.h"
#include "game/data/context.h"
#include "game/data/hooks.h"
#include "game/debug/tools.h"
#include "game/home/hooks.h"
#include "platform/audio/output.h"
#include "platform/core/core.h"
#include "platform/files/folders.h"
#include "platform/render/window.h"
#include "platform/services/device.h"
#include "platform/templates/templates.h"
#include "platform/ui/look.h"
#include "platform/ui/sprite.h"
#include "platform/values/random.h"
#include "server/game_server.h"
#include "server/play/scripts.h"

namespace {

using FirstScene = Vexa::Scenes::Init::Scene;

int play(const Options& options) {
  // After a stall of two seconds the game moves on by a third of one, so it falls behind instead
  // of jumping. The dot in 3. matters: 1 / 3 would be 0.
  constexpr double kLongest = 1 / 3.;  // what no frame follows in one step
  Driver driver(options);
  Pace pace;
  std::optional<int> result;
  while (!result && !platform::Loop::quitting()) {
    double seconds = 1.0 / platform::Clock::targetFrameRate();
    if (options.headless)
      platform::Outside::waitForWork(seconds);  // the stepped clock never runs ahead of what is outside
    else
      seconds = std::min(pace.next(), kLongest);
    platform::Loop::frame(static_cast<float>(seconds));
    // The driver steps after the frame, so it sees what that frame has made.
    result = driver.step();
  }
  return result.value_or(0);
}

bool takeShot(const std::filesystem::path& file) {
  auto picture = platform::Window::picture();
  if (picture && picture->write(file)) return true;
  std::fprintf(stderr, "no picture could be written to %s\n", file.c_str());
  return false;
}

// The game's own server, inside the client. It starts while the window opens; the first scene waits for it.
class LocalServer {
 public:
  // Only launch::async fits here: wait_for never reports a deferred start as ready, and isReady
  // would stay false.
  LocalServer() : starting_(std::async(std::launch::async, start)) {
    Vexa::dataHooks().splashEnded = [this] { return isReady(); };
  }
  LocalServer(const LocalServer&) = delete;
  // The hook holds this object's address, so it is replaced before the members go. The future's
  // own destructor then waits for a start still under way.
  ~LocalServer() {
    Vexa::dataHooks().splashEnded = [] { return true; };
  }

 private:
  using Server = std::unique_ptr<server::GameServer>;
  static Server start() {
    platform::Outside::Work work;
    try {
      auto server = std::make_unique<server::GameServer>(platform::Folders::data() / "server");
      platform::HttpClient::trust(server->authority());
      return server;
    } catch (...) {
      // A failure becomes null, which isReady can tell from a server; let through, the exception
      // would come out of get() in the middle of a frame.
      platform::Log::exception("starting the local server");
      return nullptr;
    }
  }

  // Asked again and again, so it looks at the future without waiting. get() works only once and
  // leaves the future invalid, which is why later calls end at the first line with true. A failed
  // start also answers true, after leaving its reason in Problem.
  bool isReady() {
    if (!starting_.valid()) return true;
    if (starting_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    server_ = starting_.get();
    if (server_)
      QRVFW::Http::Manager::SetServerRoot("root", server_->url());
    else
      FirstScene::Problem =
          "ゲームのデータを開けませんでした\n保存先の空き容量と書き込み権限をご確認ください";
    return true;
  }

  std::future<Server> starting_;
  Server server_;
};

// For a run that may not touch the files of another one. What it keeps is gone at its end.
class PassingFiles {
 public:
  PassingFiles()
      : folder_(std::filesystem::temp_directory_path() / ("talvinn_" + std::to_string(::getpid()))) {
    platform::Folders::setData(folder_);
  }
  PassingFiles(const PassingFiles&) = delete;
  ~PassingFiles() {
    std::error_code error;
    std::filesystem::remove_all(folder_, error);
  }

 private:
  std::filesystem::path folder_;
};

}  // namespace

int main(int count, char** words) {
  // Pictures are unpacked on many threads. Each would keep memory of its own, half of all that the game
  // takes.
  mallopt(M_ARENA_MAX, 1);
  auto options = readOptions(count, words);
  if (!options) return 2;
  if (!options->data.empty()) platform::Folders::setData(options->data);
  if (!options->newTemplate.empty()) return writeNewTemplate(options->newTemplate);
  // Cuts off what follows a colon: "Abc:3" gives "Abc". Without a colon find gives npos and the
  // whole name stays.
  std::string scene = options->scene.substr(0, options->scene.find(':'));
  if (!options->developer && Vexa::DebugTools::isTool(scene)) {
    std::fprintf(stderr, "The scene %s is for developers: add --developer\n", scene.c_str());
    return 2;
  }
  using Vexa::Context;
  platform::setPackage(options->developer ? Context::BUNDLE_ID_JP_DEV : Context::BUNDLE_ID_JP_PRO,
                       BuildTime::BUILD_VERSION);

  std::optional<PassingFiles> passing;
  // A second run on the same folder ends here if headless. With a window it goes on in a temporary
  // folder and without a local server, so that the first scene can say why.
  if (!platform::Folders::claimData()) {
    std::fprintf(stderr, "The game is running already with the files in %s\n",
                 platform::Folders::data().c_str());
    if (options->headless) return 1;
    FirstScene::Problem = "ゲームはすでに起動しています";
    passing.emplace();
  }

  // Developers want to get somewhere, players begin at the beginning.
  server::beginsWithFirstRun = options->firstRun || (!options->headless && options->scene.empty());
  server::opensEveryStory = options->developer;
  namespace Home = Vexa::Scenes::Home;
  if (!server::beginsWithFirstRun) Home::hooks().openLoginBonus = Home::Hooks().openLoginBonus;
  std::optional<LocalServer> localServer;
  if (!options->server.empty())
    QRVFW::Http::Manager::SetServerRoot("root", options->server);
  else if (!passing)
    localServer.emplace();
  if (options->headless) platform::Clock::stepReal(true);
  if (!options->sound.empty()) platform::Output::record(options->sound);
  bool draws = !options->headless || !options->shot.empty();
  if (draws) platform::Sprite::get("icon/home")->texture();  // what all screens show is unpacked meanwhile
  if (draws && !(options->headless ? platform::Window::openHeadless() : platform::Window::open("Talvinn")))
    return 1;
  if (options->headless) platform::Window::setDrawing(false);  // a picture draws its own frame

  platform::Look::read();
  Context::firstScene = Vexa::DebugTools::startsAlone(options->scene) ? options->scene : "Init";
  if (!platform::Templates::create("Boot")) return 1;
  if (options->monkey) platform::Random::seed(*options->monkey);
  int result = play(*options);
  if (!options->shot.empty() && !takeShot(options->shot)) result = 1;
  // Quit by hand while localServer and passing still live, for they go only when main returns.
  platform::Tree::quit();
  platform::Loop::reset();
  return result;
}
