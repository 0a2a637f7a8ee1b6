/*
 * Draws canvases in a headless window and checks single pixels or the extent of what was drawn.
 * Each test builds its objects under the fixture's canvas; picture() then runs one frame, reads
 * the window back and saves a PNG to look at. Places in the checks are pixels from the screen's
 * centre with y upwards, which relies on a canvas unit being one pixel here.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "platform/core/loop.h"
#include "platform/render/bitmap.h"
#include "platform/render/camera.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"
#include "platform/ui/canvas.h"
#include "platform/ui/effects.h"
#include "platform/ui/image.h"
#include "platform/ui/mask.h"
#include "platform/ui/text.h"

namespace platform {
namespace {

constexpr Color kInk{0.17f, 0.18f, 0.32f, 1}, kBlue{0.18f, 0.48f, 1, 1}, kPaper{0.93f, 0.95f, 1, 1},
    kPink{1, 0.31f, 0.51f, 1};

// A white disc of 64 pixels, whose edges keep their size when it is stretched.
std::shared_ptr<Sprite> disc() {
  Bitmap bitmap(64, 64, {1, 1, 1, 0});
  for (int y = 0; y < 64; ++y)
    for (int x = 0; x < 64; ++x) {
      // Alpha falls from 1 to 0 around radius 32: a pixel centre 31.5 away is opaque, one 32 away
      // gets 0.5, stored as 127.
      float distance = glm::distance(Vec2(x + 0.5f, y + 0.5f), Vec2(32));
      bitmap.at(x, y)[3] = static_cast<std::uint8_t>(std::clamp(32.5f - distance, 0.f, 1.f) * 255);
    }
  auto sprite = Sprite::of(Texture::make(bitmap), "disc");
  // Only the middle 2 of 64 pixels stretch, so a large image becomes a rectangle with round
  // corners.
  sprite->border = Vec4(31);
  return sprite;
}

class Pictures : public testing::Test {
 protected:
  Pictures() {
    Loop::reset();
    EXPECT_TRUE(Window::openHeadless());
    auto camera = Node::create("camera")->add<Camera>();
    camera->setBackground(kPaper);
    canvas = Node::create("canvas");
    canvas->add<Canvas>()->setCamera(camera);
  }
  ~Pictures() override { Loop::reset(); }

  // `place` counts from the screen's centre.
  template <class T>
  static Ref<T> add(const Ref<Node>& parent, Vec2 place, Vec2 size, Color color = {}) {
    auto node = Node::create("part", parent);
    auto rect = node->add<Rect>();
    rect->setSizeDelta(size);
    rect->setAnchoredPosition(place);
    auto graphic = node->add<T>();
    graphic->setColor(color);
    return graphic;
  }
  Bitmap picture(const std::string& name) {
    Loop::frame(0.03f);
    Bitmap seen = Window::picture().value();
    std::filesystem::create_directories("build/pictures");
    seen.write("build/pictures/" + name + ".png");
    return seen;
  }
  static Color at(const Bitmap& picture, int x, int y) {
    // Rows count from the top, so y = 0 is the row just above the centre, at height / 2 - 1.
    const std::uint8_t* pixel = picture.at(picture.width / 2 + x, picture.height / 2 - 1 - y);
    return unpackColor(pixel[0] | pixel[1] << 8 | pixel[2] << 16 | 0xFF000000u);
  }
  static bool near(Color a, Color b) {
    // The three differences together stay below 0.03, about 7 steps of 255. Alpha isn't compared.
    return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < 0.03f;
  }
  // The smallest box around all pixels that differ from the background, from the screen's centre.
  static Box inked(const Bitmap& picture, Box within, Color background) {
    // These start far outside the screen, so the first differing pixel sets all four. Without one,
    // width and height come out negative.
    int left = 9999, right = -9999, low = 9999, high = -9999;
    for (int y = static_cast<int>(within.y); y < within.top(); ++y)
      for (int x = static_cast<int>(within.x); x < within.right(); ++x)
        if (!near(at(picture, x, y), background))
          left = std::min(left, x), right = std::max(right, x), low = std::min(low, y),
          high = std::max(high, y);
    return {float(left), float(low), float(right - left + 1), float(high - low + 1)};
  }

  Ref<Node> canvas;
};

TEST_F(Pictures, ImagesStretchFillAndMask) {
  auto sprite = disc();
  auto card = add<Image>(canvas, {-400, 200}, {300, 120}, kBlue);
  card->setSprite(sprite);
  auto round = add<Image>(canvas, {-100, 200}, {120, 120}, kPink);
  round->setSprite(sprite);
  round->setType(Image::Type::Simple);
  auto bar = add<Image>(canvas, {200, 200}, {300, 40}, kBlue);
  bar->setFillAmount(0.25f);
  auto gauge = add<Image>(canvas, {200, 250}, {300, 40}, kInk);
  gauge->setSprite(sprite);
  // Half of the bar ends at x = 200. The filled part is a whole rounded shape, not a cut one, so
  // {195, 266} in its corner is paper while {195, 250} is ink.
  gauge->setFillAmount(0.5f);
  auto clock = add<Image>(canvas, {500, 200}, {120, 120}, kPink);
  clock->setSprite(sprite);
  clock->setFill(Image::Fill::Radial);
  // This is 135 degrees, clockwise from the top: {530, 180} lies at about 124 and is pink, {480,
  // 240} at about 333 and is paper.
  clock->setFillAmount(0.375f);
  auto kept = add<Image>(canvas, {-400, 0}, {300, 100}, kInk);
  kept->setSprite(sprite);
  kept->setType(Image::Type::Simple);
  kept->setKeepsAspect(true);
  auto tiled = add<Image>(canvas, {-100, 0}, {160, 100}, kInk);
  tiled->setSprite(sprite);
  // Tiles of 64 start at the lower left corner {-180, -50}. The second row begins at y = 14, so
  // {-178, 16} meets a tile's transparent corner and {-148, 18} its disc.
  tiled->setType(Image::Type::Tiled);

  auto porthole = add<Image>(canvas, {200, 0}, {120, 120}, kInk);
  porthole->setSprite(sprite);
  porthole->setType(Image::Type::Simple);
  auto mask = porthole->node().add<Mask>();
  // Wider than the porthole, whose radius is 60: {245, 30} is 54 from the centre and shows blue,
  // {300, 30} is cut off.
  add<Image>(&porthole->node(), {0, 30}, {400, 60}, kBlue);
  auto window = add<Image>(canvas, {500, 0}, {120, 120}, {1, 1, 1, 1});
  window->node().add<RectMask>();
  // The diagonal bar leaves the window at its corner {560, 60}: pink at {557, 57}, gone at {563,
  // 63}.
  auto tilted = add<Image>(&window->node(), {0, 0}, {400, 30}, kPink);
  tilted->node().setLocalEuler({0, 0, 45});

  auto faded = add<Image>(canvas, {-400, -200}, {200, 100}, {0, 0, 0, 1});
  // Half of black over the paper gives half of kPaper. The child ignores this group and stays
  // fully white.
  faded->node().add<CanvasGroup>()->setAlpha(0.5f);
  add<Image>(&faded->node(), {0, 0}, {100, 50}, {1, 1, 1, 1})
      ->node()
      .add<CanvasGroup>()
      ->setIgnoresParents(true);
  auto shadowed = add<Image>(canvas, {-100, -200}, {100, 100}, {1, 1, 1, 1});
  auto shadow = shadowed->node().add<Shadow>();
  shadow->setColor(kInk);
  // The shadow covers x from -140 to -40 and y from -260 to -160: {-45, -205} is in it, {-45,
  // -155} above it.
  shadow->setDistance({10, -10});
  Bitmap seen = picture("ui_images");

  struct Pixel {
    int x, y;
    Color color;
  };
  for (auto [x, y, color] : std::vector<Pixel>{{-400, 200, kBlue},
                                               {-545, 200, kBlue},
                                               {-545, 255, kPaper},
                                               {-100, 255, kPink},
                                               {-155, 255, kPaper},
                                               {60, 200, kBlue},
                                               {140, 200, kPaper},
                                               {53, 266, kPaper},
                                               {195, 266, kPaper},
                                               {195, 250, kInk},
                                               {205, 250, kPaper},
                                               {520, 240, kPink},
                                               {480, 240, kPaper},
                                               {530, 180, kPink},
                                               {550, 195, kPink},
                                               {-400, 0, kInk},
                                               {-460, 0, kPaper},
                                               {-148, 18, kInk},
                                               {-178, 16, kPaper},
                                               {200, 30, kBlue},
                                               {200, -30, kInk},
                                               {255, 55, kPaper},
                                               {245, 30, kBlue},
                                               {300, 30, kPaper},
                                               {500, 0, kPink},
                                               {557, 57, kPink},
                                               {563, 63, kPaper},
                                               {470, 30, {}},
                                               {-490, -200, {0.465f, 0.475f, 0.5f, 1}},
                                               {-400, -200, {}},
                                               {-100, -200, {}},
                                               {-45, -205, kInk},
                                               {-45, -155, kPaper}})
    EXPECT_TRUE(near(at(seen, x, y), color)) << x << ' ' << y;

  // With the graphic hidden the lower half shows the paper, since the blue child begins at y = 0.
  mask->setShowsGraphic(false);
  EXPECT_TRUE(near(at(picture("ui_images_masked"), 200, -30), kPaper));
}

TEST_F(Pictures, TextsStandWhereTheyAreAligned) {
  const char* const words[] = {"上左", "上中", "上右", "中左", "中央", "中右", "下左", "下中", "下右"};
  // The cast below needs Align to count row by row from the upper left, as i does: 5 is row 1,
  // column 2, middle right.
  for (int i = 0; i < 9; ++i) {
    Vec2 place(-440 + i % 3 * 210, 250 - i / 3 * 130);
    add<Image>(canvas, place, {200, 120});
    auto text = add<Text>(canvas, place, {200, 120}, kInk);
    text->setText(words[i]);
    text->setAlign(static_cast<Align>(i));
  }
  auto rich = add<Text>(canvas, {380, 250}, {500, 120}, kInk);
  rich->setFontSize(34);
  rich->setText("親愛度が<color=#FF4F83>12</color>上がった<size=22>（あと3）</size>");
  auto wrapped = add<Text>(canvas, {380, 80}, {400, 160}, kInk);
  wrapped->setText("灯台の下の古い劇場に、十八人のアイドルが集まった。今日の稽古は波止場から始まる。");
  wrapped->setAlign(Align::UpperLeft);
  auto outlined = add<Text>(canvas, {-230, -250}, {600, 80});
  outlined->setFontSize(46);
  outlined->setText("ナミオト LIVE 2000");
  auto outline = outlined->node().add<Outline>();
  outline->setColor(kBlue);
  outline->setDistance({2, 2});
  auto fitted = add<Text>(canvas, {380, -200}, {300, 40}, kInk);
  fitted->setText("長い題名でも枠の中に収まるように小さくなる");
  // At 40 its 21 letters would need about 840 units, so a smaller size has to be chosen for 300.
  fitted->setBestFit(true, 8, 40);
  Bitmap seen = picture("ui_texts");

  for (int i = 0; i < 9; ++i) {
    Box cell(-540 + i % 3 * 210, 190 - i / 3 * 130, 200, 120);
    Box found = inked(seen, cell, {1, 1, 1, 1});
    Vec2 middle = (Vec2(found.x, found.y) + found.size() / 2.f - Vec2(cell.x, cell.y)) / cell.size();
    // The middle of the ink as a share of the box: a word about 48 pixels wide at the left edge
    // has it at 24 of 200, which is 0.12.
    EXPECT_NEAR(middle.x, i % 3 == 0 ? 0.12f : i % 3 == 1 ? 0.5f : 0.88f, 0.03f) << words[i];
    EXPECT_NEAR(middle.y, i / 3 == 0 ? 0.85f : i / 3 == 1 ? 0.5f : 0.15f, 0.06f) << words[i];
  }
  EXPECT_GT(inked(seen, {180, 0, 400, 160}, kPaper).height, 60);
  // The search is 560 pixels wide, so that letters beyond the edges of the 300 wide box would
  // count.
  EXPECT_LE(inked(seen, {100, -260, 560, 120}, kPaper).width, 300);
}

}  // namespace
}  // namespace platform
