/*
 * Checks line breaking, fitting, slanting, icons and localized texts on a canvas with a camera.
 * The fixture starts each test from an empty loop and registers the tag word, two icons and one
 * colour; tests then read back strings, font sizes, mesh points, child nodes and, for icons, the
 * pixels of a drawn picture.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "framework/ui/text_effects.h"
#include "framework/ui/text_hyphenation.h"
#include "framework/ui/text_localize.h"
#include "framework/ui/text_manager.h"
#include "platform/core/loop.h"
#include "platform/render/bitmap.h"
#include "platform/render/camera.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"
#include "platform/ui/canvas.h"

namespace QRVFW::uGUI {
namespace {

using platform::Align;
using platform::Bitmap;
using platform::Box;
using platform::Color;
using platform::Image;
using platform::Loop;
using platform::Node;
using platform::Ref;
using platform::Sprite;
using platform::Vec2;
using testing::ElementsAre;

constexpr Color kInk{0.17f, 0.18f, 0.32f, 1}, kPink{1, 0.31f, 0.51f, 1}, kMint{0.13f, 0.78f, 0.66f, 1};

class UiTextTest : public testing::Test {
 protected:
  UiTextTest() {
    // Also empties the state of TextManager, whose Initialize would otherwise return at once and
    // keep the icons of the test before.
    Loop::reset();
    auto camera = Node::create("camera")->add<platform::Camera>();
    camera->setBackground({0.93f, 0.95f, 1, 1});
    canvas = Node::create("canvas");
    canvas->add<platform::Canvas>()->setCamera(camera);
    Text::Manager::Initialize("cus");
    auto sprite = [](const char* name, Vec2 size) {
      // White all over, so that a picture shows the pure colour of its icon.
      return Sprite::of(platform::Texture::make(Bitmap(int(size.x), int(size.y), {1, 1, 1, 1})), name);
    };
    // The first icon has no name and takes coin from its sprite; the second keeps gem, though its
    // sprite is called g.
    TextManager::Initialize({{.sprite = sprite("coin", {32, 32}), .color = kPink},
                             {.name = "gem", .sprite = sprite("g", {32, 16}), .color = kMint}},
                            {{"pink", kPink}});
  }
  ~UiTextTest() override { Loop::reset(); }

  template <class T>
  Ref<T> add(Vec2 place, Vec2 size) {
    auto node = Node::create("text", canvas);
    auto rect = node->add<platform::Rect>();
    rect->setSizeDelta(size);
    rect->setAnchoredPosition(place);
    auto text = node->add<T>();
    text->setColor(kInk);
    return text;
  }
  static Box extent(platform::Graphic& graphic) {
    // The bounds start out reversed so that the first vertex sets both; this holds for points
    // within 9999 of the origin.
    Vec2 low(9999), high(-9999);
    for (auto& vertex : graphic.mesh().vertices)
      low = glm::min(low, Vec2(vertex.place)), high = glm::max(high, Vec2(vertex.place));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
  }

  Ref<Node> canvas;
};

TEST_F(UiTextTest, LinesBreakByTheRulesOfJapanese) {
  auto text = add<platform::Text>({0, 0}, {100, 200});
  text->setFontSize(20);  // five characters a line
  auto lines = text->node().add<TextHyphenation>();
  // At size 40 two characters take 80 and a third makes 120, so that line ends after the second.
  // The space before Live is a piece of its own and stays above, as it still fits.
  struct Case {
    std::string text, shown;
  } cases[] = {
      {"灯台の下で", "灯台の下で"},
      {"灯台の下です。", "灯台の下で\nす。"},
      {"灯台の下だ。朝", "灯台の下\nだ。朝"},                // 。 begins no line
      {"灯台の下「港」", "灯台の下\n「港」"},                // 「 ends none
      {"灯台の下<b>「</b>港」", "灯台の下\n<b>「</b>港」"},  // whatever tags stand between
      {"灯台の Live だ", "灯台の \nLive だ"},
      {"灯台\n\nの下です朝", "灯台\n\nの下です朝"},
      {"<color=#FF0000>灯台</color>の下で", "<color=#FF0000>灯台</color>の下で"},
      {"<size=40>灯台の下</size>", "<size=40>灯台\nの下</size>"},
      {"plain words, however long they are", "plain words, however long they are"},
  };
  for (auto& [given, shown] : cases) {
    lines->SetText(given);
    EXPECT_EQ(text->text(), shown);
    EXPECT_EQ(lines->Text(), given);
  }
  lines->SetText("灯台の下です");
  // Three characters of 20 fill 60 exactly; the frame lets the new width reach resized.
  lines->SetWidth(60);
  Loop::frame(0.01f);
  EXPECT_EQ(text->text(), "灯台の\n下です");
}

TEST_F(UiTextTest, TextsAreFittedAndSlanted) {
  auto text = add<platform::Text>({0, 0}, {100, 40});
  text->setFontSize(20);
  text->setText("灯台の下の古い劇場で");
  text->setAlign(Align::MiddleLeft);
  text->node().add<TextFitWidth>();
  // Ten characters of 20 are 200 wide, so they are halved to fill the 100 of the rectangle.
  Box box = extent(*text);
  EXPECT_NEAR(box.x, -50, 2);
  EXPECT_NEAR(box.right(), 50, 2);
  text->setAlign(Align::MiddleRight);
  EXPECT_NEAR(extent(*text).right(), 50, 2);
  text->setText("港");
  // A short text keeps its width, since extend_width is off by default.
  EXPECT_NEAR(extent(*text).width, 20, 3);

  auto high = add<platform::Text>({0, 0}, {100, 60});
  high->setText("灯台の下の古い劇場で");
  high->node().add<TextFitHeight>();
  // Ten characters make two lines of five, which fit into 60 at the full size; the 21 characters
  // below make about five lines and need a smaller one.
  EXPECT_EQ(high->fontSize(), 20);
  high->setText("灯台の下の古い劇場で、十八人が稽古をする。");
  int size = high->fontSize();
  EXPECT_LT(size, 20);
  EXPECT_LE(high->preferredHeight(), 60);
  // Text and room are as before, so the earlier result is put back without measuring.
  high->setFontSize(30);
  EXPECT_EQ(high->fontSize(), size);

  auto slanted = Node::create("slanted", canvas);
  slanted->add<platform::Rect>()->setSizeDelta({2, 2});
  auto image = slanted->add<Image>();
  slanted->add<Italic>();
  // The corner (1, 1) turns by -45 degrees to (1.414, 0), widens by 1.732 to (2.449, 0) and turns
  // back by 30 to (2.121, 1.225).
  Vec2 corner(image->mesh().vertices[2].place);
  EXPECT_NEAR(corner.x, 1.41421f + 0.70711f, 1e-4f);
  EXPECT_NEAR(corner.y, 1.22474f, 1e-4f);
}

TEST_F(UiTextTest, PicturesLieOnTheirPlaces) {
  ASSERT_TRUE(platform::Window::openHeadless());
  auto text = add<TextWithIcon>({0, 0}, {320, 300});
  text->setFontSize(28);
  text->setAlign(Align::UpperLeft);
  text->node().add<TextHyphenation>();
  TextManager::SetTextRaw(
      text,
      "港の祭りで[cus icon=coin] 1200を[cus color=pink]もらった[cus color=end]。[cus icon=none]次は"
      "[cus icon=gem] 30で衣装を直そう。");
  // No icon is called none: it stays among the names but gets no picture, hence two children
  // below.
  EXPECT_THAT(text->pictureNames(), ElementsAre("coin", "none", "gem"));
  // Pink's 0.31 and 0.51 times 255, cut to whole numbers, are 79 and 130, in hexadecimal 4f and
  // 82.
  EXPECT_THAT(text->text(), testing::HasSubstr("<color=#ff4f82ff>も"));
  Loop::frame(0.03f);
  Bitmap seen = platform::Window::picture().value();
  std::filesystem::create_directories("build/pictures");
  seen.write("build/pictures/framework_text.png");

  ASSERT_EQ(text->node().children().size(), 2u);
  for (Node* picture : text->node().children()) {
    Box box = picture->rect()->box();
    // Positions count upwards from the middle, rows of the picture downwards from the top.
    Vec2 centre(seen.width / 2 + picture->position().x, seen.height / 2 - picture->position().y);
    const std::uint8_t* pixel = seen.at(int(centre.x), int(centre.y));
    Color color = picture->component<Image>()->color();
    // Red alone tells them apart: about 255 for the coin, 33 for the gem, 43 for the ink and 237
    // for the background.
    EXPECT_NEAR(pixel[0], color.r * 255, 2) << picture->name();
    EXPECT_GT(box.width, 15);
    EXPECT_NEAR(box.height / box.width, picture->name() == "gem" ? 0.5f : 1, 0.01f);
  }

  // Other line breaks change nothing, and a copy has pictures of its own.
  text->component<TextHyphenation>()->SetWidth(200);
  Loop::frame(0.03f);
  EXPECT_EQ(text->node().children().size(), 2u);
  auto copy = Node::copy(&text->node(), canvas);
  TextManager::SetTextRaw(copy->component<TextWithIcon>(), "なし");
  EXPECT_TRUE(copy->children().empty());

  // A number that counts up keeps its icon; another icon in the same text is another picture.
  Ref<Node> coin = text->node().children()[0];
  TextManager::SetTextRaw(text, "[cus icon=coin] 1");
  TextManager::AddTextRaw(text, "と[cus icon=gem]");
  EXPECT_THAT(text->pictureNames(), ElementsAre("coin", "gem"));
  EXPECT_EQ(text->node().children()[0], coin.get());
  TextManager::SetTextRaw(text, "[cus icon=gem] 1");
  ASSERT_EQ(text->node().children().size(), 1u);
  EXPECT_EQ(text->node().children()[0]->name(), "gem");
  TextManager::SetTextRaw(text, "[cus color=odd]");
  EXPECT_EQ(text->text(), "[cus color=odd]");
  TextManager::SetTextRaw(text, "[cus icon=gem]");
  text->setText("なし");
  EXPECT_TRUE(text->node().children().empty());
}

TEST_F(UiTextTest, KeysAreShownOnceTheirTextsAreThere) {
  auto text = add<TextWithIcon>({0, 0}, {320, 100});
  auto localized = text->node().add<TextLocalize>();
  localized->SetKey("PRICE");
  localized->SetArgs({"300"});
  Loop::frame(0.03f);
  EXPECT_EQ(text->text(), "");
  Text::Manager::AddJson(R"({"PRICE":"[cus icon=coin] {0}"})");
  // New texts alone raise no flag in TextLocalize; new arguments do.
  localized->SetArgs({"400"});
  Loop::frame(0.03f);
  EXPECT_THAT(text->text(), testing::EndsWith(" 400"));
  EXPECT_THAT(text->pictureNames(), ElementsAre("coin"));
}

}  // namespace
}  // namespace QRVFW::uGUI
