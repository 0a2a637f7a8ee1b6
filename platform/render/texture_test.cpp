/*
 * Checks that packed, PNG and WebP bytes of one picture give the same levels, that damaged bytes
 * are refused or still give a picture of the right length, and that textures read in the
 * background show the right colour. The last needs a headless window and a camera, and draws
 * through a hook that a Drawer calls during a frame.
 */
#include "platform/render/texture.h"

#include <gmock/gmock.h>
#include <webp/encode.h>

#include "platform/core/loop.h"
#include "platform/core/outside.h"
#include "platform/files/files.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/render/bitmap.h"
#include "platform/render/camera.h"
#include "platform/render/renderer.h"
#include "platform/render/texture_pixels.h"
#include "platform/render/window.h"

namespace platform {
namespace {

using testing::ElementsAre;

// Each pixel another colour, more and more opaque from left to right.
Bitmap colorful(int width, int height) {
  Bitmap bitmap(width, height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      // Values past 255 wrap when copied into bytes: x = 7 gives 280, stored as 24. Opacity is
      // never 0, at least 255 / 64 = 3 here, since WebP may change the colours of pixels that are
      // fully transparent.
      const int color[] = {x * 40, y * 30, 255 - x * y, 255 * (x + 1) / width};
      std::copy_n(color, 4, bitmap.at(x, y));
    }
  return bitmap;
}

TEST(TexturePixels, ArePackedWithTheirSmallerLevels) {
  // Odd sides lose their last column or row when halved, 7 by 5 to 3 by 2 to 1 by 1; the other two
  // sizes have a side that stays 1.
  for (auto [width, height] : {std::pair(7, 5), {1, 9}, {64, 1}}) {
    Bitmap bitmap = colorful(width, height);
    TexturePixels made = TexturePixels::of(bitmap);
    std::string packed = made.pack();
    auto png = bitmap.encode();
    std::uint8_t* webp = nullptr;
    std::size_t webpSize = WebPEncodeLosslessRGBA(bitmap.pixels.data(), width, height, width * 4, &webp);
    std::unique_ptr<void, decltype(&WebPFree)> owner(webp, WebPFree);
    for (std::string_view bytes : {std::string_view(packed),
                                   {reinterpret_cast<char*>(png.data()), png.size()},
                                   {reinterpret_cast<char*>(webp), webpSize}}) {
      // Only the first 32 bytes are given, as when Texture::read looks at a file.
      auto size = TexturePixels::sizeOf(bytes.substr(0, TexturePixels::kHeadSize));
      ASSERT_TRUE(size);
      EXPECT_EQ(size->width, width);
      EXPECT_EQ(size->height, height);
      auto read = TexturePixels::read(bytes, "picture");
      ASSERT_TRUE(read);
      for (int i = 0; i < TexturePixels::kLevels; ++i) {
        EXPECT_EQ(read->levels[i], made.levels[i]);
        EXPECT_EQ(made.levels[i].size(), std::max(1, width >> i) * std::max(1, height >> i) * 4u);
      }
      EXPECT_FALSE(TexturePixels::read(bytes.substr(0, bytes.size() / 2), "cut"));
    }
  }
  // The lowest row first, premultiplied; then the mean of four.
  Bitmap two(2, 2, {1, 1, 1, 1});
  // Changes just the left pixel of the lower row, which comes first in the result.
  std::fill_n(two.at(0, 1), 4, std::uint8_t{128});
  TexturePixels pixels = TexturePixels::of(two);
  EXPECT_THAT(std::span(pixels.levels[0]).first(4), ElementsAre(64, 64, 64, 128));
  // One pixel of 64 and three of 255 give (64 + 765 + 2) / 4 = 207; the opacity is (128 + 765 + 2)
  // / 4 = 223.
  EXPECT_THAT(pixels.levels[1], ElementsAre(207, 207, 207, 223));
}

TEST(TexturePixels, DamageIsNoticed) {
  std::string packed = TexturePixels::of(colorful(40, 30)).pack();
  for (std::size_t size = 0; size < packed.size(); size += 7)
    EXPECT_FALSE(TexturePixels::read(std::string_view(packed).substr(0, size), "cut"));
  for (std::size_t at = 0; at < packed.size(); ++at) {  // may only be another picture
    std::string damaged = packed;
    // Changed pixels can't be told from real ones, but a changed size can: a width of 40 becomes
    // 125, and the level no longer fills 125 * 30 * 4 bytes.
    damaged[at] = static_cast<char>(damaged[at] ^ 0x55);
    auto read = TexturePixels::read(damaged, "damaged");
    EXPECT_TRUE(!read || read->levels[0].size() == 40u * 30 * 4);
  }
}

std::function<void()> draws;
// Lives as long as the program, so it does nothing while no test has set `draws`.
const Drawer kDrawer(0, [](const Camera&) {
  if (draws) draws();
});

TEST(Texture, IsReadFromFilesInTheBackground) {
  Loop::reset();
  ScratchData data;
  ASSERT_TRUE(Window::openHeadless());
  Node::create("camera")->add<Camera>();
  auto file = Folders::data() / "red.png";
  // 8 wide here and 6 in the packed file, so the width tells which of them was read.
  ASSERT_TRUE(Bitmap(8, 4, {1, 0, 0, 1}).write(file));
  auto red = Texture::read(file);
  // The packed form is taken when there is one.
  ASSERT_FALSE(
      Files::write(Folders::data() / "red.pixels", TexturePixels::of(Bitmap(6, 4, {0, 1, 0, 1})).pack()));
  auto green = Texture::read(file);
  ASSERT_TRUE(red && green);
  EXPECT_EQ(red->width(), 8);
  EXPECT_EQ(green->width(), 6);
  auto bytes = std::make_shared<std::string>(Files::read(file).value());
  // Cuts the end only: the size at the start stays readable, so a texture is made and the damage
  // shows up during unpacking.
  bytes->resize(bytes->size() - 20);
  auto damaged = Texture::read(*bytes, bytes, "damaged");
  EXPECT_FALSE(Texture::read(Folders::data() / "missing.png"));
  EXPECT_FALSE(Texture::read("no picture", nullptr, "text"));

  // Whoever shows one can wait until it is unpacked, and hears of it in the next frame.
  int ready = 0;
  auto counts = Callback<>::always([&] { ++ready; });
  // Some may be unpacked already and count at once, so the sum is checked only after the loop.
  for (auto& texture : {red, green, damaged}) texture->whenReady(counts);
  while (Outside::workUnderWay() > 0) Loop::frame(0.03f);
  EXPECT_EQ(ready, 3);
  // It is unpacked by now, so the callback runs within the call, without another frame.
  green->whenReady(counts);
  EXPECT_EQ(ready, 4);

  auto color = [](const std::shared_ptr<Texture>& texture) {
    draws = [&] {
      Vertex a{{-50, -50, 0}}, b{{-50, 50, 0}, {0, 1}}, c{{50, 50, 0}, {1, 1}}, d{{50, -50, 0}, {1, 0}};
      Renderer::draw(texture.get(), nullptr, std::array{a, b, c, c, d, a});
    };
    Loop::frame(0.03f);
    // The hook refers to this call's texture and must not outlive it.
    draws = nullptr;
    Bitmap seen = Window::picture().value();
    const std::uint8_t* middle = seen.at(seen.width / 2, seen.height / 2);
    return std::vector<int>(middle, middle + 3);
  };
  EXPECT_THAT(color(red), ElementsAre(255, 0, 0));
  EXPECT_THAT(color(green), ElementsAre(0, 255, 0));
  EXPECT_THAT(color(damaged), ElementsAre(0, 0, 0));  // can't be seen
}

}  // namespace
}  // namespace platform
