/*
 * Drives the scene manager with random input and checks that it never gets stuck. Scenes that
 * load, fail and ask are built on Walker. Each step may bring an event from outside, then lets the
 * playing scene act, then runs one frame. The dice, the calm flag and the set of living scenes are
 * shared by all of this. A walk starts calm, goes wild for 40 steps, and must then come to rest
 * once calm returns.
 */
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "framework/scene/manager.h"

// A player who wanders through screens that load late, fail and ask, while messages and new beginnings come
// from outside. Wherever that leads, there is always a way on.

namespace Walk {

using QRVFW::Scene::Attribute;
using QRVFW::Scene::Base;
using QRVFW::Scene::Manager;

std::mt19937 dice;
bool calm = false;  // everything is there at once
// Filled by the constructors and emptied by the destructors, so it shows which scenes still exist,
// even those the manager no longer names.
std::set<Base*> alive;

// Gives 0 to sides - 1, so roll(2) serves as a coin toss.
int roll(int sides) { return static_cast<int>(dice() % sides); }

struct Walker : Base {
  Walker() { alive.insert(this); }
  ~Walker() override { alive.erase(this); }

  // Loads something before it is ready, which may fail once or more.
  void load(int what) {
    if (calm || roll(2)) return;
    // Between 1 and 4 frames of loading. Three times out of four there are no failures, otherwise
    // 1 to 3 of them.
    loading = addProgress(what), frames = 1 + roll(4), failures = roll(4) ? 0 : 1 + roll(3);
  }
  void goOn() {
    // Nothing counts down while a dialog is open. With frames 2 and failures 1, the second call
    // opens the dialog; after retry() and its new wait, the load is done.
    if (asks || --frames > 0) return;
    if (failures-- > 0)
      ask();
    else
      setDoneProgress(loading, true);
  }
  void ask();
  void retry() { asks = false, frames = 1 + roll(3); }

  void OnInitScene() override { load(1); }
  void OnInitSceneWait() override { goOn(); }
  void OnStartScene() override {
    // A scene that already loaded something in OnInitScene doesn't load again here.
    if (!loading) load(2);
  }
  void OnStartSceneWait() override { goOn(); }

  std::uint32_t loading = 0;
  int frames = 0, failures = 0;
  bool asks = false;
};

namespace Town {
struct Scene : Walker {};
}  // namespace Town
namespace Field {
struct Scene : Walker {};
}  // namespace Field
namespace Window {
struct Scene : Walker {};
}  // namespace Window
namespace Dialog {
struct Scene : Base {
  Scene() { alive.insert(this); }
  ~Scene() override { alive.erase(this); }
  // Stays empty for a dialog that came from outside, so answer() checks it before use.
  platform::Ref<Walker> asker;
};
}  // namespace Dialog

void Walker::ask() {
  asks = true;
  Manager::AddScene("Dialog", {},
                    Manager::Finished::always([asker = platform::Ref<Walker>(this)](Base& dialog) {
                      static_cast<Dialog::Scene&>(dialog).asker = asker;
                    }));
}

void beginAnew() {
  Manager::ModeReset();
  Manager::ChangeSceneNoReturn("Town");
}
void leave() {
  const char* to = roll(2) ? "Town" : "Field";
  if (roll(2)) return Manager::ChangeScene(to);
  auto attribute = Attribute::NoReturnNoAnim();
  attribute->clearStack = roll(2);
  Manager::ChangeSceneAttribute(to, attribute);
}

// Dialogs close first, or lead on first.
void answer(Dialog::Scene& dialog) {
  // Copied before the dialog is closed, so that it is still at hand afterwards.
  auto asker = dialog.asker;
  int choice = calm ? 0 : roll(5);
  // Choice 4 leaves while the dialog is still open; 1 and 2 close it first and then move on. 0 and
  // 3 close it and let the asker try again.
  if (choice == 4) leave();
  Manager::BackSceneResultNothing();
  if (choice == 1) return leave();
  if (choice == 2) return beginAnew();
  if (choice < 4 && asker) asker->retry();
}

void play(Base& scene) {
  // Dialogs are answered even when calm, since a Walker that asks stands still until retry() is
  // called.
  if (auto* dialog = dynamic_cast<Dialog::Scene*>(&scene)) return answer(*dialog);
  if (calm) return;
  switch (roll(8)) {
    case 0: return leave();
    // Two requests in the same frame: the second comes while the first is still pending.
    case 1: return leave(), leave();
    case 2: return Manager::AddScene("Window");
    case 3: return Manager::BackSceneResultNothing();
    case 4: return Manager::BackSceneResultNothing(), leave();
  }
}

void fromOutside() {
  // Each of the three events has a chance of 1 in 60 per step.
  int event = roll(60);
  if (event == 0) beginAnew();
  if (event == 1) leave();
  if (event == 2) Manager::AddScene("Dialog");
}

void step() {
  if (!calm) fromOutside();
  if (auto scene = Manager::CurrentScene(); scene && scene->state == Base::State::Play) play(*scene);
  platform::Loop::frame(0.1f);
}

bool isAtRest() {
  auto scene = Manager::CurrentScene();
  // A scene that plays is not enough: no other scene may be waiting to come, and an open dialog
  // still needs an answer.
  return scene && scene->state == Base::State::Play && !Manager::NextScene() && !Manager::NextAddScene() &&
         !dynamic_cast<Dialog::Scene*>(scene.get());
}

}  // namespace Walk

KNOWN(Walk::Town::Scene)
KNOWN(Walk::Field::Scene)
KNOWN(Walk::Window::Scene)
KNOWN(Walk::Dialog::Scene)

namespace Walk {
namespace {

TEST(WalkTest, ThereIsAlwaysAWayOn) {
  for (int walk = 0; walk < 3000 && !testing::Test::HasFailure(); ++walk) {
    SCOPED_TRACE("walk " + std::to_string(walk));
    // The walk's number is the seed, so a failing walk can be repeated alone.
    dice.seed(walk);
    calm = true;
    platform::Node::create("manager")->add<Manager>();
    Manager::Initialize("Walk");
    Manager::BootScene("Town");
    platform::Loop::frame(0.1f);
    calm = false;
    for (int i = 0; i < 40; ++i) {
      step();
      // However the changes overlap, two scenes must never play at the same time.
      EXPECT_LE(std::ranges::count(alive, Base::State::Play, &Base::state), 1);
    }

    calm = true;
    // Loads begun before the calm may still fail and ask, so the way to rest can take several
    // dialogs. Reaching 100 frames counts as locked.
    int frames = 0;
    while (!isAtRest() && ++frames < 100) step();
    EXPECT_LT(frames, 100) << "locked in " << Manager::CurrentScene()->sceneName();

    auto attribute = Attribute::NoReturn();
    // With the stack cleared, Field must be the only scene left alive, and no routine may still be
    // running.
    attribute->clearStack = true;
    Manager::ChangeSceneAttribute("Field", attribute);
    for (int i = 0; i < 8; ++i) step();
    EXPECT_EQ(Manager::CurrentScene()->sceneId->name, "Field");
    EXPECT_TRUE(isAtRest());
    EXPECT_EQ(alive.size(), 1u);
    EXPECT_EQ(platform::Tree::routines().size(), 0u);
    platform::Loop::reset();
  }
}

}  // namespace
}  // namespace Walk
