/*
 * Checks that coroutines started on a host deliver a result or an error, can be stopped and
 * resumed as a group, and pass a lock from one holder to the next. Time moves through hand-driven
 * frames, and the fixture resets the loop after each test.
 */
#include "framework/core/coroutine.h"

#include <gmock/gmock.h>

namespace QRVFW::Common {
namespace {

using platform::Loop;
using platform::Wait;

// Three is the count that throws, after its waits: count(2) yields twice and returns 2, count(3)
// yields three times and fails.
Task<int> count(int frames) {
  for (int i = 0; i < frames; ++i) co_yield Wait{};
  if (frames == 3) throw std::runtime_error("three");
  co_return frames;
}

struct CoroutineTest : testing::Test {
  ~CoroutineTest() override { Loop::reset(); }
  static void frame() { Loop::frame(0.1f); }
  platform::Ref<platform::Component> host = platform::Node::create("host")->add<platform::Component>();
};

TEST_F(CoroutineTest, GivesAResultOrAnError) {
  std::vector<std::string> heard;
  auto start = [&](int frames) {
    // The last argument is true for 5 alone, the run after which the host is expected to be gone.
    return CoroutineExtension::StartCoroutineEx<int>(
        *host, count(frames), {host.get(), [&](int result) { heard.push_back(std::to_string(result)); }},
        {host.get(), [&](std::exception_ptr) { heard.push_back("failed"); }}, frames == 5);
  };
  EXPECT_EQ(start(0)->result(), 0);
  auto two = start(2), three = start(3);
  CoroutineCollection both;
  both.Add(two);
  auto waits = host->startRoutine(both.WaitForDone());
  both.Add(three);
  both.StopAll();
  // Five frames are more than two waits need, so a routine still waiting shows that StopAll held
  // it.
  for (int i = 0; i < 5; ++i) frame();
  EXPECT_TRUE(two->keepWaiting());
  both.StarAll();
  for (int i = 0; i < 4; ++i) frame();
  EXPECT_THAT(heard, testing::ElementsAre("0", "2", "failed"));
  EXPECT_EQ(two->result(), 2);
  EXPECT_TRUE(three->error && !three->isDone);
  EXPECT_FALSE(waits);

  start(5);
  auto child = CoroutineExtension::CreateChildComponent<platform::Component>(*host);
  EXPECT_EQ(child->node().path(), "host/Component");
  for (int i = 0; i < 6; ++i) frame();
  EXPECT_FALSE(host || child);
}

TEST_F(CoroutineTest, LocksFollowOneAnother) {
  auto mutex = std::make_shared<CoroutineMutex>();
  CoroutineLock first(mutex), second(mutex);
  host->startRoutine(first.Lock());
  EXPECT_TRUE(first.IsActive());
  EXPECT_FALSE(second.TryLock());
  auto waits = host->startRoutine(second.Lock());
  frame();
  EXPECT_TRUE(waits);
  first.Unlock();
  frame(), frame();
  EXPECT_FALSE(waits);
  EXPECT_TRUE(second.IsActive());
}

}  // namespace
}  // namespace QRVFW::Common
