/*
 * Tests the pool with real threads, from asking through Invoke to a completed result. Latches
 * force the moments that matter, such as four jobs under way together or one waiting behind
 * another, so nothing depends on sleeping for a while. The fixture hangs a pool on a node and runs
 * a frame before each test.
 */
#include "framework/core/thread_pool.h"

#include <gmock/gmock.h>

#include <latch>

namespace QRVFW::Thread {
namespace {

using platform::Loop;

class ThreadPoolTest : public testing::Test {
 protected:
  ThreadPoolTest() : pool(*platform::Node::create("pool")->add<ThreadPool>()) { Loop::frame(0.1f); }
  ~ThreadPoolTest() override { Loop::reset(); }
  template <class T>
  static void await(const std::shared_ptr<AsyncResult<T>>& result) {
    while (!result->isCompleted()) std::this_thread::yield();
  }
  ThreadPool& pool;
};

TEST_F(ThreadPoolTest, RunsFourJobsAtATime) {
  // The first four jobs each wait here for the other three; with fewer than four workers the test
  // would never end.
  std::latch together(4);
  std::vector<std::shared_ptr<AsyncResult<int>>> results;
  for (int i = 0; i < 6; ++i)
    results.push_back(ThreadPool::Invoke([i, &together] {
      if (i < 4) together.arrive_and_wait();
      return i * i;
    }));
  for (int i = 0; i < 6; ++i) {
    await(results[i]);
    EXPECT_EQ(results[i]->result(), i * i);
  }
  // A result is done before the worker destroys its job, and the Work that the job carries goes
  // with it, so await alone doesn't mean that the count is back at zero.
  platform::Outside::waitForWork(10);
  EXPECT_EQ(platform::Outside::workUnderWay(), 0);
  while (!pool.IsProcessDone()) std::this_thread::yield();
}

TEST_F(ThreadPoolTest, JobsThatThrowOrAreDroppedComplete) {
  auto broken = ThreadPool::Invoke([]() -> std::string { throw std::runtime_error("broken"); });
  await(broken);
  EXPECT_TRUE(broken->isFailed());
  EXPECT_EQ(broken->result(), "");

  // With one worker, the second job has to wait behind the first.
  pool.SetThreadsMax(1);
  std::latch running(1), go(1);
  auto first = ThreadPool::Invoke([&] { running.count_down(), go.wait(); });
  running.wait();
  auto second = ThreadPool::Invoke([] {});
  std::thread helper([&] {
    await(second);  // dropped at once, while the first one still runs
    go.count_down();
  });
  // This blocks until the first job ends, which the helper allows only once the second has been
  // dropped. Joining before dropping would hang here.
  pool.SetThreadsMax(2);
  helper.join();
  EXPECT_TRUE(second->isFailed());
  EXPECT_TRUE(first->isCompleted() && !first->isFailed());

  auto last = ThreadPool::Invoke([] { return 1; });
  await(last);
  EXPECT_EQ(last->result(), 1);
  pool.Stop();
  EXPECT_TRUE(pool.IsStop());
}

TEST(ThreadPoolWithoutAComponentTest, JobsFail) {
  // With no pool, queue returns without keeping the job, and its end fails the result before
  // Invoke returns.
  EXPECT_TRUE(ThreadPool::Invoke([] {})->isFailed());
}

}  // namespace
}  // namespace QRVFW::Thread
