/*
 * Tests the UI parts together with the platform: darkening, cut-out images, masks, screen scaling,
 * tables, selection and gestures. The fixture supplies a camera and a canvas, and its add function
 * puts parts of a given place and size on them. Tests then change a part or feed input, run frames
 * where the effect needs them, and compare meshes, pixels or the names of the events heard.
 */
#include <gmock/gmock.h>

#include "framework/ui/alpha_mask.h"
#include "framework/ui/child_gray.h"
#include "framework/ui/polygonal_image.h"
#include "framework/ui/screen_adjuster.h"
#include "framework/ui/table_view.h"
#include "framework/ui/touch.h"
#include "platform/core/loop.h"
#include "platform/input/input_feed.h"
#include "platform/render/bitmap.h"
#include "platform/render/camera.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/scroll_view.h"
#include "platform/ui/events.h"
#include "platform/volumes/volume.h"

namespace QRVFW::uGUI {

struct Row {
  float length;
  std::string text;
};
struct Cell : TableViewCell<Row> {
  void UpdateContent(const Row& row, int) override { text = row.text; }
  std::string text;
};
// Rows are 100 and 50 long by turns, so that a wrong sum of lengths shows up as a wrong position.
// The base cell must be set before UpdateContents, which needs it to make cells.
struct Table : TableViewController<Row> {
  float CellSizeAtIndex(int index) const override { return tableData[index].length; }
  void setUp(int rows, const Ref<platform::Node>& cell) {
    cellBase_ = cell;
    for (int i = 0; i < rows; ++i) tableData.push_back({i % 2 ? 50.f : 100.f, std::to_string(i)});
    UpdateContents();
  }
};

}  // namespace QRVFW::uGUI

KNOWN(QRVFW::uGUI::Cell)

namespace QRVFW::uGUI {
namespace {

using platform::EventSystem;
using platform::Image;
using platform::InputFeed;
using platform::Loop;
using platform::Node;
using platform::Ref;
using platform::Vec2;
using testing::ElementsAre;

class UiPartsTest : public testing::Test {
 protected:
  // The loop is reset here and again in the destructor, so that a test neither meets objects of
  // the one before nor leaves its own to the next.
  UiPartsTest() {
    Loop::reset();
    camera = Node::create("camera")->add<platform::Camera>();
    canvas = Node::create("canvas");
    canvas->add<platform::Canvas>();
  }
  ~UiPartsTest() override { Loop::reset(); }
  template <class T>
  Ref<T> add(const Ref<Node>& parent, Vec2 place, Vec2 size) {
    // The rect gets its size and place before the part is added, so the part finds them ready.
    auto node = Node::create("part", parent);
    auto rect = node->add<platform::Rect>();
    rect->setSizeDelta(size);
    rect->setAnchoredPosition(place);
    return node->add<T>();
  }
  Ref<platform::Camera> camera;
  Ref<Node> canvas;
};

TEST_F(UiPartsTest, GraphicsAreDarkenedAndCut) {
  auto image = add<PolygonalImage2D>(canvas, {0, 0}, {100, 100});
  image->setColor({200 / 255.f, 1, 0, 0.5f});
  auto gray = image->node().add<VexaChildGray>();
  gray->SetGray(1);
  EXPECT_EQ(image->mesh().vertices.size(), 6u);
  // Red is the lowest byte. 200 is halved to 100, and 255 to 127.5, which is cut to 127. The mask
  // leaves out alpha, which gray doesn't touch.
  EXPECT_EQ(image->mesh().vertices[0].color & 0xFFFFFF, 100u | 127 << 8);
  gray->SetGray(0);
  EXPECT_EQ(image->mesh().vertices[0].color & 0xFFFFFF, 200u | 255 << 8);

  image->setPoints({{-50, -50}, {-50, 50}, {50, -50}});
  EXPECT_EQ(image->mesh().vertices.size(), 3u);
  EXPECT_EQ(image->mesh().vertices[1].uv, Vec2(0, 1));
  auto hits = [&](Vec2 place) { return EventSystem::hitTest(platform::kScreenSize / 2.f + place).size(); };
  // The slanting edge runs along x + y = 0. Both places lie in the rectangle of 100 by 100, but
  // (20, 20) is beyond that edge, so touches follow the shape and not the rectangle.
  EXPECT_EQ(hits({-20, -20}), 1u);
  EXPECT_EQ(hits({20, 20}), 0u);
  // Two points enclose nothing, so no triangle is left.
  image->setPoints({{0, 0}, {1, 1}});
  EXPECT_TRUE(image->mesh().vertices.empty());
}

TEST_F(UiPartsTest, MasksCutTheirItemsWithAPicture) {
  ASSERT_TRUE(platform::Window::openHeadless());
  camera->setBackground({0, 0, 0, 1});
  platform::Bitmap leftHalf(64, 1, {1, 1, 1, 1});
  for (int x = 32; x < 64; ++x) leftHalf.at(x, 0)[3] = 0;
  // Measured from the middle of the screen, the mask covers x from 0 to 200 and y from -50 to 50.
  // Its picture is opaque in the left half, so masked things can show for x from 0 to 100.
  auto mask = add<AlphaMask>(canvas, {100, 0}, {200, 100});
  mask->SetTexture(platform::Texture::make(leftHalf));
  auto item = add<Image>(&mask->node(), {0, 0}, {400, 200});
  add<Image>(&item->node(), {0, 0}, {400, 20})->setColor({1, 0, 0, 1});
  // It is given no mask, so its start looks for one above and finds that of the parent.
  item->node().add<AlphaMaskItem>();
  // This one is below the mask but carries no AlphaMaskItem, so it stays whole: it is the white
  // pixel at (150, 150).
  add<Image>(&mask->node(), {0, 150}, {400, 20});
  Loop::frame(0.01f);
  platform::Bitmap seen = platform::Window::picture().value();
  struct Pixel {
    int x, y, red, green;
  };
  for (auto [x, y, red, green] : {Pixel{50, 30, 255, 255},
                                  {50, 0, 255, 0},
                                  {150, 30, 0, 0},
                                  {150, 0, 0, 0},
                                  {50, 60, 0, 0},
                                  {-20, 0, 0, 0},
                                  {150, 150, 255, 255}}) {
    // Places count upwards from the middle, while the rows of the bitmap count downwards.
    const std::uint8_t* pixel = seen.at(seen.width / 2 + x, seen.height / 2 - 1 - y);
    EXPECT_EQ(pixel[0], red) << x << ' ' << y;
    EXPECT_EQ(pixel[1], green) << x << ' ' << y;
  }
}

TEST_F(UiPartsTest, ContentForAnotherScreenCoversThisOne) {
  auto adjusted = Node::create("adjusted", canvas);
  adjusted->add<ScreenAdjuster>();
  auto alone = Node::create("alone")->add<ScreenAdjuster>();
  Loop::frame(0.01f);
  EXPECT_FLOAT_EQ(adjusted->localScale().x, 1334 / 640.f);
  // It has no canvas above it, and is gone after a frame.
  EXPECT_FALSE(alone);
}

TEST_F(UiPartsTest, TablesShowTheRowsInView) {
  auto scroll = add<platform::ScrollView>(canvas, {0, 0}, {300, 220});
  auto content = Node::create("content", &scroll->node());
  auto rect = content->add<platform::Rect>();
  // Anchor and pivot are at the upper edge, so the anchored y is the distance scrolled: at 310,
  // the view of 220 shows the lengths from 310 to 530.
  rect->setAnchors({0, 1}, {1, 1});
  rect->setPivot({0.5f, 1});
  rect->setSizeDelta({0, 0});
  scroll->setContent(content);
  auto cell = add<Cell>(canvas, {0, 0}, {300, 10});
  cell->node().rect()->setAnchors({0.5f, 1}, {0.5f, 1});
  auto table = scroll->node().add<Table>();
  auto shown = [&] {
    std::vector<std::string> shown;
    for (auto& cell : content->componentsBelow<Cell>())
      shown.push_back(cell->text + "@" + std::to_string(static_cast<int>(std::lround(cell->begin(1)))));
    // Sorted as strings, so that the order of the children doesn't matter; this fits the row
    // numbers as long as they have one digit.
    std::ranges::sort(shown);
    return shown;
  };
  table->setUp(10, &cell->node());
  // Five rows of 100 and five of 50.
  EXPECT_EQ(rect->height(), 750);
  EXPECT_THAT(shown(), ElementsAre("0@0", "1@100", "2@150"));
  rect->setAnchoredPosition({0, 310});
  Loop::frame(0.01f);
  EXPECT_THAT(shown(), ElementsAre("4@300", "5@400", "6@450"));
  rect->setAnchoredPosition({0, 290});
  Loop::frame(0.01f);
  // Row 3 reaches from 250 to 300, so its last 10 units are in view again.
  EXPECT_THAT(shown(), ElementsAre("3@250", "4@300", "5@400", "6@450"));
  rect->setAnchoredPosition({0, 0});
  Loop::frame(0.01f);
  EXPECT_THAT(shown(), ElementsAre("0@0", "1@100", "2@150"));
  table->Clear();
  EXPECT_TRUE(content->children().empty());
}

TEST_F(UiPartsTest, OnlyWhatStandsFirstIsSelected) {
  auto camera = Node::create("eye")->add<platform::Camera>();
  auto at = [](const char* name, float z) {
    auto volume = Node::create(name)->add<platform::Volume>();
    volume->setSize(50, 100);
    volume->node().setPosition({0, 0, z});
    return volume;
  };
  // Both stand on the same line from the camera, so the near one hides the far one at the middle
  // of the screen.
  auto near = at("near", 10), far = at("far", 200);
  const platform::Vec2 middle = platform::kScreenSize / 2.f;
  using QRVFW::Touch::Manager;
  EXPECT_TRUE(Manager::IsSelected(middle, near->node(), *camera));
  EXPECT_FALSE(Manager::IsSelected(middle, far->node(), *camera));
  EXPECT_FALSE(Manager::IsSelected({5, 5}, near->node(), *camera));
}

TEST_F(UiPartsTest, TouchesMakeGestures) {
  using Touch::Manager;
  Node::create("touch")->add<Manager>();
  std::vector<std::string> heard;
  auto hear = [&](Manager::SingleAction& event, const char* name) {
    event.add({canvas.get(), [&heard, name](const Touch::Info&) { heard.push_back(name); }});
  };
  auto play = [&](int frames) {
    // Forgets what earlier steps heard, so that each list below holds the events of its own
    // frames.
    heard.clear();
    while (frames-- > 0) Loop::frame(0.1f);
    return heard;
  };
  hear(Manager::eventTap, "tap");
  hear(Manager::eventRelease, "release");
  hear(Manager::eventSwipe, "swipe");
  hear(Manager::eventSwipeRight, "right");
  hear(Manager::eventSwipeLeft, "left");
  hear(Manager::eventSwipeUp, "up");
  InputFeed::tap({100, 100});
  EXPECT_THAT(play(3), ElementsAre("release", "tap"));
  InputFeed::drag({100, 100}, {150, 160}, 2);
  // The way is 50 across and 60 up, about 78 in all, and gives both directions as well as the
  // swipe. The next drag goes 50 to the left and counts as no swipe at all.
  EXPECT_THAT(play(5), ElementsAre("right", "up", "swipe", "release"));
  InputFeed::drag({100, 100}, {50, 100}, 2);
  EXPECT_THAT(play(5), ElementsAre("release"));

  hear(Manager::eventDoubleTap, "double");
  InputFeed::tap({100, 100});
  // No second tap follows within these six frames, 0.6 seconds, so it still counts as a single tap
  // although double taps now have a listener.
  EXPECT_THAT(play(6), ElementsAre("release", "tap"));
  InputFeed::tap({100, 100});
  InputFeed::tap({105, 100});
  EXPECT_THAT(play(9), ElementsAre("release", "double", "release"));
  hear(Manager::eventLongPress, "long");
  InputFeed::touch(1, platform::Touch::Phase::Began, {9, 9});
  // The finger stays down. One second is too short for a long press; it is heard within the next
  // 0.3.
  EXPECT_THAT(play(10), ElementsAre());
  EXPECT_THAT(play(3), testing::Contains("long"));
  // The handlers refer to locals of this test and the events are static, so they must go before it
  // ends.
  Manager::UnRegisterAll();
}

}  // namespace
}  // namespace QRVFW::uGUI
