/*
 * Checks the tint on an empty mesh, which must stay harmless, and on one quad.
 */
#include "framework/ui/gradient.h"

#include <gtest/gtest.h>

#include "platform/core/loop.h"
#include "platform/ui/mesh.h"

namespace QRVFW::uGUI {
namespace {

TEST(VerticalGradientTest, TintsFromTopToBottom) {
  auto gradient = platform::Node::create("plate")->add<VerticalGradient>();
  gradient->setTop({1, 0, 0, 1});
  gradient->setBottomAlpha(0.5f);
  platform::Mesh mesh;
  gradient->modify(mesh);
  mesh.addQuad({0, 10, 4, 20}, {0, 0, 1, 1}, {1, 1, 1, 0.5f});
  gradient->modify(mesh);
  // The quad's edges are at 10 and 30. Its opacity of 0.5 stays 0x80 at the top and is halved to
  // 0x40 below.
  for (auto& vertex : mesh.vertices)
    EXPECT_EQ(vertex.color, vertex.place.y == 30 ? 0x800000FFu : 0x40FFFFFFu) << vertex.place.y;
  platform::Loop::reset();
}

}  // namespace
}  // namespace QRVFW::uGUI
