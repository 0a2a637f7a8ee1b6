/*
 * Drives animators and tweens through the real loop in frames of 0.1 seconds and compares what
 * came out: calls that a listener on the same object received, bone positions, or values passed to
 * a tween's callback. The timing in the expectations rests on one rule of the animator: the frame
 * that takes a transition shows the start of the new state, and time runs from the next frame on.
 * Several tests replace static hooks or the clock's scale, which reach beyond the one animator
 * under test.
 */
#include <gmock/gmock.h>

#include "platform/animation/animator.h"
#include "platform/animation/tween.h"

namespace platform {

// Plays the part of a component that waits for animations. The animator calls it by method name
// through the node, which is why the methods are listed in OPERATIONS and the type is registered
// with KNOWN.
struct Listener : Component {
  OPERATIONS(OnAnimationEnd, OnHalf, OnLeft)
  std::vector<std::string> heard;
  // Runs inside the animator's own call, so a test can change or remove the object while the
  // animator is still in its step.
  std::function<void()> onEnd;
  void OnAnimationEnd(int number) {
    heard.push_back("end " + std::to_string(number));
    if (onEnd) onEnd();
  }
  void OnHalf() { heard.push_back("half"); }
  void OnLeft() { heard.push_back("left"); }
};

}  // namespace platform

KNOWN(platform::Listener)

namespace platform {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class AnimationTest : public testing::Test {
 protected:
  AnimationTest() {
    // Lets tracks on alpha be bound without anything that draws: it reads 1 and ignores what is
    // set.
    addAnimatedProperty("alpha", [](Node&) { return AnimatedValue{[] { return 1.f; }, [](float) {}}; });
    object = Node::create("window");
    listener = object->add<Listener>();
    animator = object->add<Animator>();
  }
  // The loop and its list of animators are shared by the whole program, so they are emptied before
  // the next test.
  ~AnimationTest() override { Loop::reset(); }
  std::vector<std::string> after(int frames) {
    while (frames-- > 0) Loop::frame(0.1f);
    return std::exchange(listener->heard, {});
  }
  Ref<Node> object;
  Ref<Listener> listener;
  Ref<Animator> animator;
};

// Layers by bone, blends from what was shown: no bone ever jumps.
TEST_F(AnimationTest, MotionsBlendAndLayer) {
  // Moves both bones evenly from 0 to the aim within one second, so a position tells the time:
  // walk stands at 5 after half a second.
  auto motionTo = [](const char* name, float aim) {
    auto motion = std::make_shared<Motion>();
    motion->name = name, motion->length = 1;
    auto times = std::make_shared<const std::vector<float>>(std::vector<float>{0, 1});
    for (const char* bone : {"trunk", "arm"})
      motion->tracks.push_back({bone, Motion::Part::Place, false, times, {Vec4(0), Vec4(aim, 0, 0, 0)}});
    return std::shared_ptr<const Motion>(motion);
  };
  // Static, so that the reader below can reach it without a capture.
  static std::vector<std::shared_ptr<const Motion>> motions;
  motions = {motionTo("walk", 10), motionTo("stand", 0), motionTo("wave", -10)};
  auto before = std::exchange(Motion::read, [](std::string_view name) {
    auto found =
        std::ranges::find(motions, name, [](auto& motion) { return std::string_view(motion->name); });
    return found == motions.end() ? nullptr : *found;
  });
  auto trunk = Node::create("trunk", object), arm = Node::create("arm", trunk);
  AnimatorController::elsewhere = [](std::string_view) {
    return AnimatorController::read("figure", R"(<controller>
      <layer><state name="walk" motion="walk"/><state name="stand" motion="stand" fade="0.4"/>
        <transition to="stand" trigger="stop"/></layer>
      <layer from="arm"><state name="rest"/><state name="wave" motion="wave"/>
        <transition to="wave" trigger="wave"/><transition from="wave" to="rest" trigger="rest" fade="0.4"/></layer>
    </controller>)");
  };
  animator->setController("a figure");
  auto places = [&](int frames) {
    after(frames);
    return std::pair(std::round(trunk->localPosition().x * 10) / 10,
                     std::round(arm->localPosition().x * 10) / 10);
  };
  // The arm also shows 5, since the upper layer begins in a state without a motion and lets the
  // walk through.
  EXPECT_EQ(places(5), std::pair(5.f, 5.f));
  animator->setTrigger("wave");
  // The first of the three frames enters the wave at its start, the other two bring it to 0.2
  // seconds: -2. The lower layer took no transition and walks on to 0.8 seconds: 8.
  EXPECT_EQ(places(3), std::pair(8.f, -2.f));
  animator->setTrigger("stop");
  animator->setTrigger("rest");
  EXPECT_EQ(places(1), std::pair(8.f, -2.f));   // what was shown last
  // Half of the 0.4 second fade has passed. The trunk is midway from 8 to 0. For the arm the lower
  // layer gives -1, midway from -2 to 0, and the upper one still holds -2 at half weight, which
  // makes -1.5.
  EXPECT_EQ(places(2), std::pair(4.f, -1.5f));  // half way
  EXPECT_EQ(places(3), std::pair(0.f, 0.f));
  animator->setTrigger("wave");
  animator->resetTriggers();
  EXPECT_EQ(places(2), std::pair(0.f, 0.f));

  // A typo is heard of: whoever waits for the end of what it should start would wait for ever.
  std::vector<std::string> told;
  int log = Log::subscribe([&](const Log::Line& line) { told.push_back(line.message); });
  // Known to the controller, though no transition can take it in the present state, so nothing is
  // logged for it.
  animator->setTrigger("rest");
  animator->setTrigger("wvae");
  Log::unsubscribe(log);
  EXPECT_THAT(told, ElementsAre("no trigger wvae in the animator a figure of window"));
  // Both hooks are static and would otherwise serve the tests that follow.
  AnimatorController::elsewhere = nullptr;
  Motion::read = before;
}

TEST_F(AnimationTest, CurvesHaveTheirScriptNames) {
  for (auto [name, ease] : {std::pair("easeOutQuad", Ease::OutQuad),
                            {"linear", Ease::Linear},
                            {"InOutBounce", Ease::InOutBounce},
                            {"spring", Ease::Spring},
                            {"punch", Ease::Punch}}) {
    Ease read;
    EXPECT_TRUE(fromText(read, name)) << name;
    EXPECT_EQ(read, ease) << name;
  }
  Ease unknown;
  EXPECT_FALSE(fromText(unknown, "easeQuick"));
  // Walks the enum by number up to Punch, the one curve here that comes back to 0 at its end.
  for (int i = 0; i <= static_cast<int>(Ease::Punch); ++i) {
    auto ease = static_cast<Ease>(i);
    EXPECT_NEAR(eased(ease, 0), 0, 0.002f) << i;
    EXPECT_NEAR(eased(ease, 1), ease == Ease::Punch ? 0 : 1, 0.002f) << i;
  }
}

TEST_F(AnimationTest, WithoutArtEveryTriggerStillReportsItsEnd) {
  EXPECT_TRUE(animator->current().isTag("idle"));
  animator->setTrigger("entry_of_any_name");
  // A waiting trigger already counts as the current state, so code that asks right after setting
  // it doesn't mistake idle for the end.
  EXPECT_FALSE(animator->current().isTag("idle"));
  EXPECT_THAT(after(2), IsEmpty());
  EXPECT_TRUE(animator->current().isName("entry_of_any_name"));
  EXPECT_THAT(after(3), ElementsAre("end 0"));
  EXPECT_TRUE(animator->current().isTag("idle"));
  EXPECT_EQ(animator->current().normalizedTime, 1);
  EXPECT_THAT(after(5), IsEmpty());

  animator->setTrigger("again");
  // Taken back before a frame could take it, so nothing starts and no end comes.
  animator->resetTrigger("again");
  EXPECT_THAT(after(5), IsEmpty());
}

TEST_F(AnimationTest, OnlyTheLaterAnimationReports) {
  animator->setTrigger("entry");
  after(2);
  animator->setTrigger("out");
  // Takes the transition without letting any time pass.
  animator->advance(0);
  EXPECT_TRUE(animator->current().isName("out"));
  EXPECT_THAT(after(9), ElementsAre("end 0"));
  // An end may start the next animation, change the controller, hide or remove the object.
  listener->onEnd = [&] { animator->play("more"), listener->onEnd = [&] { object->remove(); }; };
  animator->play("first");
  Ref<Listener> held = listener;
  // Calls the loop directly, as after() would read the listener once the object is gone.
  for (int i = 0; i < 8; ++i) Loop::frame(0.1f);
  EXPECT_FALSE(held);
}

TEST_F(AnimationTest, HidingRestartsAndUnscaledTimeGoesOn) {
  animator->setTrigger("entry");
  after(1);
  // Hiding the whole object drops the running state, so its end never comes, not even after it is
  // shown again.
  object->setActive(false);
  object->setActive(true);
  EXPECT_THAT(after(5), IsEmpty());
  Clock::setScale(0);
  animator->play("entry");
  EXPECT_THAT(after(5), IsEmpty());
  animator->unscaled = true;
  EXPECT_THAT(after(5), ElementsAre("end 0"));
  // Switched off alone it goes on from where it was.
  animator->play("out");
  after(1);
  // Had this restarted the animator as hiding does, the end expected below would not come.
  animator->setEnabled(false);
  EXPECT_THAT(after(9), IsEmpty());
  animator->setEnabled(true);
  EXPECT_THAT(after(3), ElementsAre("end 0"));
}

TEST_F(AnimationTest, TweensSetTheirEndExactly) {
  std::vector<float> values;
  int ends = 0;
  Callback<float> step(object.get(), [&](float value) { values.push_back(value); });
  Callback<> end(object.get(), [&] { ++ends; });
  Tween::value(object, 0, 10, {.seconds = 0.25f, .ease = Ease::Linear, .onEnd = end}, step);
  EXPECT_TRUE(Tween::any(*object));
  after(3);
  // At 0.1 and 0.2 of 0.25 seconds the values are 4 and 8. The third frame overshoots, and the end
  // is set as exactly 10 instead of being computed.
  EXPECT_THAT(values, ElementsAre(testing::FloatNear(4, 1e-4f), testing::FloatNear(8, 1e-4f), 10));
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(Tween::any(*object));

  // With no duration the last value and the end report come within the call, without a frame.
  Tween::value(object, 0, 5, {.seconds = 0, .onEnd = end}, step);
  EXPECT_EQ(values.back(), 5);
  EXPECT_EQ(ends, 2);

  auto child = Node::create("child", object);
  // The path is 20 long and passes at 100 a second, so one frame of 0.1 seconds covers 10 and
  // reaches the corner.
  Tween::path(child, {{0, 0, 0}, {10, 0, 0}, {10, 10, 0}}, {.ease = Ease::Linear}, 100);
  after(1);
  EXPECT_NEAR(child->localPosition().x, 10, 1e-4);
  EXPECT_FALSE(Tween::any(*object));
  // The tween belongs to the child: asking the parent alone finds none, while finishing with the
  // flag set reaches down and puts the child at the end of its path.
  Tween::finish(*object, true);
  EXPECT_EQ(child->localPosition(), Vec3(10, 10, 0));
}

TEST(EaseTest, AllBeginAndEndWhereTheyShould) {
  for (int i = 0; i <= static_cast<int>(Ease::OutBounce); ++i) {
    EXPECT_NEAR(eased(static_cast<Ease>(i), 0), 0, 1e-3) << i;
    EXPECT_NEAR(eased(static_cast<Ease>(i), 1), 1, 1e-3) << i;
  }
  Curve curve{{{0, 0, 0, 0}, {1, 2, 0, 0}}};
  // Midway between the values 0 and 2; beyond the last key its value holds.
  EXPECT_EQ(curve.at(0.5f), 1);
  EXPECT_EQ(curve.at(9), 2);
}

}  // namespace
}  // namespace platform
