/*
 * Boots the game's basic components twice, once with the package id of the product and once with
 * that of development, and compares what the developers' menu and scenes do in each.
 */
#include "game/debug/tools.h"

#include <gtest/gtest.h>

#include "framework/debug/menu.h"
#include "framework/scene/closed_scenes.h"
#include "framework/scene/manager.h"
#include "game/data/context.h"
#include "platform/input/input_feed.h"
#include "platform/services/testing/phone.h"

namespace Vexa {

// Neither a gesture nor a name that the server sends leads to what is for developers.
TEST(DebugTools, TheProductHasNone) {
  // Reports the chosen package id, the one thing in which the two rounds differ.
  struct Phone final : platform::Phone {
    explicit Phone(std::string id) : id(std::move(id)) {}
    std::string packageId() override { return id; }
    std::string id;
  };
  for (bool development : {false, true}) {
    platform::Loop::reset();
    platform::DeviceService::set(
        std::make_unique<Phone>(development ? Context::BUNDLE_ID_JP_DEV : Context::BUNDLE_ID_JP_PRO));
    Context::firstScene.clear();
    auto boot = platform::Node::create("Boot");
    boot->add<QRVFW::Scene::Manager>();
    boot->add<Context>();
    boot->add<DebugTools>();
    platform::InputFeed::middleButton();
    // The press has to pass through the loop before the menu can answer it.
    for (int i = 0; i < 3; ++i) platform::Loop::frame(1 / 30.f);
    EXPECT_EQ(QRVFW::DebugMenu::Manager::Show(), development);
    // One scene that starts alone and one that doesn't: both have to be closed alike.
    for (const char* scene : {"Vexa.Scenes.DramaTest.Scene", "Vexa.Scenes.MGParts.Scene"})
      EXPECT_EQ(QRVFW::Scene::isClosed(scene), !development);
    EXPECT_FALSE(QRVFW::Scene::isClosed("Vexa.Scenes.Home.Scene"));
  }
  platform::Loop::reset();
  // Takes the test's phone away again, so that later tests don't run with its package id.
  platform::DeviceService::set(nullptr);
}

}  // namespace Vexa
