/*
 * Checks the order of hooks, the life of references, rectangles, routines and callbacks on a live
 * tree. `Probe` writes its hooks into `calls`; a test drives `Loop::frame` and compares what
 * `take` returns, which also empties the list for the next step. The fixture clears `calls` before
 * a test and resets the loop after it, so each test begins with an empty list.
 */
#include "platform/core/tree.h"

#include <gmock/gmock.h>

#include <thread>

namespace platform {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> calls;

struct Probe : Component {
  FIELDS(label, other, inner, throwsIn)
  OPERATIONS(OnHit, OnText)
  std::string label = "probe";
  Ref<Node> other;
  std::vector<Ref<Probe>> inner;
  std::string throwsIn;

  // Noted before the throw, so a failing call appears in the list too.
  void say(const std::string& what) {
    calls.push_back(label + " " + what);
    if (what == throwsIn) throw std::runtime_error(what + " failed");
  }
  void awake() override { say("awake"); }
  void start() override { say("start"); }
  void update() override { say("update"); }
  void lateUpdate() override { say("late"); }
  void enable() override { say("enable"); }
  void disable() override { say("disable"); }
  void destroy() override { say("destroy"); }
  void OnHit(int times) { say("hit " + std::to_string(times)); }
  void OnText(const std::string& text) { say("text " + text); }
};

class TreeTest : public testing::Test {
 protected:
  TreeTest() { calls.clear(); }
  ~TreeTest() override { Loop::reset(); }
  static Ref<Probe> make(std::string label, const Ref<Node>& parent = {}) {
    auto template_ = Tree::makeTemplate(label);
    // The label must stand in the template: `awake` already runs inside `Node::copy` and reports
    // under it.
    template_->add<Probe>()->label = label;
    return Node::copy(template_.get(), parent)->component<Probe>();
  }
  static std::vector<std::string> take() { return std::exchange(calls, {}); }
};

}  // namespace
}  // namespace platform

KNOWN(platform::Probe)

namespace platform {
namespace {

TEST_F(TreeTest, HooksComeInTheirOrder) {
  auto probe = make("a");
  EXPECT_THAT(take(), ElementsAre("a awake", "a enable"));
  Loop::frame(0.1f);
  EXPECT_THAT(take(), ElementsAre("a start", "a update", "a late"));
  probe->setEnabled(false);
  Loop::frame(0.1f);
  EXPECT_THAT(take(), ElementsAre("a disable"));
  probe->node().remove();
  // Removal only marks the object, so the reference holds until the frame destroys it.
  EXPECT_TRUE(probe);
  EXPECT_FALSE(Node::any("a(Clone)"));
  Loop::frame(0.1f);
  EXPECT_THAT(take(), ElementsAre("a destroy"));
  EXPECT_FALSE(probe);
  EXPECT_THROW(probe->label.clear(), NullReference);
  EXPECT_EQ(Tree::count(), 0u);
}

TEST_F(TreeTest, HiddenObjectsWakeWhenTheyAreFirstShown) {
  auto top = Node::create("top");
  top->setActive(false);
  make("a", top);
  Loop::frame(0.1f);
  EXPECT_THAT(take(), IsEmpty());
  EXPECT_TRUE(top->componentBelow<Probe>(true));
  EXPECT_FALSE(top->componentBelow<Probe>());
  top->setActive(true);
  EXPECT_THAT(take(), ElementsAre("a awake", "a enable"));
  top->remove();
  Loop::frame(0.1f);
  EXPECT_THAT(take(), ElementsAre("a disable", "a destroy"));
}

TEST_F(TreeTest, AChildMovedOutOfARemovedObjectLivesOn) {
  auto top = Node::create("top");
  top->setLocalPosition({10, 0, 0});
  auto child = make("child", top), doomed = make("doomed", top);
  top->remove();
  EXPECT_TRUE(child->node().removed());
  child->node().setParent(nullptr);
  EXPECT_EQ(child->node().position(), Vec3(10, 0, 0));
  take();
  Loop::frame(0.1f);
  // The child starts and updates before the removed objects are destroyed later in the same frame.
  EXPECT_THAT(take(),
              ElementsAre("child start", "child update", "child late", "doomed disable", "doomed destroy"));
  EXPECT_TRUE(child);
  EXPECT_FALSE(doomed);
}

TEST_F(TreeTest, WhatDestroyHooksRemoveGoesInTheSameFrame) {
  struct Breaker : Component {
    Ref<Node> victim;
    void destroy() override { victim->remove(); }
  };
  auto top = Node::create("top"), below = Node::create("below", top), inner = Node::create("inner", below);
  auto probe = make("probe", inner);
  // `top` is being destroyed when its hook removes `inner`, two levels below. `inner` then gets
  // its own entry among the removed objects and goes in a second round, after `top` is deleted.
  top->add<Breaker>()->victim = inner;
  top->remove();
  Loop::frame(0.1f);
  EXPECT_FALSE(probe);
  EXPECT_EQ(Tree::count(), 0u);
}

TEST_F(TreeTest, CopiesPointIntoThemselves) {
  auto original = Tree::makeTemplate("window");
  auto button = Node::create("button", original.get());
  auto outside = Node::create("outside");
  auto probe = original->add<Probe>();
  probe->label = "copied";
  probe->other = outside;
  probe->inner = {button->add<Probe>(), nullptr};
  EXPECT_THAT(calls, IsEmpty());
  auto copy = Node::copy(original.get())->component<Probe>();
  EXPECT_EQ(copy->node().name(), "window(Clone)");
  EXPECT_EQ(copy->label, "copied");
  EXPECT_EQ(copy->other, outside);
  // A reference into the template turns into one to the counterpart in the copy; `outside` isn't
  // part of the template and stays the same.
  EXPECT_EQ(copy->inner[0], copy->node().find("button")->component<Probe>());
  EXPECT_NE(copy->inner[0], probe->inner[0]);
  EXPECT_FALSE(copy->inner[1]);
}

TEST_F(TreeTest, AFailureEndsNothingButItsCall) {
  std::vector<std::string> lines;
  int id = Log::subscribe([&](const Log::Line& line) { lines.push_back(line.message); });
  auto bad = make("bad"), good = make("good");
  bad->throwsIn = "update";
  Loop::frame(0.1f);
  take();
  Loop::frame(0.1f);
  EXPECT_THAT(take(), ElementsAre("bad update", "good update", "bad late", "good late"));
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_THAT(lines[0], testing::HasSubstr("update failed (in update of platform."));
  good->node().call("OnHit", {3});
  good->node().call("OnText", {0, "news"});
  EXPECT_FALSE(good->node().call("OnNothing"));
  EXPECT_THAT(take(), ElementsAre("good hit 3", "good text news"));
  EXPECT_FALSE(good->node().add("Vexa.Unknown"));
  // Only the unknown class adds a line; the missing operation just returns false.
  EXPECT_EQ(lines.size(), 3u);
  Log::unsubscribe(id);
}

TEST_F(TreeTest, RotationsInDegreesReadBackAsSet) {
  auto node = Node::create("n"), child = Node::create("c", node);
  node->setLocalEuler({0, 0, 450});
  // 450 comes back as set, though it turns the object like 90.
  EXPECT_EQ(node->localEuler(), Vec3(0, 0, 450));
  child->setLocalPosition({1, 0, 0});
  EXPECT_NEAR(child->position().y, 1, 1e-5);
  for (Vec3 degrees : {Vec3(20, 0, 0), Vec3(-40, 30, 0), Vec3(10, -60, 80)}) {
    node->setLocalEuler(degrees);
    // A quaternion carries no angles, so the child must work them out. The x values stay clear of
    // 90 degrees, where y and z can't be told apart.
    child->setLocalRotation(node->localRotation());
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(child->localEuler()[i], degrees[i], 1e-3);
  }
}

TEST_F(TreeTest, RectanglesHangOnTheirParent) {
  auto top = Node::create("top"), child = Node::create("child", top);
  auto outer = top->add<Rect>(), inner = child->add<Rect>();
  outer->setSizeDelta({400, 200});
  inner->setAnchors({0, 0}, {1, 0});
  inner->setOffsets({10, 20}, {-30, 60});
  // The offsets give a size of (-40, 40) and a place of (-10, 40). The width is 400 - 40 = 360,
  // the height 0 + 40. The pivot lies at -200 + 200 - 10 = -10 and -100 + 0 + 40 = -60.
  EXPECT_EQ(inner->box(), (Box{-180, -20, 360, 40}));
  EXPECT_EQ(child->localPosition(), Vec3(-10, -60, 0));
  outer->setWidth(500);
  EXPECT_EQ(inner->width(), 460);
  child->setLocalPosition({0, 0, 5});
  EXPECT_EQ(child->localPosition(), Vec3(0, 0, 5));
  // The local position moved by (10, 60) from (-10, -60), and `place` by the same from (-10, 40).
  EXPECT_EQ(inner->anchoredPosition(), Vec2(0, 100));
  inner->setWidth(100);
  EXPECT_EQ(inner->box().size(), Vec2(100, 40));
}

// ---------------------------------------------------------------- routines

Routine steps(std::string name, int count) {
  while (count-- > 0) {
    calls.push_back(name);
    co_yield Wait{};
  }
  calls.push_back(name + " ends");
}
Routine outerOf(Ref<Probe> owner) {
  // The inner one takes its first step at once and stands behind this one in the list, so this one
  // goes on in a later pass of the same `run`.
  co_yield Wait{.routine = owner->startRoutine(steps("inner", 1))};
  calls.push_back("after inner");
  co_yield Wait{.routine = owner->startRoutine(steps("at once", 0))};
  calls.push_back("no frame lost");
  co_yield Wait{0.25f};
  calls.push_back("waited");
  co_yield Wait{.frameEnd = true};
  calls.push_back("drawn");
  // Marks this routine as ended, yet it runs on to the next `co_yield`; nothing after that is
  // reached.
  owner->node().setActive(false);
  calls.push_back("goes on to its next wait");
  co_yield Wait{};
  calls.push_back("never");
}

TEST_F(TreeTest, RoutinesWaitForWhatTheyName) {
  auto probe = make("p");
  Loop::frame(0.1f);
  probe->setEnabled(false);
  take();
  probe->startRoutine(outerOf(probe));
  EXPECT_THAT(take(), ElementsAre("inner"));
  Loop::frame(0.1f);
  EXPECT_THAT(take(), ElementsAre("inner ends", "after inner", "at once ends", "no frame lost"));
  // The wait of 0.25 falls to 0.15 and 0.05 in these two frames and below zero in the third.
  Loop::frame(0.1f);
  Loop::frame(0.1f);
  EXPECT_THAT(take(), IsEmpty());
  Loop::frame(0.1f);
  EXPECT_THAT(take(), ElementsAre("waited", "drawn", "goes on to its next wait"));
  Loop::frame(0.1f);
  EXPECT_THAT(take(), IsEmpty());
  EXPECT_EQ(Tree::routines().size(), 0u);
  EXPECT_FALSE(probe->startRoutine(steps("hidden", 1)));
}

TEST_F(TreeTest, RoutinesLetGoBeforeTheirOwnerDoes) {
  struct Holder : Component {
    int held = 0;
    Routine hold() {
      // Refers to a member of the holder, so the routine must let go of it before the holder is
      // deleted.
      Pending guard(held);
      while (true) co_yield Wait{};
    }
    void destroy() override { calls.push_back("destroy"); }
  };
  auto holder = Node::create("holder")->add<Holder>();
  holder->startRoutine(holder->hold());
  Loop::frame(0.1f);
  Tree::quit();  // ends all objects, hooks included
  EXPECT_THAT(calls, ElementsAre("destroy"));
  EXPECT_EQ(Tree::routines().size(), 0u);
}

// ---------------------------------------------------------------- callbacks and what comes from outside

TEST_F(TreeTest, CallbacksEndWithTheirOwner) {
  auto probe = make("p");
  int heard = 0, pending = 0;
  Event<int> event;
  event.add({probe.get(), [&, guard = Pending(pending)](int by) { heard += by; }});
  // Clearing and throwing in the middle of a call doesn't keep the next callback from its turn: 1
  // + 10 = 11.
  event.add(Callback<int>::always([&](int) { event.clear(), throw std::runtime_error("logged"); }));
  event.add(Callback<int>::always([&](int by) { heard += 10 * by; }));
  EXPECT_EQ(pending, 1);
  event(1);
  EXPECT_EQ(heard, 11);
  EXPECT_EQ(pending, 0);
  Callback<> late(probe.get(), [&] { ++heard; });
  probe->node().remove();
  // The owner is removed but not yet destroyed, so this call counts; the one after the frame
  // doesn't, which leaves 12.
  late();
  Loop::frame(0.1f);
  late();
  EXPECT_EQ(heard, 12);
}

TEST_F(TreeTest, WorkOutsideReportsInTheNextFrame) {
  // The captured `Work` ends with the thread's copy of the lambda, so the count is back to 0 once
  // this statement is over.
  std::thread([work = Outside::Work()] { Outside::post([] { calls.push_back("reply"); }); }).join();
  EXPECT_EQ(Outside::workUnderWay(), 0);
  EXPECT_THAT(calls, IsEmpty());
  Loop::frame(0.1f);
  EXPECT_THAT(take(), ElementsAre("reply"));
}

}  // namespace
}  // namespace platform
