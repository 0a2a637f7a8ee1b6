#include <chrono>
#include <cstdio>
#include <thread>

#include "app/driver.h"
#include "app/new_template.h"
#include "app/options.h"
#include "framework/http/manager.h"
#include "game/data/context.h"
#include "platform/core/core.h"
#include "platform/files/folders.h"
#include "platform/render/window.h"
#include "platform/templates/templates.h"
#include "platform/ui/look.h"
#include "server/game_server.h"

namespace {

using Seconds = std::chrono::duration<double>;

// Real time passes; a frame lasts as long as the target frame rate says.
void waitForFrame(std::chrono::steady_clock::time_point& last, float& seconds) {
  auto next = last + std::chrono::duration_cast<std::chrono::steady_clock::duration>(
                         Seconds(1.0 / platform::Clock::targetFrameRate()));
  std::this_thread::sleep_until(next);
  auto now = std::chrono::steady_clock::now();
  seconds = std::min(static_cast<float>(Seconds(now - last).count()), 1 / 3.f);
  last = now;
}

int play(const Options& options) {
  Driver driver(options);
  auto last = std::chrono::steady_clock::now();
  float seconds = 0;
  std::optional<int> result;
  while (!result && !platform::Loop::quitting()) {
    if (options.headless) {
      seconds = 1.f / static_cast<float>(platform::Clock::targetFrameRate());
      // The stepped clock never runs ahead of what is outside.
      platform::Outside::waitForWork(seconds);
    } else {
      waitForFrame(last, seconds);
    }
    platform::Loop::frame(seconds);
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

// Plays on the named server, else on one of our own inside the client, which ends with the returned object.
std::unique_ptr<server::GameServer> chooseServer(const std::string& url) {
  using QRVFW::Http::Manager;
  if (!url.empty()) return Manager::SetServerRoot("root", url), nullptr;
  try {
    auto local = std::make_unique<server::GameServer>(platform::Folders::data() / "server");
    platform::HttpClient::trust(local->authority());
    Manager::SetServerRoot("root", local->url());
    return local;
  } catch (...) {
    platform::Log::exception("starting the local server");  // the game will say that it has no connection
    return nullptr;
  }
}

}  // namespace

int main(int count, char** words) {
  auto options = readOptions(count, words);
  if (!options) return 2;
  if (!options->data.empty()) platform::Folders::setData(options->data);
  if (!options->newTemplate.empty()) return writeNewTemplate(options->newTemplate);

  if (options->headless) platform::Clock::stepReal(true);
  bool draws = !options->headless || !options->shot.empty();
  if (draws && !(options->headless ? platform::Window::openHeadless() : platform::Window::open("Talvinn"))) return 1;
  if (options->headless) platform::Window::setDrawing(false);  // a picture draws its own frame

  auto localServer = chooseServer(options->server);
  platform::Look::read();
  Vexa::Context::firstScene = options->scene.empty() ? "Init" : options->scene;
  if (!platform::Templates::create("Boot")) return 1;
  int result = play(*options);
  if (!options->shot.empty() && !takeShot(options->shot)) result = 1;
  platform::Tree::quit();
  platform::Loop::reset();
  return result;
}
