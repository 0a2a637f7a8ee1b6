/*
 * Puts a living character under the light of a place, changes a value or a small group of them,
 * and checks that the picture of the window changes too. The fixture loads the character and sets
 * a base light; seen() hands the settings to her material and takes a picture, and changed()
 * counts the pixels that differ between two of them. Pictures and scales go back to their base
 * before the next are tried, so that one comparison doesn't spill into another.
 */
#include <thread>

#include "framework/core/thread_pool.h"
#include "framework/living/character.h"
#include "framework/ui/testing/screen_test.h"
#include "game/chara/drawn/lighting_manager.h"
#include "game/chara/drawn/lighting_param.h"
#include "platform/render/bitmap.h"
#include "platform/render/texture.h"

namespace {

using platform::Bitmap;
using platform::Color;
using platform::Node;
using platform::Texture;

// Every value of a place's light can be seen on people. The pictures stay in build/pictures.
class LightingTest : public QRVFW::uGUI::ScreenTest {
 protected:
  LightingTest() {
    Node::create("pool")->add<QRVFW::Thread::ThreadPool>();
    frames(1);
    openWindow();
    figure_ = Node::create("idol")->add<QRVFW::Living::Character>();
    figure_->show("a1");
    // Loading needs real time, so each round sleeps for 2 ms, at least 40 s in all before it gives
    // up. The test then checks isLoaded() itself.
    for (int i = 0; i < 20000 && !figure_->isLoaded(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      frames(1, 0.001f);
    }
    figure_->node().setPosition({0, 130, 0});
    param_ = Node::create("place")->add<L2DLightingParam>();
    param_->ambient1 = {0.7f, 0.7f, 0.85f, 1}, param_->ambient2 = {1, 1, 1, 1};
    param_->specular = {0.8f, 0.7f, 0.5f, 1};
  }

  // A texture of stripes from top to bottom, white and the other.
  static std::shared_ptr<Texture> stripes(Color other) {
    Bitmap made(4, 64, {1, 1, 1, 1});
    Bitmap dark(1, 1, other);
    // Bands of 8 rows: y 0 to 7 stay white (7 / 8 % 2 = 0), y 8 to 15 take the other colour, and
    // so on, four bands of each.
    for (int y = 0; y < 64; ++y)
      for (int x = 0; x < 4; ++x)
        if (y / 8 % 2) std::copy_n(dark.at(0, 0), 4, made.at(x, y));
    return Texture::make(made, Texture::Wrap::Repeat);
  }

  std::optional<Bitmap> seen(const std::string& name) {
    // This fails when ambient1 is black, as SetColorCore() then changes nothing.
    EXPECT_TRUE(CharaLightingManager::SetColorCore(figure_->material().get(), *param_));
    platform::Window::setDrawing(true);
    // So short a frame hardly moves her, which keeps movement out of the comparison.
    frames(1, 0.0001f);
    picture("light_" + name);
    auto seen = platform::Window::picture();
    platform::Window::setDrawing(false);
    return seen;
  }
  // How many pixels have become something else.
  static int changed(const Bitmap& a, const Bitmap& b) {
    int count = 0;
    // Four values make a pixel, and alpha is left out. A difference of 8 in each colour adds up to
    // 24 and doesn't count; 9, 8 and 8 make 25 and do. `b` must be at least as large as `a`.
    for (std::size_t i = 0; i < a.pixels.size(); i += 4)
      count += std::abs(a.pixels[i] - b.pixels[i]) + std::abs(a.pixels[i + 1] - b.pixels[i + 1]) +
                   std::abs(a.pixels[i + 2] - b.pixels[i + 2]) >
               24;
    return count;
  }

  platform::Ref<QRVFW::Living::Character> figure_;
  platform::Ref<L2DLightingParam> param_;
};

TEST_F(LightingTest, AllOfAPlacesLightReachesPeople) {
  ASSERT_TRUE(figure_->isLoaded());
  auto plain = seen("plain");
  constexpr int kSome = 1500;

  param_->globalTex = stripes({0, 0, 0, 1}), param_->gradationColor = {0.9f, 0.8f, 0.2f, 0.8f};
  auto passing = seen("passing");
  EXPECT_GT(changed(*plain, *passing), kSome);
  param_->animationScale = 0.2f, param_->speed = 3;
  frames(20);  // what passes over her sways
  EXPECT_GT(changed(*passing, *seen("swaying")), kSome);
  param_->globalTex = nullptr, param_->gradationColor = {0, 0, 0, 0}, param_->animationScale = 0;

  // Taken anew, because she may have moved during the 20 frames above.
  plain = seen("plain");
  param_->shadowGrad = stripes({0.2f, 0.2f, 0.8f, 1});
  EXPECT_GT(changed(*plain, *seen("shade")), kSome);
  param_->shadowGrad = nullptr;
  param_->clampScale = 0.6f;
  EXPECT_GT(changed(*plain, *seen("clamped")), kSome);
  param_->clampScale = 1;
  param_->grad = stripes({0, 0, 0, 1});
  // Light on the edges covers narrow strips, so far fewer pixels than kSome have to change.
  EXPECT_GT(changed(*plain, *seen("edge")), 50);
  param_->grad = nullptr;
  // SetColorCore() doesn't touch _Tex2, so this picture is still in place when seen() draws.
  figure_->material()->set("_Tex2", stripes({0, 0, 0, 1}));  // light reaches only a part of her
  EXPECT_GT(changed(*plain, *seen("covered")), kSome);
}

}  // namespace
