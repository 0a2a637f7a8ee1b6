#include <gmock/gmock.h>

#include "framework/core/thread_pool.h"
#include "framework/services/fox_util.h"
#include "framework/services/social_snapshot.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/render/window.h"

namespace {

using namespace platform;

TEST(FoxUtilTest, SaysWhoPlays) {
  struct Ear final : Tracking {
    void start() override {}
    void setUserInfo(const std::string& json) override { info = json; }
    void track(const Event& event) override { events.push_back(event); }
    const std::vector<Event>& tracked() override { return events; }
    std::string info;
    std::vector<Event> events;
  };
  auto made = std::make_unique<Ear>();
  // The service owns the object after set(); this pointer is only for looking inside until the
  // service is replaced.
  Ear* ear = made.get();
  TrackingService::set(std::move(made));
  // The hooks are shared by the whole program, so the old ones are kept and put back at the end.
  auto before = std::exchange(FoxUtil::hooks(), {[] { return FoxUtil::Player{123, 4}; }});
  FoxUtil::setUserInfo();
  FoxUtil::trackEvent({.name = "purchase"});
  EXPECT_EQ(ear->info, R"({"buid":"123", "level":4})");
  EXPECT_EQ(ear->events.at(0).buid, "123");
  FoxUtil::hooks() = before;
  TrackingService::set(nullptr);
}

TEST(SocialSnapshotTest, SharesWhatTheScreenShows) {
  struct Friend final : Sharing {
    bool share(const std::string& text, const std::string&, const std::string& picture) override {
      shared = text;
      // Read while share() runs, which proves that a complete picture was on disk by then.
      size = Bitmap::read(picture).value().width;
      return true;
    }
    std::string shared;
    int size = 0;
  };
  auto made = std::make_unique<Friend>();
  Friend* other = made.get();
  SharingService::set(std::move(made));
  ASSERT_TRUE(Window::openHeadless());
  ScratchData data;
  Loop::reset();
  // The snapshot writes its picture through the pool, so one has to exist first.
  Node::create("threads")->add<QRVFW::Thread::ThreadPool>();
  auto snapshot = Node::create("snapshot")->add<SocialSnapshot>();
  bool ended = false;
  snapshot->FinishSnapEvent.add(Callback<>::always([&] { ended = true; }));
  snapshot->PreSnapEvent.add(Callback<>::always([&] { other->shared = "before"; }));
  snapshot->node().call("OnClickSnapAndPost");
  // Already true without a frame in between: the routine runs up to its first wait as soon as it
  // is started.
  EXPECT_EQ(other->shared, "before");
  for (int i = 0; i < 100 && !ended; ++i) {
    // Gives the pool's thread time to finish, since the routine goes on only in a later frame.
    Outside::waitForWork(1);
    Loop::frame(0.05f);
  }
  EXPECT_TRUE(ended);
  // PostText was never set, so the empty text shows that share() ran after PreSnapEvent had
  // written "before".
  EXPECT_EQ(other->shared, "");
  EXPECT_EQ(other->size, 1334);
  Loop::reset();
  SharingService::set(nullptr);
}

}  // namespace
