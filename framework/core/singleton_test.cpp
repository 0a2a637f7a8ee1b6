/*
 * Checks which component becomes the instance of a singleton, when an action that runs once counts
 * as done, and how a pool reuses its objects. Removal takes effect over a frame, so the tests step
 * the loop by hand and reset it at the end.
 */
#include "framework/core/singleton.h"

#include <gmock/gmock.h>

#include "framework/core/once.h"
#include "framework/core/pool.h"

namespace {

using platform::Loop;
using platform::Node;

struct Registry : QRVFW::Common::Singleton<Registry> {
  void OnSingletonAwake() override { ++awake; }
  void OnSingletonDestroy() override {
    ++destroyed;
    // The instance is cleared before this hook, or already belongs to a successor, so it must not
    // be the one being destroyed.
    EXPECT_NE(Instance(), this);
  }
  static inline int awake = 0, destroyed = 0;
};

struct Spark : PoolableObject {
  void Init() override { ++placed; }
  void goOut() { ReturnToPool(); }
  int placed = 0;
};

}  // namespace
KNOWN(Spark)

namespace {

TEST(SingletonTest, TheFirstToWakeStays) {
  auto first = Node::create("first")->add<Registry>();
  auto second = Node::create("second");
  second->add<Registry>();
  EXPECT_TRUE(second->removed());
  Loop::frame(0.1f);
  EXPECT_EQ(Registry::Instance(), first);
  EXPECT_EQ(Registry::awake, 1);
  // The second never became the instance, so its end doesn't reach the hook.
  EXPECT_EQ(Registry::destroyed, 0);

  first->node().remove();
  auto next = Node::create("next")->add<Registry>();  // one that is going doesn't stand in its way
  EXPECT_EQ(Registry::Instance(), next);
  Loop::frame(0.1f);
  // This is the end of the first one, which must leave the successor's place untouched.
  EXPECT_EQ(Registry::destroyed, 1);
  Loop::reset();
  EXPECT_FALSE(Registry::Instance());
}

TEST(OnceTest, RunsUntilItHasSucceeded) {
  Once once;
  int runs = 0;
  // The throw comes before the call is counted, so the next exec runs the action again and the
  // third skips it: two runs in all.
  EXPECT_THROW(once.exec([&] { throw ++runs; }), int);
  once.exec([&] { ++runs; });
  once.exec([&] { ++runs; });
  EXPECT_EQ(runs, 2);
}

TEST(PoolTest, PlacesWhatWasGivenBack) {
  auto pool = Node::create("pool")->add<GenericPool>();
  pool->PooledObject = Node::create("spark")->add<Spark>();
  auto one = pool->Place<Spark>({1, 2}), two = pool->Place<Spark>({3, 4});
  one->goOut();
  EXPECT_FALSE(one->node().active());
  auto again = pool->Place<Spark>({5, 6});
  EXPECT_EQ(again, one);
  EXPECT_TRUE(one->isActive());
  EXPECT_EQ(one->placed, 2);
  EXPECT_EQ(one->node().position(), platform::Vec3(5, 6, 0));
  // Both earlier copies are in use again, so the pool is empty and has to make a third.
  EXPECT_NE(pool->Place<Spark>({}), two);
  Loop::reset();
}

}  // namespace
