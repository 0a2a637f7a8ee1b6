/*
 * Runs the animated panel and the clip player through simulated frames of 0.1 seconds, and checks
 * which callbacks have run and which clip is current. The fixture resets the loop before and after
 * each test, so none inherits another's state. Fields that callers can't reach are filled through
 * `eachField`.
 */
#include <gtest/gtest.h>

#include "game/ui/animation/simple_anim_view.h"
#include "game/ui/animation/simple_animator.h"
#include "platform/core/loop.h"

namespace {

using namespace platform;
using Vexa::Common::UI::SimpleAnimView;

class AnimationTest : public testing::Test {
 protected:
  AnimationTest() { Loop::reset(); }
  ~AnimationTest() override { Loop::reset(); }
  static void frames(int count) {
    while (count-- > 0) Loop::frame(0.1f);
  }
};

TEST_F(AnimationTest, ThePanelEndsOneRequestBeforeTheNext) {
  auto node = Node::create("panel");
  node->setActive(false);
  auto animator = node->add<Animator>();
  auto panel = node->add<SimpleAnimView>();
  // Only the animator is filled in, while the node is still inactive; `awake` then has to obtain
  // the event receiver itself.
  panel->eachField(*panel, [&](std::string_view, auto& field) {
    if constexpr (std::is_same_v<std::decay_t<decltype(field)>, Ref<Animator>>) field = animator;
  });
  node->setActive(true);
  EXPECT_FALSE(node->active());
  std::string told;
  auto tell = [&](const char* what) { return Callback<>::always([&told, what] { told += what; }); };
  panel->Out(tell("never "));
  panel->Entry(tell("in "));
  frames(1);
  // Leaving ends the unfinished entry first, so "in " is told now and "out " only when its own
  // animation has ended.
  panel->Out(tell("out "));
  EXPECT_EQ(told, "in ");
  EXPECT_TRUE(node->active());
  frames(6);
  EXPECT_EQ(told, "in out ");
  EXPECT_FALSE(node->active());
}

TEST_F(AnimationTest, ClipsAreChosenByName) {
  auto animator = Node::create("dancer")->add<Animator>();
  auto clips = animator->node().add<SimpleAnimator>();
  clips->eachField(*clips, [](std::string_view, auto& names) { names = {"wait", "walk"}; });
  frames(1);
  EXPECT_TRUE(animator->current().isName("wait"));
  clips->CrossFade("walk");
  EXPECT_TRUE(animator->current().isName("walk"));
  EXPECT_TRUE(animator->inTransition());
  // A name outside the list is ignored, so "walk" stays current.
  clips->Play("fly");
  EXPECT_TRUE(animator->current().isName("walk"));
}

}  // namespace
