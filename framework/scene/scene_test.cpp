/*
 * Drives the scene manager through changes, overlays, back steps and failures, and checks the
 * exact order of the calls that scenes and transitions get. Recorder scenes named A, B and Dialog
 * write each call into one global list, which take() empties, so an expectation covers what has
 * happened since the last take(). The fixture boots A before each test, and a test moves on by
 * stepping the loop with frames(). Two more globals steer the recorders: one makes a chosen call
 * throw, the other keeps a new screen from being ready. The last tests turn to arguments,
 * routines, progress entries and the back key.
 */
#include <gmock/gmock.h>

#include "framework/scene/manager.h"
#include "platform/input/input_feed.h"

using platform::Loop;
using platform::Wait;
using QRVFW::Scene::Argument;
using QRVFW::Scene::Attribute;
using QRVFW::Scene::Base;
using QRVFW::Scene::ITransition;
using QRVFW::Scene::Manager;
using testing::ElementsAre;
using testing::IsEmpty;

namespace Test {

std::vector<std::string> calls;
// The exchange leaves an empty list behind, so two expectations in a row never see the same call
// twice.
std::vector<std::string> take() { return std::exchange(calls, {}); }
int alive = 0;
// Compared with the whole entry, scene name and call together, so it must be spelled as the list
// would show it.
std::string throwsIn;  // "B init"
int holds = 0;         // for so many frames a new screen isn't ready

struct Record {
  int value = 0;
};
struct FineRecord : Record {};
struct FinestRecord : FineRecord {};

// Writes down what it is told.
struct Recorder : Base {
  Recorder() { ++alive; }
  ~Recorder() override { --alive; }
  void say(const std::string& what) {
    calls.push_back(sceneId->name + " " + what);
    // The entry is in the list before the throw, so a call that fails still counts as made.
    if (calls.back() == throwsIn) throw std::runtime_error(throwsIn);
  }
  void OnCreateScene(const std::string&, const std::string&,
                     const platform::Ref<platform::Node>& parent) override {
    say("create");
    platform::Node::create(sceneId->name, parent)->setActive(false);
  }
  void OnInitScene() override {
    say("init");
    // Dialog is left out, so an overlay can open at once while the screen under a change is still
    // being held.
    if (holds > 0 && sceneId->name != "Dialog") addProgress(1);
  }
  void OnInitSceneWait() override {
    // With holds = 5 the fifth call completes entry 1. Later calls count below zero and complete
    // nothing, so holds must be set again before the next change that is to be held.
    if (--holds == 0) setDoneProgress(1, true);
  }
  void OnDestroyedPrevScene() override { say("previous gone"); }
  void OnStartScene() override { say("start"); }
  void OnStartControl() override { say("control"), enableBack = true; }
  void OnNextScene() override { say("next"); }
  void OnStopControl() override { say("stop"), enableBack = false; }
  void OnPrepareEndScene(bool covered) override { say(covered ? "covered" : "prepare end"); }
  void OnEndScene() override { say("end"); }
  void OnDestroyScene() override {
    say("destroy");
    // Finds the node by the name that OnCreateScene gave it. NothingIsLeftBehind counts on this,
    // since a node that stayed would raise the tree's count.
    if (auto node = parentTransform->find(sceneId->name)) node->remove();
  }
  void ReceiveArgumentNothing(const std::string& previous) override { say("nothing from " + previous); }
  // Each type listed here needs its own overload below. Argument in the list of results takes what
  // isn't an int, so the result "yes" ends up as "other result".
  ARGUMENTS(int, std::string, platform::Array<int>, std::shared_ptr<Record>, std::shared_ptr<FineRecord>)
  RESULTS(int, Argument)

 private:
  void ReceiveArgument(const std::string& previous, int value) {
    say("int " + std::to_string(value) + " from " + previous);
  }
  void ReceiveArgument(const std::string&, const std::string& text) { say("text " + text); }
  void ReceiveArgument(const std::string&, const platform::Array<int>& list) {
    // Reads the second element, so a list given to a recorder needs at least two. An empty one is
    // expected to arrive as no argument at all.
    say("list " + std::to_string(list[1]));
  }
  void ReceiveArgument(const std::string&, const std::shared_ptr<Record>&) { say("record"); }
  void ReceiveArgument(const std::string&, const std::shared_ptr<FineRecord>&) { say("fine record"); }
  void ReceiveResult(const std::string& previous, const std::string& from, int value) {
    say("result " + std::to_string(value) + " of " + from + " from " + previous);
  }
  void ReceiveResult(const std::string&, const std::string&, const Argument&) { say("other result"); }
};

// A transition whose end the test decides: Play() clears done, and the change then stands still
// until the test sets it again. As it isn't stable by default, a change that brings it along also
// removes its node.
struct Curtain : platform::Component, ITransition {
  bool IsDone() const override { return done; }
  platform::Ref<platform::Node> gameObject() const override { return &node(); }
  bool IsStable() const override { return stable; }
  void SetStable(bool value) override { stable = value; }
  void Play(bool forward) override {
    calls.push_back(forward ? "curtain falls" : "curtain rises"), done = false;
  }
  bool done = true, stable = false;
};

namespace A {
struct Scene : Recorder {};
}  // namespace A
namespace B {
struct Scene : Recorder {};
}  // namespace B
namespace Dialog {
struct Scene : Recorder {};
}  // namespace Dialog

class SceneTest : public testing::Test {
 protected:
  // The manager must exist before it is initialized, and one frame lets A boot. The calls of the
  // boot are thrown away and the log is subscribed to last, so a test starts with both lists
  // empty.
  SceneTest() {
    throwsIn.clear(), holds = 0;
    platform::Node::create("manager")->add<Manager>();
    Manager::Initialize("Test");
    Manager::BootScene("A");
    frames(1);
    take();
    log_ =
        platform::Log::subscribe([this](const platform::Log::Line& line) { errors.push_back(line.message); });
  }
  // The log's callback holds this fixture, so it is taken off before the loop is reset. After the
  // reset no recorder may be alive; a count above 0 means that something still holds a scene.
  ~SceneTest() override {
    platform::Log::unsubscribe(log_);
    Loop::reset();
    EXPECT_EQ(alive, 0);
  }
  static void frames(int count) {
    // A frame lasts 0.1 seconds, which the waiting times in the routine tests build on.
    for (; count > 0; --count) Loop::frame(0.1f);
  }
  static std::string current() { return Manager::CurrentScene()->sceneId->name; }
  std::vector<std::string> errors;

 private:
  int log_;
};

}  // namespace Test

KNOWN(Test::A::Scene)
KNOWN(Test::B::Scene)
KNOWN(Test::Dialog::Scene)

namespace Test {

TEST_F(SceneTest, AChangeRunsInItsOrder) {
  auto curtain = platform::Node::create("curtain")->add<Curtain>();
  Manager::ChangeSceneTransition("B", 7, curtain, Manager::Finished::always([](Base& scene) {
                                   calls.push_back("finished with " + scene.sceneName());
                                 }));
  // All of this happens inside the request, before any frame. B has its argument before the
  // callback sees it, and both come before B's init, so a callback can still prepare the scene.
  EXPECT_THAT(take(), ElementsAre("B create", "B int 7 from A", "finished with Test.B.Scene", "A next",
                                  "B init", "A stop", "A prepare end", "curtain falls"));
  // The curtain isn't done, so the change stays in CurrentEndAnim however many frames pass.
  frames(3);
  EXPECT_THAT(take(), IsEmpty());
  curtain->done = true;
  frames(2);
  EXPECT_THAT(take(), ElementsAre("A end", "A destroy"));
  frames(1);
  EXPECT_THAT(take(), ElementsAre("B previous gone", "B start", "curtain rises"));
  EXPECT_EQ(alive, 1);
  curtain->done = true;
  frames(1);
  // The curtain came with this change and isn't stable, so its node is removed once it has risen.
  // Control follows after that.
  EXPECT_FALSE(curtain);
  frames(1);
  EXPECT_THAT(take(), ElementsAre("B control"));

  // Back: A is made anew and gets B's result.
  Manager::BackScene(3);
  // Without a curtain, and with nothing that B must wait for, the old scene ends and is destroyed
  // within the request itself.
  EXPECT_THAT(take(), ElementsAre("A create", "A nothing from B", "A result 3 of B from B", "B next",
                                  "A init", "B stop", "B prepare end", "B end", "B destroy"));
  frames(3);
  EXPECT_THAT(take(), ElementsAre("A previous gone", "A start", "A control"));
  // The one entry, that of A, was used up by the first step back, so this request finds nothing
  // and makes no call.
  Manager::BackScene(3);
  EXPECT_THAT(take(), IsEmpty());
}

TEST_F(SceneTest, AnOverlayCoversAndGivesBack) {
  Manager::AddScene("Dialog", "really?");
  // No frame is needed, as both scenes are ready. A is told that it is covered and ends, but isn't
  // destroyed, so on its return it starts again without create or init.
  EXPECT_THAT(take(), ElementsAre("Dialog create", "Dialog text really?", "Dialog init", "A stop",
                                  "A covered", "A end", "Dialog start", "Dialog control"));
  Manager::BackScene("yes");
  EXPECT_THAT(take(), ElementsAre("A other result", "Dialog stop", "Dialog prepare end", "Dialog end",
                                  "Dialog destroy", "A previous gone", "A start", "A control"));

  // A change takes the overlay and what it covers along; only that is remembered.
  Manager::AddScene("Dialog");
  take();
  Manager::ChangeScene("B");
  // A had its end when the dialog covered it, so just the destroy is left for it, after the
  // dialog's own last calls.
  EXPECT_THAT(take(), ElementsAre("B create", "B nothing from Dialog", "Dialog next", "B init", "Dialog stop",
                                  "Dialog prepare end", "Dialog end", "Dialog destroy", "A destroy"));
  frames(3);
  EXPECT_EQ(alive, 1);
  ASSERT_EQ(Manager::BackSceneNum(), 1);
  EXPECT_EQ(Manager::Peek()->backID->name, "A");

  // A covered scene that nobody can go back to gets its last call.
  Manager::AddScene("Dialog");
  take();
  Manager::ClearStack();
  // The entry on the stack holds the covered B. Dropping the entry finishes B, while the dialog
  // stays on as the current scene.
  EXPECT_THAT(take(), ElementsAre("B destroy"));
}

// The answer to a dialog often leads on to another screen while the dialog is still closing.
TEST_F(SceneTest, AClosingOverlayIsNotRemembered) {
  Manager::AddScene("Dialog");
  auto dialog = Manager::CurrentScene();
  // The open entry keeps the dialog from being ready, so its closing stands still and the change
  // to B comes in the middle of it.
  dialog->addProgress(1);
  Manager::BackSceneResultNothing();
  EXPECT_EQ(Manager::CurrentScene(), dialog);
  Manager::ChangeScene("B");
  dialog->setDoneProgress(1, true);
  frames(4);
  EXPECT_EQ(current(), "B");
  EXPECT_EQ(alive, 1);
  // The scene that was coming back, A, counts as the one left, and not the dialog that was still
  // current.
  EXPECT_EQ(Manager::Peek()->backID->name, "A");

  // Some lead on before they close.
  Manager::AddScene("Dialog");
  Manager::ChangeScene("A");
  Manager::BackSceneResultNothing();
  frames(8);
  EXPECT_EQ(current(), "A");
  // The entries are those of A and B. Had the late close been taken as a step back, B would be
  // current again and one entry would be left.
  EXPECT_EQ(Manager::BackSceneNum(), 2);
}

// Its data can't be had: the player is asked, again and again, and may go elsewhere.
TEST_F(SceneTest, AScreenThatIsNeverReadyCanBeLeft) {
  // The callback runs before B's init, early enough to hook into its states. Entry 2 is added when
  // B starts and is never completed, so the change stays in PostWait.
  Manager::ChangeScene("B", {}, Manager::Finished::always([](Base& scene) {
                         scene.onChangeState = {&scene, [&scene](Base::State state) {
                                                  if (state == Base::State::Start) scene.addProgress(2);
                                                }};
                       }));
  frames(4);
  for (int i = 0; i < 3; ++i) {
    Manager::AddScene("Dialog");
    frames(2);
    EXPECT_EQ(current(), "Dialog");
    // The dialog gets control although the change below it is unfinished, since a covered scene
    // keeps the change from giving control itself.
    EXPECT_EQ(Manager::CurrentScene()->state, Base::State::Play);
    Manager::BackSceneResultNothing();
    frames(2);
    EXPECT_EQ(current(), "B");
  }
  EXPECT_THAT(take(), testing::Not(testing::Contains("B control")));
  // B is still waiting to be ready, and a change may replace one that waits for its screen.
  Manager::ChangeSceneNoReturn("A");
  frames(5);
  EXPECT_EQ(current(), "A");
  EXPECT_EQ(Manager::CurrentScene()->state, Base::State::Play);
  EXPECT_EQ(alive, 1);
}

TEST_F(SceneTest, AnOverlayDuringAChangeIsAnsweredFirst) {
  holds = 5;
  Manager::ChangeScene("B");
  frames(3);
  Manager::AddScene("Dialog");
  frames(8);
  EXPECT_EQ(current(), "Dialog");
  // B has become ready in these frames, yet it doesn't take over: the change rests in PrepareWait
  // as long as the dialog covers a scene.
  EXPECT_TRUE(Manager::NextScene()->Ready());
  Manager::BackSceneResultNothing();
  frames(3);
  EXPECT_EQ(current(), "B");
  EXPECT_EQ(Manager::CurrentScene()->state, Base::State::Play);
  EXPECT_EQ(alive, 1);

  // Another change may also be the answer.
  holds = 5;
  Manager::ChangeScene("A");
  frames(3);
  Manager::AddScene("Dialog");
  Manager::ChangeScene("B");
  frames(12);
  EXPECT_EQ(current(), "B");
  // The held A, the dialog and the old B that it covered must all be gone, leaving just the new B.
  EXPECT_EQ(alive, 1);
}

// The new scene waits for data behind the curtain; the request fails, and a dialog asks what to do.
TEST_F(SceneTest, ADialogDuringTheStartLeavesTheCurtainToTheScene) {
  auto curtain = platform::Node::create("curtain")->add<Curtain>();
  curtain->stable = true;
  Manager::SetDefaultTransition(curtain);
  Manager::ChangeSceneNoReturn("B", {}, Manager::Finished::always([](Base& scene) {
                                 scene.onChangeState = {&scene, [&scene](Base::State state) {
                                                          if (state == Base::State::Start)
                                                            scene.addProgress(2);
                                                        }};
                               }));
  curtain->done = true;
  frames(4);
  auto scene = Manager::CurrentScene();
  Manager::AddScene("Dialog");
  frames(4);
  EXPECT_EQ(current(), "Dialog");
  take();
  Manager::BackSceneResultNothing();
  frames(4);
  // B was covered while in Start, so it comes back without a second start. The curtain stays down,
  // since the change and not the overlay raises it.
  EXPECT_THAT(take(), ElementsAre("Dialog stop", "Dialog prepare end", "Dialog end", "Dialog destroy",
                                  "B previous gone"));
  scene->setDoneProgress(2, true);
  frames(3);
  // The last open entry lets PostWait go on to the curtain. Control has to wait until the curtain
  // is done as well.
  EXPECT_THAT(take(), ElementsAre("curtain rises"));
  curtain->done = true;
  frames(2);
  EXPECT_THAT(take(), ElementsAre("B control"));
}

TEST_F(SceneTest, TheBackStackKeepsTheNewestEntries) {
  for (int i = 0; i < 65; ++i) {
    Manager::ChangeScene(i % 2 ? "A" : "B", i);
    frames(3);
  }
  EXPECT_EQ(Manager::BackSceneNum(), 64);
  // The 65 changes leave the boot scene and the screens with arguments 0 to 63, one more than the
  // 64 that fit, so the oldest goes. Taking 62 off the end removes 63 down to 2, which leaves 1 on
  // top of 0.
  Manager::RemoveLastStack(62);
  EXPECT_EQ(*Manager::Pop()->arg.as<int>(), 1);
  EXPECT_EQ(*Manager::Pop()->arg.as<int>(), 0);  // the boot scene's entry made room
  EXPECT_FALSE(Manager::IsBackScene());

  auto attribute = Attribute::BackableNoAnim();
  attribute->clearStack = true;
  Manager::ChangeSceneAttribute("A", attribute);
  // The scene being left is still remembered at the request. The stack is emptied when the new
  // scene takes its place, so that entry goes too.
  EXPECT_EQ(Manager::BackSceneNum(), 1);
  frames(3);
  EXPECT_EQ(Manager::BackSceneNum(), 0);
}

TEST_F(SceneTest, RequestsWaitForTheirTurn) {
  Manager::ChangeScene("B", 1);
  Manager::ChangeScene("A", 2);
  Manager::ChangeScene("Unknown");
  // An unknown name is refused at the request, before any frame, and doesn't disturb the two
  // changes asked for earlier.
  EXPECT_THAT(errors, ElementsAre("unknown scene Test.Unknown.Scene"));
  frames(8);
  EXPECT_EQ(current(), "A");
  EXPECT_EQ(Manager::BackSceneNum(), 2);

  // Starting anew abandons the change that can't go on.
  holds = 1000;
  Manager::ChangeScene("B");
  Manager::ChangeScene("B");  // waits for the other
  frames(2);
  take();
  holds = 0;
  // The held change is given up, and the request that waits behind it ends as well, so neither may
  // bring B up after the new start.
  Manager::ModeReset();
  Manager::ChangeSceneNoReturn(typeid(A::Scene));
  frames(4);
  EXPECT_EQ(Manager::CurrentScene()->sceneName(), "Test.A.Scene");
  EXPECT_EQ(Manager::CurrentScene()->state, Base::State::Play);
  EXPECT_EQ(alive, 1);
}

TEST_F(SceneTest, AFailureDoesNotStopTheManager) {
  // Each of these calls happens once on the way from A to B and not on the way back, which is why
  // exactly one error is expected per round. The change must still reach Play whichever call
  // throws.
  for (auto* call : {"B create", "B int 1 from A", "B init", "A stop", "A destroy", "B start", "B control"}) {
    throwsIn = call;
    Manager::ChangeSceneNoReturn("B", 1);
    frames(3);
    EXPECT_EQ(Manager::CurrentScene()->state, Base::State::Play) << call;
    EXPECT_EQ(errors.size(), 1u) << call;
    EXPECT_EQ(current(), "B");
    Manager::ChangeSceneNoReturn("A");
    frames(3);
    errors.clear();
  }
}

TEST_F(SceneTest, NothingIsLeftBehind) {
  auto objects = platform::Tree::count();
  // The number of rounds is even, so the last change leads to A, the scene that was there when the
  // nodes were counted.
  for (int i = 0; i < 2000; ++i) {
    Manager::ChangeSceneNoReturn(i % 2 ? "A" : "B", i);
    frames(3);
    Manager::AddScene("Dialog", i);
    frames(1);
    Manager::BackSceneResultNothing();
    frames(1);
  }
  EXPECT_EQ(platform::Tree::count(), objects);
  EXPECT_EQ(platform::Tree::routines().size(), 0u);
  EXPECT_EQ(alive, 1);
  EXPECT_FALSE(Manager::IsBackScene());
}

TEST_F(SceneTest, TheNearestReceiverGetsTheArgument) {
  auto scene = Manager::CurrentScene();
  // A vector arrives as a list, and a FinestRecord, which has no receiver of its own, goes to that
  // of FineRecord, its closest base, rather than to Record.
  std::pair<Argument, const char*> cases[] = {
      {5, "A int 5 from A"},
      {"text", "A text text"},
      {platform::Array<int>{1, 2}, "A list 2"},
      {std::vector<int>{3, 4}, "A list 4"},
      {platform::Array<int>(), "A nothing from A"},
      {std::make_shared<Record>(), "A record"},
      {std::make_shared<FineRecord>(), "A fine record"},
      {std::make_shared<FinestRecord>(), "A fine record"},
      {nullptr, "A nothing from A"},
  };
  for (auto& [argument, heard] : cases) {
    scene->SendArgument(scene->sceneId, argument);
    EXPECT_THAT(take(), ElementsAre(heard));
  }
  // A double has no receiver. Nothing is heard, not even the call for a missing argument.
  scene->SendArgument(scene->sceneId, 2.5);
  EXPECT_THAT(take(), IsEmpty());
}

// ---------------------------------------------------------------- routines, progress, the back key

platform::Routine waits(float seconds) {
  calls.push_back("first");
  co_yield Wait{seconds};
  calls.push_back("second");
}
// The scene is taken by value, so the routine's own frame holds the reference across the yield.
// Reading kept after the stop shows that this frame outlives the call that stops it, and "never"
// shows that it isn't resumed.
platform::Routine stopsItself(platform::Ref<Base> scene) {
  auto kept = std::make_shared<int>(1);
  scene->stopCoroutine("x");
  calls.push_back("still " + std::to_string(*kept));
  co_yield Wait{};
  calls.push_back("never");
}
platform::Routine asksTooMuch() { co_yield Wait{.frameEnd = true}; }

TEST_F(SceneTest, RoutinesAreSteppedByTheScene) {
  auto scene = Manager::CurrentScene();
  // With frames of 0.1 seconds, a wait of -1 ends in the second frame, one of 0 in the third and
  // one of 0.15 in the fourth.
  for (auto [seconds, frame] : {std::pair{-1.f, 2}, {0.f, 3}, {0.15f, 4}}) {
    EXPECT_TRUE(scene->startCoroutine("x", waits(seconds)));
    // A name that is in use is refused, and the refused routine never runs: "first" appears once
    // in the list.
    EXPECT_FALSE(scene->startCoroutine("x", waits(0)));
    frames(frame - 1);
    EXPECT_THAT(take(), ElementsAre("first"));
    EXPECT_FALSE(scene->isFinishCoroutine("x"));
    frames(1);
    EXPECT_THAT(take(), ElementsAre("second")) << seconds;
    EXPECT_TRUE(scene->isFinishCoroutine("x"));
  }
  EXPECT_THAT(errors, testing::Each("[Scene Coroutine] : duplicate name -> x"));

  scene->startCoroutine("x", stopsItself(scene));
  frames(2);
  EXPECT_THAT(take(), ElementsAre("still 1"));

  errors.clear();
  scene->startCoroutine("x", asksTooMuch());
  scene->startCoroutineWaitBeforeStartScene("y", waits(0));
  frames(2);
  // The scene is past its init, so y is refused at the call and its error comes first. That of x
  // comes when a frame steps the routine.
  EXPECT_THAT(errors,
              ElementsAre("[Scene Croutine] : call startCoroutineWaitBeforeStartScene() in OnInitScene() or "
                          "OnInitSceneWait()",
                          "[Scene Coroutine] : x : return value not supported -> WaitForEndOfFrame"));
  EXPECT_THAT(take(), IsEmpty());

  // One that holds the scene holds the change.
  Manager::ChangeSceneNoReturn("B", {}, Manager::Finished::always([](Base& next) {
                                 next.onChangeState = {&next, [&next](Base::State state) {
                                                         if (state == Base::State::Init)
                                                           next.startCoroutineWaitBeforeStartScene("load",
                                                                                                   waits(1));
                                                       }};
                               }));
  frames(10);
  // The routine waits 1 second, ten frames of 0.1, and B can't become current before it has ended.
  EXPECT_EQ(current(), "A");
  frames(5);
  EXPECT_EQ(current(), "B");
}

TEST_F(SceneTest, ProgressEntriesHoldTheScene) {
  auto scene = Manager::CurrentScene();
  for (std::uint32_t id : {1, 2, 3, 3}) EXPECT_EQ(scene->addProgress(id), id);
  // The second 3 gives the same id back but is reported, since two users of one entry couldn't be
  // told apart.
  EXPECT_THAT(errors, ElementsAre("progress id collision: 3"));
  scene->removeProgress(1);
  scene->setDoneProgress(2, true);
  scene->setProgress(3, 40);
  EXPECT_FALSE(scene->Ready());
  EXPECT_EQ(scene->getProgress(3), 40);
  // An entry that was removed reads as complete, so asking about it never holds anything up.
  EXPECT_EQ(scene->getProgress(1), 100);
  EXPECT_TRUE(scene->checkDoneProgress(1));
  scene->removeProgress(3);
  EXPECT_TRUE(scene->Ready());
  // Starts at 5381 and for each unit multiplies by 33 and adds it, which makes 5863208 for "ab".
  // Units are those of UTF-16: the emoji lies beyond 0xFFFF and goes in as its two surrogates.
  EXPECT_EQ(Base::calcHash("ab"), (5381u * 33 + 'a') * 33 + 'b');
  EXPECT_EQ(Base::calcHash("あ😀"), ((5381u * 33 + 0x3042) * 33 + 0xD83D) * 33 + 0xDE00);
}

TEST_F(SceneTest, TheBackKeyReachesASceneInControl) {
  using platform::InputFeed;
  using QRVFW::Scene::BackKey;
  platform::Node::create("back")->add<BackKey>();
  Manager::AddScene("Dialog");
  // The key is down for one frame, and two more let the request and the closing of the dialog run.
  auto press = [] {
    InputFeed::escape(true);
    frames(1);
    InputFeed::escape(false);
    frames(2);
    return current();
  };
  InputFeed::touch(1, platform::Touch::Phase::Began, {});
  // A finger on the screen blocks both ways of going back. The request isn't kept either: the
  // dialog is still there after the finger is lifted.
  BackKey::Entry();
  EXPECT_EQ(press(), "Dialog");
  InputFeed::touch(1, platform::Touch::Phase::Ended, {});
  frames(2);
  Manager::CurrentScene()->enableBack = false;
  EXPECT_EQ(press(), "Dialog");
  Manager::CurrentScene()->enableBack = true;
  EXPECT_EQ(press(), "A");

  Manager::AddScene("Dialog");
  // Asks for the step back without the key, and the next frame carries it out.
  BackKey::Entry();
  frames(1);
  EXPECT_EQ(current(), "A");
}

}  // namespace Test
