#include <gtest/gtest.h>

#include "platform/core/core.h"
#include "platform/render/bitmap.h"
#include "platform/render/window.h"
#include "platform/templates/templates.h"
#include "platform/ui/look.h"

namespace {
using namespace platform;

TEST(Pieces, Draw) {
  Loop::reset();
  ASSERT_TRUE(Window::openHeadless());
  Look::read();
  Templates::create("Boot");
  Templates::create("Prefabs/Scenes/Sample/Pieces");
  for (int i = 0; i < 5; ++i) Loop::frame(0.03f);
  Window::picture()->write("build/pieces/pieces.png");
  Loop::reset();
}
}  // namespace
