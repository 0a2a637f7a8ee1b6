/*
 * Checks the boot object's touch lock, its pause and its way to the first scene, then the main
 * deck and the memory of a broken run. boot() builds a small tree with the event system below the
 * Context, as the Context looks for it there. The lock tests call update() directly and count
 * calls, while the scene test runs whole frames of the loop. Loop resets before and after each
 * test clear the shared data, and the hooks are emptied at the end.
 */
#include "game/data/context.h"

#include <gmock/gmock.h>

#include <fstream>

#include "framework/json/record.h"
#include "framework/scene/manager.h"
#include "framework/services/bellu_manager.h"
#include "game/data/exception_handler.h"
#include "game/data/hooks.h"
#include "platform/files/files.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/services/notifications.h"
#include "platform/services/sharing.h"

namespace Vexa {
namespace {

using platform::EventSystem;
using platform::Files;
using platform::Folders;
using platform::Loop;

class ContextTest : public testing::Test {
 protected:
  ContextTest() { Loop::reset(); }
  ~ContextTest() override { Loop::reset(), dataHooks() = {}; }
  void boot() {
    platform::Ref<platform::Node> top = platform::Node::create("boot");
    auto events = platform::Node::create("events", top);
    events->add<EventSystem>();
    events->add<platform::InputModule>();
    events->add<QRVFW::Scene::Manager>();
    // Added last, because on waking it searches the nodes below it for the input components.
    context = top->add<Context>();
  }
  // How many updates go by before touches count again.
  int lockedFrames() {
    // 100 stands for a lock that doesn't open by itself.
    int frames = 0;
    for (; !EventSystem::current() && frames < 100; ++frames) context->update();
    return frames;
  }

  platform::ScratchData data;
  platform::Ref<Context> context;
};

TEST_F(ContextTest, TouchesAreLockedByCount) {
  boot();
  auto lock = [](int delay = 0) { Context::EnableInputEventSystem(false, delay); };
  auto unlock = [](int delay = 0, bool force = false) {
    Context::EnableInputEventSystem(true, delay, force);
  };

  lock(4);
  EXPECT_FALSE(platform::InputModule::current());
  EXPECT_EQ(lockedFrames(), 5);
  // The second lock comes one update later, with 3 frames left on the first. The first ends after
  // four more updates, the second after five, and only then do touches count.
  lock(4), context->update(), lock(4);
  EXPECT_EQ(lockedFrames(), 5);
  // Two holders less one leave one, and without a delay it stays.
  lock(), lock(), unlock();
  EXPECT_EQ(lockedFrames(), 100);
  unlock();
  EXPECT_TRUE(EventSystem::current());

  // Forcing clears both holders and the timer of 9 frames.
  lock(), lock(9), unlock(0, true);
  EXPECT_TRUE(EventSystem::current());
  lock();
  // Sets the count to 1 instead of raising it to 2, so a single release is enough.
  Context::EnableInputEventSystem(false, 0, true);
  unlock();
  EXPECT_TRUE(EventSystem::current());

  // A release that nobody needed takes nothing from the next lock.
  unlock(), unlock(1);
  // The delay of 1 runs out in the second update and finds no holder; the count stays at 0.
  context->update(), context->update();
  lock();
  EXPECT_EQ(lockedFrames(), 100);
}

TEST_F(ContextTest, ItRestsWhileTheAppIsAway) {
  using platform::LocalNotificationService;
  boot();
  context->node().add<QRVFW::YelkPass::Bellu::Manager>();
  int planned = 0;
  dataHooks().planNotifications = [&] { ++planned; };
  // 300 and 301 are the notices for staying away; 100 is another one and must survive the return.
  for (int id : {100, 300, 301}) LocalNotificationService::get().add({.id = id});
  Context::local_notif_badge_count = 3;
  // Compared as a difference, since the service may already hold events from before.
  auto sessions = platform::TrackingService::get().tracked().size();

  context->pause(true);
  EXPECT_EQ(planned, 1);
  EXPECT_EQ(lockedFrames(), 100);
  context->pause(false);
  EXPECT_EQ(Context::local_notif_badge_count, 0);
  EXPECT_EQ(LocalNotificationService::get().planned().size(), 1u);
  EXPECT_EQ(platform::TrackingService::get().tracked().size(), sessions + 1);
  // A delay of 10 frames opens in the eleventh update.
  EXPECT_EQ(lockedFrames(), 11);
  // The service is shared by the whole process, so its notices would reach later tests.
  LocalNotificationService::set(nullptr);
}

TEST_F(ContextTest, TheFirstSceneFollowsTheSplash) {
  // Written before boot(), because the old folder is removed when the Context wakes. A false
  // result means that the write succeeded.
  ASSERT_FALSE(Files::write(Folders::persistent() / "AssetBundle/old/a", "a"));
  ASSERT_FALSE(Files::write(Folders::persistent() / ".AssetBundle/b", "b"));
  bool ended = false;
  dataHooks().splashEnded = [&] { return ended; };
  boot();
  EXPECT_FALSE(Files::exists(Folders::persistent() / "AssetBundle"));
  // Only the exact folder name goes; the one with a dot stays.
  EXPECT_TRUE(Files::exists(Folders::persistent() / ".AssetBundle/b"));
  for (int i = 0; i < 5; ++i) Loop::frame(0.1f);
  // However many frames pass, no scene may come before the splash has ended.
  EXPECT_FALSE(QRVFW::Scene::Manager::CurrentScene());
  ended = true;
  for (int i = 0; i < 10; ++i) Loop::frame(0.1f);
  ASSERT_TRUE(QRVFW::Scene::Manager::CurrentScene());
  EXPECT_EQ(QRVFW::Scene::Manager::CurrentScene()->sceneId->text(), "Init");
}

TEST_F(ContextTest, OneDeckOfAnIdolIsTheMainOne) {
  DataManager& all = Context::data();
  // No deck is known for this idol yet.
  EXPECT_EQ(all.GetMainDeckNum(1), -1);
  // The second deck is the main one, at index 1 with uniq_id 6; the null at the end has to be
  // passed over.
  all.userdata().chapter_deck = {QRVFW::Common::Json::readRecord<HttpRequest::Adv::SvAdvCharaDeck>(
      R"({"chara_id":1,"deck_list":[{"uniq_id":5},{"uniq_id":6,"is_main":true},null]})")};
  EXPECT_EQ(all.GetMainDeckList(1)->uniq_id, 6);
  all.SetMainDeckNum(1, 0);
  EXPECT_EQ(all.GetMainDeckNum(1), 0);
  // No deck has index 9, so every mark is taken away and there is no main deck.
  all.SetMainDeckNum(1, 9);
  EXPECT_FALSE(all.GetMainDeckList(1));
}

TEST_F(ContextTest, ARunThatBrokeOffIsRemembered) {
  using Util::ExceptionHundler;
  // Stands for a new run of the app: the handler wakes again and looks for the file of the run
  // before.
  auto start = [] {
    Loop::reset();
    return platform::Node::create("boot")->add<ExceptionHundler>();
  };
  auto fail = [](const char* message) { platform::Log::write(platform::Log::Kind::Exception, message); };
  auto file = Folders::persistent() / "ExceptionLog.txt";

  start();
  platform::Log::error("no exception");
  EXPECT_FALSE(Files::exists(file));
  fail("one"), fail("two");
  // The last exception replaces the one before.
  EXPECT_EQ(Files::read(file), "two\n");
  auto handler = start();  // without having been left
  EXPECT_TRUE(ExceptionHundler::IsLastException());
  // Waking has read the file and removed it, so it tells of one run only.
  EXPECT_FALSE(Files::exists(file));
  // The same text as before, but the new handler hasn't written it yet, so it is written again.
  fail("two");
  // Leaving in good order removes the file, so the next run reports nothing.
  handler->pause(true);
  start();
  EXPECT_FALSE(ExceptionHundler::IsLastException());
}

}  // namespace
}  // namespace Vexa

namespace Vexa::Scenes::Init {
// The default `firstScene` is "Init"; without this registered scene the splash test would have
// nothing to boot.
struct Scene : QRVFW::Scene::Base {};
}  // namespace Vexa::Scenes::Init
KNOWN(Vexa::Scenes::Init::Scene)
