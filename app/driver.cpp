/*
 * Moves a run of the game along by one small act per frame. step() counts the frame and serves one
 * phase: first the goal scene, then the list of taps, then the wait for a settled scene, and after
 * that it looks at the frame limit. goOn() leads to the goal, tappable() turns a name into a point
 * where a press would land, and InputFeed gets the tap. The phases share pause_, which spaces the
 * taps, and quiet_, which counts settled frames.
 */
#include "app/driver.h"

#include <chrono>
#include <cstdio>

#include "framework/debug/tapper.h"
#include "framework/scene/manager.h"
#include "platform/core/fields.h"
#include "platform/core/outside.h"
#include "platform/core/tree.h"
#include "platform/input/input_feed.h"
#include "platform/render/screen.h"
#include "platform/ui/controls/selectable.h"
#include "platform/ui/events.h"
#include "platform/ui/text.h"
#include "platform/values/strings.h"

using platform::EventSystem;
using platform::Node;
using platform::Ref;

namespace {

const auto kStart = std::chrono::steady_clock::now();
double secondsSinceStart() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - kStart).count();
}

// "text:OK" compares the whole text of the node, anything else the end of its path. The slash in
// front keeps names whole: "next/face" fits "foot/next/face" but not "foot/unnext/face", and a
// node at the top fits too.
bool isMeant(const Node& node, const std::string& what) {
  constexpr std::string_view kText = "text:";
  if (what.starts_with(kText)) {
    auto text = node.component<platform::Text>();
    return text && text->text() == std::string_view(what).substr(kText.size());
  }
  std::string path = "/" + node.path();
  return path.ends_with("/" + what);
}

// A finger on its middle would press it, or whatever takes the presses for it.
std::optional<platform::Vec2> reachable(const Node& node) {
  Ref<Node> self = const_cast<Node*>(&node);
  Ref<Node> taker = EventSystem::taker<platform::PointerClickHandler>(self);
  if (!taker || !EventSystem::current() || !platform::InputModule::current()) return {};
  if (auto control = taker->component<platform::Selectable>(); control && !control->isInteractable())
    return {};
  platform::Vec2 point = EventSystem::screenPoint(node);
  if (!platform::Box{0, 0, platform::kScreenSize.x, platform::kScreenSize.y}.contains(point)) return {};
  auto hits = EventSystem::hitTest(point);
  // A label and the button around it share one taker, so a hit on either will do. A window in
  // front has another taker or none, and then the node counts as out of reach.
  if (hits.empty() || EventSystem::taker<platform::PointerClickHandler>(hits.front().node) != taker)
    return {};
  return point;
}

// Depth first, parents before children. An inactive node hides its whole branch, while a match out
// of reach doesn't end the search: a later one of the same name may still be found.
std::optional<platform::Vec2> search(const std::vector<Node*>& nodes, const std::string& what) {
  for (Node* node : nodes) {
    if (!node->activeInTree()) continue;
    if (isMeant(*node, what))
      if (auto point = reachable(*node)) return point;
    if (auto point = search(node->children(), what)) return point;
  }
  return {};
}

std::string currentScene() {
  auto scene = QRVFW::Scene::Manager::CurrentScene();
  return scene ? scene->sceneId->text() : "none";
}

// A number, several or a text, whichever it looks like.
QRVFW::Scene::Argument argumentOf(const std::string& text) {
  if (text.empty()) return {};
  std::vector<int> numbers;
  for (auto part : platform::split(text, ',')) {
    int number;
    // One part that is no number makes the whole a text: "7" gives a number, "1,0" a list, "1,x"
    // the text "1,x".
    if (!platform::fromText(number, part)) return text;
    numbers.push_back(number);
  }
  return numbers.size() == 1 ? QRVFW::Scene::Argument(numbers.front()) : QRVFW::Scene::Argument(numbers);
}

bool isSettledIn(const std::string& id) {
  using QRVFW::Scene::Manager;
  auto scene = Manager::CurrentScene();
  return scene && scene->sceneId->text() == id && scene->state == QRVFW::Scene::Base::State::Play &&
         !Manager::NextScene() && !Manager::NextAddScene() && platform::Outside::workUnderWay() == 0;
}

// The developers' menu brings a tapper along, players have none.
void tapAtRandom() {
  using QRVFW::uGUI::MonkeyTest;
  if (!MonkeyTest::Instance()) Node::create("Monkey")->add<MonkeyTest>();
  MonkeyTest::Setup(true, 0.2f);
}

}  // namespace

// Keeps a reference, so the options must outlive the driver. The first colon splits the scene:
// "EventTop:1,0" gives the goal "EventTop" and the argument "1,0". Without a colon the argument
// stays empty.
Driver::Driver(const Options& options) : options_(options) {
  auto colon = options.scene.find(':');
  goal_ = options.scene.substr(0, colon);
  if (colon != std::string::npos) argument_ = options.scene.substr(colon + 1);
}

std::optional<platform::Vec2> Driver::tappable(const std::string& what) {
  return search(platform::Tree::top(), what);
}

// Most scenes need a player who has logged in: so through the title, and on from the home screen.
void Driver::goOn() {
  if (currentScene() == goal_) return goal_.clear();
  if (isSettledIn("Home")) {
    // What it opens by itself is to stay with it.
    if (++quiet_ <= kSettled) return;
    quiet_ = 0;
    // Emptying the goal in the same call ends this phase, so the next step() turns to the taps
    // without asking for the scene again.
    return QRVFW::Scene::Manager::ChangeScene(std::exchange(goal_, {}), argumentOf(argument_));
  }
  // After a tap, pause_ = 3 lets three calls pass and the fourth looks for something to tap again.
  if (pause_-- > 0) return;
  for (const char* what : kWayHome)
    if (auto point = tappable(what)) {
      platform::InputFeed::tap(*point);
      pause_ = 3;
      return;
    }
}

std::optional<int> Driver::step() {
  if (++frames_ == 1) firstFrame_ = secondsSinceStart();
  // The goal is tested before the exchange, or the flag would be used up on the way there and the
  // random taps would never begin.
  if (options_.monkey && goal_.empty() && !std::exchange(tapsAtRandom_, true)) tapAtRandom();
  if (options_.monkey)
    if (std::string scene = currentScene(); std::exchange(scene_, scene) != scene)
      std::fprintf(stderr, "frame %d: %s\n", frames_, scene.c_str());
  if (!goal_.empty()) {
    goOn();
  } else if (nextTap_ < options_.taps.size()) {
    // The frames between let the finger come up and the screen answer.
    if (pause_-- <= 0)
      if (auto point = tappable(options_.taps[nextTap_])) {
        platform::InputFeed::tap(*point);
        // Moves on only after a tap, so an object that isn't there yet is looked for again in the
        // next frame.
        ++nextTap_;
        pause_ = 3;
      }
    quiet_ = 0;
  } else if (!options_.until.empty()) {
    quiet_ = isSettledIn(options_.until) ? quiet_ + 1 : 0;
    // The first frame of an unbroken settled stretch: settled from frame 100 on, the run ends at
    // frame 130 but reports 100. Any unsettled frame starts the count anew.
    if (quiet_ == 1) came_ = {frames_, secondsSinceStart()};
    if (quiet_ > kSettled) {
      std::fprintf(stderr,
                   "The first frame was there after %.2f seconds, %s after %.2f seconds and %d frames\n",
                   firstFrame_, options_.until.c_str(), came_.seconds, came_.frames);
      return 0;
    }
  }
  bool waits = !options_.until.empty() || !options_.taps.empty() || options_.headless;
  if (!waits || frames_ < options_.frames) return {};

  // At the frame limit, an untapped object or a scene that didn't come gives 1. With all taps done
  // and no scene to wait for, reaching the limit is a success.
  if (nextTap_ < options_.taps.size())
    std::fprintf(stderr, "nothing to tap: %s\n", options_.taps[nextTap_].c_str());
  else if (options_.until.empty() && goal_.empty())
    return 0;
  std::fprintf(stderr, "stuck in the scene %s after %d frames\n", currentScene().c_str(), frames_);
  return 1;
}
