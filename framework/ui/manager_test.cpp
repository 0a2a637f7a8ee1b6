/*
 * Checks which sorting orders, camera and layer an object gets from `Manager`, and what is left
 * once its group is cleared. The fixture builds a new root and new templates for each test, so
 * orders start again at the layer's first. `orders()` reads back the canvases of a made object,
 * which the tests compare with the template's own 0 and 2. Clearing is followed by one
 * `Loop::frame` before the tests look for what is gone.
 */
#include "framework/ui/manager.h"

#include <gmock/gmock.h>

#include "platform/core/loop.h"
#include "platform/particles/particle_system.h"
#include "platform/ui/canvas.h"

namespace QRVFW::uGUI {
namespace {

using platform::Camera;
using platform::Canvas;
using platform::Loop;
using platform::Node;
using platform::ParticleSystem;
using platform::Ref;

class ManagerTest : public testing::Test {
 protected:
  ManagerTest() {
    Loop::reset();
    camera = Node::create("camera")->add<Camera>();
    overlayCamera = Node::create("overlay")->add<Camera>();
    hooks().overlayCamera = [this] { return overlayCamera; };
    root = Node::create("root");
    Manager::Initialize(root, camera);

    // The inner canvas lies 2 above the outer one. Copies keep that distance wherever the manager
    // lets them begin.
    window = Node::create("window");
    window->add<Canvas>();
    Node::create("inner", window)->add<Canvas>()->setSortingOrder(2);
    plain = Node::create("plain");
  }
  ~ManagerTest() override {
    Loop::reset();
    // The hook holds `this`, so it must not outlive the fixture.
    hooks() = {};
  }
  static std::vector<int> orders(const Ref<Node>& made) {
    std::vector<int> orders;
    for (auto& canvas : made->componentsBelow<Canvas>(true)) orders.push_back(canvas->sortingOrder());
    return orders;
  }

  Ref<Camera> camera, overlayCamera;
  Ref<Node> root, window, plain;
};

TEST_F(ManagerTest, LaterObjectsLieAboveEarlierOnes) {
  auto first = Manager::Create(window, {.group = "Title"});
  auto second = Manager::Create(window, {.group = "Home", .name = "second"});
  EXPECT_EQ(first->name(), "window");
  EXPECT_EQ(second->name(), "second");
  EXPECT_THAT(orders(first), testing::ElementsAre(0, 2));
  // The next object begins 15 above the highest order of the last: 2 + 15 = 17, then 19 + 15 = 34.
  EXPECT_THAT(orders(second), testing::ElementsAre(17, 19));
  EXPECT_EQ(Manager::CurrentOrder(Layer::UI), 34);
  Manager::Create(plain);
  // An object without a canvas takes up no orders.
  EXPECT_EQ(Manager::CurrentOrder(Layer::UI), 34);

  Manager::ClearGroup("Home");
  Loop::frame(0.1f);
  EXPECT_FALSE(second);
  // Clearing the later group brings the next order down, though not to the 17 at which that group
  // began.
  EXPECT_EQ(Manager::CurrentOrder(Layer::UI), 8);
  Manager::ClearGroup("Title");
  Loop::frame(0.1f);
  EXPECT_EQ(Manager::CurrentOrder(Layer::UI), 0);
  EXPECT_EQ(root->children().size(), 1u);  // the plain one, of the default group

  Manager::Create(window);
  Manager::ClearGroupAll();
  Loop::frame(0.1f);
  EXPECT_TRUE(root->children().empty());
  // Unlike the clearing by name above, this leaves the order where the last object put it, at 2 +
  // 15.
  EXPECT_EQ(Manager::CurrentOrder(Layer::UI), 17);
}

TEST_F(ManagerTest, LayersDecideOnOrdersAndCameras) {
  auto own = Node::create("own")->add<Camera>();
  // A camera of the template's own shows which layers keep it: the overlay and debug layers
  // replace it, the others only fill in the outer canvas, which has none.
  window->find("inner")->component<Canvas>()->setCamera(own);
  struct Case {
    Layer layer;
    int order, next;
    Ref<Camera> outer, inner;
    const char* name;
  } cases[] = {
      {Layer::None, 0, -32768, camera, own, "UI"},
      {Layer::BG, -1000, -1, camera, own, "UI"},
      {Layer::System, 5000, 5017, camera, own, "UI"},
      {Layer::Overlay, 15000, 15017, overlayCamera, overlayCamera, "UIOverlay"},
      {Layer::Debug, 27000, 27017, overlayCamera, overlayCamera, "UIOverlay"},
  };
  for (auto& [layer, order, next, outer, inner, name] : cases) {
    auto made = Manager::Create(window, {.layer = layer});
    EXPECT_THAT(orders(made), testing::ElementsAre(order, order + 2));
    EXPECT_EQ(Manager::CurrentOrder(layer), next);
    EXPECT_EQ(made->component<Canvas>()->ownCamera(), outer);
    EXPECT_EQ(made->find("inner")->component<Canvas>()->ownCamera(), inner);
    EXPECT_EQ(made->layer(), platform::layerByName(name));
  }
}

TEST_F(ManagerTest, WhatIsMadeBelowAnotherObjectGoesWithIt) {
  auto outer = Manager::Create(window);
  auto sparks = Node::create("sparks");
  sparks->add<ParticleSystem>()->setSortingOrder(3);
  auto inner =
      Manager::Create<ParticleSystem>(sparks, {.root = outer->find("inner"), .layer = Layer::Overlay});
  // Below another object the order counts from the canvas around it: 2 + 3. The layer given
  // decides only on the node's layer, and its orders stay unused.
  EXPECT_EQ(inner->sortingOrder(), 5);
  EXPECT_EQ(inner->node().layer(), platform::layerByName("UIOverlay"));
  EXPECT_FALSE(inner->component<Group>());
  EXPECT_EQ(Manager::CurrentOrder(Layer::Overlay), 15000);

  auto alone = Manager::Create<ParticleSystem>(sparks);
  EXPECT_EQ(alone->sortingOrder(), 17 + 3);
  // Particles count like canvases: 20 + 15.
  EXPECT_EQ(Manager::CurrentOrder(Layer::UI), 35);
  EXPECT_FALSE(Manager::Create(Ref<Node>()));
}

}  // namespace
}  // namespace QRVFW::uGUI
